/*
 * Shows the technician's history of tickets as a table or as cards, with nothing to select and
 * opening the ticket as the one action. Both views take the outcome from Ending, the number of
 * visits from visitCount and the date from updated_at, so a ticket reads the same in either. A
 * change to one of these has to be made in both views unless it lies in a shared helper.
 */
import { Check, MapPin } from 'lucide-react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { OpenTicket, TicketCard } from '@/fieldservice/technician/TicketParts'
import { endings, placeName, visitCount } from '@/fieldservice/technician/ticketTexts'
import { dateAs } from '@/lib/dates'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

/** `estado_propio`: how the technician's own visit ended, where a colleague has the ticket by now. */
type Ticket = FieldServiceTicketRecord & { estado_propio?: string }
type PastTicketsProps = { rows: Ticket[]; isOnline: boolean }

export function PastTicketTable({ rows, isOnline }: PastTicketsProps) {
  const columns: Column<Ticket>[] = [
    {
      key: 'ticket',
      header: 'Ticket',
      cell: ({ numero_ticket, tipo_ticket }) => (
        <TwoLines first={<span className="font-mono">{numero_ticket}</span>} second={tipo_ticket?.nombre} />
      ),
    },
    {
      key: 'punto',
      header: 'Punto de Servicio',
      cell: ticket => <TwoLines first={placeName(ticket)} second={ticket.punto_servicio?.direccion} />,
    },
    { key: 'servicio', header: 'Servicio', cell: ({ servicio }) => servicio?.nombre || '-' },
    {
      key: 'visitas',
      header: 'Visitas',
      cell: ticket => <Badge icon={false}>{visitCount(ticket)}</Badge>,
    },
    { key: 'estado', header: 'Estado', cell: ticket => <Ending ticket={ticket} /> },
    {
      key: 'ot',
      header: 'OT',
      // Only the presence of cue counts; its content is not shown.
      cell: ({ cue }) =>
        cue ? (
          <Badge tone="success" icon={<Check />}>
            Sí
          </Badge>
        ) : (
          '-'
        ),
    },
    {
      key: 'fecha',
      header: 'Fecha',
      // This is when the ticket was last updated, which need not be the day of a visit.
      cell: ({ updated_at }) => (
        <span className="tabular-nums">{dateAs('05/05/2025', updated_at, { empty: '-' })}</span>
      ),
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      cell: ticket => <OpenTicket ticket={ticket} isOnline={isOnline} />,
    },
  ]
  // With empty set to null the table has no words of its own for a history without rows.
  return <DataTable label="Historial" rows={rows} rowKey={({ id }) => id} columns={columns} empty={null} />
}

/** Its label begins with a sign of its own. */
const Ending = ({ ticket: { estado, estado_propio } }: { ticket: Ticket }) => {
  // The technician's own outcome goes first, and estado is used only where estado_propio is null
  // or undefined. So a ticket a colleague has since moved on keeps the ending of this technician's
  // visit.
  const { label, tone } = endings.term(estado_propio ?? estado)
  return (
    <Badge tone={tone} icon={false}>
      {label}
    </Badge>
  )
}

/**
 * Unlike OwnTicketCards it has no branch for zero rows and then draws a list without entries. The
 * count of visits is put together with its noun, as a card has no column heading to explain a bare
 * number.
 */
export function PastTicketCards({ rows, isOnline }: PastTicketsProps) {
  return (
    <ul aria-label="Historial" className="flex flex-col gap-3">
      {rows.map(ticket => (
        <TicketCard
          key={ticket.id}
          ticket={ticket}
          isOnline={isOnline}
          badges={
            <>
              <Ending ticket={ticket} />
              <Badge icon={false}>{counted(visitCount(ticket), 'visita')}</Badge>
              {ticket.cue && <Badge tone="success">OT</Badge>}
            </>
          }
        >
          <footer className="flex items-center justify-between gap-2 text-muted-foreground">
            <span className="flex min-w-0 items-center gap-1.5">
              <MapPin className="size-4 shrink-0" aria-hidden />
              <span className="truncate">{ticket.punto_servicio?.direccion}</span>
            </span>
            <span className="shrink-0 tabular-nums">
              📅 {dateAs('05/05/2025', ticket.updated_at, { empty: '-' })}
            </span>
          </footer>
        </TicketCard>
      ))}
    </ul>
  )
}
