import { type ReactNode, useId } from 'react'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { Alert } from '@/ui/Alert'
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
  /** Of `useSaving`. */
  saving: { save: () => Promise<boolean>; isGone: boolean }
  /** Pictures are on their way: without them the text would be saved with holes. */
  isUploading?: boolean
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
  const { title, description, submitText, form, busy, saving, isUploading = false, onClose, children } = props
  const id = useId()
  useLeaveQuestion(form.changed, 'Lo que escribiste no se ha guardado.', { isDialog: true })
  const cancel = () => {
    // What is on its way may be refused: then it stands here again.
    if (!busy) form.reset()
    onClose()
  }
  return (
    <Dialog
      open
      onOpenChange={async isOpen => {
        if (isOpen) return
        if (!form.changed || (await ask(QUESTION))) cancel()
      }}
      title={title}
      description={description}
      className="phone:max-w-[900px]"
      staysOpen={form.changed}
      footer={
        <>
          <Button variant="outline" onClick={cancel}>
            Cancelar
          </Button>
          <SubmitButton form={id} busy={busy} disabled={isUploading}>
            {isUploading ? 'Subiendo imágenes...' : saving.isGone ? 'Guardar como nuevo' : submitText}
          </SubmitButton>
        </>
      }
    >
      <form
        id={id}
        noValidate
        className="flex flex-col gap-4"
        onSubmit={async event => {
          event.preventDefault()
          event.stopPropagation()
          if (!busy && !isUploading && (await saving.save())) onClose()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        {saving.isGone && (
          <Alert tone="warning">Alguien lo eliminó mientras escribías. Puedes guardarlo como nuevo.</Alert>
        )}
        {children}
      </form>
    </Dialog>
  )
}
