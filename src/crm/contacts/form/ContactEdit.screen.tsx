/*
 * Page that changes one contact. The row sent with the page fills the form, the shared fields edit
 * it, and a submit puts it to that contact's update route. Going back, cancelling and the queued
 * write all point to the contact's own page.
 */
import type { ContactRow } from '@/crm/contacts/contactRow'
import { ContactFields, type ContactFormProps } from '@/crm/contacts/form/ContactFields'
import { contactFields } from '@/crm/contacts/form/contactForm'
import { fullName } from '@/lib/people'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

export default function ContactEdit({ contacto, ...props }: ContactFormProps & { contacto: ContactRow }) {
  const { id } = contacto
  // A sub-stage belongs to one stage, so the two are named as a pair: one taken without the other
  // could leave a sub-stage under a stage that doesn't have it.
  const form = useOfflineForm(contactFields(props.camposCustom, contacto), {
    together: [['etapa', 'sub_etapa']],
    isEdit: true,
  })
  const page = route('crm.contactos.show', id)
  return (
    <OfflineFormPage
      form={form}
      title="Editar Contacto"
      description={fullName(contacto)}
      actions={[backAction(page)]}
      cardTitle="Datos del Contacto"
      keptText="Los cambios quedaron guardados en este dispositivo y se enviarán cuando vuelva la conexión."
      submitText="Guardar Cambios"
      cancelHref={page}
      onSubmit={() =>
        form.send('PUT', route('crm.contactos.update', id), {
          queuedAs: { title: `Cambiar a ${fullName(contacto)}`, href: page },
        })
      }
    >
      <ContactFields page={props} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
