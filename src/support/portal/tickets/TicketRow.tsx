import { Link } from '@inertiajs/react'
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'

type TicketRowProps = {
  ticket: {
    id: number
    numero_ticket: string
    asunto: string
    estado_badge: Parameters<typeof TintedStatusBadge>[0]
  }
  /** At its right, where there is room. */
  aside?: ReactNode
  /** What else its list tells of it. */
  children: ReactNode
}

/** A customer's own ticket in a list, which opens it. */
export const TicketRow = ({ ticket, aside, children }: TicketRowProps) => (
  <li>
    <Link
      href={route('soporte.cliente.tickets.show', ticket.id)}
      className="flex items-center gap-3 px-4 py-3 hover:bg-muted"
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2">
          <span className="font-semibold text-primary-ink">#{ticket.numero_ticket}</span>
          <TintedStatusBadge {...ticket.estado_badge} />
        </span>
        <span className="mt-0.5 block truncate">{ticket.asunto}</span>
        {children}
      </span>
      {aside}
      <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />
    </Link>
  </li>
)
