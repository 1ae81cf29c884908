/*
 * Draws a row of filter chips, each with the number of dates that `fitsDay` matches to it. The
 * parent holds the chosen filter and does the filtering of its list; this component only counts,
 * and reports a press through `onChange`.
 */
import clsx from 'clsx'
import { type DayFilter, fitsDay } from '@/shell/visits/dayFilter'

type QuickDaysProps = {
  /** When each piece of work is agreed for, if it is. */
  dates: (string | undefined)[]
  /**
   * An empty string means that no quick filter is chosen.
   */
  value: DayFilter | ''
  onChange: (filter: DayFilter | '') => void
}

/**
 * The order here is the order on screen. `tone` colours only the count, and only while the chip is
 * not chosen, as the chosen chip has its own text colour.
 */
const CHIPS: { id: DayFilter; label: string; icon: string; tone: string }[] = [
  { id: 'hoy', label: 'Hoy', icon: '📅', tone: 'text-success-ink' },
  { id: 'manana', label: 'Mañana', icon: '📆', tone: 'text-info-ink' },
  { id: 'semana', label: 'Semana', icon: '🗓️', tone: 'text-primary-ink' },
  { id: 'sin_coordinar', label: 'Sin Coord.', icon: '❓', tone: 'text-warning-ink' },
  { id: 'vencidos', label: 'Vencidos', icon: '⚠️', tone: 'text-error-ink' },
]

/** Work by its planned day, in one touch. The chosen chip lets go of its filter again. */
export function QuickDays({ dates, value, onChange }: QuickDaysProps) {
  // Taken once per render, so that all chips count against the same moment, even around midnight.
  const today = new Date()
  return (
    <fieldset
      aria-label="Filtros rápidos"
      className="-mx-4 flex min-w-0 gap-2 overflow-x-auto px-4 [scrollbar-width:none] phone:mx-0 phone:px-0"
    >
      {CHIPS.map(({ id, label, icon, tone }) => {
        // Counted over all of `dates`, whichever chip is chosen. Undefined dates are passed on
        // too, and equal dates count separately. A count of zero is not drawn, but its chip stays
        // and can be pressed.
        const count = dates.filter(date => fitsDay(date, id, today)).length
        // Pressing the chosen chip reports an empty string, so 'hoy' pressed twice goes from '' to
        // 'hoy' and back to '', provided the parent stores what it is told.
        const isChosen = id === value
        return (
          <button
            key={id}
            type="button"
            aria-pressed={isChosen}
            onClick={() => onChange(isChosen ? '' : id)}
            className={clsx(
              'flex h-8 shrink-0 items-center gap-1.5 rounded-full border px-3 font-medium max-phone:h-10 max-phone:px-4',
              isChosen ? 'border-primary bg-primary-fill text-primary-foreground' : 'border-input bg-card',
            )}
          >
            <span aria-hidden>{icon}</span>
            {label}
            {count > 0 && <span className={clsx('tabular-nums', !isChosen && tone)}>{count}</span>}
          </button>
        )
      })}
    </fieldset>
  )
}
