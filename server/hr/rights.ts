import { currentVisit } from '../core/context'
import { permissionsOf, type StaffUser } from '../core/staff'

/** Whoever asks. */
export const reader = () => currentVisit().user as StaffUser

export const mayNow = (permission: string) => permissionsOf(reader()).includes(permission)

/** What a screen shows beside its records to those who write them. */
export function writingRights(permission: string) {
  const may = mayNow(permission)
  return { canCreate: may, canEdit: may, canDelete: may }
}
