/*
 * Lists a company's portal users with their role and access, and opens one dialog for both adding
 * and editing. Whether the user may edit decides on the add button and the row menu together. The
 * dialog state links the parts: the button and the menu set it, and closing the dialog clears it.
 */
import { KeyRound, Pencil, UserPlus } from 'lucide-react'
import { useState } from 'react'
import type { PortalRoleChoice } from '@/crm/companies/CrmCompanyShow.screen'
import { PortalUserDialog } from '@/crm/companies/page/PortalUserDialog'
import type { CompanyPortalUser } from '@/crm/model/companyPage'
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'

type PortalUsersTabProps = {
  companyId: number
  users: CompanyPortalUser[]
  roles: PortalRoleChoice[]
  contacts: CrmContact[]
}

/** The company's people who may enter the support portal. */
export function PortalUsersTab({ companyId, users, roles, contacts }: PortalUsersTabProps) {
  const user = useUser()
  // Undefined means closed, an empty object opens the dialog for a new user, and one with edited
  // opens it for that person. The dialog is mounted only while this is set, so each opening after
  // a close starts with fresh form state.
  const [dialog, setDialog] = useState<{ edited?: CompanyPortalUser }>()
  // Needs both the permission and a known store route. When false, the add button is false as well
  // and renders nothing, and the table gets no row actions.
  const mayEdit =
    can(user, 'ver soporte roles portal') &&
    routeIfKnown('soporte.api.empresa.usuarios.store', { empresaId: companyId }) !== undefined
  const addButton = mayEdit && (
    <Button onClick={() => setDialog({})}>
      <UserPlus /> Nuevo Usuario
    </Button>
  )
  // Built inside the component because the role cell looks names up in the roles prop.
  const columns: Column<CompanyPortalUser>[] = [
    {
      key: 'nombre',
      header: 'Usuario',
      cell: person => <TwoLines first={fullName(person)} second={person.email} />,
    },
    { key: 'cargo', header: 'Cargo', cell: ({ cargo }) => cargo || '—' },
    {
      key: 'rol',
      header: 'Rol',
      // A user without a role, or with one that isn't in the list, shows "El usual", the same
      // words the dialog uses when no role is chosen.
      cell: ({ soporte_rol_portal_id }) =>
        roles.find(({ id }) => id === soporte_rol_portal_id)?.nombre ?? 'El usual',
    },
    {
      key: 'activo',
      header: 'Acceso',
      phone: 'corner',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
      ),
    },
  ]
  return (
    <>
      {users.length > 0 && <div className="flex justify-end">{addButton}</div>}
      <DataTable
        label="Usuarios Portal"
        rows={users}
        rowKey={({ id }) => id}
        columns={columns}
        actions={
          mayEdit
            ? person => (
                <MenuItem icon={<Pencil />} onClick={() => setDialog({ edited: person })}>
                  Editar
                </MenuItem>
              )
            : undefined
        }
        empty={
          <EmptyState icon={KeyRound} title="Nadie de esta empresa entra al portal" action={addButton} />
        }
      />
      {dialog && (
        <PortalUserDialog
          companyId={companyId}
          edited={dialog.edited}
          roles={roles}
          contacts={contacts}
          onClose={() => setDialog(undefined)}
        />
      )}
    </>
  )
}
