/*
 * Collects a contact's name, phone, email and position and posts them for one incident; only the
 * name is required. An outcome that isDone accepts empties the form and closes the dialog, and any
 * other leaves the entries in place. While the request waits in the queue, withQueuedData adds the
 * person to the merchant's contacts.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input } from '@/ui/Field'

type AgregarContactoDialogProps = { open: boolean; onClose: () => void; incidente: number }

/** Somebody whom the technician met at the merchant's, and who is confirmed thereby. */
export function AgregarContactoDialog({ open, onClose, incidente }: AgregarContactoDialogProps) {
  const form = useWriteForm(
    { contacto: '', telefono: '', email: '', cargo: '' },
    { of: incidente, isShown: open },
  )
  const { errors } = form
  // Gives an input its value and its change handler by field name. The names are tied to the
  // initial values above, so a misspelt one doesn't compile.
  const input = (name: keyof typeof form.fields) => ({
    value: form.fields[name],
    onChange: (event: { target: { value: string } }) => form.change({ [name]: event.target.value }),
  })

  const add = async () => {
    // No data is passed, unlike in the visit dialog, so the form's own fields are what is sent.
    // The title carries the name, which tells several waiting contacts apart.
    const outcome = await form.send('POST', route('qpl.mi-panel.agregar-contacto', incidente), {
      success: 'Contacto agregado y validado correctamente',
      queuedAs: { title: `Contacto: ${form.fields.contacto}` },
    })
    if (!isDone(outcome)) return
    // The form is emptied before closing, so that the next contact doesn't begin with this one's
    // details.
    form.reset()
    onClose()
  }

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar Contacto"
      description="El contacto se agregará como validado automáticamente"
      submitText="Agregar Contacto"
      busyText="Agregando..."
      busy={form.busy}
      onSubmit={add}
    >
      <Field label="Nombre" required error={errors.contacto}>
        <Input required placeholder="Nombre del contacto" {...input('contacto')} />
      </Field>
      <Field label="Teléfono" error={errors.telefono}>
        <Input type="tel" placeholder="+56 9 1234 5678" {...input('telefono')} />
      </Field>
      <Field label="Email" error={errors.email}>
        <Input type="email" {...input('email')} />
      </Field>
      <Field label="Cargo" error={errors.cargo}>
        <Input placeholder="Encargado, Dueño, etc." {...input('cargo')} />
      </Field>
    </FormDialog>
  )
}
