import { type DateInput, toDate } from '@/lib/format'
import { joined } from '@/servicedesk/model/address'
import { formatFechaAgendamiento } from '@/servicedesk/model/incidenteFormatters'

const DAY = { day: 'numeric', month: 'short', year: 'numeric' } as const
const HOUR = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

const day = new Intl.DateTimeFormat('es-CL', DAY)
const moment = new Intl.DateTimeFormat('es-CL', { ...DAY, day: '2-digit', ...HOUR })
const dayAndHour = new Intl.DateTimeFormat('es-CL', { day: 'numeric', month: 'short', ...HOUR })

const formatted = (format: Intl.DateTimeFormat, value: DateInput) => {
  const date = toDate(value)
  return date ? format.format(date) : ''
}

/** "5 mar 2025". Agreed days may also name weekdays. */
export function longDay(value: string | null | undefined): string {
  if (!value) return ''
  return formatted(day, value.slice(0, 10)) || formatFechaAgendamiento(value)
}

/** "05 mar 2025, 14:30" */
export const longMoment = (value: DateInput) => formatted(moment, value)
/** "5 mar, 14:30" */
export const shortMoment = (value: DateInput) => formatted(dayAndHour, value)

/** "10:00 - 13:00", or the one hour that is known. */
export const hours = (from: string | null | undefined, until: string | null | undefined) =>
  joined([from?.slice(0, 5), until?.slice(0, 5)], ' - ')
