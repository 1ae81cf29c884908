/*
 * Draws a calendar for a narrow screen around one piece of state, the chosen day. The range in
 * sight is worked out from that day on each render, `byDay` sorts the events into it, and the
 * grid, the dots and the cards below read from that one map. Turning or choosing changes the day;
 * effects then tell the parent about the new range and place. Days are year-month-day text, so
 * comparing them as strings follows the calendar.
 */
import clsx from 'clsx'
import { addMonths, endOfMonth, endOfWeek, startOfMonth, startOfWeek } from 'date-fns'
import { ChevronLeft, ChevronRight, Plus } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { dayOf, formatTime, toDate, today } from '@/lib/format'
import { Button } from '@/ui/Button'
import { DayNumber, words } from '@/ui/calendar/DayNumber'
import { byDay, type CalendarEvent, type CalendarProps, dayAfter, daysOf, isDay } from '@/ui/calendar/events'
import { MonthDay } from '@/ui/calendar/MonthDay'
import { colorOf } from '@/ui/charts/colors'

/**
 * Start and end of the week must share this, or the range wouldn't fill rows of seven that begin
 * on Monday.
 */
const MONDAY = { weekStartsOn: 1 } as const

/** A week or a month in small, and the cards of the chosen day; a week shows those of the next days too. */
export function PhoneCalendar<Event extends CalendarEvent>(props: CalendarProps<Event>) {
  const { label, events, onPhones = 'week', most = 2, onOpen, onAdd, onLeave, onRange, onPlace } = props
  const isMonth = onPhones === 'month'
  // The prop counts on the first render only; a later change of it doesn't move the calendar.
  const [day, setDay] = useState(props.day ?? today())
  const date = toDate(day)!
  // A month is widened to whole weeks: October 2026 runs from Monday 28 September to Sunday 1
  // November, 35 cells.
  const first = dayOf(startOfWeek(isMonth ? startOfMonth(date) : date, MONDAY))
  const last = dayOf(endOfWeek(isMonth ? endOfMonth(date) : date, MONDAY))
  // Runs after the first render too. The callback is left out of the dependencies, so a parent
  // that passes a new function on each render doesn't set off another report.
  useEffect(() => onRange?.({ from: first, to: last }), [first, last])
  // Choosing another day within the same range is reported here, but not by the effect above.
  useEffect(() => onPlace?.({ day }), [day])

  const found = byDay(events, first, last)
  // Bands count neither for cards nor for dots, so a day with nothing but a band still says that
  // it is empty.
  const on = (day: string) => found.get(day)?.filter(({ isBand }) => !isBand) ?? []
  const days: string[] = []
  for (let next = first; next <= last; next = dayAfter(next)) days.push(next)
  // With Wednesday chosen and events on Tuesday and Friday, this gives Wednesday and Friday:
  // earlier days drop out, and the chosen one stays even when empty.
  const coming = isMonth ? [day] : days.filter(other => other >= day && (other === day || on(other).length))
  // Lands on the first of the neighbouring month or the Monday of the neighbouring week: from
  // Wednesday 7 October, a step forward chooses Monday 12.
  const turn = (by: number) =>
    setDay(isMonth ? dayOf(addMonths(startOfMonth(date), by)) : dayAfter(first, by * 7))
  const choose = (day: string) => {
    setDay(day)
    onLeave?.()
  }

  // On the cards, an event's own tone replaces the primary one in the spread; if neither tone nor
  // colour is left, index 0 gives primary as well.
  return (
    <section aria-label={label}>
      <header className="flex items-center gap-1 pb-2">
        <h2 className="mr-auto font-semibold text-lg first-letter:uppercase">{words(day, 'MMMM yyyy')}</h2>
        {day !== today() && (
          <Button variant="ghost" onClick={() => setDay(today())}>
            Hoy
          </Button>
        )}
        <Turn name={isMonth ? 'Mes anterior' : 'Semana anterior'} onClick={() => turn(-1)}>
          <ChevronLeft />
        </Turn>
        <Turn name={isMonth ? 'Mes siguiente' : 'Semana siguiente'} onClick={() => turn(1)}>
          <ChevronRight />
        </Turn>
      </header>
      {isMonth ? (
        <div className="card grid grid-cols-7 overflow-hidden">
          {days.slice(0, 7).map(day => (
            <span key={day} className="py-1 text-center text-muted-foreground text-xs uppercase" aria-hidden>
              {words(day, 'EEEEE')}
            </span>
          ))}
          {days.map(other => (
            <MonthDay
              key={other}
              day={other}
              events={found.get(other) ?? []}
              most={most}
              isChosen={other === day}
              isOutside={other.slice(0, 7) !== day.slice(0, 7)}
              opensDays={props.opensDays}
              onChoose={choose}
              onOpen={onOpen}
            />
          ))}
        </div>
      ) : (
        <div className="card grid grid-cols-7 p-1">
          {days.map(other => (
            <button
              key={other}
              type="button"
              aria-pressed={other === day}
              onClick={() => choose(other)}
              className={clsx(
                'flex h-14 flex-col items-center justify-center rounded-md text-base tabular-nums',
                other === day && 'bg-primary-soft font-semibold text-primary-ink',
                other === today() && other !== day && 'text-primary-ink',
              )}
            >
              <span className="text-muted-foreground text-xs uppercase" aria-hidden>
                {words(other, 'EEEEE')}
              </span>
              <DayNumber day={other} />
              <span className={clsx('size-1 rounded-full', on(other).length > 0 && 'bg-primary')} />
            </button>
          ))}
        </div>
      )}
      {coming.map(other => (
        <section key={other} className="pt-4">
          <header className="flex min-h-8 items-center justify-between pb-1">
            <h3 className="font-medium text-muted-foreground first-letter:uppercase">
              {words(other, "EEEE d 'de' MMMM")}
            </h3>
            {onAdd && other === day && (
              <Button variant="ghost" size="icon" aria-label="Agregar" onClick={() => onAdd(other)}>
                <Plus />
              </Button>
            )}
          </header>
          {found
            .get(other)
            ?.filter(({ isBand }) => isBand)
            .map(({ id, title }) => (
              <p key={id} className="pb-2 text-muted-foreground">
                {title}
              </p>
            ))}
          <ul className="flex flex-col gap-2">
            {on(other).map(event => (
              <li key={event.id}>
                <button
                  type="button"
                  onClick={() => onOpen?.(event)}
                  style={{
                    borderLeftColor: colorOf({ tone: 'primary', ...event }, 0),
                    borderLeftStyle: event.dashed ? 'dashed' : undefined,
                  }}
                  className="card flex min-h-14 w-full flex-col justify-center border-l-4 px-3 py-2 text-left"
                >
                  <span className="line-clamp-3 break-words font-medium text-base">{event.title}</span>
                  <span className="text-muted-foreground tabular-nums">
                    {event.detail || hoursOn(other, event)}
                    {event.note && ` · ${event.note}`}
                  </span>
                </button>
              </li>
            ))}
          </ul>
          {on(other).length === 0 && <p className="text-muted-foreground">Nada este día.</p>}
        </section>
      ))}
    </section>
  )
}

const Turn = ({ name, ...props }: { name: string; onClick: () => void; children: ReactNode }) => (
  <Button variant="ghost" size="icon" aria-label={name} {...props} />
)

/** "09:00 – 10:30"; on the days between, the whole day. */
function hoursOn(day: string, event: CalendarEvent): string {
  if (isDay(event.start)) return 'Todo el día'
  const [first, last] = daysOf(event)
  const start = day === first && formatTime(event.start)
  // An event that ends at midnight has its last day on the evening before, so 20:00 to 00:00 still
  // reads as one range on one card.
  const end = day === last && event.end && formatTime(event.end)
  if (start && end) return `${start} – ${end}`
  if (start) return last > first ? `Desde las ${start}` : start
  return end ? `Hasta las ${end}` : 'Todo el día'
}
