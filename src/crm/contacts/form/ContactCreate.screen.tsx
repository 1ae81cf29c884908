/*
 * Page for a new contact. It works out the starting values from the company's own fields, holds
 * them in a form that can also wait for a connection, and hands them to the shared fields. A
 * submit posts the form to the store route, with the typed first name in the title of the queued
 * write.
 */
import { ContactFields, type ContactFormProps } from '@/crm/contacts/form/ContactFields'
import { contactFields } from '@/crm/contacts/form/contactForm'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

export default function ContactCreate(props: ContactFormProps) {
  // With no contact passed, texts start as '', both ids as null, and an own field with what
  // `startsWith` gives for it.
  const start = contactFields(props.camposCustom)
  const form = useOfflineForm(start)
  const list = route('crm.contactos.index')
  return (
    <OfflineFormPage
      form={form}
      title="Nuevo Contacto"
      description="Una persona, con su empresa y su etapa"
      actions={[backAction(list)]}
      cardTitle="Datos del Contacto"
      keptText="El contacto quedó guardado en este dispositivo y se enviará cuando vuelva la conexión."
      submitText="Crear Contacto"
      cancelHref={list}
      onSubmit={() =>
        form.send('POST', route('crm.contactos.store'), {
          queuedAs: { title: `Crear contacto ${form.fields.nombre}` },
        })
      }
    >
      <ContactFields page={props} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
