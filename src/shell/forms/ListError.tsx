import clsx from 'clsx'
import { listError } from '@/shell/forms/lineErrors'

type ListErrorProps = {
  errors: Record<string, string | undefined>
  /** The field that holds the lines. */
  list: string
  className?: string
}

/** Above the lines of a form: what is wrong with all of them, such as that somebody else has changed them. */
export function ListError({ errors, list, className }: ListErrorProps) {
  const text = listError(errors, list)
  return (
    text && (
      <p role="alert" className={clsx('text-error-ink text-xs', className)}>
        {text}
      </p>
    )
  )
}
