/*
 * Shows a page of users with filters, sorting and actions for each row. The rows come from the
 * server as props; useServerList starts from the filters that came with them, and the filter
 * fields and the table share its state. A row's action puts that user into local state, which
 * mounts the password dialog, and its confirmation runs the reset. What the viewer may do is asked
 * of the signed-in user, both for the create button and inside the row actions.
 */
import { Head, Link } from '@inertiajs/react'
import { Lock, UserPlus, Users } from 'lucide-react'
import { useState } from 'react'
import { USER_KINDS, type UserRecord, userStates } from '@/accounts/model/users'
import { PasswordResetDialog } from '@/accounts/users/PasswordResetDialog'
import { recently } from '@/accounts/users/recently'
import { UserActions } from '@/accounts/users/UserActions'
import { usePasswordReset } from '@/accounts/users/usePasswordReset'
import { formatDateTime } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The added fields are optional, so the cells must cope without them: the kind's label stands in
 * for a missing cargo, "Nunca" for a missing access, and the stored state shows when bloqueado is
 * absent.
 */
export type UserRow = UserRecord & {
  cargo?: { nombre_cargo: string } | null
  ultimo_acceso?: string | null
  /** Shut out for a while, after too many wrong passwords. */
  bloqueado?: boolean
}

/**
 * Built once outside the component, since no cell needs the viewer or any state; a cell that does
 * would have to move inside.
 */
const COLUMNS: Column<UserRow>[] = [
  {
    key: 'nombre',
    header: 'Usuario',
    sortable: true,
    cell: user => (
      <div className="flex min-w-0 items-center gap-3">
        <Avatar name={fullName(user)} src={user.foto_perfil_url} />
        <TwoLines
          first={
            <Link href={route('users.show', user.id)} className="rounded-sm hover:text-primary-ink">
              {fullName(user)}
            </Link>
          }
          second={user.email_corporativo}
        />
      </div>
    ),
  },
  {
    key: 'cargo',
    header: 'Cargo',
    // kindOf is a const declared further down. That works because cells run at render, after the
    // whole module has been evaluated; calling it while this array is built would throw.
    cell: user => (
      <TwoLines
        first={<span className="font-normal">{user.cargo?.nombre_cargo ?? kindOf(user)}</span>}
        second={user.ciudad?.nombre_ciudad}
      />
    ),
  },
  { key: 'rol', header: 'Rol', sortable: true, cell: user => <Roles roles={user.roles ?? []} /> },
  {
    key: 'ultimo_acceso',
    header: 'Último acceso',
    sortable: true,
    // The cell shows the short form and the title the full date and time. With no date the title
    // is empty and the text is "Nunca".
    cell: ({ ultimo_acceso }) => (
      <span title={formatDateTime(ultimo_acceso, '')}>{recently(ultimo_acceso, 'Nunca')}</span>
    ),
  },
  {
    key: 'estado_usuario',
    header: 'Estado',
    sortable: true,
    phone: 'corner',
    // A lock hides the stored state: an "Activo" user with bloqueado set shows "Bloqueado" alone.
    cell: user =>
      user.bloqueado ? (
        <Badge tone="warning" icon={<Lock />}>
          Bloqueado
        </Badge>
      ) : (
        <StatusBadge of={userStates} value={user.estado_usuario} />
      ),
  },
]

/**
 * A kind that USER_KINDS does not list, or none at all, reads "Colaborador".
 */
const kindOf = ({ tipo_usuario }: UserRow) =>
  USER_KINDS.find(({ value }) => value === tipo_usuario)?.label ?? 'Colaborador'

/**
 * Names the first role and counts the rest, with all names in the title: three roles show as the
 * first name and "+2".
 */
function Roles({ roles: [first, ...more] }: { roles: { name: string }[] }) {
  // An empty array leaves first undefined, although its type does not say so.
  if (!first) return <span className="text-muted-foreground">Sin rol</span>
  return (
    <span title={[first, ...more].map(({ name }) => name).join(', ')}>
      {first.name}
      {more.length > 0 && <span className="text-muted-foreground"> +{more.length}</span>}
    </span>
  )
}

type UserIndexProps = { users: PaginatedData<UserRow>; filters: Filters; roles?: string[] }

export default function UserIndex({ users, filters, roles = [] }: UserIndexProps) {
  const viewer = useUser()
  // Only these two props are fetched again when the list changes; the role names for the filter
  // stay those of the first load.
  const list = useServerList(route('users.index'), filters, { only: ['users', 'filters'] })
  // The user whose password dialog is open, or null when it is closed. It has nothing to do with
  // bloqueado.
  const [locked, setLocked] = useState<UserRow | null>(null)
  // The hook's progress is not read here: its alerts tell the viewer how the reset ended.
  const { reset } = usePasswordReset()
  const create = { label: 'Nuevo Usuario', icon: <UserPlus />, href: route('users.create') }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Usuarios"
          icon={<Users />}
          badge={users.meta.total}
          actions={can(viewer, 'crear usuarios') ? [create] : []}
        />
      }
    >
      <Head title="Usuarios" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Nombre, correo, RUT o cargo..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={userStates.options} />
        <SelectFilter
          list={list}
          name="rol"
          all="Todos los roles"
          options={[
            { value: 'ninguno', label: 'Sin rol' },
            ...roles.map(name => ({ value: name, label: name })),
          ]}
        />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={USER_KINDS} />
      </ListFilters>
      <DataTable
        label="Usuarios"
        rows={users.data}
        rowKey={user => user.id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={user => <UserActions user={user} viewer={viewer} onResetPassword={() => setLocked(user)} />}
        empty={<EmptyState title={list.isFiltered ? 'No se encontraron usuarios' : 'No hay usuarios'} />}
      />
      <Pagination data={users} />
      {locked && (
        <PasswordResetDialog
          user={locked}
          onClose={() => setLocked(null)}
          onConfirm={channel => void reset(locked.id, channel)}
        />
      )}
    </AppLayout>
  )
}
