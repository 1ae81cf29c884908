/*
 * Renders the portal's start page from what the server sends: a greeting, three counts, two links
 * and the latest tickets. The user comes from the page props that the portal layout types, while
 * counts and tickets are the page's own props. Nothing is fetched or kept in state here, so the
 * page shows the numbers as they came.
 */
import { Head, usePage } from '@inertiajs/react'
import { CircleCheck, Clock, FileText } from 'lucide-react'
import { PortalPlusIcon, PortalTicketIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout, type SupportPortalPageProps } from '@/shell/portal/SoporteClienteLayout'
import type { PortalTicketRow } from '@/support/portal/tickets/MisTickets.screen'
import { TicketRow } from '@/support/portal/tickets/TicketRow'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'

/**
 * The counts arrive ready made. They are not worked out from ticketsRecientes, so the two can
 * differ: a total of 40 may stand above a handful of rows.
 */
type HomeProps = {
  stats: { total: number; abiertos: number; resueltos: number }
  /**
   * An empty list is a normal case and shows an invitation to create the first ticket instead of
   * rows.
   */
  ticketsRecientes: PortalTicketRow[]
}

export default function Home({ stats, ticketsRecientes }: HomeProps) {
  // The fallback to an empty object keeps the destructuring from throwing when no user is among
  // the props; the three values are then undefined.
  const { nombre, email, empresa } = usePage<SupportPortalPageProps>().props.usuario ?? {}
  // The avatar takes the first character of the trimmed name in upper case, so ' ana' gives A, and
  // a missing or blank name gives U. The company's badge and the divider before it appear together
  // or not at all.
  return (
    <>
      <Head title="Mi Panel - Portal de Clientes" />
      <section className="flex items-center gap-4 rounded-lg bg-linear-to-r from-primary-soft to-transparent p-5">
        <span
          aria-hidden
          className="flex size-12 shrink-0 items-center justify-center rounded-full bg-primary-fill font-semibold text-lg text-primary-foreground"
        >
          {nombre?.trim()[0]?.toUpperCase() ?? 'U'}
        </span>
        <div className="min-w-0">
          <h1 className="truncate font-semibold text-xl">¡Hola, {nombre}!</h1>
          <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground">
            <span className="truncate">{email}</span>
            {empresa && (
              <>
                <span aria-hidden className="hidden h-4 w-px bg-border sm:block" />
                <Badge>{empresa}</Badge>
              </>
            )}
          </div>
        </div>
      </section>
      <div className="grid gap-4 sm:grid-cols-3">
        <MetricCard title="Total Tickets" value={stats.total} icon={<FileText />} tone="info" />
        <MetricCard
          title="Abiertos"
          value={<span className="text-warning-ink">{stats.abiertos}</span>}
          icon={<Clock />}
          tone="warning"
        />
        <MetricCard
          title="Resueltos"
          value={<span className="text-success-ink">{stats.resueltos}</span>}
          icon={<CircleCheck />}
          tone="success"
        />
      </div>
      <div className="flex flex-wrap gap-3 max-sm:*:flex-auto">
        <ButtonLink href={route('soporte.cliente.tickets.create')}>
          <PortalPlusIcon aria-hidden />
          Crear Nuevo Ticket
        </ButtonLink>
        <ButtonLink variant="outline" href={route('soporte.cliente.tickets.index')}>
          Ver Todos mis Tickets
        </ButtonLink>
      </div>
      <Card title="Actividad Reciente" className="p-0!">
        {ticketsRecientes.length === 0 ? (
          <div className="flex flex-col items-center gap-3 px-4 py-12 text-center text-muted-foreground">
            <span className="rounded-full bg-muted p-3">
              <PortalTicketIcon aria-hidden />
            </span>
            No tienes tickets aún. ¡Crea uno para comenzar!
          </div>
        ) : (
          <ul className="divide-y divide-border">
            {ticketsRecientes.map(ticket => (
              <TicketRow key={ticket.id} ticket={ticket}>
                <span className="block text-muted-foreground text-xs">Actualizado {ticket.updated_at}</span>
              </TicketRow>
            ))}
          </ul>
        )}
      </Card>
    </>
  )
}
// Inertia reads the layout from this property and puts the page inside it, which is why the
// component returns only its own content.
Home.layout = SoporteClienteLayout
