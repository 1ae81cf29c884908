import { Store, useStore } from '@/lib/store'

export type Month = { year: number /** From 0, as dates have it. */; month: number }

const monthOf = (date: Date): Month => ({ year: date.getFullYear(), month: date.getMonth() })

const shown = new Store(monthOf(new Date()))

/** All parts of the calendar show the same month, and the agenda finds it again after a look at a task. */
export const useShownMonth = () => useStore(shown)

/** Months beyond either end of the year lead into the next one. */
export function showMonth({ year, month }: Month): void {
  const next = monthOf(new Date(year, month))
  const now = shown.get()
  if (next.year !== now.year || next.month !== now.month) shown.set(next)
}
