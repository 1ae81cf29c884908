/*
 * Lists the pick-up tickets in the hands of providers, page by page, with search, filters and
 * sorting. One list object ties the controls together: filters read and set their values through
 * it, and the table takes its sort order and loading state from it, while the rows come straight
 * from the page props. The desk gets two things more than a provider does: a column with provider
 * and technician, and a menu entry that leads to the summary of a ticket.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, Handshake } from 'lucide-react'
import type { PaginatedData } from '@/lib/page'
import { priorities } from '@/lib/priorities'
import { merchantName } from '@/servicedesk/model/incident'
import {
  longSlotDay,
  type ProviderTicketRecord,
  providerTicketStates,
  scheduledSlot,
  shownState,
  slotHours,
} from '@/servicedesk/model/providerTicket'
import { TicketStateBadge } from '@/servicedesk/providers/TicketStateBadge'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { CheckboxField } from '@/ui/Checkbox'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The two added names are read only by the provider column.
 */
type Row = ProviderTicketRecord & { proveedor?: string | null; tecnico?: string | null }
type ProviderTicketsIndexProps = {
  tickets: PaginatedData<Row>
  filters: Filters
  /** The desk follows all providers. */
  esMesa: boolean
}

/**
 * Uses the incident's internal number if it isn't empty, otherwise the ticket's own, so a row
 * without an incident still has a name.
 */
const nameOf = ({ incidente_velora, numero_ticket }: Row) =>
  incidente_velora?.ticket_qpl_interno || numero_ticket

/**
 * Shown to desk and providers alike. Being outside the component, the array stays the same object
 * from one render to the next.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'ticket',
    header: 'Ticket',
    sortable: true,
    width: '7.5rem',
    cell: ticket => <TwoLines first={nameOf(ticket)} second={ticket.numero_ticket} />,
  },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    width: '20%',
    // merchantName needs an incident, and a ticket may have none; a dash then takes the place of
    // both lines.
    cell: ({ incidente_velora: incident }) =>
      incident ? <TwoLines first={merchantName(incident)} second={incident.comuna_validada} /> : '-',
  },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    phone: 'corner',
    width: '12.5rem',
    // Goes through shownState instead of reading estado directly, just as the ticket's own page
    // does, so list and page show the same state.
    cell: ticket => <TicketStateBadge estado={shownState(ticket)} />,
  },
  {
    key: 'prioridad',
    header: 'Prioridad',
    width: '7rem',
    // A ticket without a priority is shown as media, the same fallback as on its page.
    cell: ({ prioridad }) => <StatusBadge of={priorities} value={prioridad || 'media'} />,
  },
  {
    key: 'visita',
    header: 'Visita',
    width: '14.5rem',
    // Without a scheduled slot there is no day or hour to format, so the cell shows a dash.
    cell: ticket => {
      const visit = scheduledSlot(ticket)
      return visit ? <TwoLines first={longSlotDay(visit.slot.fecha)} second={slotHours(visit.slot)} /> : '-'
    },
  },
]
/**
 * Joins the end of the table only when esMesa is true. A missing provider name shows as a dash,
 * while the technician is passed on as it is.
 */
const PROVIDER: Column<Row> = {
  key: 'proveedor',
  header: 'Proveedor',
  cell: ({ proveedor, tecnico }) => <TwoLines first={proveedor || '-'} second={tecnico} />,
}

/**
 * Choices for the estado_tecnico filter. The ticket's own estado has a separate select, so a stage
 * here can be combined with a state there.
 */
const FIELD_STATES = [
  { value: 'pendiente_asignacion', label: 'Por asignar' },
  { value: 'asignado', label: 'Asignado' },
  { value: 'en_ruta', label: 'En ruta' },
  { value: 'en_sitio', label: 'En sitio' },
  { value: 'finalizado', label: 'Finalizado' },
]
/**
 * Filter name and label of each checkbox. Ticking one sets its filter to the text 'true' and
 * unticking sets an empty text; the box counts as ticked for 'true' alone, so an absent filter
 * leaves it empty.
 */
const FLAGS = [
  ['ocultar_cerrados', 'Ocultar cerrados'],
  ['solo_retirado_qpl', 'Solo retirado por Pavrel'],
  ['solo_retirado_call', 'Solo retirado por call'],
] as const

/** The pick-ups that the desk handed to providers. */
export default function ProviderTicketsIndex({ tickets, filters, esMesa }: ProviderTicketsIndexProps) {
  // `only` names the props that depend on the filters. A new prop that changes with them has to be
  // added here too; esMesa, which stays the same, is left out.
  const list = useServerList(route('qpl.proveedor.tickets.index'), filters, {
    only: ['tickets', 'filters'],
    sortNames: ['sort_by', 'sort_order'],
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tickets de Proveedor"
          subtitle="Retiros en manos de proveedores"
          icon={<Handshake />}
          badge={tickets.meta.total}
        />
      }
    >
      <Head title="Tickets de Proveedor" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar..." />
        <SearchFilter list={list} name="buscar_comercio" placeholder="Comercio..." />
        <SearchFilter list={list} name="buscar_ticket" placeholder="Número de ticket..." />
        <SelectFilter
          list={list}
          name="estado"
          all="Todos los estados"
          options={[...providerTicketStates.options, { value: 'rechazado', label: 'Rechazado' }]}
        />
        <SelectFilter list={list} name="estado_tecnico" all="Todas las etapas" options={FIELD_STATES} />
        {FLAGS.map(([name, label]) => (
          <CheckboxField
            key={name}
            label={label}
            checked={list.value(name) === 'true'}
            onCheckedChange={checked => list.choose({ [name]: checked ? 'true' : '' })}
          />
        ))}
      </ListFilters>
      <DataTable
        label="Tickets de proveedor"
        rows={tickets.data}
        rowKey={({ id }) => id}
        columns={esMesa ? [...COLUMNS, PROVIDER] : COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('qpl.proveedor.tickets.show', id)}
        actions={
          esMesa
            ? ({ id }) => (
                <MenuItem icon={<Eye />} render={<Link href={route('qpl.proveedor.tickets.resumen', id)} />}>
                  Ver resumen
                </MenuItem>
              )
            : undefined
        }
        empty={
          <EmptyList
            icon={Handshake}
            isFiltered={list.isFiltered}
            notFound="Ningún ticket cumple los filtros"
            none="No hay tickets"
            purpose="Aparecen aquí los incidentes que se entregan a un proveedor."
          />
        }
      />
      <Pagination data={tickets} />
    </AppLayout>
  )
}
