/*
 * Keeps the log of sign-ins and of changes to how people sign in. noteAccess writes an entry under
 * the company of the user, and lastSignIns reads the current company's entries back to tell when
 * each user last came in.
 */
import { currentVisit } from '../../core/context'
import { collection } from '../../core/records'
import type { StaffUser } from '../../core/staff'
import { inAnyCase } from '../../core/transaction'

/** What the log calls each event. */
export const EVENT_TYPES = {
  login: 'Inicio de sesión',
  logout: 'Cierre de sesión',
  login_failed: 'Intento fallido',
  login_2fa: 'Segundo paso',
  login_google: 'Inicio con Google',
  password_changed: 'Cambio de contraseña',
  '2fa_enabled': 'Segundo paso activado',
  '2fa_disabled': 'Segundo paso desactivado',
  lockout: 'Cuenta bloqueada',
}

export type AccessEntry = {
  id: number
  /**
   * Accepts any string, since older entries carry names that are not in EVENT_TYPES, while editors
   * still suggest the known ones.
   */
  event: keyof typeof EVENT_TYPES | (string & {})
  id_user: number | null
  email: string | null
  ip_address: string | null
  method: string | null
  success: boolean
  created_at?: string
}

export const accessLog = collection<AccessEntry>('log_accesos')

const PLATFORM_OWNER = 1
const FAILURES = ['login_failed', 'lockout']

/** Writes down what happened at the door. Someone whom no company knows is a matter for the platform's owner. */
export function noteAccess(
  event: keyof typeof EVENT_TYPES,
  who: StaffUser | { email: string },
  method: string | null = null,
) {
  // Someone who failed to sign in may be known by email alone, and then the entry has no user id.
  const user = 'id' in who ? who : undefined
  const entry = {
    event,
    id_user: user?.id ?? null,
    email: who.email,
    ip_address: currentVisit().session.ip || null,
    method,
    success: !FAILURES.includes(event),
  }
  // A user without a company falls back to the platform's owner as well.
  inAnyCase(() => accessLog.of(user?.id_empresa_pertenece || PLATFORM_OWNER).create(entry))
}

/** When each user of the company last came in. */
export function lastSignIns(): Map<number, string> {
  // The prefix takes in login_2fa and login_google. It also fits login_failed, which the test of
  // success leaves out.
  const signIns = accessLog.where(({ event, success }) => success && event.startsWith('login'))
  const times = new Map<number, string>()
  for (const { id_user, created_at } of signIns) {
    // ISO times sort as text, so the later one stays whatever the order of the entries. Users who
    // never came in are not in the map.
    if (id_user && created_at > (times.get(id_user) ?? '')) times.set(id_user, created_at)
  }
  return times
}
