/*
 * Asks for a note and whom it is about, then posts both to the address the caller gives. The note
 * concerns the site itself unless one of the given contacts is picked. The dialog closes only
 * after a write that counts as done, so after any other outcome the typed text is still there.
 */
import type { SiteContact } from '@/fieldservice/model/sites'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type NoteDialogProps = { contacts: readonly SiteContact[]; address: string; onClose: () => void }

export function NoteDialog({ contacts, address, onClose }: NoteDialogProps) {
  // Both are strings because the inputs give strings: '' in `contacto_id` is the choice of the
  // site, and a contact with id 5 is '5'.
  const { fields, errors, change, send, busy } = useWriteForm({ nota: '', contacto_id: '' })
  const submit = async () => {
    if (isDone(await send('POST', address))) onClose()
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Nueva Nota"
      submitText="Agregar Nota"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Nota" required error={errors.nota}>
        <Textarea rows={4} value={fields.nota} onChange={event => change({ nota: event.target.value })} />
      </Field>
      <Field label="Sobre" error={errors.contacto_id}>
        <NativeSelect
          value={fields.contacto_id}
          options={[
            { value: '', label: 'El local' },
            ...contacts.map(({ id, nombre_completo }) => ({ value: String(id), label: nombre_completo })),
          ]}
          onChange={event => change({ contacto_id: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
