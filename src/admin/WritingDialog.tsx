import { type ReactNode, useId } from 'react'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type WritingDialogProps = {
  title: string
  description?: string
  submitText: string
  /** Of `useWriteForm`. */
  form: { changed: boolean; reset: () => void; draft?: FoundDraft }
  busy: boolean
  /** Pictures are on their way: without them the text would be saved with holes. */
  isUploading?: boolean
  onSubmit: () => Promise<void>
  onClose: () => void
  children: ReactNode
}

const QUESTION = {
  title: '¿Cerrar sin guardar?',
  description: 'Lo que escribiste se perderá.',
  confirmText: 'Cerrar sin guardar',
  variant: 'destructive',
} as const

/**
 * A dialog in which somebody may write for an hour: a press beside it does nothing, Escape and the way back ask first,
 * and a reload finds the text again.
 */
export function WritingDialog(props: WritingDialogProps) {
  const {
    title,
    description,
    submitText,
    form,
    busy,
    isUploading = false,
    onSubmit,
    onClose,
    children,
  } = props
  const id = useId()
  useLeaveQuestion(form.changed, QUESTION.description, { isDialog: true })
  const cancel = () => {
    form.reset()
    onClose()
  }
  return (
    <Dialog
      open
      onOpenChange={async isOpen => {
        if (isOpen || busy) return
        if (!form.changed || (await ask(QUESTION))) cancel()
      }}
      title={title}
      description={description}
      className="phone:max-w-[900px]"
      staysOpen={form.changed}
      footer={
        <>
          <Button variant="outline" onClick={cancel} disabled={busy}>
            Cancelar
          </Button>
          <SubmitButton form={id} busy={busy} disabled={isUploading}>
            {isUploading ? 'Subiendo imágenes...' : submitText}
          </SubmitButton>
        </>
      }
    >
      <form
        id={id}
        noValidate
        className="flex flex-col gap-4"
        onSubmit={event => {
          event.preventDefault()
          event.stopPropagation()
          void onSubmit()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        {children}
      </form>
    </Dialog>
  )
}
