/*
 * Shows the empty proposal form, and works out from the `deal_id` of the address where its back
 * and cancel links lead.
 */
import { Head } from '@inertiajs/react'
import type { OfferedDeal } from '@/crm/proposals/dealToSend'
import { ProposalForm } from '@/crm/proposals/ProposalForm'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

/**
 * Without the `deals` prop the form gets an empty list, and says there that nothing can be chosen.
 */
export default function ProposalCreate({ deals = [] }: { deals?: OfferedDeal[] }) {
  const user = useUser()
  const asked = new URLSearchParams(location.search).get('deal_id')
  // The query gives text or null, so ids are compared as strings. Without the permission or a
  // match, `origin` falls back to the list.
  const deal = can(user, 'ver crm negocios') && deals.find(({ id }) => String(id) === asked)
  // Back to where it was begun.
  const origin = deal ? route('crm.deals.show', deal.id) : route('crm.propuestas.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva Propuesta"
          subtitle="Una oferta para un negocio"
          actions={[backAction(origin)]}
        />
      }
    >
      <Head title="Nueva Propuesta" />
      <ProposalForm deals={deals} submitText="Guardar Propuesta" cancelHref={origin} />
    </AppLayout>
  )
}
