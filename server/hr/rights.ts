import { currentVisit } from '../core/context'
import { permissionsOf, type StaffUser, users } from '../core/staff'

/** Whoever asks. */
export const reader = () => currentVisit().user as StaffUser

export const mayNow = (permission: string) => permissionsOf(reader()).includes(permission)

/** What a screen shows beside its records to those who write them. */
export function writingRights(permission: string) {
  const may = mayNow(permission)
  return { canCreate: may, canEdit: may, canDelete: may }
}

/** Nobody decides about their own hours and money, as long as somebody else may. */
export const isOwnMatter = (personId: number, permission: string) =>
  personId === reader().id &&
  users.first(
    user =>
      user.id !== personId && user.estado_usuario === 'Activo' && permissionsOf(user).includes(permission),
  ) !== undefined
