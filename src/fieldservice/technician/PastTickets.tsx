import { Check, Eye, MapPin } from 'lucide-react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { counted, endings, placeName, shortDay, visitCount } from '@/fieldservice/technician/ticketTexts'
import { useTenantId } from '@/lib/useTenantId'
import { OpenRecord } from '@/servicedesk/technician/history/OpenRecord'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

type Ticket = FieldServiceTicketRecord
type PastTicketsProps = { rows: Ticket[]; isOnline: boolean }

export function PastTicketTable({ rows, isOnline }: PastTicketsProps) {
  const empresa = useTenantId()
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
    { key: 'estado', header: 'Estado', cell: ({ estado }) => <Ending estado={estado} /> },
    {
      key: 'ot',
      header: 'OT',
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
      cell: ({ updated_at }) => <span className="tabular-nums">{shortDay(updated_at)}</span>,
    },
    {
      key: 'acciones',
      header: 'Acciones',
      align: 'end',
      cell: ({ id, numero_ticket }) => (
        <OpenRecord
          href={route('fieldservice.tecnico.ver-ticket', { empresa, ticket: id })}
          disabled={!isOnline}
          name={`Ver ${numero_ticket ?? ''}`}
          look={{ variant: 'ghost', size: 'icon' }}
        >
          <Eye aria-hidden />
        </OpenRecord>
      ),
    },
  ]
  return <DataTable label="Historial" rows={rows} rowKey={({ id }) => id} columns={columns} empty={null} />
}

/** Its label begins with a sign of its own. */
const Ending = ({ estado }: Pick<Ticket, 'estado'>) => {
  const { label, tone } = endings.term(estado)
  return (
    <Badge tone={tone} icon={false}>
      {label}
    </Badge>
  )
}

export function PastTicketCards({ rows, isOnline }: PastTicketsProps) {
  const empresa = useTenantId()
  return (
    <ul aria-label="Historial" className="flex flex-col gap-3">
      {rows.map(ticket => {
        const { id, numero_ticket, servicio, tipo_ticket, punto_servicio, cue, updated_at } = ticket
        return (
          <li key={id} className="card relative flex flex-col gap-1.5 p-4">
            <header className="flex items-center gap-2">
              <span className="text-muted-foreground tabular-nums">{numero_ticket}</span>
              <OpenRecord
                href={route('fieldservice.tecnico.ver-ticket', { empresa, ticket: id })}
                disabled={!isOnline}
                name={`Ver ${numero_ticket ?? ''}`}
                look={{ variant: 'outline', className: 'ml-auto after:absolute after:inset-0' }}
              >
                <Eye aria-hidden />
                Ver
              </OpenRecord>
            </header>
            <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">{placeName(ticket)}</h3>
            {servicio?.nombre && <p className="text-muted-foreground">{servicio.nombre}</p>}
            <p className="flex flex-wrap gap-1.5">
              <Ending estado={ticket.estado} />
              <Badge icon={false}>{counted(visitCount(ticket), 'visita')}</Badge>
              {cue && <Badge tone="success">OT</Badge>}
              {tipo_ticket?.nombre && <Badge icon={false}>{tipo_ticket.nombre}</Badge>}
            </p>
            <footer className="flex items-center justify-between gap-2 text-muted-foreground">
              <span className="flex min-w-0 items-center gap-1.5">
                <MapPin className="size-4 shrink-0" aria-hidden />
                <span className="truncate">{punto_servicio?.direccion}</span>
              </span>
              <span className="shrink-0 tabular-nums">📅 {shortDay(updated_at)}</span>
            </footer>
          </li>
        )
      })}
    </ul>
  )
}
