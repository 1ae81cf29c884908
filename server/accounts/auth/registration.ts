/*
 * Lets a visitor open an account and holds it back until two conditions are met. Registering
 * creates an active user without company or roles, signs them in at once and mails a link. From
 * then on the two gates answer in order: first for an unconfirmed address, then for a user who
 * still belongs to no company. The link carries a token from mailedLinks, which counts only in a
 * session of the user it was issued to.
 */
import { ownAddress } from '../../core/address'
import { nowIso } from '../../core/clock'
import { gate } from '../../core/gates'
import { account, guest } from '../../core/guards'
import { sendMail } from '../../core/outbox'
import { hashPassword } from '../../core/passwords'
import { back, page, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { renewSession } from '../../core/sessions'
import { NO_COMPANY, type StaffUser, users } from '../../core/staff'
import { confirmed, email, max, required, unique, validate } from '../../core/validation'
import { dueFirst } from '../dueFirst'
import { namesIn } from '../names'
import { discard, issueToken, readerOf } from './mailedLinks'
import { meetsPolicy } from './passwords'

export default [
  get('register', { guard: guest }, () => page('accounts/guest/Register')),

  post('register', { guard: guest }, ({ session }) => {
    // With no user yet, meetsPolicy(undefined) checks only the written requirements and skips the
    // comparison with former passwords. The address has to be new among the users of all
    // companies, not just those without one.
    const valid = validate(
      {
        name: [required, max(255)],
        email: [required, email, unique(users.everywhere, 'email')],
        password: [required, meetsPolicy(undefined), confirmed],
      },
      { labels: { name: 'nombre', email: 'correo electrónico', password: 'contraseña' } },
    )
    // Anybody can register: it takes somebody of a company, on its page for new users, to open one's doors.
    const user = users.of(NO_COMPANY).create({
      id_empresa_pertenece: NO_COMPANY,
      ...namesIn(valid.name),
      email: valid.email.toLowerCase(),
      email_verified_at: null,
      password: hashPassword(valid.password),
      estado_usuario: 'Activo',
      roles: [],
    })
    // The next page is guarded by account, so the session has to belong to the new user before the
    // redirect.
    renewSession(session, user.id)
    sendVerification(user)
    return redirect('verification.notice')
  }),

  gate(user =>
    user.email_verified_at
      ? undefined
      : dueFirst(redirect('verification.notice'), 'Confirma primero tu correo electrónico.'),
  ),
  gate(({ id_empresa_pertenece, email }) =>
    id_empresa_pertenece === NO_COMPANY ? page('accounts/guest/WithoutCompany', { email }) : undefined,
  ),

  get('verification.notice', { path: '/verify-email', guard: account }, ({ user }) =>
    user.email_verified_at ? redirect('dashboard') : page('accounts/guest/VerifyEmail', { status: null }),
  ),

  post('verification.send', { path: '/verify-email', guard: account }, ({ user }) => {
    sendVerification(user)
    return back().withProps({ status: 'verification-link-sent' })
  }),

  get('verification.verify', { path: '/verify-email/{token}', guard: account }, ({ user, params }) => {
    const token = params.token!
    // An unknown token has no reader, and undefined never equals the user's id. A link opened
    // while signed in as somebody else is refused too, and its token is not used up.
    if (readerOf('email', token)?.id !== user.id) {
      return redirect('verification.notice').with({ error: 'Este enlace ya no es válido. Pide uno nuevo.' })
    }
    discard(token)
    users.update(user.id, { email_verified_at: nowIso() })
    return redirect('dashboard')
  }),
]

function sendVerification(user: StaffUser) {
  // The link is read in a mail program, so the route's path needs the site's own address in front
  // of it.
  const link = ownAddress() + urlOf('verification.verify', { token: issueToken('email', user) })
  sendMail(user.email, 'Confirma tu correo electrónico', `Confirma tu cuenta en ${link}`)
}
