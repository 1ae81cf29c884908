import clsx from 'clsx'
import { type ReactNode, useRef } from 'react'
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

/** So long after an answer a press is the second half of a double tap. */
const SETTLES_MS = 500

/** One press signs up, another one takes it back. */
export function SignUpButton(props: SignUpButtonProps) {
  const { title, isIn, joinHref, leaveHref, leaveText = '✓ Inscrito', className } = props
  const { busy, run } = useBusy<WriteOutcome>()
  const answeredAt = useRef(0)
  const toggle = async () => {
    if (Date.now() - answeredAt.current < SETTLES_MS) return
    await run(() =>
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
    answeredAt.current = Date.now()
  }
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
