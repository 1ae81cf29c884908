import clsx from 'clsx'
import { counted, today } from '@/lib/format'
import { DayNumber } from '@/ui/calendar/DayNumber'
import type { CalendarEvent } from '@/ui/calendar/events'
import { colorOf } from '@/ui/charts/colors'
import { softOf } from '@/ui/ink'

type MonthDayProps<Event> = {
  day: string
  events: Event[]
  /** How many events have room. */
  most: number
  isChosen: boolean
  /** One of the neighbouring months. */
  isOutside: boolean
  opensDays?: boolean
  onChoose: (day: string) => void
  onOpen?: (event: Event) => void
}

/**
 * A day of a phone's month. Pressed, it shows its events as cards; a press on one of them opens it, as at a desk. They are
 * too small for buttons of their own, and the cards do the same by keyboard.
 */
export function MonthDay<Event extends CalendarEvent>(props: MonthDayProps<Event>) {
  const { day, events, most, isChosen, isOutside, onChoose, onOpen } = props
  const shown = events.filter(({ isBand }) => !isBand)
  const band = events.find(({ isBand }) => isBand)
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={({ target }) => {
        onChoose(day)
        const id = (target as Element).closest<HTMLElement>('[data-event]')?.dataset.event
        const only = props.opensDays && shown.length === 1 ? shown[0] : undefined
        const pressed = id === undefined ? only : shown.find(event => String(event.id) === id)
        if (pressed) onOpen?.(pressed)
      }}
      style={band && { background: softOf(colorOf({ tone: 'primary', ...band }, 0)) }}
      className={clsx(
        'flex min-h-16 min-w-0 flex-col items-stretch gap-px border-t p-0.5 text-left',
        isChosen && 'outline-2 outline-primary -outline-offset-2',
      )}
    >
      <span
        className={clsx(
          'text-center text-sm tabular-nums',
          isOutside && 'text-muted-foreground',
          (isChosen || day === today()) && 'font-semibold text-primary-ink',
        )}
      >
        <DayNumber day={day} also={shown.length ? `, ${counted(shown.length, 'evento')}` : ''} />
      </span>
      {shown.slice(0, most).map(event => {
        const color = colorOf({ tone: 'primary', ...event }, 0)
        return (
          <span
            key={event.id}
            data-event={event.id}
            aria-hidden
            className={clsx(
              'truncate rounded-xs border-l-2 px-0.5 text-[0.625rem] leading-3.5',
              event.dashed && 'border-dashed',
            )}
            style={{ borderColor: color, background: `color-mix(in srgb, ${color} 20%, var(--color-card))` }}
          >
            {event.title}
          </span>
        )
      })}
      {shown.length > most && (
        <span className="truncate text-[0.625rem] text-muted-foreground leading-3.5" aria-hidden>
          +{shown.length - most} más
        </span>
      )}
    </button>
  )
}
