import clsx from 'clsx'
import { format, startOfWeek } from 'date-fns'
import { es } from 'date-fns/locale/es'
import { ChevronLeft, ChevronRight, Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { dayOf, formatTime, toDate, today } from '@/lib/format'
import type { Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type CalendarEvent, type CalendarProps, dayAfter, daysOf, isDay } from '@/ui/calendar/events'

const EDGES: Record<Tone, string> = {
  neutral: 'border-l-muted-foreground',
  primary: 'border-l-primary',
  info: 'border-l-info',
  success: 'border-l-success',
  warning: 'border-l-warning',
  error: 'border-l-error',
}

/** A week: its days in a row, and the cards of the chosen one and those after it. */
export function PhoneCalendar<Event extends CalendarEvent>(props: CalendarProps<Event>) {
  const { label, events, onOpen, onAdd, onLeave, onRange } = props
  const [day, setDay] = useState(props.day ?? today())
  const monday = dayOf(startOfWeek(toDate(day)!, { weekStartsOn: 1 }))
  const week = Array.from({ length: 7 }, (_, index) => dayAfter(monday, index))
  useEffect(() => onRange?.({ from: monday, to: dayAfter(monday, 6) }), [monday])

  const on = (day: string) =>
    events
      .filter(event => {
        const [first, last] = daysOf(event)
        return first <= day && day <= last
      })
      .sort((a, b) => Number(isDay(b.start)) - Number(isDay(a.start)) || timeOf(a) - timeOf(b))
  const coming = week.filter(other => other >= day && (other === day || on(other).length > 0))

  return (
    <section aria-label={label}>
      <header className="flex items-center gap-1 pb-2">
        <h2 className="mr-auto font-semibold text-lg first-letter:uppercase">{words(day, 'MMMM yyyy')}</h2>
        {day !== today() && (
          <Button variant="ghost" onClick={() => setDay(today())}>
            Hoy
          </Button>
        )}
        <Button
          variant="ghost"
          size="icon"
          aria-label="Semana anterior"
          onClick={() => setDay(dayAfter(monday, -7))}
        >
          <ChevronLeft />
        </Button>
        <Button
          variant="ghost"
          size="icon"
          aria-label="Semana siguiente"
          onClick={() => setDay(dayAfter(monday, 7))}
        >
          <ChevronRight />
        </Button>
      </header>
      <div className="card grid grid-cols-7 p-1">
        {week.map(other => (
          <button
            key={other}
            type="button"
            aria-label={words(other, "EEEE d 'de' MMMM")}
            aria-pressed={other === day}
            onClick={() => {
              setDay(other)
              onLeave?.()
            }}
            className={clsx(
              'flex h-14 flex-col items-center justify-center rounded-md text-base tabular-nums',
              other === day && 'bg-primary-soft font-semibold text-primary-ink',
              other === today() && other !== day && 'text-primary-ink',
            )}
          >
            <span className="text-muted-foreground text-xs uppercase">{words(other, 'EEEEE')}</span>
            {Number(other.slice(8))}
            <span className={clsx('size-1 rounded-full', on(other).length > 0 && 'bg-primary')} />
          </button>
        ))}
      </div>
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
          <ul className="flex flex-col gap-2">
            {on(other).map(event => (
              <li key={event.id}>
                <button
                  type="button"
                  onClick={() => onOpen?.(event)}
                  className={clsx(
                    'card flex min-h-14 w-full flex-col justify-center border-l-4 px-3 py-2 text-left',
                    EDGES[event.tone ?? 'primary'],
                  )}
                >
                  <span className="line-clamp-3 break-words font-medium text-base">{event.title}</span>
                  <span className="text-muted-foreground tabular-nums">{hoursOn(other, event)}</span>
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

const words = (day: string, pattern: string) => format(toDate(day)!, pattern, { locale: es })
const timeOf = ({ start }: CalendarEvent) => toDate(start)?.getTime() ?? 0

/** "09:00 – 10:30"; on the days between, the whole day. */
function hoursOn(day: string, event: CalendarEvent): string {
  if (isDay(event.start)) return 'Todo el día'
  const [first, last] = daysOf(event)
  const start = day === first && formatTime(event.start)
  const end = day === last && event.end && formatTime(event.end)
  if (start && end) return `${start} – ${end}`
  if (start) return last > first ? `Desde las ${start}` : start
  return end ? `Hasta las ${end}` : 'Todo el día'
}
