/*
 * Lists the tickets it is given in a card, with their count in the title, and draws each through
 * TicketLine. It neither filters nor sorts, and every line links to the same href.
 */
import { CircleAlert } from 'lucide-react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { CardTitle } from '@/fieldservice/tickets/DashboardLoadingCard'
import { TicketLine } from '@/fieldservice/tickets/TicketLine'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'

export type TicketCritico = Pick<
  FieldServiceTicketRecord,
  'id' | 'numero_ticket' | 'titulo' | 'prioridad'
> & {
  /**
   * Adds the error badge only when true; false or a missing value leaves the line without one.
   */
  sla_vencido?: boolean
  /**
   * A missing technician and an empty name both end up as 'Sin asignar'.
   */
  tecnico_asignado?: { name?: string | null } | null
}

export function TicketsCriticosCard({ tickets, href }: { tickets: TicketCritico[]; href: string }) {
  return (
    <Card
      title={
        <CardTitle icon={<CircleAlert className="text-error-ink" />}>
          Tickets Críticos ({tickets.length})
        </CardTitle>
      }
      className="flex flex-col gap-2 p-3!"
    >
      <ul className="flex flex-col gap-2">
        {tickets.map(ticket => (
          <TicketLine
            key={ticket.id}
            ticket={ticket}
            href={href}
            badge={ticket.sla_vencido && <Badge tone="error">SLA Vencido</Badge>}
            detail={ticket.tecnico_asignado?.name || 'Sin asignar'}
            className="rounded-md bg-error-soft/50"
          />
        ))}
      </ul>
    </Card>
  )
}
