import { useSyncExternalStore } from 'react'

export type Month = { year: number /** From 0, as dates have it. */; month: number }

const monthOf = (date: Date): Month => ({ year: date.getFullYear(), month: date.getMonth() })

let shown = monthOf(new Date())
const listeners = new Set<() => void>()

const subscribe = (changed: () => void) => {
  listeners.add(changed)
  return () => void listeners.delete(changed)
}

/** All parts of the calendar show the same month, and the agenda finds it again after a look at a task. */
export const useShownMonth = () => useSyncExternalStore(subscribe, () => shown)

/** Months beyond either end of the year lead into the next one. */
export function showMonth({ year, month }: Month): void {
  const next = monthOf(new Date(year, month))
  if (next.year === shown.year && next.month === shown.month) return
  shown = next
  for (const changed of listeners) changed()
}
