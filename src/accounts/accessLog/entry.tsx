/*
 * Holds the wording and badges of a log entry that cards and table share, so both show the same
 * thing.
 */
import { eventTone } from '@/accounts/accessLog/vocabulary'
import type { AccessLogRecord } from '@/accounts/model/accessLog'
import { dateAs } from '@/lib/dates'
import { fullName } from '@/lib/people'
import { Badge } from '@/ui/Badge'

/** The server's names of the events. */
export type EventTypes = Record<string, string>

export function EventBadge({ entry, types }: { entry: AccessLogRecord; types: EventTypes }) {
  // The server's name for the event comes first; an event it does not list shows its raw key.
  return <Badge tone={eventTone(entry.event)}>{types[entry.event] ?? entry.event}</Badge>
}

export function ResultBadge({ entry }: { entry: AccessLogRecord }) {
  return <Badge tone={entry.success ? 'success' : 'error'}>{entry.success ? 'Éxito' : 'Fallo'}</Badge>
}

/**
 * A user's full name, or else the email, or else a dash. The `||` outside the brackets also
 * catches an empty name or email.
 */
export const whoOf = ({ user, email }: AccessLogRecord) => (user ? fullName(user) : email) || '-'

/**
 * The date pattern is given as a sample, with seconds; an entry without a date shows a dash.
 */
export function whenOf({ created_at }: AccessLogRecord): string {
  return dateAs('05-05-2025, 14:30:59', created_at, { empty: '-' })
}
