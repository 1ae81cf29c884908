/*
 * Shows a dialog that posts a new contact for one incident. The typed values live in the dialog
 * form, and `input` ties each text field to them by its key in `EMPTY`. The parent owns the open
 * state, so the dialog closes through `onClose` alone.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input } from '@/ui/Field'

type AgregarContactoShowModalProps = { isOpen: boolean; onClose: () => void; incidenteId: number }

const EMPTY = { contacto: '', telefono: '', email: '', cargo: '' }

/** Somebody else to ask for at the incident's merchant. */
export function AgregarContactoShowModal({ isOpen, onClose, incidenteId }: AgregarContactoShowModalProps) {
  const form = useDialogForm(isOpen, () => EMPTY)
  const submit = async () => {
    const url = route('qpl.incidentes.contactos.store', incidenteId)
    // A write that isn't done stops here: the dialog stays open with what was typed, beside the
    // errors by field.
    if (!isDone(await form.send('POST', url, { preserveScroll: true }))) return
    onClose()
    form.reset(EMPTY)
  }
  // The field name is both the key to read and the key to change, so a new input needs its key in
  // `EMPTY` first.
  const input = (field: keyof typeof EMPTY) => ({
    value: form.fields[field],
    onChange: (event: React.ChangeEvent<HTMLInputElement>) => form.change({ [field]: event.target.value }),
  })
  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Agregar Contacto"
      submitText="Agregar Contacto"
      busy={form.busy}
      onSubmit={submit}
    >
      <Field label="Nombre del Contacto" required error={form.errors.contacto}>
        <Input required placeholder="Juan Pérez" {...input('contacto')} />
      </Field>
      <Field label="Teléfono" error={form.errors.telefono}>
        <Input inputMode="tel" placeholder="+56 9 1234 5678" {...input('telefono')} />
      </Field>
      <Field label="Email" error={form.errors.email}>
        <Input type="email" placeholder="juan@comercio.cl" {...input('email')} />
      </Field>
      <Field label="Cargo" error={form.errors.cargo}>
        <Input placeholder="Gerente General" {...input('cargo')} />
      </Field>
    </FormDialog>
  )
}
