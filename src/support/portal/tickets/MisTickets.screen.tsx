/*
 * Lists a customer's tickets, with a search, a state filter and a way to open a new one. The
 * server hands in the rows and the filters in force. useServerList takes those filters and the
 * list's address, and its result drives the search bar and marks the section as busy while
 * loading. TicketRow draws what a ticket shows in any list, and this screen adds the category and
 * the dates.
 */
import { Head } from '@inertiajs/react'
import type { LinkedData } from '@/lib/page'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PortalPlusIcon, PortalTicketIcon } from '@/shell/portal/icons'
import { isNarrowed, ListSearch } from '@/shell/portal/ListSearch'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import type { SupportTicket } from '@/support/model/ticket'
import { ListFoot } from '@/support/portal/ListFoot'
import { TicketRow } from '@/support/portal/tickets/TicketRow'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * TicketRow needs the id, number, subject and badge; the category and the two dates are drawn by
 * this screen itself. A field that either comes to show has to be added here too.
 */
export type PortalTicketRow = Pick<
  SupportTicket,
  'id' | 'numero_ticket' | 'estado_badge' | 'asunto' | 'categoria' | 'created_at' | 'updated_at'
>

const STATES = [
  { value: 'todos', label: 'Todos' },
  { value: 'nuevo', label: 'Nuevos' },
  { value: 'en_proceso', label: 'En Proceso' },
  { value: 'pendiente', label: 'Pendientes' },
  { value: 'resuelto', label: 'Resueltos' },
  { value: 'cerrado', label: 'Cerrados' },
] as const

type MisTicketsProps = { tickets: LinkedData<PortalTicketRow>; filters: Filters }

export default function MisTickets({ tickets, filters }: MisTicketsProps) {
  const list = useServerList(route('soporte.cliente.tickets.index'), filters, { wait: 300 })
  // Used twice: by the button in the header, and by the one in the empty list when no filter is
  // set.
  const create = route('soporte.cliente.tickets.create')
  // An empty list means one of two things: the filters match nothing, or there is no ticket yet.
  // This tells them apart, and the button to create a first ticket appears only in the second
  // case. The name estado has to be the same one that ListSearch is given below.
  const narrowed = isNarrowed(list, 'estado')
  // A ticket without a category shows only its date of creation. A category whose color is null
  // gets undefined as its background, which React leaves out, so the dot takes up its room but has
  // no fill.
  return (
    <>
      <Head title="Mis Tickets - Portal de Clientes" />
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div>
          <h1 className="font-semibold text-xl">Mis Tickets</h1>
          <p className="text-muted-foreground">Gestiona y da seguimiento a tus solicitudes de soporte.</p>
        </div>
        <ButtonLink href={create}>
          <PortalPlusIcon aria-hidden />
          Nuevo Ticket
        </ButtonLink>
      </header>
      <ListSearch
        list={list}
        placeholder="Buscar por número o asunto..."
        state={{ name: 'estado', label: 'Estado', options: STATES }}
      />
      <section className="card" aria-busy={list.loading}>
        {tickets.data.length === 0 ? (
          <EmptyState
            icon={PortalTicketIcon}
            title="No se encontraron tickets"
            description={
              narrowed ? 'Intenta cambiar los filtros de búsqueda.' : 'Crea tu primer ticket de soporte.'
            }
            action={
              !narrowed && (
                <ButtonLink size="small" href={create}>
                  <PortalPlusIcon aria-hidden />
                  Crear Ticket
                </ButtonLink>
              )
            }
          />
        ) : (
          <ul className="divide-y divide-border">
            {tickets.data.map(ticket => (
              <TicketRow
                key={ticket.id}
                ticket={ticket}
                aside={
                  <span className="text-muted-foreground text-xs max-phone:hidden">{ticket.updated_at}</span>
                }
              >
                <span className="flex flex-wrap items-center gap-x-3 text-muted-foreground text-xs">
                  {ticket.categoria && (
                    <span className="inline-flex items-center gap-1.5">
                      <span
                        aria-hidden
                        className="size-2 rounded-full"
                        style={{ backgroundColor: ticket.categoria.color ?? undefined }}
                      />
                      {ticket.categoria.nombre}
                    </span>
                  )}
                  <span>Creado: {ticket.created_at}</span>
                </span>
              </TicketRow>
            ))}
          </ul>
        )}
        <ListFoot data={tickets} />
      </section>
    </>
  )
}
MisTickets.layout = SoporteClienteLayout
