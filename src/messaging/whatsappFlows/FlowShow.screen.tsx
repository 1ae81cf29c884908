/*
 * Shows one Flow with its numbers, its facts and a preview of its screens. The status decides what
 * can be done: a draft can be edited and published, and answers can be opened in any state. The
 * page holds no state, so everything on it follows from the `flow` it is given.
 */
import { Head } from '@inertiajs/react'
import { CircleCheck, MessageSquareReply, Pencil, Send } from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import { flowStates, type WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { FlowIcon } from '@/messaging/whatsappFlows/FlowIcon'
import { FlowPreview } from '@/messaging/whatsappFlows/FlowPreview'
import { writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

export default function FlowShow({ flow }: { flow: WhatsAppFlowRecord }) {
  // The zeros stand in only where a count is undefined; null would pass through.
  const { id, name, status, respuestas_count = 0, completions_count = 0 } = flow
  // Built on every render, but added to the header only while the status is `DRAFT`.
  const ofDraft: PageHeaderAction[] = [
    { label: 'Editar', icon: <Pencil />, href: route('whatsapp.flows-meta.edit', id), variant: 'outline' },
    {
      label: 'Publicar',
      icon: <Send />,
      // The result is dropped: nothing here waits for it or changes the status on the page, which
      // comes from `flow` alone.
      onClick: () => void writeNow('POST', route('whatsapp.flows-meta.publicar', id)),
    },
  ]
  // “Ver respuestas” is the prominent action once the Flow is no longer a draft; before that it is
  // outlined like “Editar”. A record without screens gives the preview an empty list, for which it
  // has its own text.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          icon={<FlowIcon />}
          badge={<StatusBadge of={flowStates} value={status} />}
          actions={[
            backAction(route('whatsapp.flows-meta.index')),
            {
              label: 'Ver respuestas',
              icon: <MessageSquareReply />,
              href: route('whatsapp.flows-meta.respuestas', id),
              variant: status === 'DRAFT' ? 'outline' : 'default',
            },
            ...(status === 'DRAFT' ? ofDraft : []),
          ]}
        />
      }
    >
      <Head title={name} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_24rem]">
        <div className="flex flex-col gap-4">
          <div className="grid grid-cols-2 gap-3">
            <MetricCard title="Respuestas" value={respuestas_count} icon={<MessageSquareReply />} />
            <MetricCard title="Completadas" value={completions_count} tone="success" icon={<CircleCheck />} />
          </div>
          <Card title="Información">
            <Facts
              facts={[
                ['Descripción', flow.description],
                ['ID en WhatsApp', flow.flow_id],
                ['Creado', formatDateTime(flow.created_at)],
              ]}
            />
          </Card>
        </div>
        <Card title="Vista previa">
          <FlowPreview pantallas={flow.pantallas ?? []} />
        </Card>
      </div>
    </AppLayout>
  )
}
