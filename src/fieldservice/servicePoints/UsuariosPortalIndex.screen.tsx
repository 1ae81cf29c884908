/*
 * Lists the portal users of a tenant with a text search, filters by service point and role,
 * paging, and edit and delete for a row. The filters prop seeds useServerList, and the controls
 * and the table's loading and empty states all read from that one list object. The rows pass
 * through useDeletion before they are drawn, so the table and the pager take the list it hands
 * back, not the prop. The icons of a row call its remove with the whole record.
 */
import { Head } from '@inertiajs/react'
import { Plus, UserRound } from 'lucide-react'
import type { FieldPortalRole, FieldPortalUserRecord } from '@/fieldservice/model/sites'
import { PortalUserActions } from '@/fieldservice/servicePoints/PortalUserActions'
import { TemporaryPassword } from '@/fieldservice/servicePoints/TemporaryPassword'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

type UsuariosPortalIndexProps = {
  usuarios: LinkedData<FieldPortalUserRecord>
  puntosServicio: { id: number; nombre: string }[]
  roles: FieldPortalRole[]
  filters: Filters
}

export default function UsuariosPortalIndex(props: UsuariosPortalIndexProps) {
  const { usuarios, puntosServicio, roles, filters } = props
  const empresa = useTenantId()
  // Builds the address of a route about one user. at('edit', 7) asks for
  // fieldservice.usuarios-portal.edit with the current tenant and usuarioPortal 7. Routes without
  // a user, such as index and create, are called directly.
  const at = (name: string, id: number) =>
    route(`fieldservice.usuarios-portal.${name}`, { empresa, usuarioPortal: id })
  // A search or a filter changes usuarios and filters, so these two are what it asks for.
  // puntosServicio and roles don't depend on the filters and stay out; a new prop that does depend
  // on them has to be named here, or it would keep its old value.
  const list = useServerList(route('fieldservice.usuarios-portal.index', empresa), filters, {
    only: ['usuarios', 'filters'],
  })
  // Draw the table and the pager from shown, as remove works on that list; rows taken from
  // usuarios would not follow it.
  const { list: shown, remove } = useDeletion(usuarios, {
    address: id => at('destroy', id),
    // The record type is written out here because the question needs the name parts that fullName
    // reads, while the address above needs just the id.
    question: (user: FieldPortalUserRecord) => `¿Eliminar a ${fullName(user)}?`,
  })
  // Built inside the component because the actions cell closes over at and remove, which depend on
  // the tenant and on the deletion state.
  const columns: Column<FieldPortalUserRecord>[] = [
    {
      key: 'nombre',
      header: 'Usuario',
      phone: 'title',
      cell: user => <TwoLines first={fullName(user)} second={user.email} />,
    },
    { key: 'punto', header: 'Punto de servicio', cell: user => user.punto_servicio?.nombre ?? 'Sin asignar' },
    { key: 'rol', header: 'Rol', cell: user => user.rol?.nombre ?? '—' },
    {
      key: 'activo',
      header: 'Estado',
      phone: 'corner',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
      ),
    },
    {
      key: 'acciones',
      phone: 'foot',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      width: '12rem',
      cell: user => (
        <span className="flex justify-end">
          <PortalUserActions user={user} />
          <EditAndDeleteIcons of={fullName(user)} edit={at('edit', user.id)} onDelete={() => remove(user)} />
        </span>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Usuarios del Portal"
          subtitle="Quién sigue las visitas de cada local"
          icon={<UserRound />}
          actions={[
            {
              label: 'Nuevo Usuario',
              icon: <Plus />,
              href: route('fieldservice.usuarios-portal.create', empresa),
            },
          ]}
        />
      }
    >
      <Head title="Usuarios del Portal" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o correo..." />
        <SelectFilter
          list={list}
          name="punto_servicio_id"
          all="Todos los puntos"
          options={puntosServicio.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <SelectFilter
          list={list}
          name="rol_id"
          all="Todos los roles"
          options={roles.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Usuarios del portal"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="Ningún usuario coincide"
            icon={UserRound}
            none="No hay usuarios"
            purpose="Con un usuario del portal, tu cliente sigue las visitas de su local."
          />
        }
      />
      <LinkPager data={shown} />
      <TemporaryPassword />
    </AppLayout>
  )
}
