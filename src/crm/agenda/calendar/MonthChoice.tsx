/*
 * Lets the user choose the month that the calendar shows, and names it. Each control reads the
 * shared month with `useShownMonth` and keeps no state of its own, so a change made with
 * `showMonth` in one reaches the others. The pickers replace one half of the month and pass the
 * other on as it was.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { monthNames } from '@/crm/agenda/calendar/monthGrid'
import { showMonth, useShownMonth } from '@/crm/agenda/calendar/shownMonth'
import { useCalendar } from '@/crm/agenda/calendar/useCalendar'
import { Button } from '@/ui/Button'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * The place in `monthNames` is the month's number from 0, carried as text by the select and turned
 * back on choice.
 */
export function CalendarMonthPicker({ className }: { className?: string }) {
  const { locale } = useCalendar()
  const { year, month } = useShownMonth()
  return (
    <SearchableSelect
      aria-label="Mes"
      placeholder="Mes"
      searchPlaceholder="Buscar mes..."
      emptyText="No encontrado."
      className={className}
      options={monthNames(locale).map((label, value) => ({ value: String(value), label }))}
      value={String(month)}
      onValueChange={value => showMonth({ year, month: Number(value) })}
    />
  )
}

const YEARS_AROUND = 10

export function CalendarYearPicker({ className }: { className?: string }) {
  const { year, month } = useShownMonth()
  // The range follows the current year, not the shown one: in 2026 it runs from 2016 to 2036, 21
  // years with both ends.
  const first = new Date().getFullYear() - YEARS_AROUND
  const years = Array.from({ length: 2 * YEARS_AROUND + 1 }, (_, index) => String(first + index))
  return (
    <SearchableSelect
      aria-label="Año"
      placeholder="Año"
      searchPlaceholder="Buscar año..."
      emptyText="No encontrado."
      className={className}
      options={years.map(value => ({ value, label: value }))}
      value={String(year)}
      onValueChange={value => showMonth({ year: Number(value), month })}
    />
  )
}

/**
 * Needs no check at the ends of the year: December 2026 plus one asks for month 12, which
 * `showMonth` turns into January 2027.
 */
export function CalendarSteps() {
  const { year, month } = useShownMonth()
  return (
    <div className="flex gap-1">
      <Button
        variant="outline"
        size="icon"
        aria-label="Mes anterior"
        onClick={() => showMonth({ year, month: month - 1 })}
      >
        <ChevronLeft />
      </Button>
      <Button
        variant="outline"
        size="icon"
        aria-label="Mes siguiente"
        onClick={() => showMonth({ year, month: month + 1 })}
      >
        <ChevronRight />
      </Button>
    </div>
  )
}

export function CalendarTitle() {
  const { locale } = useCalendar()
  const { year, month } = useShownMonth()
  return (
    <h3 className="font-semibold text-base" aria-live="polite">
      {monthNames(locale)[month]} {year}
    </h3>
  )
}
