import clsx from 'clsx'
import { CalendarDays, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { scheduledText } from '@/fieldservice/technician/ticketTexts'
import type { QueuedClosing } from '@/fieldservice/technician/useQueuedClosings'
import type { DateInput } from '@/lib/format'
import { Badge } from '@/ui/Badge'

export function ScheduledVisit({ moment }: { moment: DateInput }) {
  const text = scheduledText(moment)
  const Icon = text ? CalendarDays : TriangleAlert
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-2 whitespace-nowrap',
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
  return children
}
