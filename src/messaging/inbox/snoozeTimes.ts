/*
 * Works out the moments offered for putting a conversation aside and writes moments as text, for
 * display or for a date-and-time field.
 */
import { Calendar, Clock, type LucideIcon, Sun } from 'lucide-react'
import { dayOf, formatTime } from '@/lib/format'

type Preset = { label: string; icon: LucideIcon; at: (now: Date) => Date }

const inHours = (hours: number) => (now: Date) => new Date(now.getTime() + hours * 3_600_000)
/**
 * Nine o'clock local time. A day past the month's end rolls over: 31 January plus 1 is 1 February.
 */
const atNine = (now: Date, days: number) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, 9)

/**
 * For the last one, Wednesday (3) gives 5 days, Sunday (0) gives 8 % 7 = 1, and Monday (1) gives
 * 0, which `|| 7` makes a week.
 */
export const SNOOZE_PRESETS: Preset[] = [
  { label: '1 hora', icon: Clock, at: inHours(1) },
  { label: '3 horas', icon: Clock, at: inHours(3) },
  { label: 'Mañana 9:00', icon: Sun, at: now => atNine(now, 1) },
  // On a Monday it is the one a week ahead.
  { label: 'Próximo lunes', icon: Calendar, at: now => atNine(now, (8 - now.getDay()) % 7 || 7) },
]

/** "05/03 09:00" */
export function dayAndTime(moment: Date): string {
  const [, month, day] = dayOf(moment).split('-')
  return `${day}/${month} ${formatTime(moment)}`
}

/** As a date-and-time field holds it. */
export const fieldMoment = (moment: Date) => `${dayOf(moment)}T${formatTime(moment)}`
