/*
 * Creates a deal through a form that can also be sent without a connection. DealFields shows and
 * changes the values, and save posts them; if the write is queued, the form is emptied.
 */
import { type DealChoices, DealFields, fieldsOf } from '@/crm/deals/DealFields'
import { useUser } from '@/lib/useUser'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

export default function CrmDealCreate(choices: DealChoices) {
  const user = useUser()
  // asignado_a comes after the spread, so the current user replaces whatever fieldsOf gave there.
  // The id becomes text, and without a user it is empty.
  const start = { ...fieldsOf(choices), asignado_a: String(user?.id ?? '') }
  const form = useOfflineForm(start)
  const list = route('crm.deals.index')
  // The title is read from the form at the moment of sending, so it names the deal as last typed.
  const save = async () => {
    const outcome = await form.send('POST', route('crm.deals.store'), {
      queuedAs: { title: `Negocio ${form.fields.titulo}` },
    })
    // Another press would make a second one of it.
    if (outcome.kind === 'queued') form.reset()
  }
  return (
    <OfflineFormPage
      form={form}
      title="Nuevo Negocio"
      description="Una oportunidad de venta"
      actions={[backAction(list)]}
      cardTitle="Información del Negocio"
      keptText="El negocio se guardó en este dispositivo y se enviará cuando vuelva la conexión."
      submitText="Crear Negocio"
      cancelHref={list}
      onSubmit={save}
    >
      <DealFields choices={choices} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
