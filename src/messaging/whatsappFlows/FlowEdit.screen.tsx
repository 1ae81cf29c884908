/*
 * Renders the page for changing a Flow, with a way back to that Flow's own page. The form is
 * filled from the record and saves over it as long as its status is `DRAFT`; otherwise it stores a
 * new one.
 */
import { Head } from '@inertiajs/react'
import type { WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { FlowForm } from '@/messaging/whatsappFlows/FlowForm'
import { FlowIcon } from '@/messaging/whatsappFlows/FlowIcon'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

export default function FlowEdit({ flow }: { flow: WhatsAppFlowRecord }) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Editar Flow"
          subtitle="Los cambios se ven cuando lo publicas"
          icon={<FlowIcon />}
          actions={[backAction(route('whatsapp.flows-meta.show', flow.id))]}
        />
      }
    >
      <Head title="Editar Flow" />
      <FlowForm flow={flow} />
    </AppLayout>
  )
}
