import clsx from 'clsx'
import type { ReactNode } from 'react'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

type LookedProps<Data> = {
  /** From `useLookup`. */
  of: { data?: Data; slow: boolean; error?: string; reload: () => void }
  /** Stands there while nothing is known yet and the answer takes its time. */
  placeholder?: ReactNode
  children: (data: Data) => ReactNode
}

/** What a JSON address answered; until then room for it, or the reason why it is missing, with a way to try again. */
export function Looked<Data>({
  of: { data, slow, error, reload },
  placeholder = <PlaceholderRows />,
  children,
}: LookedProps<Data>) {
  return (
    <>
      {error && (
        <Alert tone="error">
          <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
            {error}
            <Button variant="outline" size="small" onClick={reload}>
              Reintentar
            </Button>
          </span>
        </Alert>
      )}
      {data === undefined ? (
        !error && slow && placeholder
      ) : (
        <div className={clsx('transition-opacity', slow && 'opacity-60')} aria-busy={slow}>
          {children(data)}
        </div>
      )}
    </>
  )
}
