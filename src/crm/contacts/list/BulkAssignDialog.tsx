/*
 * Asks for one user and assigns all the chosen contacts to them with a single request. The choice
 * lives in a dialog form that starts at nobody, and the caller learns of the outcome through
 * `onDone` before the dialog closes. What happens to the selection and the rows is left to the
 * caller.
 */
import type { Assignee } from '@/crm/contacts/contactRow'
import { AssigneeCombobox } from '@/crm/contacts/list/AssigneeCombobox'
import { counted } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'

type BulkAssignDialogProps = {
  open: boolean
  onClose: () => void
  ids: number[]
  /** How many of them the list doesn't show. */
  unseenText?: string
  usuarios: Assignee[]
  onDone: (outcome: WriteOutcome, user: number | null) => void
}

/** Gives the chosen contacts to somebody, or to nobody. */
export function BulkAssignDialog({
  open,
  onClose,
  ids,
  unseenText,
  usuarios,
  onDone,
}: BulkAssignDialogProps) {
  // The joined ids tell one choice of contacts from another: [3, 8] gives '3,8'.
  const form = useDialogForm<{ usuario: number | null }>(open, () => ({ usuario: null }), { of: ids.join() })
  const close = () => {
    form.reset()
    onClose()
  }
  const submit = async () => {
    if (!ids.length) return
    // Read before the wait, so `onDone` reports the user that was sent, whatever the form holds
    // afterwards.
    const { usuario } = form.fields
    const outcome = await form.send('POST', route('crm.contactos.asignar-masivo'), {
      data: { contacto_ids: ids, usuario_asignado_id: usuario },
      queuedAs: { title: `Asignar ${counted(ids.length, 'contacto')}` },
    })
    // Otherwise the dialog stays open with the user still picked, ready for another try.
    if (!isDone(outcome)) return
    onDone(outcome, usuario)
    close()
  }
  return (
    <FormDialog
      open={open}
      onClose={close}
      title={`Asignar ${counted(ids.length, 'contacto')}`}
      description={unseenText}
      submitText={form.fields.usuario ? 'Asignar' : 'Dejar sin asignar'}
      busyText="Asignando..."
      busy={form.busy}
      onSubmit={submit}
    >
      <AssigneeCombobox
        usuarios={usuarios}
        value={form.fields.usuario}
        onChange={usuario => form.change({ usuario })}
        placeholder="Sin asignar"
        className="w-full border border-input"
      />
    </FormDialog>
  )
}
