import type { SiteContact } from '@/fieldservice/model/sites'
import { ContactFields, newContact, typedContact } from '@/fieldservice/servicePoints/ContactFields'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'

type ContactDialogProps = {
  contact?: SiteContact
  /** Of a new contact: the first one of a site is its main one. */
  isFirst: boolean
  /** Where it is written: staff and portal have addresses of their own. */
  address: string
  onClose: () => void
}

export function ContactDialog({ contact, isFirst, address, onClose }: ContactDialogProps) {
  const form = useWriteForm(() => (contact ? typedContact(contact) : newContact(isFirst)), {
    of: contact?.id ?? 'nuevo',
    isEdit: contact !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    if (isDone(await send(contact ? 'PUT' : 'POST', address))) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={contact ? 'Editar Contacto' : 'Nuevo Contacto'}
      submitText={contact ? 'Guardar Cambios' : 'Agregar Contacto'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <ContactFields contact={fields} errors={errors} onChange={change} />
    </FormDialog>
  )
}
