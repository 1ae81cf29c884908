/*
 * Signs users in with a password and out again. A sign-in passes the limit on guesses, then the
 * check of user and password, and ends either in a new session or in a mailed code that
 * twoFactor.ts takes up. Successes, misses and lockouts go to the access log.
 */
import { counted } from '@/lib/format'
import { account, guest, open } from '../../core/guards'
import { forgiveMisses, noteMiss, secondsShut } from '../../core/guessing'
import { noteLeaver } from '../../core/intended'
import { passwordMatches } from '../../core/passwords'
import { invalid } from '../../core/refusals'
import { page, RedirectReply, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { renewSession } from '../../core/sessions'
import { needsSecondStep, type StaffUser, users } from '../../core/staff'
import { inAnyCase } from '../../core/transaction'
import { flag, required, validate } from '../../core/validation'
import { noteAccess } from '../accessLog/record'
import { enter } from './enter'
import { notePassword } from './freshPassword'
import { acceptOffer } from './passwords'
import { askForCode } from './twoFactor'

export default [
  get('welcome', { path: '/', guard: guest }, () => page('accounts/guest/Welcome')),

  get('login', { guard: guest }, () => page('accounts/guest/Login')),

  post('login', { guard: guest }, ({ session }) => {
    const { email, password, remember } = validate(
      { email: [required], password: [required], remember: [flag] },
      { labels: { email: 'correo electrónico', password: 'contraseña' } },
    )
    // Misses are counted for the address as typed, in lower case, whether or not a user has it;
    // other spellings of the same address share the count.
    const door = `password:${email.toLowerCase()}`
    const seconds = secondsShut(door, session.ip)
    if (seconds) throw invalid({ email: `Demasiados intentos. Espera ${counted(seconds, 'segundo')}.` })
    const user = users.everywhere.first(({ email: known }) => known.toLowerCase() === email.toLowerCase())
    // The order matters: acceptOffer replaces the password and ends other sessions when it
    // succeeds, so it is tried only after the current password has failed.
    const isRight = (user: StaffUser) =>
      passwordMatches(password, user.password) || acceptOffer(user, password, session)
    // An unknown address, an inactive user and a wrong password get the same answer. For an
    // inactive user isRight is never called, so no offer is taken up.
    if (user?.estado_usuario !== 'Activo' || !isRight(user)) {
      noteMiss(door, session.ip)
      noteAccess('login_failed', user ?? { email }, 'password')
      // Asked again because the miss just noted may be the one that shuts the door.
      if (secondsShut(door, session.ip)) noteAccess('lockout', user ?? { email }, 'password')
      throw invalid({ email: 'Estas credenciales no coinciden con nuestros registros.' })
    }
    forgiveMisses(door)
    if (needsSecondStep(user)) {
      // The throw below is how the page learns that a code is due; inAnyCase lets the pending code
      // outlast it.
      inAnyCase(() => askForCode(session, user, remember ?? false))
      throw invalid({ requires_2fa: 'true' })
    }
    noteAccess('login', user, 'password')
    const address = enter(session, user, remember ?? false)
    notePassword(session)
    return new RedirectReply(address)
  }),

  post('logout', { guard: open }, ({ session, user }) => {
    // The route is open to visitors too; without a user there is nothing to log or to remember.
    if (user) noteAccess('logout', user)
    renewSession(session, null)
    if (user) noteLeaver(session, account.entrance, user.id)
    return redirect('login')
  }),

  get('dashboard', () => page('shell/dashboard/Dashboard')),
]
