/*
 * Renders the page for a new Flow, with a way back to the list. The form gets no record, and by
 * that it knows to store a new one with POST.
 */
import { Head } from '@inertiajs/react'
import { FlowForm } from '@/messaging/whatsappFlows/FlowForm'
import { FlowIcon } from '@/messaging/whatsappFlows/FlowIcon'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

export default function FlowCreate() {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Crear Flow"
          subtitle="Un formulario que los clientes completan dentro de WhatsApp"
          icon={<FlowIcon />}
          actions={[backAction(route('whatsapp.flows-meta.index'))]}
        />
      }
    >
      <Head title="Crear Flow" />
      <FlowForm />
    </AppLayout>
  )
}
