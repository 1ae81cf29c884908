/*
 * Draws the parts of a ticket that the technician's tables, cards and ticket page have in common,
 * so that its state and date look alike in each. TicketCard contains OpenTicket and leaves choice,
 * mark and badges to its caller, while TicketState puts a closing known to the device in place of
 * the state passed in. Nothing here holds state of its own.
 */
import clsx from 'clsx'
import { CalendarDays, Eye, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { placeName, scheduledText } from '@/fieldservice/technician/ticketTexts'
import type { QueuedClosing } from '@/fieldservice/technician/useQueuedClosings'
import type { DateInput } from '@/lib/format'
import { useTenantId } from '@/lib/useTenantId'
import { OpenRecord } from '@/shell/visits/OpenRecord'
import { Badge } from '@/ui/Badge'

export function ScheduledVisit({ moment }: { moment: DateInput }) {
  // This one text settles icon, colour and words together: a moment that yields none gets the
  // warning triangle and 'Sin agendar'.
  const text = scheduledText(moment)
  const Icon = text ? CalendarDays : TriangleAlert
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-2 whitespace-nowrap max-phone:whitespace-normal',
        text ? 'text-success-ink' : 'text-warning-ink',
      )}
    >
      <Icon className="size-4 shrink-0" aria-hidden />
      {text ?? 'Sin agendar'}
    </span>
  )
}

type TicketStateProps = { closing: QueuedClosing | undefined; children: ReactNode }

/** What this device knows of a closing goes before the server's state, which comes as children. */
export function TicketState({ closing, children }: TicketStateProps) {
  if (closing === 'waiting') return <Badge tone="warning">Cerrado, por enviar</Badge>
  if (closing === 'refused') return <Badge tone="error">Cierre rechazado</Badge>
  // Reached for undefined too, so callers can wrap their badge without checking for a closing
  // first.
  return children
}

type OpenTicketProps = {
  /**
   * Just the id for the route and the number for the label, so callers need no complete ticket
   * record.
   */
  ticket: { id: number; numero_ticket?: string | null }
  isOnline: boolean
  /** On a card its whole surface opens the ticket, for thumbs on the move. */
  onCard?: boolean
}

/**
 * On a card the after: layer stretches to the nearest positioned ancestor. The parent must
 * therefore be relative, as the li of TicketCard is, or the clickable surface would spread beyond
 * the card.
 */
export function OpenTicket({ ticket, isOnline, onCard = false }: OpenTicketProps) {
  const empresa = useTenantId()
  return (
    <OpenRecord
      href={route('fieldservice.tecnico.ver-ticket', { empresa, ticket: ticket.id })}
      disabled={!isOnline}
      name={`Ver ${ticket.numero_ticket ?? ''}`}
      look={
        onCard
          ? { variant: 'outline', className: 'ml-auto after:absolute after:inset-0' }
          : { variant: 'ghost', size: 'icon' }
      }
    >
      <Eye aria-hidden />
      {onCard && 'Ver'}
    </OpenRecord>
  )
}

type TicketCardProps = {
  ticket: FieldServiceTicketRecord
  isOnline: boolean
  /** Before the number. */
  choice?: ReactNode
  /** After it. */
  mark?: ReactNode
  badges: ReactNode
  /**
   * Lies beneath the stretched surface of OpenTicket: anything in here that is to be tapped needs
   * a position and a z-index, like the checkbox label in OwnTicketCard.
   */
  children: ReactNode
}

/** A ticket in a phone's list: which it is, where, and for what. */
export function TicketCard({ ticket, isOnline, choice, mark, badges, children }: TicketCardProps) {
  const { numero_ticket, servicio, tipo_ticket } = ticket
  return (
    <li className="card relative flex flex-col gap-1.5 p-4">
      <header className="flex min-h-11 items-center gap-2">
        {choice}
        <span className="text-muted-foreground tabular-nums">{numero_ticket || '-'}</span>
        {mark}
        <OpenTicket ticket={ticket} isOnline={isOnline} onCard />
      </header>
      <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">{placeName(ticket)}</h3>
      {servicio?.nombre && <p className="text-muted-foreground">{servicio.nombre}</p>}
      <p className="flex flex-wrap gap-1.5">
        {badges}
        {tipo_ticket?.nombre && <Badge icon={false}>{tipo_ticket.nombre}</Badge>}
      </p>
      {children}
    </li>
  )
}
