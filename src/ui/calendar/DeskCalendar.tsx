/*
 * Wraps FullCalendar: `toKit` turns the events into the kit's form, and `spanOf` turns a moved one
 * back into days or moments for `onMove`. The kit gets its events from `shown`, a copy that takes
 * over a new list only while `busy` is 0. Drags, resizes and saves each raise that count and lower
 * it again. A save that is refused or fails puts the event back through the kit's `revert`.
 */
import '@fullcalendar/react/skeleton.css'
import '@fullcalendar/react/themes/breezy/theme.css'
import '@/ui/calendar/calendar.css'
import FullCalendar, { type EventApi, type EventDisplayInfo, type EventInput } from '@fullcalendar/react'
import dayGrid from '@fullcalendar/react/daygrid'
import interaction from '@fullcalendar/react/interaction'
import list from '@fullcalendar/react/list'
import es from '@fullcalendar/react/locales/es'
import theme from '@fullcalendar/react/themes/breezy'
import timeGrid from '@fullcalendar/react/timegrid'
import clsx from 'clsx'
import { useState } from 'react'
import { dayOf, today } from '@/lib/format'
import { isSameList } from '@/ui/board/useMoves'
import {
  type CalendarEvent,
  type CalendarProps,
  type CalendarView,
  dayAfter,
  isDay,
  momentOf,
  type Span,
} from '@/ui/calendar/events'
import { colorOf } from '@/ui/charts/colors'

/**
 * Kept outside the component, so the kit gets the same array on each render.
 */
const PLUGINS = [theme, dayGrid, timeGrid, list, interaction]
/**
 * Read both ways: to tell the kit which view to show, and in `datesSet` to find our name for the
 * kit's view.
 */
const VIEWS = { month: 'dayGridMonth', week: 'timeGridWeek', day: 'timeGridDay', list: 'listMonth' }
/** The kit has hours of its own, but takes nothing for an answer. */
const WHOLE_DAY = { from: '00:00', to: '24:00' }
/** In pixels. As high as its content, a day would begin with an empty screen of night. */
const NIGHT_SCROLLS = 640
const ALL_VIEWS: CalendarView[] = ['month', 'week', 'day', 'list']

export function DeskCalendar<Event extends CalendarEvent>(props: CalendarProps<Event>) {
  const {
    label,
    events,
    views = ALL_VIEWS,
    hours,
    workingHours,
    wholeDays = true,
    most,
    onOpen,
    onMove,
    onAdd,
    onLeave,
    onRange,
    onPlace,
    height = 'window',
    className,
  } = props
  const [shown, setShown] = useState(events)
  // Just the first `day` counts. From then on the kit does the paging, and a changed prop moves
  // nothing.
  const [firstDay] = useState(props.day)
  // A wished view counts only if it is among `views`: with week and day allowed, 'list' opens the
  // week. An empty `views` falls back to the month.
  const [firstView] = useState(() => views.find(view => view === props.view) ?? views[0] ?? 'month')
  // A count, not a flag: a second event can be dragged while the first is still being saved, and
  // the list has to wait for both.
  const [busy, setBusy] = useState(0)
  const [showsHours, setShowsHours] = useState(false)
  // True for an hour grid that runs the whole day. Unless the calendar fills the window, it then
  // gets a fixed height and scrolls; given `hours`, it grows with its content.
  const showsNight = showsHours && !hours
  // A list that arrives while an event is on its way would put it back for a moment.
  if (busy === 0 && !isSameList(shown, events)) setShown(events)

  // The kit knows ids as text, so a record with id 7 is found by '7'.
  const find = (moved: EventApi) => shown.find(({ id }) => String(id) === moved.id)
  const hold = () => setBusy(busy => busy + 1)
  const release = () => setBusy(busy => busy - 1)

  // By now the kit already shows the event in its new place. Only `false` or a failure reverts it;
  // a handler that returns nothing has accepted. Failures are caught here, so that `release` is
  // reached after either outcome and new lists get through again.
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
    <section
      aria-label={label}
      className={clsx('@container', height === 'window' && 'h-[calc(100dvh-12rem)] min-h-128', className)}
    >
      <FullCalendar
        plugins={PLUGINS}
        locale={es}
        todayHint="Hoy"
        prevHint="$0 anterior"
        viewHint={name => `Vista: ${name.toLowerCase()}`}
        height={height === 'window' ? '100%' : showsNight ? NIGHT_SCROLLS : 'auto'}
        initialView={VIEWS[firstView]}
        initialDate={firstDay}
        headerToolbar={{
          left: 'prev,next today',
          center: 'title',
          right: views.length > 1 ? views.map(view => VIEWS[view]).join() : '',
        }}
        events={shown.map(toKit)}
        editable={Boolean(onMove)}
        eventDisplay="block"
        dayMaxEvents={most ?? true}
        fixedWeekCount={false}
        eventTimeFormat={{ hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }}
        eventTitleClass="text-ellipsis"
        eventContent={moreLines}
        backgroundEventContent={bandName}
        backgroundEventDidMount={({ el, event }) => {
          el.title = event.title
        }}
        nowIndicator
        scrollTime="07:30"
        slotMinTime={(hours ?? WHOLE_DAY).from}
        slotMaxTime={(hours ?? WHOLE_DAY).to}
        allDaySlot={wholeDays}
        businessHours={
          workingHours && {
            daysOfWeek: workingHours.days,
            startTime: workingHours.from,
            endTime: workingHours.to,
          }
        }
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
          // A press on a whole day hands over a day, one in the hour grid a moment. Without
          // `onAdd` it counts as a press beside the events.
          if (onAdd) onAdd(allDay ? dayOf(date) : momentOf(date))
          else onLeave?.()
        }}
        datesSet={({ start, end, view }) => {
          setShowsHours(view.type.startsWith('timeGrid'))
          // The kit's end is exclusive: a week that ends for it on 12 October is reported up to
          // the 11th.
          onRange?.({ from: dayOf(start), to: dayAfter(dayOf(end), -1) })
          // A month is seen with days of its neighbours.
          const [first, next] = [dayOf(view.currentStart), dayOf(view.currentEnd)]
          // The end is exclusive here too. On 9 October, the month of October gives that day,
          // while November gives its first.
          const isNow = first <= today() && today() < next
          onPlace?.({
            view: ALL_VIEWS.find(name => VIEWS[name] === view.type),
            day: isNow ? today() : first,
          })
        }}
      />
    </section>
  )
}

/** An event with more than its time and title; the kit draws the others itself. */
function moreLines({ event, timeText, view }: EventDisplayInfo) {
  // `toKit` sets these two beside the kit's own fields, and the kit hands them back under
  // `extendedProps`.
  const { detail, note } = event.extendedProps
  if (!detail && !note) return true
  // In the month, an event with just a note keeps to one line of time and title, and its note is
  // found in the tooltip alone.
  const isOneLine = view.type === VIEWS.month && !detail
  return (
    <span
      title={[event.title, detail || timeText, note].filter(Boolean).join(', ')}
      className={clsx('min-w-0 px-1 py-0.5 leading-tight', isOneLine ? 'truncate' : 'flex flex-col')}
    >
      {isOneLine && <span className="font-medium tabular-nums">{timeText} </span>}
      <span className={clsx('truncate', !isOneLine && 'font-medium')}>{event.title}</span>
      {!isOneLine && (
        <span className="truncate tabular-nums">
          {[detail || timeText, note].filter(Boolean).join(' · ')}
        </span>
      )}
    </span>
  )
}

/** Once, where the band begins: beside the number of its first day. */
const bandName = ({ event, isStart }: EventDisplayInfo) =>
  isStart && <span className="band-name">{event.title}</span>

/** The kit ends whole days on the day after. */
function toKit(event: CalendarEvent): EventInput {
  // A start without a time makes a whole-day event, whose last day is inclusive on our side: an
  // end of 10 October goes to the kit as the 11th. `spanOf` takes that day off again, so the two
  // must change together.
  const { id, title, start, end, tone = 'primary', color, detail, note, dashed, isBand, locked } = event
  const allDay = isDay(start)
  return {
    id: String(id),
    title,
    start,
    end: (allDay && end ? dayAfter(end) : end) ?? undefined,
    allDay,
    color: colorOf({ tone, color }, 0),
    detail,
    note,
    className: dashed ? 'dashed-event' : undefined,
    display: isBand ? 'background' : undefined,
    // Set at all, it would overrule the calendar's own.
    ...(locked && { editable: false }),
  }
}

/** Without an end, an event lasts as long as the kit draws it: a day, or an hour. */
function spanOf({ start, end, allDay }: EventApi): Required<Span> {
  const from = start ?? new Date()
  // An event dragged from the whole days to 10:00 may come without an end, and is then saved as
  // lasting until 11:00.
  if (!allDay) return { start: momentOf(from), end: momentOf(end ?? new Date(from.getTime() + 3_600_000)) }
  // An exclusive end on the 11th becomes the 10th; without an end, the event starts and ends on
  // the same day.
  return { start: dayOf(from), end: end ? dayAfter(dayOf(end), -1) : dayOf(from) }
}
