import { passwordMatches } from '../../core/passwords'
import { invalid } from '../../core/refusals'
import type { StaffUser } from '../../core/staff'
import { required, validate } from '../../core/validation'
import { forgiveMisses, noteMiss, secondsShut } from '../auth/guessing'

/** Ends the request unless the form's `password` is the user's: a session left open is not enough here. */
export function demandPassword(user: StaffUser) {
  const { password } = validate({ password: [required] }, { labels: { password: 'contraseña' } })
  const door = `confirmation:${user.id}`
  const seconds = secondsShut(door)
  if (seconds) throw invalid({ password: `Demasiados intentos. Espera ${seconds} segundos.` })
  if (passwordMatches(password, user.password)) return forgiveMisses(door)
  noteMiss(door)
  throw invalid({ password: 'La contraseña no es correcta.' })
}
