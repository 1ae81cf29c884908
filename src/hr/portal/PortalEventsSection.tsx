/*
 * Lists the first few coming events with their day, place, time left and a sign-up control, and
 * announces the first one in the card's header. A single clock value from useMinute feeds both the
 * header and the rows, so the two countdowns for the first event agree. The events are taken in
 * the order they arrive; nothing here sorts them.
 */
import { Link } from '@inertiajs/react'
import { MapPin } from 'lucide-react'
import { Chip } from '@/hr/ContentCard'
import { DayTile } from '@/hr/events/DayTile'
import { EventSignUp } from '@/hr/events/EventSignUp'
import type { PortalEvent } from '@/hr/model/portal'
import { Nothing, PortalCard } from '@/hr/portal/PortalCard'
import { formatCountdown } from '@/hr/portal/portalRules'
import { useMinute } from '@/lib/useMinute'
import { Badge } from '@/ui/Badge'

/**
 * With 8 events the first 5 are shown, and the others are reached through the header link.
 */
const MOST = 5

export function PortalEventsSection({ items }: { items: PortalEvent[] }) {
  const now = useMinute()
  // The badge speaks for the first item, so the list has to arrive with the nearest event in
  // front. An empty list passes undefined, and a countdown that comes back empty leaves the badge
  // out.
  const next = formatCountdown(items[0]?.fecha_inicio, now)
  // The sign-up control stands beside the link and not inside it, because a button within an
  // anchor is invalid HTML and its clicks would also reach the link.
  return (
    <PortalCard
      title="Próximos Eventos"
      description="Actividades y reuniones programadas"
      href={items.length ? route('rrhh.eventos.index') : undefined}
      aside={
        next && (
          <Badge
            tone="primary"
            icon={
              <span className="size-1.5 animate-pulse rounded-full bg-current motion-reduce:animate-none" />
            }
          >
            Próximo: {next}
          </Badge>
        )
      }
    >
      {items.length === 0 ? (
        <Nothing>No hay eventos programados</Nothing>
      ) : (
        <ul className="-my-2 divide-y divide-border">
          {items.slice(0, MOST).map(event => (
            <li key={event.id} className="flex items-center gap-3 py-3">
              <Link
                href={route('rrhh.eventos.show', event.id)}
                className="group flex min-w-0 flex-1 items-center gap-3"
              >
                <DayTile start={event.fecha_inicio} color={event.color} />
                <span className="min-w-0 flex-1">
                  <span className="flex flex-wrap items-center gap-x-2">
                    <span className="wrap-anywhere font-semibold group-hover:underline">{event.titulo}</span>
                    <span className="max-phone:hidden">
                      <Chip>{event.tipo_label}</Chip>
                    </span>
                  </span>
                  <EventLine event={event} left={formatCountdown(event.fecha_inicio, now)} />
                </span>
              </Link>
              <EventSignUp event={event} className="shrink-0" />
            </li>
          ))}
        </ul>
      )}
    </PortalCard>
  )
}

/**
 * The time left may be null, and that part is then dropped. Confirmations start at 1: 0 shows
 * nothing, 1 gives "1 confirmado" and 2 gives "2 confirmados". An all-day event shows a fixed text
 * instead of its formatted start.
 */
const EventLine = ({ event, left }: { event: PortalEvent; left: string | null }) => (
  <span className="flex flex-wrap gap-x-3 text-muted-foreground text-sm">
    <span>{event.todo_el_dia ? 'Todo el día' : event.fecha_inicio_formateada}</span>
    {event.ubicacion && (
      <span className="flex min-w-0 items-center gap-1">
        <MapPin className="size-3.5 shrink-0" aria-hidden />
        <span className="truncate">{event.ubicacion}</span>
      </span>
    )}
    {left && <span>en {left}</span>}
    {event.confirmados > 0 && (
      <span>
        {event.confirmados} confirmado{event.confirmados !== 1 && 's'}
      </span>
    )}
  </span>
)
