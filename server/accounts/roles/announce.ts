import { broadcast } from '../../core/broadcast'
import type { StaffUser } from '../../core/staff'

/** The open windows of these users fetch their permissions anew, and their menus follow. */
export function announceAccess(
  who: readonly StaffUser[],
  event: 'PermissionChanged' | 'ModuleChanged' = 'PermissionChanged',
) {
  for (const { id } of who) broadcast(`permissions.${id}`, event)
}
