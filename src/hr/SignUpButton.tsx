import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'

type SignUpButtonProps = {
  /** Of the course or event, for the list of what waits. */
  title: string
  isIn: boolean
  joinHref: string
  leaveHref: string
  leaveText?: ReactNode
  className?: string
}

/** One press signs up, another one takes it back. */
export function SignUpButton(props: SignUpButtonProps) {
  const { title, isIn, joinHref, leaveHref, leaveText = '✓ Inscrito', className } = props
  const { busy, run } = useBusy<WriteOutcome>()
  const toggle = () =>
    run(() =>
      write(
        isIn ? 'DELETE' : 'POST',
        isIn ? leaveHref : joinHref,
        {},
        {
          preserveScroll: true,
          preserveState: true,
          queuedAs: { title: `${isIn ? 'Cancelar inscripción' : 'Inscribirme'}: ${title}` },
        },
      ),
    )
  return (
    <Button
      size="small"
      variant={isIn ? 'outline' : 'default'}
      disabled={busy}
      aria-label={isIn ? `Inscrito en ${title}: cancelar inscripción` : `Inscribirme en ${title}`}
      onClick={() => void toggle()}
      className={clsx(
        isIn && 'border-success text-success-ink hover:border-error hover:text-error-ink',
        className,
      )}
    >
      {busy ? '...' : isIn ? leaveText : 'Inscribirme'}
    </Button>
  )
}
