/*
 * Makes users replace a temporary or expired password and handles the change itself. The gate
 * looks at each user it is asked about and shows the page for the change while reasonToChange
 * gives a reason. The form there sends to password.update, after which that reason should be gone.
 */
import { gate } from '../../core/gates'
import { account } from '../../core/guards'
import { back, page, redirect } from '../../core/replies'
import { put } from '../../core/routes'
import { confirmed, required, validate } from '../../core/validation'
import { noteAccess } from '../accessLog/record'
import { dueFirst } from '../dueFirst'
import { demandPassword } from '../sessions/ownPassword'
import { changePassword, meetsPolicy, passwordRequirements, reasonToChange } from './passwords'

export default [
  gate(user => {
    // Undefined lets the user through.
    const reason = reasonToChange(user)
    if (!reason) return undefined
    const isExpired = reason === 'expired'
    return dueFirst(
      page('accounts/password/CambiarPasswordObligatoria', { passwordRequirements, isExpired }),
      `Tu contraseña ${isExpired ? 'venció' : 'es temporal'}. Abre el inicio para cambiarla.`,
    )
  }),

  put('password.update', { path: '/password', guard: account }, ({ user, session }) => {
    const { password } = validate(
      { current_password: [required], password: [required, meetsPolicy(user), confirmed] },
      { labels: { current_password: 'contraseña actual', password: 'contraseña' } },
    )
    // Comes after the validation and before anything is changed, with the error placed at the
    // field of the current password.
    demandPassword(user, 'current_password')
    // Has to be read before changePassword, which takes the reason away. Afterwards a forced
    // change could not be told from a free one, and the user would be sent back instead of to the
    // dashboard.
    const wasForced = reasonToChange(user) !== undefined
    changePassword(user, password, { session })
    noteAccess('password_changed', user)
    return wasForced ? redirect('dashboard').with({ success: 'Contraseña actualizada' }) : back()
  }),
]
