/*
 * Lists roles as cards, each with its counts, an edit link and whatever delete button the caller
 * supplies, or a message when there are none.
 */
import { Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import type { RoleRow } from '@/accounts/model/roles'
import { PermissionCount, UserCount } from '@/accounts/roles/RoleCounts'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'

/**
 * The caller decides whether a role can be deleted: deleteButton may return null, and the edit
 * link then fills the row. The dialog that asks for confirmation lives with the caller too, so
 * these cards hold no state.
 */
type RoleCardsProps = { roles: RoleRow[]; deleteButton: (role: RoleRow) => ReactNode }

/** The roles on a phone. */
export function RoleCards({ roles, deleteButton }: RoleCardsProps) {
  if (!roles.length) {
    return <p className="card px-4 py-10 text-center text-muted-foreground">No se encontraron roles</p>
  }
  return (
    <ul className="flex flex-col gap-2.5" aria-label="Roles">
      {roles.map(role => (
        <li key={role.id} className="card flex flex-col gap-2.5 p-4">
          <h3 className="flex items-center justify-between gap-2 font-medium text-base">
            {role.name}
            {role.require_2fa && <Badge tone="error">2FA</Badge>}
          </h3>
          <div className="flex gap-2">
            <PermissionCount role={role} />
            <UserCount role={role} />
          </div>
          <footer className="flex gap-2">
            <ButtonLink variant="outline" href={route('roles.edit', role.id)} className="flex-1">
              <Pencil />
              Editar
            </ButtonLink>
            {deleteButton(role)}
          </footer>
        </li>
      ))}
    </ul>
  )
}
