/*
 * Puts a task's span into words, in calendar days or in hours and minutes. Dates are cut to their
 * first ten characters, so a time behind them doesn't count.
 */
import { differenceInCalendarDays, parseISO } from 'date-fns'
import type { CrmTask } from '@/crm/model/tasks'
import { counted } from '@/lib/format'

type Span = Pick<CrmTask, 'fecha_inicio' | 'fecha_fin' | 'hora_inicio' | 'hora_fin' | 'todo_el_dia'>

/** How long a task takes: days of the calendar, or the hours of one day. Nothing where that says little. */
export function taskDuration({
  fecha_inicio,
  fecha_fin,
  hora_inicio,
  hora_fin,
  todo_el_dia,
}: Span): string | null {
  if (!fecha_inicio || !fecha_fin) return null
  if (todo_el_dia) {
    // Both ends count: from the 19th to the 21st is 2 + 1 = 3 days.
    const days = differenceInCalendarDays(dayOf(fecha_fin), dayOf(fecha_inicio)) + 1
    if (!(days > 0)) return null
    return counted(days, 'día')
  }
  if (fecha_inicio.slice(0, 10) !== fecha_fin.slice(0, 10) || !hora_inicio || !hora_fin) return null
  const minutes = minutesOf(hora_fin) - minutesOf(hora_inicio)
  // Written as a negation so that NaN from an unreadable time gives null too. Equal times pass, as
  // `0m`.
  if (!(minutes >= 0)) return null
  const hours = Math.floor(minutes / 60)
  return hours > 0 ? `${hours}h ${minutes % 60}m` : `${minutes}m`
}

const dayOf = (date: string) => parseISO(date.slice(0, 10))

function minutesOf(time: string): number {
  // Seconds are left out: `10:45:00` is 645 minutes.
  const [hours, minutes] = time.split(':')
  return Number(hours) * 60 + Number(minutes)
}
