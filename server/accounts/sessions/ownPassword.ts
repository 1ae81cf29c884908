/*
 * Asks signed-in users for their password again before a step that needs it. While too many misses
 * keep the user's door shut, the password isn't even compared; a right one clears the misses, and
 * a wrong one adds to them.
 */
import { counted } from '@/lib/format'
import { forgiveMisses, noteMiss, secondsShut } from '../../core/guessing'
import { passwordMatches } from '../../core/passwords'
import { invalid } from '../../core/refusals'
import type { StaffUser } from '../../core/staff'
import { required, validate } from '../../core/validation'

const LABELS = { password: 'contraseña', current_password: 'contraseña actual' }

/** Ends the request unless the form has the user's password: a session left open is not enough here. */
export function demandPassword(user: StaffUser, field: keyof typeof LABELS = 'password') {
  const { [field]: password = '' } = validate({ [field]: [required] }, { labels: LABELS })
  // One door per user, so misses from all their sessions add up.
  const door = `confirmation:${user.id}`
  const seconds = secondsShut(door)
  if (seconds) throw invalid({ [field]: `Demasiados intentos. Espera ${counted(seconds, 'segundo')}.` })
  if (passwordMatches(password, user.password)) return forgiveMisses(door)
  noteMiss(door)
  throw invalid({ [field]: `La ${LABELS[field]} no es correcta.` })
}
