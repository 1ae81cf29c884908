/*
 * Shows a portal user one ticket: number, state and title on top, then its details and visits,
 * with a column of short data beside them. Everything comes from the single ticket prop, and
 * nothing can be changed here. Labels and colours come from the vocabularies meant for the
 * ticket's own page, which differ from those of the lists. Each visit is drawn by its own card,
 * and the rows put a dash where a value is missing.
 */
import { Head, Link } from '@inertiajs/react'
import { ArrowLeft } from 'lucide-react'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { type PortalTicket, pagePriorities, pageStates } from '@/fieldservice/portal/tickets/portalTicket'
import { CompactRow, DetailRow } from '@/fieldservice/portal/tickets/Rows'
import { VisitCard } from '@/fieldservice/portal/tickets/VisitCard'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

type FieldPortalTicketDetalleProps = {
  /**
   * Adds to the list's ticket what only this page shows. The added texts may be null or absent.
   */
  ticket: PortalTicket & {
    descripcion?: string | null
    tipo?: string | null
    lugar?: string | null
    direccion?: string | null
    created_at?: string | null
    /**
     * Unlike the other dates, an absent closing date drops its whole row and leaves no dash, so an
     * open ticket shows no "Cerrado".
     */
    fecha_cierre?: string | null
    /**
     * Must be an array, empty when there are no visits: it is mapped and measured without a check.
     */
    visitas: FieldServiceVisitRecord[]
  }
}

export default function FieldPortalTicketDetalle({ ticket }: FieldPortalTicketDetalleProps) {
  // The hook gives a function, which is applied below to the address of the ticket list to get the
  // link back.
  const wayBack = useWayBack()
  // A priority that the vocabulary lacks gets no badge, while the state's badge is drawn without
  // such a check. Visits are keyed by their position, and the same position goes to the card,
  // which uses it for the visit's number; their order in the prop therefore matters.
  return (
    <>
      <Head title={`Ticket #${ticket.numero_ticket} - Portal Field Service`} />
      <header className="flex flex-col gap-2">
        <Link
          href={wayBack(route('fieldservice.portal.tickets'))}
          className="inline-flex items-center gap-1.5 self-start text-muted-foreground hover:underline"
        >
          <ArrowLeft className="size-4" aria-hidden /> Volver
        </Link>
        <h1 className="flex flex-wrap items-center gap-2 font-semibold text-xl">
          #{ticket.numero_ticket} <StatusBadge of={pageStates} value={ticket.estado} />
          {pagePriorities.has(ticket.prioridad) && (
            <StatusBadge of={pagePriorities} value={ticket.prioridad} />
          )}
        </h1>
        <h2 className="text-base">{ticket.titulo}</h2>
      </header>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Detalle">
            <dl className="flex flex-col gap-2.5">
              <DetailRow label="Descripción" value={ticket.descripcion} multiline />
              <DetailRow label="Dirección" value={ticket.direccion} />
              <DetailRow label="Lugar en el local" value={ticket.lugar} />
            </dl>
          </Card>
          {ticket.visitas.map((visit, place) => (
            <VisitCard key={place} visit={visit} place={place} />
          ))}
          {ticket.visitas.length === 0 && (
            <p className="text-muted-foreground">Todavía no hay visitas de este ticket.</p>
          )}
        </div>
        <Card title="Datos">
          <dl className="flex flex-col gap-2.5">
            <CompactRow label="Servicio" value={ticket.servicio} />
            <CompactRow label="Tipo" value={ticket.tipo} />
            <CompactRow label="Técnico" value={ticket.tecnico} />
            <CompactRow label="Agendado" value={ticket.fecha_agendada} />
            <CompactRow label="Creado" value={ticket.created_at} />
            {ticket.fecha_cierre && <CompactRow label="Cerrado" value={ticket.fecha_cierre} />}
          </dl>
        </Card>
      </div>
    </>
  )
}
FieldPortalTicketDetalle.layout = FieldServicePortalLayout
