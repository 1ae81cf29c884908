import { isProtectedRole, type RoleRow } from '@/accounts/model/roles'
import { currentVisit } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get } from '../../core/routes'
import { permissionsOf, type Role, roles, type StaffUser, users } from '../../core/staff'
import { flag, max, type Rule, required, unique } from '../../core/validation'
import { announceAccess } from './announce'
import { grantablePermissions, groupedPermissions } from './permissionPlaces'

const holdersOf = ({ name }: Role) => users.where(user => user.roles.includes(name))

/** What the role holds of all that can be granted. */
function heldBy({ all_permissions, permissions, withheld = [] }: Role): string[] {
  const grantable = grantablePermissions()
  return grantable.filter(name => (all_permissions ? !withheld.includes(name) : permissions.includes(name)))
}

function rowOf(role: Role): RoleRow {
  return {
    id: role.id,
    name: role.name,
    require_2fa: role.require_2fa ?? false,
    permissions_count: heldBy(role).length,
    users_count: holdersOf(role).length,
  }
}

const names: Rule<string[]> = {
  read: sent => (Array.isArray(sent) ? sent.map(String) : undefined),
  check: sent => {
    const grantable = new Set(grantablePermissions())
    const unknown = (sent as string[]).find(name => !grantable.has(name))
    return unknown && `El permiso «${unknown}» no existe.`
  },
}

/** Nobody hands on what they may not do themselves. */
function refuseBeyondOwn(added: string[]) {
  const own = new Set(permissionsOf(currentVisit().user as StaffUser))
  const beyond = added.find(name => !own.has(name))
  if (beyond) throw invalid({ permissions: `No puedes dar el permiso «${beyond}» porque tú no lo tienes.` })
}

export default [
  get('roles.index', { permission: 'ver roles' }, () => {
    const { data, ...place } = linked(filtered(roles.all(), { search: ['name'], sort: 'name' }))
    return page('accounts/roles/RoleIndex', {
      roles: { data: data.map(rowOf), ...place },
      filters: sentFilters(),
    })
  }),

  resource('roles', {
    records: roles,
    screens: 'accounts/roles/Role',
    only: ['create', 'store', 'edit', 'update', 'destroy'],
    permission: 'ver roles',
    permissions: { create: 'crear roles', store: 'crear roles' },
    rules: {
      name: [required, max(255), unique(roles, 'name')],
      require_2fa: [flag],
      permissions: [names],
    },
    labels: { name: 'nombre' },
    texts: {
      stored: 'Rol creado exitosamente.',
      updated: 'Rol actualizado exitosamente.',
      destroyed: 'Rol eliminado exitosamente.',
    },
    show: role => ({
      id: role.id,
      name: role.name,
      require_2fa: role.require_2fa ?? false,
      permissions: heldBy(role),
    }),
    formProps: () => ({ permisosAgrupados: groupedPermissions() }),
    saving: ({ name, require_2fa = false, permissions }, role) => {
      if (role && name !== role.name) {
        if (isProtectedRole(role.name)) throw invalid({ name: 'Este rol conserva su nombre.' })
        for (const user of holdersOf(role)) {
          users.update(user.id, { roles: user.roles.map(held => (held === role.name ? name! : held)) })
        }
      }
      const chosen = permissions ?? []
      const before = role ? heldBy(role) : []
      refuseBeyondOwn(chosen.filter(held => !before.includes(held)))
      if (!role?.all_permissions) return { name, require_2fa, permissions: chosen }
      // What later versions bring belongs to this role too, so it remembers what it lacks.
      const withheld = grantablePermissions().filter(held => !chosen.includes(held))
      return { name, require_2fa, withheld }
    },
    removing: role => {
      if (isProtectedRole(role.name)) throw refused('Este rol no se puede eliminar.')
      const count = holdersOf(role).length
      if (count) throw refused(`El rol ${role.name} está en uso: lo tienen ${count} usuarios.`)
    },
    saved: role => announceAccess(holdersOf(role)),
    event: 'Role',
  }),

  get('roles.debug', () => page('accounts/roles/Permisos')),
]
