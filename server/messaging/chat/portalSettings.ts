/*
 * Lets chat administrators read and change the settings of the support portal's chat. The first
 * record of `portalSettings` is the one in force, and `supportSettings` supplies the values while
 * there is none. Roles are stored by name and not by id, so the hook on saved roles must carry a
 * new name over, or the role would drop out of the choice.
 */
import { isChatAdministrator } from '@/messaging/model/chat'
import { forbidden } from '../../core/refusals'
import { get, put } from '../../core/routes'
import { roles, type StaffUser } from '../../core/staff'
import { flag, list, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { supportSettings } from './people'
import { portalSettings } from './records'

function mustAdminister(user: StaffUser) {
  if (!isChatAdministrator(user)) throw forbidden()
}

/** Under another name it means the same people. */
roles.whenSaved(({ record, before }) => {
  if (!before || before.name === record.name) return
  for (const { id, roles_visibles } of portalSettings.all())
    portalSettings.update(id, {
      roles_visibles: roles_visibles.map(name => (name === before.name ? record.name : name)),
    })
})

/** Whom the customers of the support portal find to write to, and whether they may. */
export default [
  get('chat.api.soporte-config', { permission: MAY.chat }, ({ user }) => {
    // The route's permission asks only for the use of the chat, so each handler checks for an
    // administrator itself.
    mustAdminister(user)
    const { roles_visibles, chat_habilitado } = supportSettings()
    const roles_disponibles = roles
      .all()
      .map(({ id, name }) => ({ id, name }))
      .sort((a, b) => a.name.localeCompare(b.name, 'es'))
    // Undefined until the settings are saved for the first time.
    const { updated_at } = portalSettings.all()[0] ?? {}
    return { roles_disponibles, roles_visibles, chat_habilitado, updated_at }
  }),

  put(
    'chat.api.soporte-config.actualizar',
    { path: '/chat/api/soporte-config', permission: MAY.chat },
    ({ user, input }) => {
      mustAdminister(user)
      // An empty choice is one too; a missing one isn't.
      const known = portalSettings.all()[0]
      const { chat_habilitado } = validate({ chat_habilitado: [required, flag] }, { record: known })
      const { roles_visibles } = validate(
        { roles_visibles: [list], 'roles_visibles.*': [required] },
        { record: known },
      )
      // The raw input tells an empty list from a missing one. With "Ventas" stored, sending an
      // empty list clears the choice, while leaving the field out keeps "Ventas".
      const names = Array.isArray(input.roles_visibles)
        ? (roles_visibles ?? [])
        : supportSettings().roles_visibles
      const settings = { roles_visibles: names, chat_habilitado }
      // The first save creates the record and later ones change it, so a second one never competes
      // with it.
      if (known) portalSettings.update(known.id, settings)
      else portalSettings.create(settings)
      return { success: true, ...settings }
    },
  ),
]
