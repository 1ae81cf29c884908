/*
 * Runs the second step of signing in, a six-digit code by mail, and the switch with which users
 * turn it on for themselves. askForCode leaves a pending sign-in in the visitor's session; until
 * the code is verified nobody is signed in, so the routes of the challenge are for guests and find
 * the user through that session. Two hooks on saved users and roles drop remembered devices when
 * the second step becomes necessary, since a device signs in without a code.
 */
import { randomInt } from 'node:crypto'
import { counted } from '@/lib/format'
import { now } from '../../core/clock'
import { guest } from '../../core/guards'
import { forgiveMisses, noteMiss, secondsShut } from '../../core/guessing'
import { sendMail } from '../../core/outbox'
import { invalid } from '../../core/refusals'
import { back, page, RedirectReply, redirect } from '../../core/replies'
import { get, post, put } from '../../core/routes'
import type { Session } from '../../core/sessions'
import { needsSecondStep, roles, type StaffUser, users } from '../../core/staff'
import { required, validate, wantedState } from '../../core/validation'
import { noteAccess } from '../accessLog/record'
import { forgetDevices } from '../biometric/devices'
import { demandPassword } from '../sessions/ownPassword'
import { enter } from './enter'
import { notePassword } from './freshPassword'

/** A password was right and the code that went out is still awaited. */
type PendingSignIn = { user: number; code: string; until: number; remember: boolean }

const CODE_LASTS = 10 * 60_000

// Devices of before would go on without the second step, whoever has asked for it.
users.whenSaved(({ action, record, before }) => {
  // Only the change from not needed to needed counts; other updates leave the devices alone.
  if (action === 'updated' && before && needsSecondStep(record) && !needsSecondStep(before))
    forgetDevices(record)
})
roles.whenSaved(({ action, record, before }) => {
  // Goes on only when an existing role starts to require the second step, not when it already did.
  if (action !== 'updated' || !record.require_2fa || before?.require_2fa) return
  for (const user of users.where(({ roles }) => roles.includes(record.name))) {
    const others = user.roles.filter(name => name !== record.name)
    // Asks whether the user would need the second step without this role. If so, it was needed
    // before and the devices stay; if this role alone brings it, they go.
    if (!needsSecondStep({ ...user, roles: others })) forgetDevices(user)
  }
})

export default [
  get('two-factor.challenge', { guard: guest }, ({ session }) => {
    const user = pendingUser(session)
    return user
      ? page('accounts/guest/TwoFactorChallenge', { sentTo: masked(user.email) })
      : redirect('login')
  }),

  post('two-factor.verify', { guard: guest }, ({ session }) => {
    const { code } = validate({ code: [required] }, { labels: { code: 'código' } })
    const pending = pendingOf(session)
    const user = pendingUser(session)
    // Covers a session that never got past the password as well as a code older than ten minutes.
    if (!pending || !user || pending.until < now()) {
      throw invalid({ code: 'El código expiró. Inicia sesión otra vez.' })
    }
    // Misses count for the user, with no network address, so changing address brings no further
    // guesses. Asking for another code doesn't clear them either.
    const door = `code:${user.id}`
    const seconds = secondsShut(door)
    if (seconds) throw invalid({ code: `Demasiados intentos. Espera ${counted(seconds, 'segundo')}.` })
    if (code !== pending.code) {
      noteMiss(door)
      throw invalid({ code: 'El código no es correcto.' })
    }
    forgiveMisses(door)
    noteAccess('login_2fa', user, 'email')
    // The wish to be remembered was given with the password and has waited in the session since.
    const address = enter(session, user, pending.remember)
    notePassword(session)
    return new RedirectReply(address)
  }),

  post('two-factor.resend', { guard: guest }, ({ session }) => {
    // The age of the old code isn't checked here, so somebody whose code has expired can get
    // another without typing the password again.
    const user = pendingUser(session)
    if (!user) return redirect('login')
    askForCode(session, user, pendingOf(session)!.remember)
    return back().with({ success: 'Te enviamos otro código.' })
  }),

  get('two-factor.index', ({ user }) =>
    page('accounts/biometric/TwoFactor', { enabled: user.two_factor ?? false }),
  ),

  put('two-factor.update', { path: '/two-factor' }, ({ user }) => {
    demandPassword(user)
    const two_factor = wantedState('enabled', user.two_factor ?? false)
    // Saving sets off the hook on users above, which forgets the user's devices if this switch is
    // what makes the second step necessary.
    users.update(user.id, { two_factor })
    noteAccess(two_factor ? '2fa_enabled' : '2fa_disabled', user, 'email')
    return back().with({
      success: two_factor ? 'Verificación en dos pasos activada' : 'Verificación en dos pasos desactivada',
    })
  }),
]

/** Sends a code to the user's mail; whoever reads it there may come in. */
export function askForCode(session: Session, user: StaffUser, remember: boolean) {
  // randomInt leaves out its upper bound, so the number runs from 0 to 999999; 4821 becomes
  // "004821".
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  const pending: PendingSignIn = { user: user.id, code, until: now() + CODE_LASTS, remember }
  // There is room for one pending sign-in per session: a new code replaces the one before, which
  // stops working.
  session.values.pendingSignIn = pending
  sendMail(user.email, 'Tu código de acceso', `Tu código para entrar es ${code}. Dura 10 minutos.`)
}

const pendingOf = (session: Session) => session.values.pendingSignIn as PendingSignIn | undefined
const pendingUser = (session: Session) => users.everywhere.find(pendingOf(session)?.user)

/** "admin@velora.test" → "a•••@velora.test" */
const masked = (email: string) => email.replace(/^(.)[^@]*/, '$1•••')
