/*
 * Opens the shared role form without a role, which makes it a new one, and posts to the store
 * route.
 */
import type { PermissionModule } from '@/accounts/model/roles'
import { RoleForm } from '@/accounts/roles/RoleForm'

export default function RoleCreate({ permisosAgrupados = [] }: { permisosAgrupados?: PermissionModule[] }) {
  return (
    <RoleForm
      title="Nuevo Rol"
      submitText="Crear Rol"
      modules={permisosAgrupados}
      method="POST"
      action={route('roles.store')}
    />
  )
}
