/*
 * Opens an existing proposal in the form that new ones use. Handing over `proposal` is what makes
 * that form send a PUT to the record instead of creating another.
 */
import { Head } from '@inertiajs/react'
import type { Proposal, ProposalDocument } from '@/crm/model/proposals'
import type { OfferedDeal } from '@/crm/proposals/dealToSend'
import { ProposalForm } from '@/crm/proposals/ProposalForm'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

type ProposalEditProps = { propuesta: Proposal; deals: OfferedDeal[]; documento?: ProposalDocument | null }

export default function ProposalEdit({ propuesta, deals, documento }: ProposalEditProps) {
  // The back action and the form's cancel link share this address, so both ways out lead to the
  // proposal's own page.
  const page = route('crm.propuestas.show', propuesta.id)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Editar Propuesta"
          subtitle={propuesta.numero_propuesta}
          actions={[backAction(page)]}
        />
      }
    >
      <Head title={`Editar ${propuesta.numero_propuesta}`} />
      <ProposalForm
        deals={deals}
        proposal={propuesta}
        documento={documento}
        submitText="Guardar Cambios"
        cancelHref={page}
      />
    </AppLayout>
  )
}
