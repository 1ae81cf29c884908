/*
 * Lists a user's open sessions and closes one of them or all but the current one. The list names
 * each session by a shortened hash of its id; to close one, the hashes of the user's own sessions
 * are worked out again and compared with the one in the request. Both ways of closing ask for the
 * password first.
 */
import { createHash } from 'node:crypto'
import type { SessionRecord } from '@/accounts/model/sessions'
import { formatRelative } from '@/lib/relativeTime'
import { notFound } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get } from '../../core/routes'
import { endSession, openSessions, type Session } from '../../core/sessions'
import type { StaffUser } from '../../core/staff'
import { deviceOf } from './device'
import { demandPassword } from './ownPassword'

/** A session's own id is the key to it, and never leaves its browser: pages know it by this trace. */
const traceOf = ({ id }: Session) => createHash('sha256').update(id).digest('hex').slice(0, 20)

const sessionsOf = (user: StaffUser) => openSessions().filter(session => session.user === user.id)

/**
 * Two minutes in milliseconds: a session seen 90 seconds ago still counts as active now.
 */
const MOMENT = 2 * 60_000

/** The user's open sessions, the one that asks first. */
export function sentSessions(user: StaffUser, current: Session): SessionRecord[] {
  const others = sessionsOf(user).filter(({ id }) => id !== current.id)
  return [current, ...others].map(session => ({
    id: traceOf(session),
    is_current_device: session.id === current.id,
    device: deviceOf(session.agent),
    ip_address: session.ip || null,
    last_active: Date.now() - session.seen < MOMENT ? 'Activa ahora' : formatRelative(session.seen),
  }))
}

export default [
  get('users.sessions.index', ({ user, session }) =>
    page('accounts/sessions/ActiveSessionsPage', { sessions: sentSessions(user, session) }),
  ),

  del('users.sessions.destroy', ({ user, params }) => {
    demandPassword(user)
    // Looking only among the user's own sessions means that somebody else's trace ends in not
    // found, just like a stale one.
    const session = sessionsOf(user).find(session => traceOf(session) === params.session)
    if (!session) throw notFound()
    endSession(session)
    return back().with({ success: 'La sesión se cerró.' })
  }),

  del('users.sessions.destroy-others', ({ user, session }) => {
    demandPassword(user)
    for (const other of sessionsOf(user)) if (other.id !== session.id) endSession(other)
    return back().with({ success: 'Las otras sesiones se cerraron.' })
  }),
]
