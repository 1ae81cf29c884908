/*
 * Shows one page of tickets in a table with filters, sorting and links to each ticket. The rows
 * and current filters come in as page props; useServerList ties them to the list's address and
 * supplies the sort, loading and filtered states that the filters and the table share. A
 * permission check decides whether creating and editing are offered. The component keeps no state
 * of its own, so what it shows follows from its props and hooks.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, Pencil, Plus } from 'lucide-react'
import {
  EstadoTicketBadge,
  type FieldServiceTicketRecord,
  PrioridadTicketBadge,
  ticketStates,
} from '@/fieldservice/model/tickets'
import { formatDateTime } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { shortName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { SeveralFilter } from '@/shell/lists/SeveralFilter'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

type TicketListProps = {
  /**
   * The rows come from data, while the number beside the title is meta.total and not the count of
   * rows on this page.
   */
  tickets: PaginatedData<FieldServiceTicketRecord>
  /**
   * The filters as the page received them, handed to useServerList as the starting point for the
   * filter controls.
   */
  filters: Filters
  /**
   * Become the options of the technician filter, after a fixed 'ninguno' entry that stands for
   * tickets without one. That word shares the tecnico_id filter with the real ids, so it must stay
   * distinct from them.
   */
  tecnicos: { id: number; name: string }[]
  /**
   * Used for the service filter only; the table has no service column.
   */
  servicios: { id: number; nombre: string }[]
}

/** All field-service tickets of the company, for those who dispatch them. */
export default function TicketList({ tickets, filters, tecnicos, servicios }: TicketListProps) {
  const empresa = useTenantId()
  // Governs the create button in the header and the edit entry in each row's menu. Opening a
  // ticket does not depend on it.
  const mayEdit = can(useUser(), 'editar tickets field service')
  // The action becomes the last part of the route name, so the row link and both menu entries
  // share one place for the company and ticket parameters. A new action needs a route of the same
  // pattern.
  const at = (action: 'show' | 'edit', { id }: FieldServiceTicketRecord) =>
    route(`fieldservice.coordinador.tickets.${action}`, { empresa, ticket: id })
  // Names the props that change with the list. Technicians and services are left out, as the
  // filter options stay the same whatever is being filtered.
  const list = useServerList(route('fieldservice.coordinador.tickets', { empresa }), filters, {
    only: ['tickets', 'filters'],
  })
  useTenantEntityRealtime('FieldServiceTicket', empresa)

  // Client, technician, scheduled date and priority can be sorted; ticket and state cannot.
  // Columns without a width share what the fixed ones leave.
  const columns: Column<FieldServiceTicketRecord>[] = [
    {
      key: 'titulo',
      header: 'Ticket',
      width: '24%',
      cell: ticket => <TwoLines first={ticket.titulo} second={`#${ticket.numero_ticket}`} />,
    },
    {
      key: 'cliente',
      header: 'Cliente',
      sortable: true,
      // Uses || so that an empty name is passed over just like a missing one: nombre first, then
      // razon_social, then a dash. A ticket without a service point simply has no second line
      // text.
      cell: ({ cliente, punto_servicio }) => (
        <TwoLines first={cliente?.nombre || cliente?.razon_social || '—'} second={punto_servicio?.nombre} />
      ),
    },
    {
      key: 'tecnico',
      header: 'Técnico',
      className: 'truncate',
      sortable: true,
      // An empty result from shortName also counts as no technician, which covers a ticket that
      // has nobody assigned.
      cell: ({ tecnico }) => shortName(tecnico) || 'Sin asignar',
    },
    {
      key: 'fecha_agendada',
      header: 'Agendado',
      sortable: true,
      width: '9.5rem',
      // Called without the fallback text that other places pass, so a ticket with no date shows
      // whatever formatDateTime gives by default.
      cell: ({ fecha_agendada }) => formatDateTime(fecha_agendada),
    },
    {
      key: 'prioridad',
      header: 'Prioridad',
      sortable: true,
      width: '7rem',
      cell: ({ prioridad }) => <PrioridadTicketBadge prioridad={prioridad} />,
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '11rem',
      phone: 'corner',
      cell: ({ estado }) => <EstadoTicketBadge estado={estado} />,
    },
  ]

  return (
    <AppLayout
      header={
        <PageHeader
          title="Tickets de Terreno"
          badge={tickets.meta.total}
          actions={
            mayEdit
              ? [
                  {
                    label: 'Crear Ticket',
                    icon: <Plus />,
                    href: route('fieldservice.coordinador.tickets.create', { empresa }),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Tickets de Terreno" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar ticket, cliente o serie..." />
        <SeveralFilter list={list} name="estado" all="Todos los estados" options={ticketStates.options} />
        <SelectFilter list={list} name="prioridad" all="Todas las prioridades" options={priorities.options} />
        <SelectFilter
          list={list}
          name="tecnico_id"
          all="Todos los técnicos"
          options={[
            { value: 'ninguno', label: 'Sin asignar' },
            ...tecnicos.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
        <SelectFilter
          list={list}
          name="servicio_id"
          all="Todos los servicios"
          options={servicios.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <DaysFilter list={list} names={['desde', 'hasta']} label="Agendado" />
      </ListFilters>
      <DataTable
        label="Tickets de terreno"
        rows={tickets.data}
        rowKey={({ id }) => id}
        columns={columns}
        sort={list.sort}
        loading={list.loading}
        hrefOf={ticket => at('show', ticket)}
        actions={ticket => (
          <>
            <MenuItem icon={<Eye />} render={<Link href={at('show', ticket)} />}>
              Ver
            </MenuItem>
            {mayEdit && (
              <MenuItem icon={<Pencil />} render={<Link href={at('edit', ticket)} />}>
                Editar
              </MenuItem>
            )}
          </>
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron tickets"
            none="No hay tickets"
            purpose="Un ticket es una visita a un cliente, con su técnico y su hora."
          />
        }
      />
      <Pagination data={tickets} />
    </AppLayout>
  )
}
