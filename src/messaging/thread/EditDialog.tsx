/*
 * Edits a message's text in a dialog whose draft lives in a kept store under the message's id, not
 * in the component. Both ways out, cancelling and a successful save, go through `close`, which
 * also clears the draft.
 */
import type { ChatMessage } from '@/messaging/model/chat'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { Field, Textarea } from '@/ui/Field'

type EditDialogProps = {
  mensaje: ChatMessage
  onSave: (contenido: string) => Promise<boolean>
  onClose: () => void
}

const corrections = keptInput<string | null>('corrección', null)

/** Stays open, with what was written, until the server has it. */
export function EditDialog({ mensaje, onSave, onClose }: EditDialogProps) {
  const before = mensaje.contenido ?? ''
  const key = String(mensaje.id)
  // Null means nothing typed yet and shows the original. An emptied field is a draft of its own
  // and stays empty.
  const text = useKeptInput(corrections, key) ?? before
  const close = () => {
    corrections.change(key, null)
    onClose()
  }
  const { busy, run } = useBusy<void>()
  const words = text.trim()
  return (
    <FormDialog
      open
      onClose={close}
      title="Editar mensaje"
      submitText="Guardar"
      busy={busy}
      disabled={!words || words === before}
      onSubmit={() =>
        void run(async () => {
          // A save that returns false leaves dialog and draft as they are.
          if (await onSave(words)) close()
        })
      }
    >
      <Field label="Mensaje">
        <Textarea
          rows={5}
          value={text}
          disabled={busy}
          onChange={event => corrections.change(key, event.target.value)}
          className="field-sizing-content max-h-80 min-h-24"
        />
      </Field>
    </FormDialog>
  )
}
