/*
 * Edits a deal with the same fields as the create screen, filled from the saved deal. Submitting
 * puts them to the deal's update route, and a write that has to wait carries a title and a link to
 * the deal's page.
 */
import { type DealChoices, DealFields, fieldsOf, TOGETHER } from '@/crm/deals/DealFields'
import type { Deal } from '@/crm/model/deals'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

/**
 * Everything except the deal is gathered into choices, the same shape the create screen receives
 * as its props.
 */
export default function CrmDealEdit({ deal, ...choices }: DealChoices & { deal: Deal }) {
  const form = useOfflineForm(fieldsOf(choices, deal), { together: TOGETHER, isEdit: true })
  // One address serves the back action, the cancel link and the queued write.
  const page = route('crm.deals.show', deal.id)
  return (
    <OfflineFormPage
      form={form}
      title="Editar Negocio"
      description={deal.titulo}
      actions={[backAction(page)]}
      cardTitle="Información del Negocio"
      keptText="Los cambios se guardaron en este dispositivo y se enviarán cuando vuelva la conexión."
      submitText="Guardar Cambios"
      cancelHref={page}
      onSubmit={() =>
        form.send('PUT', route('crm.deals.update', deal.id), {
          queuedAs: { title: `Negocio ${form.fields.titulo}`, href: page },
        })
      }
    >
      <DealFields choices={choices} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
