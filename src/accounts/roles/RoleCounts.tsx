import { KeyRound, Users } from 'lucide-react'
import type { RoleRow } from '@/accounts/model/roles'
import { Badge } from '@/ui/Badge'

export function PermissionCount({ role }: { role: RoleRow }) {
  return (
    <Badge icon={<KeyRound />} className="border border-border bg-transparent tabular-nums">
      {role.permissions_count} permisos
    </Badge>
  )
}

export function UserCount({ role }: { role: RoleRow }) {
  return (
    <Badge icon={<Users />} className="tabular-nums">
      {role.users_count} usuarios
    </Badge>
  )
}
