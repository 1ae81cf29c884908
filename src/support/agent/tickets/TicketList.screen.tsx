/*
 * Lists the support tickets page by page, with filters, sorting, an export and, for those who may
 * edit, creating and importing. The rows and the current filters come from the server as props.
 * `useServerList` ties them to the filter fields, the table's sorting and its loading state. The
 * export reads the same filter values, so it follows what is set on screen. Both dialogs hang on
 * one piece of state, and their buttons are offered only to users with the edit permission.
 */
import { Head } from '@inertiajs/react'
import { Download, Plus, Upload } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { fetchWithRetry } from '@/lib/http'
import type { PaginatedData } from '@/lib/page'
import { fullName, peopleOptions } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { saveReply } from '@/lib/saveFile'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { CrearTicketModal } from '@/support/agent/tickets/CrearTicketModal'
import { exportAddress } from '@/support/agent/tickets/exportAddress'
import { ImportarTicketsModal } from '@/support/agent/tickets/ImportarTicketsModal'
import { TicketBadge } from '@/support/agent/tickets/TicketBadge'
import { type SupportTicket, ticketStates } from '@/support/model/ticket'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { appToast } from '@/ui/toast'

/**
 * Just the ticket fields that the table reads. Here `agente` is a finished name or null, not a
 * person's record as in the list of choices.
 */
type Row = Pick<
  SupportTicket,
  | 'id'
  | 'numero_ticket'
  | 'asunto'
  | 'estado_badge'
  | 'prioridad_badge'
  | 'categoria'
  | 'usuario_cliente'
  | 'updated_at'
> & { agente: string | null }

/**
 * What the filters and the dialog for a new ticket offer to choose from. Both get the same full
 * lists, with `activo` telling which entries are switched off.
 */
export type TicketChoices = {
  /** Those that are switched off still find older tickets; so do agents who take no more. */
  categorias: { id: number; nombre: string; activo: boolean }[]
  agentes: { id: number; nombre: string; apellido: string; activo?: boolean }[]
}

/**
 * Uses `||` and not `??`, so that an empty name also becomes a dash.
 */
const customerName = ({ usuario_cliente }: Row) => fullName(usuario_cliente) || '—'

/**
 * Defined outside the component because no cell needs its state, so the table gets the same array
 * on every render. The columns marked `sortable` are the state and the last change.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'asunto',
    header: 'Ticket',
    // Filtering out the missing part keeps the separator from dangling: ticket 12 in category
    // Ventas gives `#12 · Ventas`, and without a category just `#12`.
    cell: ticket => (
      <TwoLines
        first={ticket.asunto}
        second={[`#${ticket.numero_ticket}`, ticket.categoria?.nombre].filter(Boolean).join(' · ')}
      />
    ),
  },
  {
    key: 'cliente',
    header: 'Cliente',
    width: '18%',
    cell: ticket => (
      <TwoLines first={customerName(ticket)} second={ticket.usuario_cliente?.crm_empresa?.nombre_empresa} />
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '9.5rem',
    phone: 'corner',
    sortable: true,
    // The state is drawn without a visible border and the priority with one, which tells the two
    // badges apart when their colours are alike.
    cell: ticket => <TicketBadge badge={ticket.estado_badge} filled />,
  },
  {
    key: 'prioridad',
    header: 'Prioridad',
    width: '6.5rem',
    cell: ticket => <TicketBadge badge={ticket.prioridad_badge} />,
  },
  {
    key: 'agente',
    header: 'Agente',
    width: '8rem',
    // Null means that nobody has the ticket yet.
    cell: ticket => ticket.agente ?? 'Sin asignar',
  },
  {
    key: 'updated_at',
    header: 'Último cambio',
    width: '9.5rem',
    sortable: true,
    cell: ticket => <span className="whitespace-nowrap">{formatDateTime(ticket.updated_at)}</span>,
  },
]

type TicketListProps = TicketChoices & { tickets: PaginatedData<Row>; filters: Filters }

export default function TicketList({ tickets, filters, categorias, agentes }: TicketListProps) {
  const user = useUser()
  // A change of filter asks the server for these two props only. Categories and agents stay as
  // they were first loaded, so a new prop that depends on the filters has to be added to `only`.
  const list = useServerList(route('soporte.admin.tickets.index'), filters, { only: ['tickets', 'filters'] })
  // One value for both dialogs, so they can't be open at the same time.
  const [dialog, setDialog] = useState<'create' | 'import' | null>(null)
  const { busy: exporting, run } = useBusy()
  // Decides only which buttons are shown. The export stays available to users without this
  // permission.
  const mayEdit = can(user, 'editar soporte tickets')

  // `run` keeps the button disabled until the promise settles, which covers fetching as well as
  // saving. The `catch` sits inside, so a failure in either step ends in one message and not in an
  // unhandled rejection.
  const exportList = () =>
    run(() =>
      fetchWithRetry(exportAddress(route('soporte.admin.tickets.exportar'), list.value))
        .then(reply => saveReply(reply))
        .catch(() => appToast.error('No se pudo exportar la lista')),
    )

  // The state filter adds `cerrado` to the shared options by hand, so closed tickets can be looked
  // for here although the select in the ticket's sidebar doesn't add it. The category filter lists
  // every category, switched off or not.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tickets de Soporte"
          badge={tickets.meta.total}
          actions={[
            ...(mayEdit
              ? [{ label: 'Nuevo Ticket', icon: <Plus />, onClick: () => setDialog('create') }]
              : []),
            {
              label: exporting ? 'Exportando...' : 'Exportar',
              icon: <Download />,
              variant: 'outline' as const,
              disabled: exporting,
              onClick: () => void exportList(),
            },
            ...(mayEdit
              ? [
                  {
                    label: 'Importar',
                    icon: <Upload />,
                    variant: 'outline' as const,
                    onClick: () => setDialog('import'),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title="Tickets - Soporte Técnico" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar ticket o cliente..." />
        <SelectFilter
          list={list}
          name="estado"
          all="Todos los estados"
          options={[...ticketStates.options, { value: 'cerrado', label: 'Cerrado' }]}
        />
        <SelectFilter list={list} name="prioridad" all="Todas las prioridades" options={priorities.options} />
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <SelectFilter list={list} name="agente_id" all="Todos los agentes" options={peopleOptions(agentes)} />
      </ListFilters>
      <DataTable
        label="Tickets de soporte"
        rows={tickets.data}
        rowKey={ticket => ticket.id}
        hrefOf={ticket => route('soporte.admin.tickets.show', ticket.id)}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="Ningún ticket con estos filtros"
            none="No hay tickets"
            purpose="Lo que tus clientes preguntan o piden llega aquí, desde el portal o porque lo anotas tú."
          />
        }
      />
      <Pagination data={tickets} />
      <CrearTicketModal
        open={dialog === 'create'}
        onClose={() => setDialog(null)}
        categorias={categorias}
        agentes={agentes}
      />
      <ImportarTicketsModal open={dialog === 'import'} onClose={() => setDialog(null)} />
    </AppLayout>
  )
}
