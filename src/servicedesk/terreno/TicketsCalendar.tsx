/*
 * Shows the board's rows as events on a calendar, with counts above it and a panel beside it for
 * the event that was opened. The events are worked out from the rows on each render; opening one
 * stores its id, and the panel gets the present event with that id.
 */
import clsx from 'clsx'
import { useState } from 'react'
import type { BoardRow } from '@/servicedesk/terreno/boardRow'
import { EventPanel } from '@/servicedesk/terreno/EventPanel'
import { EVENT_KINDS, type FieldEvent, fieldEvents } from '@/servicedesk/terreno/fieldEvents'
import { useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { Calendar } from '@/ui/Calendar'

type TicketsCalendarProps = {
  tickets: { data: BoardRow[] }
  /** Left out for people who may only look. */
  onReasignar?: (id: number) => void
}

/**
 * Fills for the squares of the legend, looked up by the tone of a kind. A tone that is new to
 * EVENT_KINDS needs its entry here.
 */
const FILLS = {
  success: 'bg-success',
  error: 'bg-error',
  warning: 'bg-warning',
  info: 'bg-info',
  neutral: 'bg-muted-foreground',
}

/** When merchants were visited and, where nobody has been yet, when their incident was given to a technician. */
export function TicketsCalendar({ tickets, onReasignar }: TicketsCalendarProps) {
  // The id is kept and not the event, so that after a refresh the panel shows the new data, or
  // goes away if the event no longer exists.
  const [chosen, setChosen] = useState<FieldEvent['id'] | null>(null)
  const events = fieldEvents(tickets.data)
  const event = events.find(({ id }) => id === chosen)
  return (
    <div className="flex min-w-0 flex-col gap-3">
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground tabular-nums">
        <span>Tickets: {tickets.data.length}</span>
        <span>📅 Eventos: {events.length}</span>
        <span aria-hidden>|</span>
        {Object.entries(EVENT_KINDS).map(([kind, { legend, tone }]) => {
          const count = events.filter(event => event.kind === kind).length
          // Kinds without a legend and kinds without events are left out, so the counts can add up
          // to less than the total: of 5 events with 2 `exitoso`, 1 `asignado` and 2 `pendiente`,
          // the line names 2 and 1.
          if (!legend || !count) return null
          return (
            <span key={kind} className="flex items-center gap-1.5">
              <span className={clsx('size-2.5 rounded-xs', FILLS[tone])} aria-hidden />
              {legend}: {count}
            </span>
          )
        })}
      </p>
      <div className="flex items-start gap-4 max-lg:flex-col">
        <div className="min-w-0 flex-1 max-lg:w-full">
          <Calendar
            {...useCalendarPlace()}
            label="Visitas y asignaciones"
            className="h-[calc(100dvh-14rem)]"
            events={events}
            most={4}
            onOpen={({ id }) => setChosen(id)}
            onLeave={() => setChosen(null)}
          />
        </div>
        {event && (
          <EventPanel
            key={event.id}
            event={event}
            onClose={() => setChosen(null)}
            onReasignar={onReasignar}
          />
        )}
      </div>
    </div>
  )
}
