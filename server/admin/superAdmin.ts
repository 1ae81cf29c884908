import { SUPER_ADMIN } from '@/accounts/model/roles'
import { PLATFORM_OWNER } from '../accounts/companies/records'
import { type Guard, staff } from '../core/guards'
import { forbidden } from '../core/refusals'
import type { StaffUser } from '../core/staff'

/** Looks after the platform itself: what all companies read, and the server. */
export const isSuperAdmin = ({ id_empresa_pertenece, roles }: StaffUser) =>
  id_empresa_pertenece === PLATFORM_OWNER && roles.includes(SUPER_ADMIN)

/**
 * For routes that no permission opens: the administrator of a company holds every permission there is, and this is not
 * the company's.
 */
export const superAdmin: Guard<StaffUser> = {
  ...staff,
  instead: user => {
    if (!isSuperAdmin(user)) throw forbidden()
    return staff.instead?.(user)
  },
}
