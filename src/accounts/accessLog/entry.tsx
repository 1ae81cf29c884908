import { eventTone } from '@/accounts/accessLog/vocabulary'
import type { AccessLogRecord } from '@/accounts/model/accessLog'
import { toDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import { Badge } from '@/ui/Badge'

/** The server's names of the events. */
export type EventTypes = Record<string, string>

export function EventBadge({ entry, types }: { entry: AccessLogRecord; types: EventTypes }) {
  return <Badge tone={eventTone(entry.event)}>{types[entry.event] ?? entry.event}</Badge>
}

export function ResultBadge({ entry }: { entry: AccessLogRecord }) {
  return <Badge tone={entry.success ? 'success' : 'error'}>{entry.success ? 'Éxito' : 'Fallo'}</Badge>
}

export const whoOf = ({ user, email }: AccessLogRecord) => (user ? fullName(user) : email) || '-'

const moment = new Intl.DateTimeFormat('es-CL', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
  hourCycle: 'h23',
})

export function whenOf({ created_at }: AccessLogRecord): string {
  const date = toDate(created_at)
  return date ? moment.format(date) : '-'
}
