/*
 * Shows a technician's tickets either as a table or as cards, both fed by the same props. Neither
 * view holds state: what is chosen, what belongs to the day and what the device knows of a closing
 * are asked of selection, inDay and closingOf while rendering. The table leaves rows, selection
 * and the empty case to DataTable, whereas the cards draw the checkbox and the empty case
 * themselves.
 */
import { MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  EstadoTicketBadge,
  type FieldServiceTicketRecord,
  PrioridadTicketBadge,
} from '@/fieldservice/model/tickets'
import { OpenTicket, ScheduledVisit, TicketCard, TicketState } from '@/fieldservice/technician/TicketParts'
import { placeName, streetOf } from '@/fieldservice/technician/ticketTexts'
import type { QueuedClosing } from '@/fieldservice/technician/useQueuedClosings'
import type { Selection } from '@/lib/useSelection'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'
import { type Column, DataTable } from '@/ui/DataTable'

type Ticket = FieldServiceTicketRecord

type OwnTicketsProps = {
  rows: Ticket[]
  isOnline: boolean
  selection: Selection
  /**
   * Where it says no, a card has no checkbox at all instead of a disabled one. The table hands the
   * rule on to DataTable.
   */
  canSelect: (ticket: Ticket) => boolean
  /**
   * Ids of tickets, compared with ticket.id. They only add the 'Jornada' mark and filter nothing.
   */
  inDay: ReadonlySet<number>
  /**
   * Undefined lets the server's state show through in TicketState.
   */
  closingOf: (ticket: Ticket) => QueuedClosing | undefined
  loading: boolean
  empty: ReactNode
}

const InDay = () => (
  <span className="inline-flex rounded-sm border border-primary px-1.5 font-medium text-primary-ink text-xs">
    Jornada
  </span>
)

/**
 * The three props taken out serve the cells; the others reach DataTable through the spread. A prop
 * added to OwnTicketsProps therefore goes there too, unless it is taken out here.
 */
export function OwnTicketTable({ isOnline, inDay, closingOf, ...list }: OwnTicketsProps) {
  const columns: Column<Ticket>[] = [
    {
      key: 'numero',
      header: 'Ticket',
      cell: ({ id, numero_ticket, servicio, tipo_ticket }) => (
        <>
          <div className="flex items-center gap-2 font-medium">
            {numero_ticket || '-'}
            {inDay.has(id) && <InDay />}
          </div>
          <div className="flex flex-wrap items-center gap-x-2 text-muted-foreground text-xs">
            {servicio?.nombre}
            {tipo_ticket?.nombre && <Badge icon={false}>{tipo_ticket.nombre}</Badge>}
          </div>
        </>
      ),
    },
    {
      key: 'lugar',
      header: 'Lugar',
      // A ticket whose service point has no name gets one line only, even when its client is
      // known.
      cell: ticket => (
        <>
          <div className="font-medium">{placeName(ticket)}</div>
          {ticket.punto_servicio?.nombre && (
            <div className="text-muted-foreground text-xs">{ticket.cliente?.nombre}</div>
          )}
        </>
      ),
    },
    {
      key: 'direccion',
      header: 'Dirección',
      className: 'max-w-64',
      // The title carries the full text because the visible lines are truncated. Missing halves
      // drop out: street 'Calle Uno 12' with commune 'Maipú' gives 'Calle Uno 12, Maipú', the
      // commune alone gives 'Maipú', and with neither the cell shows a dash.
      cell: ticket => {
        const street = streetOf(ticket)
        const commune = ticket.punto_servicio?.comuna?.nombre
        return (
          <div title={[street, commune].filter(Boolean).join(', ')}>
            <div className="truncate">{street || '-'}</div>
            {commune && (
              <div className="flex items-center gap-1 truncate text-muted-foreground text-xs">
                <MapPin className="size-3 shrink-0" aria-hidden />
                {commune}
              </div>
            )}
          </div>
        )
      },
    },
    {
      key: 'estado',
      header: 'Estado',
      cell: ticket => (
        <TicketState closing={closingOf(ticket)}>
          <EstadoTicketBadge estado={ticket.estado} />
        </TicketState>
      ),
    },
    {
      key: 'prioridad',
      header: 'Prioridad',
      cell: ({ prioridad }) => <PrioridadTicketBadge prioridad={prioridad} />,
    },
    {
      key: 'agenda',
      header: 'Agendado',
      cell: ({ fecha_agendada }) => <ScheduledVisit moment={fecha_agendada} />,
    },
    {
      key: 'ver',
      header: '',
      hasButtons: true,
      align: 'end',
      cell: ticket => <OpenTicket ticket={ticket} isOnline={isOnline} />,
    },
  ]
  return <DataTable label="Mis tickets" rowKey={({ id }) => id} columns={columns} {...list} />
}

/**
 * Takes out rows and empty for itself and passes the rest unchanged to each card, so all cards
 * share one selection.
 */
export function OwnTicketCards({ rows, empty, ...list }: OwnTicketsProps) {
  if (rows.length === 0) return <div className="card">{empty}</div>
  return (
    <ul aria-label="Mis tickets" className="flex flex-col gap-3">
      {rows.map(ticket => (
        <OwnTicketCard key={ticket.id} ticket={ticket} {...list} />
      ))}
    </ul>
  )
}

type OwnTicketCardProps = Omit<OwnTicketsProps, 'rows' | 'empty' | 'loading'> & { ticket: Ticket }

function OwnTicketCard({ ticket, isOnline, selection, canSelect, inDay, closingOf }: OwnTicketCardProps) {
  const { id, numero_ticket, punto_servicio, cliente } = ticket
  // The first part is never missing, since 'Sin dirección' stands in for the street, while an
  // absent commune is filtered out. No street and commune 'Maipú' reads 'Sin dirección, Maipú'.
  const address = [streetOf(ticket) || 'Sin dirección', punto_servicio?.comuna?.nombre].filter(Boolean)
  // The label around the checkbox is a 44px target whose negative margin of 12px on each side
  // leaves 20px in the layout, the size of the box itself. Its z-1 lifts it above the link surface
  // that OpenTicket stretches over the card; without that, a tap on the box would open the ticket
  // instead of choosing it.
  return (
    <TicketCard
      ticket={ticket}
      isOnline={isOnline}
      choice={
        canSelect(ticket) && (
          // biome-ignore lint/a11y/noLabelWithoutControl: the box has a name of its own
          <label className="relative z-1 -m-3 grid size-11 shrink-0 place-items-center">
            <Checkbox
              aria-label={`Seleccionar ${numero_ticket ?? ''}`}
              className="size-5"
              checked={selection.has(id)}
              onCheckedChange={() => selection.toggle(id)}
            />
          </label>
        )
      }
      mark={inDay.has(id) && <InDay />}
      badges={
        <>
          <TicketState closing={closingOf(ticket)}>
            <EstadoTicketBadge estado={ticket.estado} />
          </TicketState>
          <PrioridadTicketBadge prioridad={ticket.prioridad} />
        </>
      }
    >
      <p className="flex gap-1.5 text-muted-foreground">
        <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden />
        <span className="wrap-anywhere line-clamp-2 min-w-0">{address.join(', ')}</span>
      </p>
      <footer className="flex items-center justify-between gap-2">
        <span className="truncate text-muted-foreground text-xs">
          {punto_servicio?.codigo_referencia || cliente?.nombre || '-'}
        </span>
        <ScheduledVisit moment={ticket.fecha_agendada} />
      </footer>
    </TicketCard>
  )
}
