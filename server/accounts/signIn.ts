import { guest, open } from '../core/guards'
import { passwordMatches } from '../core/passwords'
import { invalid } from '../core/refusals'
import { page, RedirectReply, redirect } from '../core/replies'
import { get, post } from '../core/routes'
import { renewSession } from '../core/sessions'
import { users } from '../core/staff'
import { flag, required, validate } from '../core/validation'

export default [
  get('login', { guard: guest }, () => page('accounts/guest/Login')),

  post('login', { guard: guest }, ({ session }) => {
    const { email, password, remember } = validate(
      { email: [required], password: [required], remember: [flag] },
      { labels: { email: 'correo electrónico', password: 'contraseña' } },
    )
    const user = users.everywhere.first(({ email: known }) => known.toLowerCase() === email.toLowerCase())
    if (user?.estado_usuario !== 'Activo' || !passwordMatches(password, user.password)) {
      throw invalid({ email: 'Estas credenciales no coinciden con nuestros registros.' })
    }
    const intended = session.values.intended
    renewSession(session, user.id, remember ?? false)
    return typeof intended === 'string' ? new RedirectReply(intended) : redirect('dashboard')
  }),

  post('logout', { guard: open }, ({ session }) => {
    renewSession(session, null)
    return redirect('login')
  }),

  get('dashboard', () => page('shell/dashboard/Dashboard')),
]
