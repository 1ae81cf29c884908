/*
 * Shows a site's tickets as cards that link to the coordinator's page of each ticket.
 * `useGrowingRows` decides how many are drawn and supplies the element that closes the list; two
 * tables turn state and priority into badge styles.
 */
import { Link } from '@inertiajs/react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { Badge } from '@/ui/Badge'

/**
 * Each entry is spread into `Badge` as its props, so its keys must be names that `Badge` takes. A
 * state that isn't listed yields undefined, which spreads to nothing: the badge keeps its default
 * style and still shows the word.
 */
const STATES: Record<string, { tone?: 'info' | 'success' | 'warning' | 'error'; look?: string }> = {
  pendiente: { tone: 'warning' },
  asignado: { tone: 'info' },
  en_progreso: { look: 'bg-info-soft text-info-ink dark:bg-primary-soft dark:text-primary-ink' },
  en_camino: { look: 'bg-cyan-500/15 text-cyan-800 dark:text-cyan-300' },
  en_sitio: { look: 'bg-teal-500/15 text-teal-800 dark:text-teal-300' },
  resuelto: { tone: 'success' },
  cancelado: { tone: 'error' },
}
/**
 * `as const` keeps the tones as literal types. The lookup casts the ticket's priority, so an
 * unlisted one gives an undefined tone at run time.
 */
const PRIORITIES = { baja: 'success', media: 'warning', alta: 'warning', critica: 'error' } as const

/** What was and is done at a site: states and priorities in the words of the record. */
export function SiteTickets({ tickets }: { tickets: FieldServiceTicketRecord[] }) {
  const empresa = useTenantId()
  // Must stay above the return for an empty list, since React needs the same hooks on every
  // render.
  const { shown, end } = useGrowingRows(tickets)
  if (tickets.length === 0) return <p className="text-muted-foreground">Este local no tiene tickets.</p>
  return (
    <>
      <ul className="flex flex-col gap-2">
        {shown.map(ticket => {
          // The badge replaces the first underscore of the state: `en_camino` reads "en camino".
          const { estado, prioridad } = ticket
          // Absent parts are filtered out before joining, so no stray dots appear: service
          // "Limpieza", no type and technician Ana Ruiz give "Limpieza • Téc: Ana Ruiz".
          const line = [
            ticket.servicio?.nombre,
            ticket.tipo_ticket?.nombre,
            ticket.tecnico && `Téc: ${fullName(ticket.tecnico)}`,
          ]
          return (
            <li key={ticket.id}>
              <Link
                href={route('fieldservice.coordinador.tickets.show', { empresa, ticket: ticket.id })}
                className="card block p-3 hover:border-input"
              >
                <span className="flex items-start justify-between gap-3">
                  <span className="flex flex-wrap items-center gap-2">
                    <b>#{ticket.numero_ticket}</b>
                    <Badge {...STATES[estado ?? '']}>{estado?.replace('_', ' ')}</Badge>
                    <Badge tone={PRIORITIES[prioridad as keyof typeof PRIORITIES]}>{prioridad}</Badge>
                  </span>
                  <span className="shrink-0 text-muted-foreground text-xs">{ticket.created_at}</span>
                </span>
                <span className="block truncate">{ticket.titulo}</span>
                <span className="block text-muted-foreground text-xs">
                  {line.filter(Boolean).join(' • ')}
                </span>
              </Link>
            </li>
          )
        })}
      </ul>
      {end}
    </>
  )
}
