import { type ReactNode, useEffect, useId, useState } from 'react'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import { askToLeave, useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { Button, type ButtonVariant, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type FormDialogProps = {
  open: boolean
  onClose: () => void
  /** Every way out but "Cancelar", where those mean something else. */
  onDismiss?: () => void
  /** Of `useWriteForm`: an edit that was cancelled never passes for the record, nor does what an earlier visit left. */
  form?: { isEdit: boolean; holdsUnkept?: boolean; reset: () => void; draft?: FoundDraft }
  title: ReactNode
  description?: ReactNode
  submitText: ReactNode
  busyText?: string
  /** How the button looks that sends the form. */
  look?: { variant?: ButtonVariant; className?: string }
  /** Where "Cancelar" could be taken for the thing itself. */
  cancelText?: string
  busy: boolean
  disabled?: boolean
  onSubmit: () => void
  /** The form says itself what is missing, in place of the browser. */
  checksItself?: boolean
  /** Further buttons, before Cancel. */
  actions?: ReactNode
  /** The width of the dialog: "phone:max-w-2xl". */
  className?: string
  /** How the fields stand, where not one below the other: "grid gap-4 phone:grid-cols-2". */
  layout?: string
  children: ReactNode
}

const UNSENT = 'Lo que escribiste no se ha enviado.'

/** After so long without an answer nobody is held back: the request goes on, and tells how it ended. */
const PATIENCE_MS = 20_000

/**
 * A dialog that is one form. It can't be left while its request is under way, unless no answer comes, nor by a press
 * beside it once something was typed; a phone's way back asks first, and so does Escape where a change would be lost.
 */
export function FormDialog(props: FormDialogProps) {
  const { open, onClose, title, description, submitText, busyText, busy, disabled, onSubmit } = props
  const { look, cancelText = 'Cancelar', layout = 'flex flex-col gap-4', onDismiss = onClose } = props
  const leave = (close: () => void) => {
    // What is still on its way may come back refused.
    if (!busy && props.form?.isEdit) props.form.reset()
    close()
  }
  const id = useId()
  const [isTyped, setTyped] = useState(false)
  if (isTyped && !open) setTyped(false)
  const isHeld = useHold(busy)
  useLeaveQuestion(isTyped && open, UNSENT, { isDialog: true })
  const dismiss = async (isAsked: boolean) => {
    // What was typed for something new stands there again, but for its secrets; what was changed wouldn't.
    const isLost = isTyped && !busy && (props.form?.isEdit || props.form?.holdsUnkept)
    if (!isLost || isAsked || (await askToLeave(UNSENT))) leave(onDismiss)
  }
  return (
    <Dialog
      open={open}
      onOpenChange={(isOpen, how) => isOpen || isHeld || void dismiss(how === undefined)}
      title={title}
      description={description}
      className={props.className}
      staysOpen={isTyped}
      footer={
        <>
          {props.actions}
          <Button variant="outline" onClick={() => leave(onClose)} disabled={isHeld}>
            {cancelText}
          </Button>
          <SubmitButton form={id} {...look} busy={busy} busyText={busyText} disabled={disabled}>
            {submitText}
          </SubmitButton>
        </>
      }
    >
      {props.form?.draft && (
        <div className="mb-4">
          <DraftNotice {...props.form.draft} />
        </div>
      )}
      <form
        id={id}
        noValidate={props.checksItself}
        className={layout}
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

/** Whether a dialog stays until its request is answered. */
export function useHold(busy: boolean): boolean {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    if (!busy) return
    const timer = setTimeout(() => setLate(true), PATIENCE_MS)
    return () => {
      clearTimeout(timer)
      setLate(false)
    }
  }, [busy])
  return busy && !isLate
}
