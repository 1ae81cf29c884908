import '@fullcalendar/react/skeleton.css'
import '@fullcalendar/react/themes/breezy/theme.css'
import '@/ui/calendar/calendar.css'
import FullCalendar, { type EventApi, type EventInput } from '@fullcalendar/react'
import dayGrid from '@fullcalendar/react/daygrid'
import interaction from '@fullcalendar/react/interaction'
import list from '@fullcalendar/react/list'
import es from '@fullcalendar/react/locales/es'
import theme from '@fullcalendar/react/themes/breezy'
import timeGrid from '@fullcalendar/react/timegrid'
import clsx from 'clsx'
import { useState } from 'react'
import { dayOf } from '@/lib/format'
import { isSameList } from '@/ui/board/useMoves'
import {
  type CalendarEvent,
  type CalendarProps,
  dayAfter,
  isDay,
  momentOf,
  type Span,
} from '@/ui/calendar/events'

const PLUGINS = [theme, dayGrid, timeGrid, list, interaction]
const VIEWS = { month: 'dayGridMonth', week: 'timeGridWeek', day: 'timeGridDay', list: 'listMonth' }

export function DeskCalendar<Event extends CalendarEvent>(props: CalendarProps<Event>) {
  const {
    label,
    events,
    view = 'month',
    day,
    most,
    onOpen,
    onMove,
    onAdd,
    onLeave,
    onRange,
    className,
  } = props
  const [shown, setShown] = useState(events)
  const [busy, setBusy] = useState(0)
  // A list that arrives while an event is on its way would put it back for a moment.
  if (busy === 0 && !isSameList(shown, events)) setShown(events)

  const find = (moved: EventApi) => shown.find(({ id }) => String(id) === moved.id)
  const hold = () => setBusy(busy => busy + 1)
  const release = () => setBusy(busy => busy - 1)

  const save = async ({ event: moved, revert }: { event: EventApi; revert: () => void }) => {
    const event = find(moved)
    if (!event || !onMove) return revert()
    hold()
    try {
      if ((await onMove(event, spanOf(moved))) === false) revert()
    } catch {
      revert()
    }
    release()
  }

  return (
    <section aria-label={label} className={clsx('h-[calc(100dvh-12rem)] min-h-128', className)}>
      <FullCalendar
        plugins={PLUGINS}
        locale={es}
        height="100%"
        initialView={VIEWS[view]}
        initialDate={day}
        headerToolbar={{
          left: 'prev,next today',
          center: 'title',
          right: 'dayGridMonth,timeGridWeek,timeGridDay,listMonth',
        }}
        events={shown.map(toKit)}
        editable={Boolean(onMove)}
        eventDisplay="block"
        dayMaxEvents={most ?? true}
        fixedWeekCount={false}
        eventTimeFormat={{ hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }}
        nowIndicator
        scrollTime="07:30"
        eventClick={({ event, jsEvent }) => {
          jsEvent.preventDefault()
          const opened = find(event)
          if (opened) onOpen?.(opened)
        }}
        eventDragStart={hold}
        eventDragStop={release}
        eventResizeStart={hold}
        eventResizeStop={release}
        eventDrop={save}
        eventResize={save}
        dateClick={({ date, allDay }) => {
          if (onAdd) onAdd(allDay ? dayOf(date) : momentOf(date))
          else onLeave?.()
        }}
        datesSet={({ start, end }) => onRange?.({ from: dayOf(start), to: dayAfter(dayOf(end), -1) })}
      />
    </section>
  )
}

/** The kit ends whole days on the day after. */
function toKit(event: CalendarEvent): EventInput {
  const { id, title, start, end, tone = 'primary', locked } = event
  const allDay = isDay(start)
  return {
    id: String(id),
    title,
    start,
    end: (allDay && end ? dayAfter(end) : end) ?? undefined,
    allDay,
    color: tone === 'neutral' ? 'var(--color-muted-foreground)' : `var(--color-${tone})`,
    // Set at all, it would overrule the calendar's own.
    ...(locked && { editable: false }),
  }
}

/** Without an end, an event lasts as long as the kit draws it: a day, or an hour. */
function spanOf({ start, end, allDay }: EventApi): Required<Span> {
  const from = start ?? new Date()
  if (!allDay) return { start: momentOf(from), end: momentOf(end ?? new Date(from.getTime() + 3_600_000)) }
  return { start: dayOf(from), end: end ? dayAfter(dayOf(end), -1) : dayOf(from) }
}
