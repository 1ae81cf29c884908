import { dateAs } from '@/lib/dates'
import { joined } from '@/servicedesk/model/address'
import { formatFechaAgendamiento } from '@/servicedesk/model/incidenteFormatters'

/** "5 mar 2025". Agreed days may also name weekdays. */
export function visitDay(value: string | null | undefined): string {
  if (!value) return ''
  return dateAs('5 may 2025', value.slice(0, 10), { empty: '' }) || formatFechaAgendamiento(value)
}

/** "10:00 - 13:00", or the one hour that is known. */
export const hours = (from: string | null | undefined, until: string | null | undefined) =>
  joined([from?.slice(0, 5), until?.slice(0, 5)], ' - ')
