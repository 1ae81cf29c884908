/*
 * Shows the history of WhatsApp calls as totals, filters and a paged table. The server supplies
 * the rows, the totals and the filters in force; useServerList turns those filters into the list
 * object that the filter controls, the loading state and the empty message share. The export link
 * is built from the same filters, so it carries the conditions the page was loaded with. Nothing
 * here writes data.
 */
import { Head } from '@inertiajs/react'
import {
  Clock,
  DollarSign,
  Download,
  Phone,
  PhoneIncoming,
  PhoneMissed,
  PhoneOutgoing,
  Settings,
} from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { callStatuses, type WhatsAppCallRecord, type WhatsAppCallStats } from '@/messaging/model/callLog'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { type Column, DataTable } from '@/ui/DataTable'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Whatever isn't 'inbound' is drawn as outgoing, including a value not foreseen here. The icon
 * stands alone in its cell, so its label is what tells a screen reader the direction.
 */
const CallDirectionIcon = ({ direction }: Pick<WhatsAppCallRecord, 'direction'>) =>
  direction === 'inbound' ? (
    <PhoneIncoming className="size-4 text-success-ink" aria-label="Entrante" />
  ) : (
    <PhoneOutgoing className="size-4 text-info-ink" aria-label="Saliente" />
  )

/**
 * Fixed-width digits keep phone numbers and durations lined up from row to row.
 */
const mono = (text: string) => <span className="font-mono">{text}</span>

/**
 * The direction component can stand directly as a cell because it picks direction from the row it
 * is given. Phone numbers get their plus sign here, so from and to are expected without one: a
 * value that already had it would show two.
 */
const COLUMNS: Column<WhatsAppCallRecord>[] = [
  { key: 'direction', header: 'Dirección', cell: CallDirectionIcon },
  { key: 'from', header: 'Desde', phone: 'title', cell: ({ from }) => mono(`+${from}`) },
  { key: 'to', header: 'Hacia', cell: ({ to }) => mono(`+${to}`) },
  {
    key: 'status',
    header: 'Estado',
    phone: 'corner',
    // The badge looks the status up in callStatuses, so wording for a new status belongs there and
    // not in this table.
    cell: ({ status }) => <StatusBadge of={callStatuses} value={status} />,
  },
  {
    key: 'duracion',
    header: 'Duración',
    align: 'end',
    // The || also catches an empty text, so a call without a duration shows '--:--' and not a
    // blank cell. Country and cost fall back to a dash in the same way.
    cell: ({ duracion_formateada }) => mono(duracion_formateada || '--:--'),
  },
  { key: 'pais', header: 'País', cell: ({ pais_codigo }) => pais_codigo || '-' },
  { key: 'costo', header: 'Costo', align: 'end', cell: ({ costo_formateado }) => costo_formateado || '-' },
  {
    key: 'created_at',
    header: 'Fecha',
    cell: ({ created_at }) => <span className="text-muted-foreground">{formatDateTime(created_at)}</span>,
  },
]

/**
 * Just the page of calls is required; the rest may be left out.
 */
type WhatsAppCallsPageProps = {
  llamadas: LinkedData<WhatsAppCallRecord>
  /**
   * May be null as well as missing, which a default in the destructuring would not cover, as
   * defaults apply to undefined alone. That is why each card reads it with optional chaining and
   * brings its own fallback.
   */
  estadisticas?: WhatsAppCallStats | null
  /**
   * The filter by number appears only from two numbers up, since with a single one there is
   * nothing to choose between.
   */
  numerosDisponibles?: WhatsAppNumber[]
  /**
   * The filters as the server applied them, which can lag behind what is being typed in the search
   * box.
   */
  filtros?: Filters
}

export default function WhatsAppCallsPage(props: WhatsAppCallsPageProps) {
  const { llamadas, estadisticas: stats, numerosDisponibles = [], filtros = {} } = props
  // One list object has to serve all the filters as well as the table, so that they agree on what
  // is loading and whether anything is filtered.
  const list = useServerList(route('whatsapp.llamadas.index'), filtros, { wait: 300 })
  // Drops empty filters, since URLSearchParams would write a null as the word null. With direction
  // 'inbound' and status '' the export address ends in ?direction=inbound; with no filters it ends
  // in a bare question mark. The type guard tells TypeScript that the remaining pairs are text,
  // which the truth test alone would not.
  const inForce = Object.entries(filtros).filter((entry): entry is [string, string] => Boolean(entry[1]))
  // The totals come from estadisticas and are not added up from the rows, because llamadas.data
  // holds just the current page. When the table is empty, isFiltered lets the message tell a
  // search without matches from a history without calls.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Llamadas de WhatsApp"
          subtitle="Historial de llamadas entrantes y salientes"
          icon={<Phone />}
          actions={[
            {
              label: 'Tarifas',
              icon: <Settings />,
              variant: 'outline',
              href: route('whatsapp.llamadas.tarifas'),
            },
            {
              label: 'Exportar',
              icon: <Download />,
              variant: 'outline',
              external: true,
              href: `${route('whatsapp.llamadas.exportar')}?${new URLSearchParams(inForce)}`,
            },
          ]}
        />
      }
    >
      <Head title="Llamadas WhatsApp" />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 xl:grid-cols-6">
        <MetricCard title="Total" value={stats?.total ?? 0} />
        <MetricCard title="Entrantes" value={stats?.entrantes ?? 0} tone="success" icon={<PhoneIncoming />} />
        <MetricCard title="Salientes" value={stats?.salientes ?? 0} tone="info" icon={<PhoneOutgoing />} />
        <MetricCard title="Perdidas" value={stats?.perdidas ?? 0} tone="error" icon={<PhoneMissed />} />
        <MetricCard
          title="Duración Total"
          value={stats?.duracion_total_formateada || '00:00'}
          tone="neutral"
          icon={<Clock />}
        />
        <MetricCard
          title="Costo Total"
          value={stats?.costo_total_formateado || '$0.00 USD'}
          tone="neutral"
          icon={<DollarSign />}
        />
      </div>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número..." />
        <SelectFilter
          list={list}
          name="direction"
          all="Todas"
          options={[
            { value: 'inbound', label: 'Entrantes' },
            { value: 'outbound', label: 'Salientes' },
          ]}
        />
        <SelectFilter
          list={list}
          name="status"
          all="Todos"
          options={[
            { value: 'ended', label: 'Finalizadas' },
            { value: 'missed', label: 'Perdidas' },
            { value: 'failed', label: 'Fallidas' },
          ]}
        />
        {numerosDisponibles.length > 1 && (
          <SelectFilter
            list={list}
            name="phone_number_id"
            all="Todos los números"
            options={numerosDisponibles.map(number => ({
              value: number.phone_number_id,
              label: numberTitle(number),
            }))}
          />
        )}
      </ListFilters>
      <DataTable
        label="Llamadas"
        rows={llamadas.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={Phone}
            none="No hay llamadas registradas"
            purpose="Las llamadas por WhatsApp quedan aquí, con su duración y su costo."
          />
        }
      />
      <LinkPager data={llamadas} />
    </AppLayout>
  )
}
