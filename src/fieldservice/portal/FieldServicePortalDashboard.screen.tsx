/*
 * Shows the portal's start page: three counts, the next activity if there is one, and the latest
 * tickets. The counts and the activity come straight from the page's props, while the tickets pass
 * through `useFsTicketsOffline` first. The numbers above and the rows below thus have separate
 * sources and need not agree.
 */
import { Head, Link } from '@inertiajs/react'
import { CalendarClock } from 'lucide-react'
import type { PortalTicket } from '@/fieldservice/portal/tickets/portalTicket'
import { TicketRow } from '@/fieldservice/portal/tickets/TicketRow'
import { formatDateTime } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { useFsTicketsOffline } from '@/offline/hooks/collections'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { MetricCard } from '@/ui/MetricCard'

type FieldServicePortalDashboardProps = {
  /**
   * Counted by the server, not from `tickets`, so the list may be shorter than these numbers
   * suggest.
   */
  resumen: { abiertos: number; en_curso: number; resueltos: number }
  proxima?: { titulo: string; fecha_programada: string } | null
  tickets: PortalTicket[]
}

/**
 * Takes `props` whole because the name `tickets` is needed for what the hook returns.
 */
export default function FieldServicePortalDashboard(props: FieldServicePortalDashboardProps) {
  const { resumen, proxima } = props
  // Render this `tickets`, not `props.tickets`: the props are only what goes into the hook, and
  // reading them directly would bypass it.
  const { data: tickets } = useFsTicketsOffline(props.tickets)
  const list = routeIfKnown('fieldservice.portal.tickets')
  return (
    <>
      <Head title="Inicio - Portal Field Service" />
      <h1 className="font-semibold text-xl">Inicio</h1>
      <div className="grid grid-cols-3 gap-3">
        <MetricCard title="Abiertos" value={resumen.abiertos} tone="info" />
        <MetricCard title="En curso" value={resumen.en_curso} tone="warning" />
        <MetricCard title="Resueltos" value={resumen.resueltos} tone="success" />
      </div>
      {proxima && (
        <section className="card flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-3">
          <CalendarClock className="size-4 text-muted-foreground" aria-hidden />
          <h2 className="font-semibold">Próxima actividad</h2>
          <p>
            {proxima.titulo}, {formatDateTime(proxima.fecha_programada)}
          </p>
        </section>
      )}
      <section className="card">
        <header className="flex items-center justify-between border-border border-b px-4 py-3">
          <h2 className="font-semibold">Últimos tickets</h2>
          {list && (
            <Link href={list} className="text-primary-ink text-sm hover:underline">
              Ver todos
            </Link>
          )}
        </header>
        {tickets.length === 0 && <p className="p-4 text-muted-foreground">Tu local no tiene tickets.</p>}
        <ul className="divide-y divide-border">
          {tickets.map(ticket => (
            <TicketRow key={ticket.id} ticket={ticket} />
          ))}
        </ul>
      </section>
    </>
  )
}
// Inertia reads `layout` from the page component and wraps the page in it.
FieldServicePortalDashboard.layout = FieldServicePortalLayout
