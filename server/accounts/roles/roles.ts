/*
 * Lists, edits and deletes a company's roles while keeping everybody within their own rights. A
 * role stores either the permissions it holds or, with all_permissions, the ones it lacks; heldBy
 * turns both into one list that rows, forms and checks share. Saving runs its checks first and
 * then moves the holders and writes the role under the guard of keepingAdministrator. Afterwards
 * the holders' windows are told to fetch their permissions anew.
 */
import { isProtectedRole, type RoleRow } from '@/accounts/model/roles'
import { counted } from '@/lib/format'
import { filtered, linked, sentFilters } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get } from '../../core/routes'
import { permissionsOf, type Role, roles, type StaffUser, users } from '../../core/staff'
import { flag, max, type Rule, required, unique } from '../../core/validation'
import { MAY } from '../permissions'
import { keepingAdministrator } from '../users/authority'
import { announceAccess } from './announce'
import { grantablePermissions, groupedPermissions } from './permissionPlaces'

/**
 * Users carry the names of their roles, not ids, so a rename that didn't reach them would leave
 * the role without holders.
 */
const holdersOf = ({ name }: Role) => users.where(user => user.roles.includes(name))

/** What the role holds of all that can be granted. */
function heldBy({ all_permissions, permissions, withheld = [] }: Role): string[] {
  // Starting from what can be granted leaves out stored names whose module is off and fixes the
  // order. With a, b and c grantable, a full role that withholds b gives a and c; a role that
  // lists a and z gives only a.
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
  // Anything but an array reads as undefined, which saving then takes for an empty list.
  read: sent => (Array.isArray(sent) ? sent.map(String) : undefined),
  check: sent => {
    // Worked out at each check, because what can be granted depends on the current company. The
    // first unknown name makes the message; undefined means that all are known.
    const grantable = new Set(grantablePermissions())
    const unknown = (sent as string[]).find(name => !grantable.has(name))
    return unknown && `El permiso «${unknown}» no existe.`
  },
}

/** Nobody hands on what they may not do themselves, nor takes it from others. */
function refuseBeyondOwn(user: StaffUser, before: string[], after: string[]) {
  // Only differences are judged; what stays in the role needs no right. For a user who holds just
  // a, going from a and b to b alone is fine, but going to a alone is refused, as it takes b.
  const own = new Set(permissionsOf(user))
  const lacks = (names: string[], others: string[]) =>
    names.find(name => !others.includes(name) && !own.has(name))
  const given = lacks(after, before)
  if (given) throw invalid({ permissions: `No puedes dar el permiso «${given}» porque tú no lo tienes.` })
  const taken = lacks(before, after)
  if (taken) throw invalid({ permissions: `No puedes quitar el permiso «${taken}» porque tú no lo tienes.` })
}

/** A role's name and its second step protect all that it allows. */
const allowsMore = (user: StaffUser, role: Role) => {
  // One permission that the user lacks is enough for true; a role that holds nothing gives false.
  const own = new Set(permissionsOf(user))
  return heldBy(role).some(name => !own.has(name))
}

/** What administrators took from their own role they can put back: nobody else could. */
const regainsOwn = (user: StaffUser, role: Role) =>
  role.all_permissions === true && user.roles.includes(role.name)

const LAST = 'Después de este cambio nadie podría administrar los roles de la empresa.'

export default [
  get('roles.index', { permission: MAY.seeRoles }, () => {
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
    permission: MAY.seeRoles,
    permissions: { create: MAY.writeRoles, store: MAY.writeRoles },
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
    formProps: ({ user }, role) => {
      // The form offers what the user could hand on. In the administrators' own role it offers
      // everything grantable, so that what they took away can be ticked again. A new role has no
      // record yet and gets no such exception.
      const own = new Set(permissionsOf(user))
      const isOwnRole = role !== undefined && regainsOwn(user, role)
      return { permisosAgrupados: groupedPermissions(name => isOwnRole || own.has(name)) }
    },
    saving: ({ name, require_2fa = false, permissions }, role, { user }) => {
      const chosen = permissions ?? []
      // Permissions alone don't count here, as they have their own check below. A missing second
      // step equals false on both sides, so leaving it out of a role without one is no change.
      const isOther = role && (name !== role.name || require_2fa !== (role.require_2fa ?? false))
      if (isOther && allowsMore(user, role)) throw invalid({ name: 'Este rol permite más que los tuyos.' })
      // Applies to the name only; the permissions of a protected role can still be edited.
      if (role && name !== role.name && isProtectedRole(role.name))
        throw invalid({ name: 'Este rol conserva su nombre.' })
      // A new role starts from nothing, so each chosen permission counts as given.
      const before = role ? heldBy(role) : []
      const isOwn = role && regainsOwn(user, role)
      // In their own role the chosen names are added to the earlier ones, so none counts as newly
      // given, while a dropped one still counts as taken. From a to a and b, the comparison starts
      // at a and b and finds nothing given.
      refuseBeyondOwn(user, isOwn ? [...new Set([...before, ...chosen])] : before, chosen)
      // A new role has no holders to move and nothing asleep to keep.
      if (!role) return { name, require_2fa, permissions: chosen }
      const grantable = grantablePermissions()
      // What belongs to a module that is switched off stands in no form, and comes back with its module.
      const asleep = (names: readonly string[] = []) => names.filter(held => !grantable.includes(held))
      // What later versions bring belongs to this role too, so it remembers what it lacks.
      const lacks = grantable.filter(held => !chosen.includes(held))
      // With a, b and c grantable and z asleep: a full role that withholds z and is saved with a
      // and c withholds b and z. A listing role that holds a and z and is saved with b holds b and
      // z.
      const values = role.all_permissions
        ? { name, require_2fa, withheld: [...lacks, ...asleep(role.withheld)] }
        : { name, require_2fa, permissions: [...chosen, ...asleep(role.permissions)] }
      // Both writes belong in this one callback, so the check for a remaining administrator sees
      // the finished change and not half of it.
      keepingAdministrator(invalid({ permissions: LAST }), () => {
        // First, so that whatever follows the role finds them under its new name.
        for (const { id, roles: names } of name === role.name ? [] : holdersOf(role)) {
          // Replaces only this role's name and leaves the user's other roles in their order.
          users.update(id, { roles: names.map(held => (held === role.name ? name! : held)) })
        }
        roles.update(role.id, values)
      })
      return values
    },
    removing: (role, { user }) => {
      if (isProtectedRole(role.name)) throw refused('Este rol no se puede eliminar.')
      // Deleting takes the whole role away from others, so it needs the right to write roles and
      // every permission that the role holds.
      if (!permissionsOf(user).includes(MAY.writeRoles) || allowsMore(user, role))
        throw refused('No tienes permiso para eliminar este rol.')
      // Users would otherwise keep the name of a role that no longer exists.
      const count = holdersOf(role).length
      if (count)
        throw refused(
          `El rol ${role.name} está en uso: ${counted(count, 'usuario lo tiene', 'usuarios lo tienen')}.`,
        )
    },
    // Looks the holders up after the save, when they already carry the role's present name.
    saved: role => announceAccess(holdersOf(role)),
    event: 'Role',
  }),

  get('roles.debug', () => page('accounts/roles/Permisos')),
]
