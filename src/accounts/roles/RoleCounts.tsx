/*
 * Two badges, for a role's permissions and its users, shared by the phone cards and the table so
 * that both word the counts alike.
 */
import { KeyRound, Users } from 'lucide-react'
import type { RoleRow } from '@/accounts/model/roles'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'

export function PermissionCount({ role }: { role: RoleRow }) {
  return (
    <Badge icon={<KeyRound />} className="border border-border bg-transparent tabular-nums">
      {counted(role.permissions_count, 'permiso')}
    </Badge>
  )
}

export function UserCount({ role }: { role: RoleRow }) {
  return (
    <Badge icon={<Users />} className="tabular-nums">
      {counted(role.users_count, 'usuario')}
    </Badge>
  )
}
