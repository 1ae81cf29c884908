import { dateAs } from '@/lib/dates'
import type { DateInput } from '@/lib/format'
import { joined } from '@/servicedesk/model/address'
import { formatFechaAgendamiento } from '@/servicedesk/model/incidenteFormatters'

/** "5 mar 2025". Agreed days may also name weekdays. */
export function longDay(value: string | null | undefined): string {
  if (!value) return ''
  return dateAs('5 may 2025', value.slice(0, 10), { empty: '' }) || formatFechaAgendamiento(value)
}

/** "05 mar 2025, 14:30" */
export const longMoment = (value: DateInput) => dateAs('05 may 2025, 14:30', value, { empty: '' })
/** "5 mar, 14:30" */
export const shortMoment = (value: DateInput) => dateAs('5 may, 14:30', value, { empty: '' })

/** "10:00 - 13:00", or the one hour that is known. */
export const hours = (from: string | null | undefined, until: string | null | undefined) =>
  joined([from?.slice(0, 5), until?.slice(0, 5)], ' - ')
