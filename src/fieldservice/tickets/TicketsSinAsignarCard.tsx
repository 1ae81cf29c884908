/*
 * Lists the tickets it is given in a card, counting them in the title and leaving each row to
 * TicketLine. All rows share one href, so the link does not depend on the ticket.
 */
import { TriangleAlert } from 'lucide-react'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { CardTitle } from '@/fieldservice/tickets/DashboardLoadingCard'
import { TicketLine } from '@/fieldservice/tickets/TicketLine'
import { Card } from '@/ui/Card'

/**
 * servicio is picked as well because the detail line joins its category and its name, each
 * replaced by empty text when missing.
 */
export type TicketSinAsignar = Pick<
  FieldServiceTicketRecord,
  'id' | 'numero_ticket' | 'titulo' | 'prioridad' | 'servicio'
>

export function TicketsSinAsignarCard({ tickets, href }: { tickets: TicketSinAsignar[]; href: string }) {
  return (
    <Card
      title={
        <CardTitle icon={<TriangleAlert className="text-warning-ink" />}>
          Tickets Sin Asignar ({tickets.length})
        </CardTitle>
      }
      className="p-0!"
    >
      <ul className="divide-y divide-border">
        {tickets.map(ticket => (
          <TicketLine
            key={ticket.id}
            ticket={ticket}
            href={href}
            detail={`${ticket.servicio?.categoria?.nombre ?? ''} • ${ticket.servicio?.nombre ?? ''}`}
          />
        ))}
      </ul>
    </Card>
  )
}
