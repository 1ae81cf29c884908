/*
 * Lists positions with search, filters, sorting, pages and deletion. The server supplies the rows
 * and the filters in force; useServerList carries the filters, the sorting and the loading state
 * that the controls and the table share. The table draws its rows from what useDeletion hands
 * back, while the badge and the pagination read the props directly.
 */
import { Head } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import type { Position } from '@/accounts/model/positions'
import { asFlag, positionStates } from '@/accounts/model/states'
import type { AreaChoice } from '@/accounts/positions/PositionFields'
import { useOlderClients } from '@/accounts/positions/useOlderClients'
import { counted } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Needs nothing from the component, so it stands outside and stays the same array on every render.
 * The area is a nested record, so its cell digs out the name and shows a dash when there is none.
 */
const COLUMNS: Column<Position>[] = [
  {
    key: 'nombre_cargo',
    header: 'Cargo',
    sortable: true,
    width: '50%',
    cell: cargo => <TwoLines first={cargo.nombre_cargo} second={cargo.descripcion_cargo} />,
  },
  { key: 'area', header: 'Área', sortable: true, cell: cargo => cargo.area?.nombre_area ?? '—' },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '8rem',
    phone: 'corner',
    cell: cargo => <StatusBadge of={positionStates} value={asFlag(cargo.estado)} />,
  },
]

type PositionListProps = { cargos: PaginatedData<Position>; filters: Filters; areas: AreaChoice[] }

export default function PositionList({ cargos, filters, areas }: PositionListProps) {
  // Names the props that change with a filter or the sorting. The areas are left out, since the
  // choices stay the same.
  const list = useServerList(route('cargos.index'), filters, { only: ['cargos', 'filters'] })
  // The result is renamed because list already holds the filters and the sorting. Draw held and
  // not cargos in the table, so that what the hook changes in the data shows in the rows. The
  // object also calls useOlderClients, which is a hook, so this must run on every render and never
  // behind a condition.
  const { list: held, remove } = useDeletion(cargos, {
    // useOlderClients builds the same address for its pending entries, so change both together.
    address: id => route('cargos.destroy', id),
    question: cargo => `¿Eliminar el cargo ${cargo.nombre_cargo}?`,
    // A count of 0 or none at all gives undefined and so no warning; a count of 3 warns that three
    // people are left without a position.
    description: ({ personas_count }) =>
      personas_count
        ? `${counted(personas_count, 'persona queda', 'personas quedan')} sin cargo. Esta acción no se puede deshacer.`
        : undefined,
    // Not for new lists.
    ...useOlderClients(),
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Cargos"
          badge={cargos.meta.total}
          actions={[{ label: 'Crear Cargo', icon: <Plus />, href: route('cargos.create') }]}
        />
      }
    >
      <Head title="Cargos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar cargo..." />
        <SelectFilter
          list={list}
          name="id_area"
          all="Todas las áreas"
          options={areas.map(area => ({ value: area.id, label: area.nombre_area }))}
        />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={positionStates.options} />
      </ListFilters>
      <DataTable
        label="Cargos"
        rows={held.data}
        rowKey={cargo => cargo.id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={cargo => (
          <EditAndDelete editHref={route('cargos.edit', cargo.id)} onDelete={() => remove(cargo)} />
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron cargos"
            none="No hay cargos"
            purpose="Un cargo dice qué hace una persona en la empresa, y en qué área."
          />
        }
      />
      <Pagination data={cargos} />
    </AppLayout>
  )
}
