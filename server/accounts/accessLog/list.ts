/*
 * Shows the access log, newest first, with search, filters and pages. Entries hold just the id of
 * their user, so names are looked up in users both for the search and for the rows shown.
 * Filtering works on the stored entries, and shown is applied to the cut page only.
 */
import type { AccessLogRecord } from '@/accounts/model/accessLog'
import { localDay } from '../../core/days'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { users } from '../../core/staff'
import { MAY } from '../permissions'
import { type AccessEntry, accessLog, EVENT_TYPES } from './record'

/**
 * Plain string order would put Álvaro after Zoe.
 */
const spanish = new Intl.Collator('es')
const userOf = ({ id_user }: AccessEntry) => users.find(id_user)

/**
 * The id gives way to the name. An entry without a known user gets null and still has its own
 * email to show.
 */
function shown(entry: Saved<AccessEntry>): AccessLogRecord {
  const { id_user: _, ...rest } = entry
  const user = userOf(entry)
  return { ...rest, user: user ? { nombre: user.nombre, apellido: user.apellido } : null }
}

export default get('users.access-logs.index', { permission: MAY.seeAccessLog }, () => {
  const rows = filtered(accessLog.all(), {
    search: ['email', 'ip_address', entry => userOf(entry)?.nombre, entry => userOf(entry)?.apellido],
    filters: [
      'event',
      'success',
      {
        // The id arrives as text from the query, while entries hold a number.
        user_id: (entry, id) => entry.id_user === Number(id),
        // Both ends are included and mean local days, so an entry late in the evening counts for
        // the day its reader would expect.
        from: (entry, day) => localDay(entry.created_at) >= day,
        to: (entry, day) => localDay(entry.created_at) <= day,
      },
    ],
    sort: '-created_at',
  })
  const { data, meta } = paginated(rows)
  return page('accounts/accessLog/AccessLogIndex', {
    accessLogs: { data: data.map(shown), meta },
    filters: sentFilters(),
    users: users
      .all()
      .map(({ id, nombre, apellido }) => ({ id, nombre, apellido }))
      .sort((a, b) => spanish.compare(a.nombre, b.nombre)),
    eventTypes: EVENT_TYPES,
  })
})
