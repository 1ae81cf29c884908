import { Eye, MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  EstadoTicketBadge,
  type FieldServiceTicketRecord,
  PrioridadTicketBadge,
} from '@/fieldservice/model/tickets'
import { ScheduledVisit, TicketState } from '@/fieldservice/technician/TicketParts'
import { placeName, streetOf } from '@/fieldservice/technician/ticketTexts'
import type { QueuedClosing } from '@/fieldservice/technician/useQueuedClosings'
import type { Selection } from '@/lib/useSelection'
import { useTenantId } from '@/lib/useTenantId'
import { OpenRecord } from '@/servicedesk/technician/history/OpenRecord'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'
import { type Column, DataTable } from '@/ui/DataTable'

type Ticket = FieldServiceTicketRecord

type OwnTicketsProps = {
  rows: Ticket[]
  isOnline: boolean
  selection: Selection
  canSelect: (ticket: Ticket) => boolean
  inDay: ReadonlySet<number>
  closingOf: (ticket: Ticket) => QueuedClosing | undefined
  loading: boolean
  empty: ReactNode
}

const InDay = () => (
  <span className="inline-flex rounded-sm border border-primary px-1.5 font-medium text-primary-ink text-xs">
    Jornada
  </span>
)

export function OwnTicketTable({ isOnline, inDay, closingOf, ...list }: OwnTicketsProps) {
  const empresa = useTenantId()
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
  return <DataTable label="Mis tickets" rowKey={({ id }) => id} columns={columns} {...list} />
}

export function OwnTicketCards({ rows, empty, ...list }: OwnTicketsProps) {
  if (rows.length === 0) return <div className="card">{empty}</div>
  return (
    <ul aria-label="Mis tickets" className="flex flex-col gap-3">
      {rows.map(ticket => (
        <li key={ticket.id} className="card relative flex flex-col gap-1.5 p-4">
          <OwnTicketCard ticket={ticket} {...list} />
        </li>
      ))}
    </ul>
  )
}

type OwnTicketCardProps = Omit<OwnTicketsProps, 'rows' | 'empty' | 'loading'> & { ticket: Ticket }

function OwnTicketCard({ ticket, isOnline, selection, canSelect, inDay, closingOf }: OwnTicketCardProps) {
  const empresa = useTenantId()
  const { id, numero_ticket, tipo_ticket, servicio, punto_servicio, cliente } = ticket
  const address = [streetOf(ticket) || 'Sin dirección', punto_servicio?.comuna?.nombre].filter(Boolean)
  return (
    <>
      <header className="flex min-h-11 items-center gap-2">
        {canSelect(ticket) && (
          // biome-ignore lint/a11y/noLabelWithoutControl: the box has a name of its own
          <label className="relative z-1 -m-3 grid size-11 shrink-0 place-items-center">
            <Checkbox
              aria-label={`Seleccionar ${numero_ticket ?? ''}`}
              className="size-5"
              checked={selection.has(id)}
              onCheckedChange={() => selection.toggle(id)}
            />
          </label>
        )}
        <span className="text-muted-foreground tabular-nums">{numero_ticket || '-'}</span>
        {inDay.has(id) && <InDay />}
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
      <p className="text-muted-foreground">{servicio?.nombre}</p>
      <p className="flex flex-wrap gap-1.5">
        <TicketState closing={closingOf(ticket)}>
          <EstadoTicketBadge estado={ticket.estado} />
        </TicketState>
        <PrioridadTicketBadge prioridad={ticket.prioridad} />
        {tipo_ticket?.nombre && <Badge icon={false}>{tipo_ticket.nombre}</Badge>}
      </p>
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
    </>
  )
}
