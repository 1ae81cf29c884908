/*
 * Draws one ticket as a list row, used by the list of tickets and by the site's page. The row is a
 * single link, so its parts are spans and no other link or button may be put inside. The caller
 * may bring its own words for some states; the rest are named by the common list vocabulary.
 */
import { Link } from '@inertiajs/react'
import { ChevronRight } from 'lucide-react'
import { listStates, type PortalTicket, portalPriorities } from '@/fieldservice/portal/tickets/portalTicket'
import { StatusBadge } from '@/ui/StatusBadge'
import type { Vocabulary } from '@/ui/vocabulary'

type TicketRowProps = {
  ticket: PortalTicket
  /** Words for some states, where a page has its own. */
  words?: Vocabulary<string>
}

/** One ticket; all of it leads to its page. */
export function TicketRow({ ticket, words }: TicketRowProps) {
  // Missing parts are dropped before the row is drawn, because the dots count on the final length.
  // With only a service and an update date there are two parts, and one dot after the first.
  const line = [
    ticket.servicio,
    ticket.tecnico && `Técnico: ${ticket.tecnico}`,
    ticket.fecha_agendada && `Agendado: ${ticket.fecha_agendada}`,
    ticket.updated_at && `Actualizado: ${ticket.updated_at}`,
  ].filter(Boolean)
  // The caller's words are used only if they include this state. With the site's endings,
  // "cerrado" is taken from them and "abierto" from the common list. An unknown priority shows no
  // badge.
  return (
    <li>
      <Link
        href={route('fieldservice.portal.tickets.show', ticket.id)}
        className="flex items-center gap-3 px-4 py-3 hover:bg-muted"
      >
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-2">
            <b className="text-primary-ink">#{ticket.numero_ticket}</b>
            <StatusBadge of={words?.has(ticket.estado) ? words : listStates} value={ticket.estado} />
            {portalPriorities.has(ticket.prioridad) && (
              <StatusBadge of={portalPriorities} value={ticket.prioridad} className="max-phone:hidden" />
            )}
          </span>
          <span className="block truncate">{ticket.titulo}</span>
          <span className="flex flex-wrap gap-x-3 text-muted-foreground text-xs phone:block">
            {line.map((part, place) => (
              // Dates stay whole where the line breaks, which on a phone it does after nearly each.
              <span key={place} className="inline-block whitespace-pre">
                {part}
                {place < line.length - 1 && <span className="max-phone:hidden"> • </span>}
              </span>
            ))}
          </span>
        </span>
        <ChevronRight className="size-4 shrink-0 text-muted-foreground max-phone:hidden" aria-hidden />
      </Link>
    </li>
  )
}
