/*
 * Lists the portal user's tickets with a search box, two filters and a pager. The server does the
 * filtering: each choice goes through the list hook to the tickets route, and the rows come back
 * as props. Only the search text being typed lives here, until the form is submitted or a filter
 * is changed. The tickets on the current page are also handed to the offline hook.
 */
import { Head } from '@inertiajs/react'
import { Search, Ticket } from 'lucide-react'
import { useState } from 'react'
import { listStates, type PortalTicket, portalPriorities } from '@/fieldservice/portal/tickets/portalTicket'
import { TicketRow } from '@/fieldservice/portal/tickets/TicketRow'
import type { LinkedData } from '@/lib/page'
import { useFsTicketsOffline } from '@/offline/hooks/collections'
import { LinkPager } from '@/shell/lists/LinkPager'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { EmptyState } from '@/ui/EmptyState'
import { Input, NativeSelect } from '@/ui/Field'

type MisTicketsProps = { tickets: LinkedData<PortalTicket>; filters?: Filters }

/**
 * Stands for "no filter" in the two selects only. It is turned into an empty string before
 * anything is sent, so the server does not receive it from here.
 */
const ALL = 'all'

/**
 * The filters may be missing on a plain visit; the empty default lets the search text be read
 * without a check.
 */
export default function MisTickets({ tickets, filters = {} }: MisTicketsProps) {
  const list = useServerList(route('fieldservice.portal.tickets'), filters)
  // Read from the filters on the first render only. Later props do not overwrite what somebody is
  // typing.
  const [search, setSearch] = useState(String(filters.search ?? ''))
  // Gets the rows of this page of results, not the whole list.
  useFsTicketsOffline(tickets.data)
  // Builds one filter. Choosing "abierto" under Estado sends the search text and estado "abierto";
  // choosing the first option sends estado as an empty string. The search text goes along each
  // time, so words typed but not yet submitted take effect together with the filter.
  const select = (
    name: 'estado' | 'prioridad',
    label: string,
    all: string,
    options: readonly { value: string; label: string }[],
  ) => (
    <NativeSelect
      aria-label={label}
      value={list.value(name) || ALL}
      options={[{ value: ALL, label: all }, ...options]}
      onChange={event =>
        list.choose({ search, [name]: event.target.value === ALL ? '' : event.target.value })
      }
    />
  )
  return (
    <>
      <Head title="Mis Tickets - Portal Field Service" />
      <header>
        <h1 className="font-semibold text-xl">Mis Tickets</h1>
        <p className="text-muted-foreground">Revisa el estado y detalle de tus tickets de servicio</p>
      </header>
      <div className="card grid gap-3 p-3 phone:grid-cols-3">
        <search>
          <form
            className="relative"
            onSubmit={event => {
              // Without this the browser would submit the form itself and load the page anew.
              event.preventDefault()
              list.choose({ search })
            }}
          >
            <Search
              className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
              aria-hidden
            />
            <Input
              aria-label="Buscar"
              className="pl-8"
              value={search}
              enterKeyHint="search"
              placeholder="Buscar por número o título..."
              onChange={event => setSearch(event.target.value)}
            />
          </form>
        </search>
        {select('estado', 'Estado', 'Todos los estados', listStates.options)}
        {select('prioridad', 'Prioridad', 'Todas las prioridades', portalPriorities.options)}
      </div>
      <section className="card" aria-busy={list.loading}>
        {tickets.data.length === 0 ? (
          <EmptyState
            icon={Ticket}
            title="No se encontraron tickets"
            description="Intenta ajustar los filtros de búsqueda"
          />
        ) : (
          <ul className="divide-y divide-border">
            {tickets.data.map(ticket => (
              <TicketRow key={ticket.id} ticket={ticket} />
            ))}
          </ul>
        )}
      </section>
      <LinkPager data={tickets} />
    </>
  )
}
MisTickets.layout = FieldServicePortalLayout
