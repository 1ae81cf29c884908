import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { MAY } from '../permissions'

/** Whoever holds these can mend everything else about a company's rights. */
const ADMINISTRATION = [MAY.seeRoles, MAY.writeRoles, MAY.editUsers]

/** The first thing that the other may do and the user may not. */
export function beyond(user: StaffUser, other: StaffUser): string | undefined {
  const own = new Set(permissionsOf(user))
  return permissionsOf(other).find(permission => !own.has(permission))
}

const hasAdministrator = () =>
  users.where({ estado_usuario: 'Activo' }).some(user => {
    const held = permissionsOf(user)
    return ADMINISTRATION.every(permission => held.includes(permission))
  })

/** Does the work, or takes it back with this refusal when the company would lose its last administrator by it. */
export function keepingAdministrator<Result>(refusal: Error, work: () => Result): Result {
  return transaction(() => {
    const had = hasAdministrator()
    const result = work()
    if (had && !hasAdministrator()) throw refusal
    return result
  })
}
