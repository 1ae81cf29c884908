import { Head } from '@inertiajs/react'
import type { OfferedDeal } from '@/crm/proposals/dealToSend'
import { ProposalForm } from '@/crm/proposals/ProposalForm'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

export default function ProposalCreate({ deals = [] }: { deals?: OfferedDeal[] }) {
  const list = route('crm.propuestas.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva Propuesta"
          subtitle="Una oferta para un negocio"
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Nueva Propuesta" />
      <ProposalForm deals={deals} submitText="Guardar Propuesta" cancelHref={list} />
    </AppLayout>
  )
}
