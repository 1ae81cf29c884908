/*
 * Draws one chip for each quick filter, with the number of rows that fit it. It keeps no state:
 * the chosen filter comes in as value and each press goes out through onChange.
 */
import clsx from 'clsx'
import { fitsQuickFilter, QUICK_FILTERS, type QuickFilter } from '@/servicedesk/technician/workFilters'
import type { WorkListRow } from '@/servicedesk/technician/workListRow'

type QuickFiltersProps = {
  rows: WorkListRow[]
  /**
   * The empty string stands for no chosen chip.
   */
  value: QuickFilter | ''
  onChange: (filter: QuickFilter | '') => void
}

/**
 * Colours the count of chips that aren't chosen. The Record type demands a tone for each new
 * filter.
 */
const TONES: Record<QuickFilter, string> = {
  hoy: 'text-success-ink',
  manana: 'text-info-ink',
  semana: 'text-primary-ink',
  sin_coordinar: 'text-warning-ink',
  vencidos: 'text-error-ink',
}

/** The list by its planned day, in one touch. The chosen chip lets go of its filter again. */
export function QuickFilters({ rows, value, onChange }: QuickFiltersProps) {
  // Read once for all chips, so that their counts can't fall on different days around midnight.
  const today = new Date()
  return (
    <fieldset
      aria-label="Filtros rápidos"
      className="-mx-4 flex min-w-0 gap-2 overflow-x-auto px-4 [scrollbar-width:none] phone:mx-0 phone:px-0"
    >
      {QUICK_FILTERS.map(({ id, label, icon }) => {
        // Each chip counts by itself: a row that fits two filters raises both numbers. Zero is
        // left out.
        const count = rows.filter(row => fitsQuickFilter(row, id, today)).length
        const isChosen = id === value
        return (
          <button
            key={id}
            type="button"
            aria-pressed={isChosen}
            onClick={() => onChange(isChosen ? '' : id)}
            className={clsx(
              'flex h-8 shrink-0 items-center gap-1.5 rounded-full border px-3 font-medium max-phone:h-10 max-phone:px-4',
              isChosen ? 'border-primary bg-primary text-primary-foreground' : 'border-input bg-card',
            )}
          >
            <span aria-hidden>{icon}</span>
            {label}
            {count > 0 && <span className={clsx('tabular-nums', !isChosen && TONES[id])}>{count}</span>}
          </button>
        )
      })}
    </fieldset>
  )
}
