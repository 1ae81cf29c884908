/*
 * Opens the shared role form filled with the given role and sends the changes by PUT to that
 * role's own update route.
 */
import type { PermissionModule } from '@/accounts/model/roles'
import { type EditedRole, RoleForm } from '@/accounts/roles/RoleForm'

type RoleEditProps = { role: EditedRole; permisosAgrupados?: PermissionModule[] }

export default function RoleEdit({ role, permisosAgrupados = [] }: RoleEditProps) {
  return (
    <RoleForm
      title="Editar Rol"
      submitText="Guardar Cambios"
      role={role}
      modules={permisosAgrupados}
      method="PUT"
      action={route('roles.update', role.id)}
    />
  )
}
