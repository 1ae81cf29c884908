/*
 * Signs people in and out. A right password either opens the session at once or, for users with a
 * second step, leaves a pending sign-in in the visitor's session and mails a code. The verify
 * route takes the user and the remember choice from that entry, not from the form. Both ways end
 * in enter, which renews the session and picks the next page.
 */
import { randomInt } from 'node:crypto'
import { now } from '../core/clock'
import { guest, open } from '../core/guards'
import { sendMail } from '../core/outbox'
import { passwordMatches } from '../core/passwords'
import { invalid } from '../core/refusals'
import { page, RedirectReply, redirect } from '../core/replies'
import { get, post } from '../core/routes'
import { renewSession, type Session } from '../core/sessions'
import { type StaffUser, users } from '../core/staff'
import { flag, required, validate } from '../core/validation'

/** A password was right and the code that went out is still awaited. */
type PendingSignIn = { user: number; code: string; until: number; remember: boolean }

const CODE_LASTS = 10 * 60_000

export default [
  get('login', { guard: guest }, () => page('accounts/guest/Login')),

  post('login', { guard: guest }, ({ session }) => {
    const { email, password, remember } = validate(
      { email: [required], password: [required], remember: [flag] },
      { labels: { email: 'correo electrónico', password: 'contraseña' } },
    )
    const user = users.everywhere.first(({ email: known }) => known.toLowerCase() === email.toLowerCase())
    // An unknown address, an account that isn't active and a wrong password share one message.
    // Without a user the first comparison already holds, so the password check is never reached
    // with nobody.
    if (user?.estado_usuario !== 'Activo' || !passwordMatches(password, user.password)) {
      throw invalid({ email: 'Estas credenciales no coinciden con nuestros registros.' })
    }
    if (user.two_factor) {
      askForCode(session, user, remember ?? false)
      throw invalid({ requires_2fa: 'true' })
    }
    return enter(session, user.id, remember ?? false)
  }),

  get('two-factor.challenge', { guard: guest }, ({ session }) =>
    session.values.pendingSignIn ? page('accounts/guest/TwoFactorChallenge') : redirect('login'),
  ),

  post('two-factor.verify', { guard: guest }, ({ session }) => {
    const { code } = validate({ code: [required] }, { labels: { code: 'código' } })
    const pending = session.values.pendingSignIn as PendingSignIn | undefined
    if (!pending || pending.until < now()) {
      throw invalid({ code: 'El código expiró. Inicia sesión otra vez.' })
    }
    if (code !== pending.code) throw invalid({ code: 'El código no es correcto.' })
    return enter(session, pending.user, pending.remember)
  }),

  post('logout', { guard: open }, ({ session }) => {
    renewSession(session, null)
    return redirect('login')
  }),

  get('welcome', { path: '/', guard: guest }, () => page('accounts/guest/Welcome')),
  get('dashboard', () => page('shell/dashboard/Dashboard')),
]

/** To the page that the visitor asked for before having to sign in. */
function enter(session: Session, user: number, remember: boolean) {
  // Taken out before the renewal, so the redirect doesn't depend on what the renewed session
  // keeps.
  const { intended } = session.values
  renewSession(session, user, remember)
  return typeof intended === 'string' ? new RedirectReply(intended) : redirect('dashboard')
}

function askForCode(session: Session, user: StaffUser, remember: boolean) {
  // A string, because leading zeros count: 4217 goes out, and is compared, as 004217.
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  // Signing in again overwrites the entry, so only the newest code is accepted.
  session.values.pendingSignIn = {
    user: user.id,
    code,
    until: now() + CODE_LASTS,
    remember,
  } satisfies PendingSignIn
  sendMail(user.email, 'Tu código de acceso', `Tu código para entrar es ${code}. Dura 10 minutos.`)
}
