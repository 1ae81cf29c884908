/*
 * Lets someone who forgot the password get back in, and asks those already signed in to confirm
 * theirs. Recovery goes by a mailed link, which leads to a form for a new password, or by a
 * password sent to WhatsApp. Confirming notes the time in the session, so that changes guarded by
 * freshPassword go through for a while, and returns to the address stored before the detour.
 */
import { randomBytes } from 'node:crypto'
import { counted } from '@/lib/format'
import { ownAddress } from '../../core/address'
import { guest, staff } from '../../core/guards'
import { noteMiss, secondsShut } from '../../core/guessing'
import { takeAddress } from '../../core/intended'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { invalid } from '../../core/refusals'
import { back, page, RedirectReply, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { users } from '../../core/staff'
import { confirmed, oneOf, required, validate } from '../../core/validation'
import { demandPassword } from '../sessions/ownPassword'
import { afterPassword, notePassword } from './freshPassword'
import { discard, issueToken, readerOf } from './mailedLinks'
import { changePassword, meetsPolicy, offerPassword, passwordRequirements } from './passwords'

const labels = { email: 'correo electrónico', password: 'contraseña' }

export default [
  get('password.request', { path: '/forgot-password', guard: guest }, () =>
    page('accounts/guest/ForgotPassword'),
  ),

  post('password.email', { path: '/forgot-password', guard: guest }, ({ session }) => {
    const { email, method } = validate(
      { email: [required], method: [required, oneOf('email', 'whatsapp')] },
      { labels },
    )
    // In lower case, so that writing the same address in another way does not start a new count.
    const door = `recovery:${email.toLowerCase()}`
    const seconds = secondsShut(door, session.ip)
    if (seconds)
      throw invalid({ email: `Ya te enviamos varios mensajes. Espera ${counted(seconds, 'segundo')}.` })
    // Each request counts as a miss, before the account is looked up: found or not, asking over
    // and over shuts the door.
    noteMiss(door, session.ip)
    // A guest belongs to no company yet, so the search goes over all of them.
    const user = users.everywhere.first({ email: email.toLowerCase() })
    if (!user) throw invalid({ email: 'No encontramos una cuenta con ese correo electrónico.' })
    if (method === 'email') {
      // issueToken removes the user's earlier password links, so only the one mailed last works.
      const link =
        ownAddress() + urlOf('password.reset', { token: issueToken('password', user), email: user.email })
      sendMail(user.email, 'Recupera tu contraseña', `Elige una contraseña nueva en ${link}`)
      return back()
    }
    if (!user.telefono_corporativo) throw invalid({ email: 'Esta cuenta no tiene un número de WhatsApp.' })
    // Six random bytes become eight characters, short enough to type from a phone.
    const password = randomBytes(6).toString('base64url')
    offerPassword(user, password)
    sendWhatsApp(user.telefono_corporativo, `Tu nueva contraseña es ${password}`)
    return back()
  }),

  get('password.reset', { path: '/reset-password/{token}', guard: guest }, ({ params, query }) =>
    page('accounts/guest/ResetPassword', {
      token: params.token,
      email: query.email ?? '',
      passwordRequirements,
    }),
  ),

  post('password.store', { path: '/reset-password', guard: guest }, ({ input, session }) => {
    // Read before the validation because the policy may depend on the user. It is undefined for an
    // unknown or expired token, and the request then ends at the check of the email below.
    const user = readerOf('password', String(input.token))
    const { token, email, password } = validate(
      { token: [required], email: [required], password: [required, meetsPolicy(user), confirmed] },
      { labels },
    )
    // The email has to be that of the link's reader. Without a reader the left side is undefined,
    // which equals no text, so one message covers both cases.
    if (user?.email.toLowerCase() !== email.toLowerCase())
      throw invalid({ email: 'Este enlace ya no es válido. Pide uno nuevo.' })
    // Used up only after all checks have passed: a password that the policy turns down leaves the
    // link good for another try.
    discard(token)
    changePassword(user, password, { session })
    return redirect('login')
  }),

  get('password.confirm', { path: '/confirm-password', guard: staff }, () =>
    page('accounts/guest/ConfirmPassword'),
  ),

  post('password.confirm', { path: '/confirm-password' }, ({ user, session }) => {
    // Must come before notePassword, which takes the password as proven and opens the fifteen
    // minutes.
    demandPassword(user)
    notePassword(session)
    const intended = takeAddress(session, 'password.confirm')
    // The stored address is a URL and needs a RedirectReply of its own, while redirect takes the
    // name of a route. Whoever came by a form is reminded to save again, since the change was not
    // kept.
    return intended ? new RedirectReply(intended).with(afterPassword(session)) : redirect('dashboard')
  }),
]
