/*
 * Lists the WhatsApp flows with their totals, filters and pages, and offers in each row what the
 * flow's state allows. Flows, figures and current filters arrive as props; useServerList takes the
 * index route and those filters, and its result is shared by the filter bar and the table. Viewing
 * and editing are links to other pages, while publishing is a write sent from the row itself,
 * through writeNow, so that it happens at once or not at all.
 */
import { Head, Link } from '@inertiajs/react'
import { CircleCheck, Eye, FilePen, MessageSquareReply, Pencil, Plus, Send } from 'lucide-react'
import { formatDate } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { flowStates, type WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { FlowIcon } from '@/messaging/whatsappFlows/FlowIcon'
import { writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Each count may be missing, and the whole object may be null or left out; the cards then read 0,
 * so a 0 there can also mean that no figure came.
 */
type Stats = Partial<Record<'total' | 'publicados' | 'draft' | 'respuestas_total', number>>
type WhatsAppFlowsPageProps = {
  flows: LinkedData<WhatsAppFlowRecord>
  estadisticas?: Stats | null
  filtros?: Filters
}

/**
 * Outside the component, since no cell needs its state: the array stays the same one from render
 * to render. FlowActions may stand below it because function declarations are hoisted, and the
 * cells run later still.
 */
const COLUMNS: Column<WhatsAppFlowRecord>[] = [
  {
    key: 'name',
    header: 'Nombre',
    phone: 'title',
    cell: ({ name }) => <span className="font-medium">{name}</span>,
  },
  {
    key: 'description',
    header: 'Descripción',
    className: 'max-w-72',
    // `||` rather than `??`, so that an empty text shows the dash too.
    cell: ({ description }) => <span className="block truncate">{description || '-'}</span>,
  },
  {
    key: 'status',
    header: 'Estado',
    phone: 'corner',
    cell: ({ status }) => <StatusBadge of={flowStates} value={status} />,
  },
  {
    key: 'respuestas',
    header: 'Respuestas',
    cell: ({ respuestas_count = 0 }) => <Badge>{respuestas_count}</Badge>,
  },
  { key: 'created_at', header: 'Creado', cell: ({ created_at }) => formatDate(created_at) },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    cell: flow => <FlowActions flow={flow} />,
  },
]

/**
 * Only a flow in state DRAFT can be edited or published from here; in another state just the link
 * to view it remains. The buttons hold icons without text, so each `aria-label` names the flow as
 * well, or a screen reader would read out the same words in each row.
 */
function FlowActions({ flow: { id, status, name } }: { flow: WhatsAppFlowRecord }) {
  // `as const` keeps the two values as literal types; as plain strings they might not fit the
  // props they are spread into.
  const link = { variant: 'ghost', size: 'icon' } as const
  // Publishing without a connection shows a toast and sends nothing. `void` marks that the click
  // handler doesn't wait for the promise that writeNow returns.
  return (
    <span className="inline-flex">
      <ButtonLink
        {...link}
        href={route('whatsapp.flows-meta.show', id)}
        title="Ver flow"
        aria-label={`Ver flow ${name}`}
      >
        <Eye />
      </ButtonLink>
      {status === 'DRAFT' && (
        <>
          <ButtonLink
            {...link}
            href={route('whatsapp.flows-meta.edit', id)}
            title="Editar"
            aria-label={`Editar ${name}`}
          >
            <Pencil />
          </ButtonLink>
          <Button
            {...link}
            className="text-success-ink"
            title="Publicar"
            aria-label={`Publicar ${name}`}
            onClick={() => void writeNow('POST', route('whatsapp.flows-meta.publicar', id))}
          >
            <Send />
          </Button>
        </>
      )}
    </span>
  )
}

export default function WhatsAppFlowsPage({ flows, estadisticas, filtros = {} }: WhatsAppFlowsPageProps) {
  const list = useServerList(route('whatsapp.flows-meta.index'), filtros, { wait: 300 })
  const create = route('whatsapp.flows-meta.create')
  return (
    <AppLayout
      header={
        <PageHeader
          title="WhatsApp Flows Meta"
          subtitle="Formularios nativos de WhatsApp Business Platform"
          icon={<FlowIcon />}
          actions={[{ label: 'Crear Flow', icon: <Plus />, href: create }]}
        />
      }
    >
      <Head title="WhatsApp Flows Meta" />
      <Alert>
        <b>WhatsApp Flows</b> son formularios interactivos nativos de WhatsApp que permiten recopilar
        información estructurada de los usuarios directamente dentro de la aplicación de WhatsApp, sin
        necesidad de redirigir a sitios externos.
      </Alert>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="Total Flows" value={estadisticas?.total ?? 0} />
        <MetricCard
          title="Publicados"
          value={estadisticas?.publicados ?? 0}
          tone="success"
          icon={<CircleCheck />}
        />
        <MetricCard title="Borradores" value={estadisticas?.draft ?? 0} tone="neutral" icon={<FilePen />} />
        <MetricCard
          title="Respuestas totales"
          value={estadisticas?.respuestas_total ?? 0}
          icon={<MessageSquareReply />}
        />
      </div>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar flows..." />
        <SelectFilter list={list} name="status" all="Todos" options={flowStates.options} />
      </ListFilters>
      <DataTable
        label="Flows"
        rows={flows.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyState
            icon={FlowIcon}
            title="No hay flows creados"
            action={
              <Link href={create} className="text-primary-ink hover:underline">
                Crear primer flow
              </Link>
            }
          />
        }
      />
      <LinkPager data={flows} />
    </AppLayout>
  )
}
