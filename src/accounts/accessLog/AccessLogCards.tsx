/*
 * Draws the entries of the access log as a list of cards, using the same badges and the same
 * wording for person and time as the table on wide screens. It keeps no state: entries and event
 * names come in from the page.
 */
import { EventBadge, type EventTypes, ResultBadge, whenOf, whoOf } from '@/accounts/accessLog/entry'
import type { AccessLogRecord } from '@/accounts/model/accessLog'

/** The log on a phone. */
export function AccessLogCards({ entries, types }: { entries: AccessLogRecord[]; types: EventTypes }) {
  // An entry without a user shows its email in the name's place too, since `whoOf` falls back on
  // it.
  return (
    <ul className="flex flex-col gap-2.5" aria-label="Log de Accesos">
      {entries.map(entry => (
        <li key={entry.id} className="card px-4 py-3">
          <div className="mb-2 flex items-center justify-between gap-2">
            <EventBadge entry={entry} types={types} />
            <ResultBadge entry={entry} />
          </div>
          <p className="truncate font-medium text-base">{whoOf(entry)}</p>
          {entry.email && <p className="truncate text-muted-foreground">{entry.email}</p>}
          <p className="flex justify-between gap-2 text-muted-foreground text-xs tabular-nums">
            <span>{entry.ip_address || '-'}</span>
            <span>{whenOf(entry)}</span>
          </p>
        </li>
      ))}
    </ul>
  )
}
