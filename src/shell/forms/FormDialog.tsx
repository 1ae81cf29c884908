import { type ReactNode, useId, useState } from 'react'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type FormDialogProps = {
  open: boolean
  onClose: () => void
  title: ReactNode
  description?: ReactNode
  submitText: ReactNode
  busyText?: string
  busy: boolean
  disabled?: boolean
  onSubmit: () => void
  /** The form says itself what is missing, in place of the browser. */
  checksItself?: boolean
  /** Further buttons, before Cancel. */
  actions?: ReactNode
  children: ReactNode
}

/**
 * A dialog that is one form. It can't be left while its request is under way, nor by a press beside it once something
 * was typed; a phone's way back asks first.
 */
export function FormDialog(props: FormDialogProps) {
  const { open, onClose, title, description, submitText, busyText, busy, disabled, onSubmit } = props
  const form = useId()
  const [isTyped, setTyped] = useState(false)
  if (isTyped && !open) setTyped(false)
  useLeaveQuestion(isTyped && open, 'Lo que escribiste se perderá.', { isDialog: true })
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || busy || onClose()}
      title={title}
      description={description}
      staysOpen={isTyped}
      footer={
        <>
          {props.actions}
          <Button variant="outline" onClick={onClose} disabled={busy}>
            Cancelar
          </Button>
          <SubmitButton form={form} busy={busy} busyText={busyText} disabled={disabled}>
            {submitText}
          </SubmitButton>
        </>
      }
    >
      <form
        id={form}
        noValidate={props.checksItself}
        className="flex flex-col gap-4"
        onChange={() => setTyped(true)}
        onSubmit={event => {
          event.preventDefault()
          event.stopPropagation()
          onSubmit()
        }}
      >
        {props.children}
      </form>
    </Dialog>
  )
}
