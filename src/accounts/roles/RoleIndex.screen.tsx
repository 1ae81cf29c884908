/*
 * Shows the roles page by page with a search, and lets a permitted user create and delete them.
 * The server supplies the rows; a search or a realtime event asks for the roles again and leaves
 * the page's other data alone. Phones get cards and wider screens a table, both fed with the same
 * rows and the same delete button. That button only marks a role, and the dialog at the end of the
 * page does the deleting.
 */
import { Head, Link } from '@inertiajs/react'
import { Pencil, Plus, ShieldCheck, Trash2, Wifi, WifiOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { isProtectedRole, type RoleRow } from '@/accounts/model/roles'
import { RoleCards } from '@/accounts/roles/RoleCards'
import { PermissionCount, UserCount } from '@/accounts/roles/RoleCounts'
import { RoleDeletion } from '@/accounts/roles/RoleDeletion'
import type { LinkedData } from '@/lib/page'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useRealtimeReload } from '@/shell/realtime/useRealtime'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'

/**
 * The roles come with the links that the pager below the list needs; filters may be missing and
 * then count as empty.
 */
type RoleIndexProps = { roles: LinkedData<RoleRow>; filters?: Filters }

export default function RoleIndex({ roles, filters = {} }: RoleIndexProps) {
  const user = useUser()
  const { isOnline } = useOnlineStatus()
  // Below 48rem the cards replace the table; only one of the two is rendered.
  const isPhone = useMediaQuery('(width < 48rem)')
  // The role waiting for confirmation, null when there is none. Keeping the whole row lets the
  // dialog show its name even if the list reloads meanwhile.
  const [doomed, setDoomed] = useState<RoleRow | null>(null)
  const list = useServerList(route('roles.index'), filters, { only: ['roles'], wait: 500 })
  // A hook has to run on every render, so a user without an empresa_id is handled in the argument
  // and not by an if around the call.
  useRealtimeReload(user?.empresa_id ? `empresa.${user.empresa_id}` : '', '.RoleEvent', undefined, {
    only: ['roles'],
  })

  const create = { label: 'Nuevo Rol', icon: <Plus />, href: route('roles.create') }
  // Gives null for a protected role, whoever is looking, and for a user who lacks "crear roles",
  // the permission that also governs the create action. The click deletes nothing yet; it opens
  // the dialog.
  const deleteButton = (role: RoleRow) =>
    isProtectedRole(role.name) || !can(user, 'crear roles') ? null : (
      <Button
        variant="ghost"
        size="icon"
        className="text-error-ink"
        aria-label={`Eliminar ${role.name}`}
        title="Eliminar"
        onClick={() => setDoomed(role)}
      >
        <Trash2 />
      </Button>
    )
  return (
    <AppLayout
      header={
        <PageHeader
          title="Roles y Permisos"
          subtitle="Gestión de roles y permisos del sistema"
          icon={<ShieldCheck />}
          badge={
            <Badge tone={isOnline ? 'success' : 'neutral'} icon={isOnline ? <Wifi /> : <WifiOff />}>
              {isOnline ? 'Online' : 'Offline'}
            </Badge>
          }
          actions={can(user, 'crear roles') ? [create] : []}
        />
      }
    >
      <Head title="Roles y Permisos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre de rol..." />
      </ListFilters>
      {isPhone ? (
        <RoleCards roles={roles.data} deleteButton={deleteButton} />
      ) : (
        <DataTable
          label="Roles"
          rows={roles.data}
          rowKey={role => role.id}
          columns={[...COLUMNS, actionsColumn(deleteButton)]}
          loading={list.loading}
          empty={<p className="px-4 py-10 text-center text-muted-foreground">No se encontraron roles</p>}
        />
      )}
      <LinkPager data={roles} />
      <RoleDeletion role={doomed} onClose={() => setDoomed(null)} />
    </AppLayout>
  )
}

/**
 * Kept outside the component because these columns depend on nothing in it. Standing below is
 * fine, as the array is read only when the component renders.
 */
const COLUMNS: Column<RoleRow>[] = [
  {
    key: 'name',
    header: 'Rol',
    cell: role => (
      <span className="flex items-center gap-2 font-medium">
        {role.name}
        {role.require_2fa && <Badge tone="error">2FA</Badge>}
      </span>
    ),
  },
  {
    key: 'permissions_count',
    header: 'Permisos',
    cell: role => <PermissionCount role={role} />,
  },
  {
    key: 'users_count',
    header: 'Usuarios',
    cell: role => <UserCount role={role} />,
  },
]

/**
 * A function, unlike the columns above, because the delete button depends on the user and on the
 * page's state.
 */
const actionsColumn = (deleteButton: (role: RoleRow) => ReactNode): Column<RoleRow> => ({
  key: 'actions',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  // Editing is offered for each row; only the delete button can be absent.
  cell: role => (
    <span className="inline-flex gap-1">
      <Link
        href={route('roles.edit', role.id)}
        aria-label={`Editar ${role.name}`}
        title="Editar"
        className={buttonClass({ variant: 'ghost', size: 'icon' })}
      >
        <Pencil />
      </Link>
      {deleteButton(role)}
    </span>
  ),
})
