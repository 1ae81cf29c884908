/*
 * Helps people who forgot their password back into their account, and asks signed-in staff for
 * theirs again. One form leads either to a mailed link, whose token the reset page hands back to
 * be redeemed, or to a new password sent by WhatsApp. Confirming a password leaves the time in the
 * session and sends the user on to the page they were heading for.
 */
import { randomBytes } from 'node:crypto'
import { guest, staff } from '../core/guards'
import { sendMail, sendWhatsApp } from '../core/outbox'
import { hashPassword, passwordMatches } from '../core/passwords'
import { invalid } from '../core/refusals'
import { back, page, RedirectReply, redirect } from '../core/replies'
import { get, post, urlOf } from '../core/routes'
import { users } from '../core/staff'
import { confirmed, min, oneOf, required, validate } from '../core/validation'
import { issueToken, redeemToken } from './mailedLinks'

const labels = { email: 'correo electrónico', password: 'contraseña' }

export default [
  get('password.request', { path: '/forgot-password', guard: guest }, () =>
    page('accounts/guest/ForgotPassword'),
  ),

  post('password.email', { path: '/forgot-password', guard: guest }, ({ url }) => {
    const { email, method } = validate(
      { email: [required], method: [required, oneOf('email', 'whatsapp')] },
      { labels },
    )
    const user = users.everywhere.first({ email: email.toLowerCase() })
    if (!user) throw invalid({ email: 'No encontramos una cuenta con ese correo electrónico.' })
    if (method === 'email') {
      // The address travels beside the token because the reset page passes both on, and storing
      // the new password compares that address with the token's user.
      const link =
        url.origin + urlOf('password.reset', { token: issueToken('password', user), email: user.email })
      sendMail(user.email, 'Recupera tu contraseña', `Elige una contraseña nueva en ${link}`)
      return back()
    }
    // Refused before anything is written, so an account without a number keeps its password.
    if (!user.telefono_corporativo) throw invalid({ email: 'Esta cuenta no tiene un número de WhatsApp.' })
    // Six bytes are 48 bits; at six bits a character that gives eight characters without padding.
    const password = randomBytes(6).toString('base64url')
    users.everywhere.update(user.id, { password: hashPassword(password) })
    sendWhatsApp(user.telefono_corporativo, `Tu nueva contraseña es ${password}`)
    return back()
  }),

  get('password.reset', { path: '/reset-password/{token}', guard: guest }, ({ params, query }) =>
    page('accounts/guest/ResetPassword', { token: params.token, email: query.email ?? '' }),
  ),

  post('password.store', { path: '/reset-password', guard: guest }, () => {
    const { token, email, password } = validate(
      { token: [required], email: [required], password: [required, min(8), confirmed] },
      { labels },
    )
    const user = redeemToken('password', token)
    // A token that yields no user gives undefined here, which never equals a string, so one test
    // refuses both that case and an address that isn't the token user's.
    if (user?.email !== email.toLowerCase())
      throw invalid({ email: 'Este enlace ya no es válido. Pide uno nuevo.' })
    users.everywhere.update(user.id, { password: hashPassword(password) })
    return redirect('login')
  }),

  get('password.confirm', { path: '/confirm-password', guard: staff }, () =>
    page('accounts/guest/ConfirmPassword'),
  ),

  post('password.confirm', { path: '/confirm-password' }, ({ user, session }) => {
    const { password } = validate({ password: [required] }, { labels })
    if (!passwordMatches(password, user.password))
      throw invalid({ password: 'La contraseña no es correcta.' })
    const { intended } = session.values
    // The intended address is read first and cleared in this same write, so a later confirmation
    // doesn't lead back to an old page.
    session.values = { ...session.values, passwordConfirmedAt: Date.now(), intended: undefined }
    // Without a stored address, as when somebody opens the form directly, the dashboard follows.
    return typeof intended === 'string' ? new RedirectReply(intended) : redirect('dashboard')
  }),
]
