/*
 * Draws one ticket of the technician's day as a card that can be opened or removed. The card keeps
 * no state: the parent tells it about the connection, a queued closing and a removal under way,
 * and does the removing through onRemove. The opening link is stretched over the whole card, and
 * the remove button is lifted above that layer so that a tap on it doesn't open the ticket. Both
 * are off without a connection.
 */
import clsx from 'clsx'
import { Eye, MapPin, Trash2 } from 'lucide-react'
import type { DayTicket } from '@/fieldservice/technician/jornadaItem'
import { ScheduledVisit, TicketState } from '@/fieldservice/technician/TicketParts'
import { dayStates } from '@/fieldservice/technician/ticketTexts'
import type { QueuedClosing } from '@/fieldservice/technician/useQueuedClosings'
import { priorityTone } from '@/lib/priorities'
import { useTenantId } from '@/lib/useTenantId'
import { OpenRecord } from '@/shell/visits/OpenRecord'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The service point goes before the client, and || passes over an empty string as well as null: ''
 * and 'Cliente Sur' give 'Cliente Sur'. The screen of the day names its sortable entries with this
 * too, so a dragged entry is called what its card says.
 */
export const dayPlace = ({ punto_servicio_nombre, cliente_nombre }: DayTicket) =>
  punto_servicio_nombre || cliente_nombre || 'Sin asignar'

type DayTicketCardProps = {
  ticket: DayTicket
  /**
   * Undefined when nothing is queued for this ticket. TicketState receives it together with the
   * badge of the ticket's stored state.
   */
  closing: QueuedClosing | undefined
  isOnline: boolean
  /**
   * Concerns this card alone, so the other cards can still be used while it is being removed.
   */
  isBeingRemoved: boolean
  onRemove: () => void
}

/** One visit of the day. Its whole surface opens it, for thumbs on the move. */
export function DayTicketCard({ ticket, closing, isOnline, isBeingRemoved, onRemove }: DayTicketCardProps) {
  // The article is relative so that the after:inset-0 layer of the opening link fills this card
  // and no more. Another control added to the card needs relative and z-1 like the remove button,
  // or the layer would take its taps.
  const empresa = useTenantId()
  const { prioridad, direccion_completa, codigo_referencia } = ticket
  // Goes into the accessible names of both controls as well, so a ticket without a number is
  // announced as "Quitar - de la jornada".
  const number = ticket.numero_ticket || '-'
  return (
    <article className={clsx('relative flex flex-col gap-1', ticket.cerrado && 'text-muted-foreground')}>
      <header className="flex flex-wrap items-center gap-1.5">
        <span className="mr-1 text-muted-foreground tabular-nums">{number}</span>
        {ticket.tipo_ticket_nombre && <Badge icon={false}>{ticket.tipo_ticket_nombre}</Badge>}
        {ticket.cerrado && <Badge tone="error">Cerrado</Badge>}
        <span className="ml-auto flex gap-1.5">
          {prioridad && (
            <Badge tone={priorityTone(prioridad)} className="capitalize">
              {prioridad}
            </Badge>
          )}
          <TicketState closing={closing}>
            <StatusBadge of={dayStates} value={ticket.estado} />
          </TicketState>
        </span>
      </header>
      <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">{dayPlace(ticket)}</h3>
      {direccion_completa && (
        <p className="flex gap-1.5 text-muted-foreground">
          <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden />
          <span className="wrap-anywhere line-clamp-2 min-w-0">{direccion_completa}</span>
        </p>
      )}
      <footer className="flex items-center gap-2">
        <div className="mr-auto flex min-w-0 flex-wrap items-center gap-x-3">
          <ScheduledVisit moment={ticket.fecha_agendada} />
          {codigo_referencia && <code className="text-muted-foreground text-xs">{codigo_referencia}</code>}
        </div>
        <OpenRecord
          href={route('fieldservice.tecnico.ver-ticket', { empresa, ticket: ticket.id })}
          disabled={!isOnline}
          name={`Ver ${number}`}
          look={{ variant: 'ghost', size: 'icon', className: 'after:absolute after:inset-0' }}
        >
          <Eye aria-hidden />
        </OpenRecord>
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Quitar ${number} de la jornada`}
          title="Quitar"
          className="relative z-1 text-error-ink"
          disabled={!isOnline || isBeingRemoved}
          onClick={onRemove}
        >
          <Trash2 aria-hidden />
        </Button>
      </footer>
    </article>
  )
}
