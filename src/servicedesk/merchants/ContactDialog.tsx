/*
 * Adds a contact to the merchant given by codigo_comercio. The input lives in useDialogForm;
 * submitting checks the name, sends, and resets and closes only once the write is done.
 */
import { ContactFields, PhoneFields } from '@/servicedesk/merchants/ContactFields'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { appToast } from '@/ui/toast'

const START = { contacto: '', cargo: '', telefono: '', email: '', whatsapp: '' }

type ContactDialogProps = { open: boolean; onClose: () => void; codigo_comercio: string }

/** Adds somebody at the merchant's. */
export function ContactDialog({ open, onClose, codigo_comercio }: ContactDialogProps) {
  const form = useDialogForm(open, () => START)

  const submit = async () => {
    const { contacto } = form.fields
    // A name made of spaces counts as empty, and nothing is sent.
    if (!contacto.trim()) return appToast.error('El nombre del contacto es requerido')
    const outcome = await form.send('POST', route('qpl.contactos.store'), {
      data: { codigo_comercio, ...form.fields },
      preserveScroll: true,
      failed: 'Error al agregar contacto',
      queuedAs: { title: `Agregar contacto ${contacto.trim()}` },
    })
    // An outcome that isn't done leaves the dialog open with what was typed.
    if (!isDone(outcome)) return
    // A done outcome of another kind closes the dialog too, but without claiming that the contact
    // was added.
    if (outcome.kind === 'recorded') appToast.success('Contacto agregado correctamente')
    form.reset()
    onClose()
  }

  const shared = { fields: form.fields, errors: form.errors, onChange: form.change }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar contacto"
      submitText="Agregar contacto"
      busy={form.busy}
      onSubmit={submit}
    >
      <ContactFields {...shared} />
      <PhoneFields {...shared} />
    </FormDialog>
  )
}
