/*
 * Lets a page ask or tell the user something through one dialog whose content is state.
 * `showAlert` fills that state and opens it, `hideAlert` only lowers the flag, and the page has to
 * draw the returned `AlertModal` for anything to appear. The callbacks travel inside the settings
 * and run from the two buttons.
 */
import clsx from 'clsx'
import { CircleCheck, CircleX, Info, type LucideIcon, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type AlertSettings = {
  title: string
  message: string
  type?: 'success' | 'error' | 'warning' | 'info'
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  onConfirm?: () => void
  onCancel?: () => void
}

const CLOSED = { isOpen: false, title: '', message: '' }

/** A message that waits for an answer. Closed in any other way than by its buttons, it sets off nothing. */
export function useAlertModal() {
  // Each `showAlert` replaces the whole state, so a `showCancel` or callback of the message before
  // can't leak into the next.
  const [alertState, setAlertState] = useState<AlertSettings & { isOpen: boolean }>(CLOSED)
  const showAlert = (settings: AlertSettings) => setAlertState({ ...settings, isOpen: true })
  // The words stay while the dialog fades away.
  const hideAlert = () => setAlertState(now => ({ ...now, isOpen: false }))
  return {
    alertState,
    showAlert,
    hideAlert,
    /** The dialog itself, to be drawn once. */
    AlertModal: <Message {...alertState} onClose={hideAlert} />,
  }
}

type Look = { icon: LucideIcon; circle: string; button: string }
/**
 * The keys have to cover every `type` of `AlertSettings`. `Record<string, Look>` doesn't make the
 * compiler check that, and `Message` looks them up with `!`.
 */
const LOOKS: Record<string, Look> = {
  success: {
    icon: CircleCheck,
    circle: 'bg-success-soft text-success-ink',
    button: '[--tone:var(--color-success)]',
  },
  error: { icon: CircleX, circle: 'bg-error-soft text-error-ink', button: '[--tone:var(--color-error)]' },
  warning: {
    icon: TriangleAlert,
    circle: 'bg-warning-soft text-warning-ink',
    button: '[--tone:var(--color-warning)]',
  },
  info: { icon: Info, circle: 'bg-info-soft text-info-ink', button: '[--tone:var(--color-info)]' },
}

function Message(props: AlertSettings & { isOpen: boolean; onClose: () => void }) {
  const { isOpen, onClose, title, message, type = 'info', showCancel, onConfirm, onCancel } = props
  const { icon: Icon, circle, button } = LOOKS[type]!
  // Builds a click handler that runs the callback first and closes afterwards. A callback that
  // throws leaves the dialog open, and one that calls `showAlert` at once has its new message
  // closed by the `onClose` that follows.
  const answer = (then?: () => void) => () => {
    then?.()
    onClose()
  }
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => !open && onClose()}
      title={
        <span className="flex items-center gap-3">
          <span className={clsx('flex size-9 shrink-0 items-center justify-center rounded-full', circle)}>
            <Icon className="size-5" aria-hidden />
          </span>
          {title}
        </span>
      }
      footer={
        <>
          {showCancel && (
            <Button variant="outline" onClick={answer(onCancel)}>
              {props.cancelText ?? 'Cancelar'}
            </Button>
          )}
          <Button variant="success" className={button} onClick={answer(onConfirm)}>
            {props.confirmText ?? 'OK'}
          </Button>
        </>
      }
    >
      <p>{message}</p>
    </Dialog>
  )
}
