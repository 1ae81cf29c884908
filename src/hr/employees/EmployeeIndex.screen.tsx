/*
 * Lists the staff one server page at a time and tells who has an employee file and who hasn't.
 * Searching, filtering and sorting go through `useServerList`, so the rows on screen are just what
 * the server sent. Where a row leads depends on two things together: whether the person has a file
 * and whether the user may create one.
 */
import { Head, Link } from '@inertiajs/react'
import { FilePlus2, UserPlus, Users } from 'lucide-react'
import { formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'

type Row = {
  id: number
  nombre: string
  apellido: string
  numero_documento?: string | null
  foto_perfil_url?: string | null
  cargo?: string | null
  fecha_ingreso?: string | null
  tiene_ficha: boolean
}
type EmployeeIndexProps = { colaboradores: PaginatedData<Row>; filters: Filters; canCreate?: boolean }

/**
 * Stands outside the component since no cell needs its props or state, so the table gets the same
 * array on each draw. A column that depends on a right would have to move inside.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'nombre',
    header: 'Colaborador',
    sortable: true,
    phone: 'title',
    cell: person => (
      <span className="flex items-center gap-3">
        <Avatar name={fullName(person)} src={person.foto_perfil_url} />
        <TwoLines first={fullName(person)} second={person.cargo} />
      </span>
    ),
  },
  { key: 'numero_documento', header: 'RUT', width: '9rem', cell: row => row.numero_documento || '-' },
  { key: 'ingreso', header: 'Ingreso', width: '8rem', cell: row => formatDay(row.fecha_ingreso, '-') },
  {
    key: 'ficha',
    header: 'Ficha',
    width: '8rem',
    phone: 'corner',
    cell: ({ tiene_ficha }) =>
      tiene_ficha ? <Badge tone="success">Con ficha</Badge> : <Badge tone="warning">Sin ficha</Badge>,
  },
]
/**
 * The values are sent as the `ficha` filter and have to be ones the server knows; nothing on this
 * page sorts the rows out by them.
 */
const WITH_FILE = [
  { value: 'con', label: 'Con ficha' },
  { value: 'sin', label: 'Sin ficha' },
  { value: 'antes', label: 'Ya no trabajan aquí' },
]

export default function EmployeeIndex({ colaboradores, filters, canCreate = false }: EmployeeIndexProps) {
  // Names the props that a change of filter asks for again. `canCreate` isn't among them, as it
  // doesn't hang on the filters.
  const list = useServerList(route('rrhh.colaboradores.index'), filters, {
    only: ['colaboradores', 'filters'],
  })
  // Opens the registration with the person's id along, whereas the button in the header goes to
  // the same route without anybody chosen.
  const newFile = (id: number) => route('rrhh.colaboradores.create', { usuario: id })
  // A row leads to the registration only when the person has no file and the user may create one.
  // With a file, or without that right, it leads to the person's page, which can also be shown for
  // somebody who has no file. The menu's first entry goes to that page in either case, so it stays
  // within reach where the row itself leads elsewhere.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Colaboradores"
          subtitle="Fichas del personal"
          icon={<Users />}
          actions={
            canCreate
              ? [{ label: 'Nueva Ficha', icon: <UserPlus />, href: route('rrhh.colaboradores.create') }]
              : []
          }
        />
      }
    >
      <Head title="Colaboradores - RRHH" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o RUT..." />
        <SelectFilter list={list} name="ficha" all="Todos" options={WITH_FILE} />
      </ListFilters>
      <DataTable
        label="Colaboradores"
        rows={colaboradores.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id, tiene_ficha }) =>
          tiene_ficha || !canCreate ? route('rrhh.colaboradores.show', id) : newFile(id)
        }
        actions={({ id, tiene_ficha }) => (
          <>
            <MenuItem icon={<Users />} render={<Link href={route('rrhh.colaboradores.show', id)} />}>
              Ver ficha
            </MenuItem>
            {!tiene_ficha && canCreate && (
              <MenuItem icon={<FilePlus2 />} render={<Link href={newFile(id)} />}>
                Crear ficha
              </MenuItem>
            )}
          </>
        )}
        empty={
          <EmptyState
            icon={Users}
            title={list.isFiltered ? 'Nadie coincide con la búsqueda' : 'Todavía no hay colaboradores'}
          />
        }
      />
      <Pagination data={colaboradores} />
    </AppLayout>
  )
}
