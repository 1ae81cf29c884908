/*
 * Draws the shown month in seven columns: the weekdays, then empty cells up to the first day, then
 * a cell for each day. `CalendarGrid` sorts the features by day once per render and hands each
 * `DayCell` its share; from there an item is drawn by the screen's `renderFeature` or, without
 * one, by `CalendarItem`. The settings come from `useCalendar`, which throws outside a
 * `CalendarProvider`, and the month from the store that the month controls write to.
 */
import clsx from 'clsx'
import { byDay, monthGrid, weekdayNames } from '@/crm/agenda/calendar/monthGrid'
import { useShownMonth } from '@/crm/agenda/calendar/shownMonth'
import { type CalendarFeature, useCalendar } from '@/crm/agenda/calendar/useCalendar'
import { dateAs } from '@/lib/dates'
import { dayOf, today } from '@/lib/format'
import { fillOf } from '@/ui/ink'

/**
 * Takes the same `startDay` as the grid, or the names would stand over the wrong columns. Hidden
 * from screen readers, as each day's button says its full date.
 */
export function CalendarWeekdays() {
  const { locale, startDay } = useCalendar()
  return (
    <div className="grid grid-cols-7 border-border border-b" aria-hidden>
      {weekdayNames(locale, startDay).map(name => (
        <span key={name} className="py-2 text-center font-medium text-muted-foreground text-xs">
          {name}
        </span>
      ))}
    </div>
  )
}

/** One month. A day answers a click anywhere in its cell, but for those on what stands there. */
export function CalendarGrid() {
  const { features, startDay } = useCalendar()
  const { empty, days } = monthGrid(useShownMonth(), startDay)
  const items = byDay(features)
  // Read on each render, so after midnight the mark moves with the next one.
  const now = today()
  return (
    <div className="grid grid-cols-7">
      {Array.from({ length: empty }, (_, index) => (
        <div key={`empty ${index}`} className="min-h-20 border-border border-r border-b bg-muted/40" />
      ))}
      {days.map((day, index) => {
        // Has to come from `dayOf`, as the keys of `byDay` do, or the items wouldn't be found.
        const key = dayOf(day)
        // The cells stay from month to month and change their words: new ones take twice as long.
        return <DayCell key={index} day={day} isToday={key === now} items={items.get(key) ?? NONE} />
      })}
    </div>
  )
}

/**
 * Shared by all days without items, so a cell must not change the list it gets.
 */
const NONE: CalendarFeature[] = []
/** More than these make a cell taller than its week needs. */
const IN_SIGHT = 4

/**
 * The day's button spreads over the cell through its `after:absolute after:inset-0` layer. Items
 * and the "más" button come later and are `relative`, which puts them above that layer; without it
 * their clicks would go to the day.
 */
function DayCell({ day, isToday, items }: { day: Date; isToday: boolean; items: CalendarFeature[] }) {
  const { onDayClick, onMoreClick, featureKey } = useCalendar()
  // Six items give a rest of 2: four are shown, with "+2 más" below. Four or fewer give no button,
  // and without `onMoreClick` the rest is 0 and all are shown.
  const rest = onMoreClick ? items.length - IN_SIGHT : 0
  const shown = rest > 0 ? items.slice(0, IN_SIGHT) : items
  return (
    <div
      className={clsx(
        'relative flex min-h-20 min-w-0 flex-col gap-0.5 border-border border-r border-b p-1 phone:min-h-24 xl:min-h-30',
        isToday && 'bg-info-soft outline -outline-offset-1 outline-info',
      )}
    >
      <button
        type="button"
        aria-label={dateAs('5 de mayo de 2025', day)}
        aria-current={isToday ? 'date' : undefined}
        onClick={() => onDayClick?.(day)}
        className={clsx(
          'px-1 text-left text-xs tabular-nums after:absolute after:inset-0 hover:after:bg-foreground/3',
          isToday ? 'font-semibold text-info-ink' : 'text-muted-foreground',
        )}
      >
        {day.getDate()}
      </button>
      {shown.map(item => (
        <div key={String(item[featureKey])} className="relative min-w-0">
          <Feature item={item} />
        </div>
      ))}
      {rest > 0 && (
        <button
          type="button"
          onClick={() => onMoreClick?.(day)}
          className="relative truncate rounded-sm px-1 text-left text-muted-foreground text-xs hover:text-foreground"
        >
          +{rest} más
        </button>
      )}
    </div>
  )
}

function Feature({ item }: { item: CalendarFeature }) {
  const { renderFeature, onFeatureClick } = useCalendar()
  // Takes over the whole item, clicks included: `onFeatureClick` isn't called from here then.
  if (renderFeature) return renderFeature(item)
  return <CalendarItem feature={item} onClick={() => onFeatureClick?.(item)} />
}

/** What stands on a day, where the screen doesn't draw it itself. */
export function CalendarItem({ feature, onClick }: { feature: CalendarFeature; onClick?: () => void }) {
  // The name may be cut off in a narrow cell, so `title` holds it in full. An empty colour counts
  // as none and falls through to that of the status, then to the blue.
  return (
    <button
      type="button"
      title={feature.name}
      onClick={onClick}
      className="block w-full truncate rounded-sm px-1 text-left text-white text-xs"
      style={{ backgroundColor: fillOf(feature.color || feature.status?.color || '#3B82F6') }}
    >
      {feature.name}
    </button>
  )
}
