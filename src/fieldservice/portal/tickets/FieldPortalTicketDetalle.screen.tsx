import { Head, Link } from '@inertiajs/react'
import { ArrowLeft } from 'lucide-react'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { FieldServicePortalLayout } from '@/fieldservice/portal/FieldServicePortalLayout'
import { type PortalTicket, pageStates, portalPriorities } from '@/fieldservice/portal/tickets/portalTicket'
import { VisitCard } from '@/fieldservice/portal/tickets/VisitCard'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type FieldPortalTicketDetalleProps = {
  ticket: PortalTicket & {
    descripcion?: string | null
    tipo?: string | null
    lugar?: string | null
    local?: string | null
    created_at?: string | null
    fecha_cierre?: string | null
    visitas: FieldServiceVisitRecord[]
  }
}

const orDash = (value: string | null | undefined) => value || <i className="text-muted-foreground">—</i>

export default function FieldPortalTicketDetalle({ ticket }: FieldPortalTicketDetalleProps) {
  const { label, tone } = pageStates(ticket.estado)
  return (
    <>
      <Head title={`Ticket #${ticket.numero_ticket} - Portal Field Service`} />
      <header className="flex flex-col gap-2">
        <Link
          href={route('fieldservice.portal.tickets')}
          className="inline-flex items-center gap-1.5 self-start text-muted-foreground hover:underline"
        >
          <ArrowLeft className="size-4" aria-hidden /> Volver
        </Link>
        <h1 className="flex flex-wrap items-center gap-2 font-semibold text-xl">
          #{ticket.numero_ticket} <Badge tone={tone}>{label}</Badge>
          {portalPriorities.has(ticket.prioridad) && (
            <StatusBadge of={portalPriorities} value={ticket.prioridad} />
          )}
        </h1>
        <p>{ticket.titulo}</p>
      </header>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Descripción">
            <p className="whitespace-pre-line">{orDash(ticket.descripcion)}</p>
          </Card>
          {ticket.visitas.map((visit, place) => (
            <VisitCard key={place} visit={visit} place={place} />
          ))}
          {ticket.visitas.length === 0 && (
            <p className="text-muted-foreground">Todavía no hay visitas de este ticket.</p>
          )}
        </div>
        <Card title="Datos">
          <Facts
            facts={[
              ['Servicio', orDash(ticket.servicio)],
              ['Tipo', orDash(ticket.tipo)],
              ['Técnico', orDash(ticket.tecnico)],
              ['Agendado', orDash(ticket.fecha_agendada)],
              ['Local', orDash([ticket.local, ticket.lugar].filter(Boolean).join(', '))],
              ['Creado', orDash(ticket.created_at)],
              ['Cerrado', ticket.fecha_cierre || false],
            ]}
          />
        </Card>
      </div>
    </>
  )
}
FieldPortalTicketDetalle.layout = FieldServicePortalLayout
