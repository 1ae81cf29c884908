import { SUPER_ADMIN } from '@/accounts/model/roles'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { MAY } from '../permissions'

/** Whoever holds these can mend everything else about a company's rights. */
const ADMINISTRATION = [MAY.seeRoles, MAY.writeRoles, MAY.editUsers]

export const outranks = (one: Pick<StaffUser, 'roles'>, other: StaffUser): boolean =>
  one.roles.includes(SUPER_ADMIN) && !other.roles.includes(SUPER_ADMIN)

/** The first thing that the other may do and the user may not. */
export function beyond(user: StaffUser, other: StaffUser): string | undefined {
  if (outranks(other, user)) return SUPER_ADMIN
  const own = new Set(permissionsOf(user))
  return permissionsOf(other).find(permission => !own.has(permission))
}

/** Who could still give everybody back what they have lost: an administrator, and at Velora a super-administrator. */
function keepers(): number {
  const active = users.where({ estado_usuario: 'Activo' })
  const isAdministrator = (user: StaffUser) => {
    const held = permissionsOf(user)
    return ADMINISTRATION.every(permission => held.includes(permission))
  }
  return (
    Number(active.some(isAdministrator)) + Number(active.some(({ roles }) => roles.includes(SUPER_ADMIN)))
  )
}

/** Does the work, or takes it back with this refusal when the company would lose its last administrator by it. */
export function keepingAdministrator<Result>(refusal: Error, work: () => Result): Result {
  return transaction(() => {
    const had = keepers()
    const result = work()
    if (keepers() < had) throw refusal
    return result
  })
}
