/*
 * Lists the areas with search, sorting and deletion, and keeps a copy of the rows on the device.
 * Filters and sorting go through `useServerList`, while `useDeletion` supplies the rows to draw
 * and the way to remove one. A deletion that has to wait is stored under `DELETIONS`, and
 * `usePendingEntries` reads the same key to turn stored entries into requests.
 */
import { Head } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import { useEffect } from 'react'
import type { Area } from '@/accounts/model/positions'
import { areaStates, asFlag } from '@/accounts/model/states'
import { counted } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { appendStored, writeStored } from '@/lib/storage'
import { usePendingEntries } from '@/offline/queue/pendingEntries'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Outside the component, as nothing here depends on props; the array stays the same one between
 * renders.
 */
const COLUMNS: Column<Area>[] = [
  {
    key: 'nombre_area',
    header: 'Área',
    sortable: true,
    cell: area => <TwoLines first={area.nombre_area} second={area.descripcion_area} />,
  },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '8rem',
    phone: 'corner',
    cell: area => <StatusBadge of={areaStates} value={asFlag(area.estado)} />,
  },
]

/**
 * Written by `keepDeletion` and read by `usePendingEntries`. Entries already on a device lie under
 * this name, so changing it would leave them unread.
 */
const DELETIONS = 'pendingAreasDeletes'

type AreaListProps = {
  areas: PaginatedData<Area>
  filters: Filters
  /** How many positions each area has, by its id. */
  cargosPorArea?: Record<number, number>
}

export default function AreaList({ areas, filters, cargosPorArea = {} }: AreaListProps) {
  // Just these two props are named for reloading. The counts in `cargosPorArea` are not among them
  // and are handed to `useFreshProps` below.
  const list = useServerList(route('areas.index'), filters, { only: ['areas', 'filters'] })
  useFreshProps('cargosPorArea')
  // The table draws `held`, while the total in the header and the pagination still follow `areas`
  // from the server.
  const { list: held, remove } = useDeletion(areas, {
    address: id => route('areas.destroy', id),
    question: area => `¿Eliminar el área ${area.nombre_area}?`,
    description: ({ id }) => {
      const count = cargosPorArea[id]
      // No entry and a count of 0 both mean that no position loses its area, so the question comes
      // without a warning. With 3, the warning says how many are left without one.
      if (!count) return undefined
      return `${counted(count, 'cargo queda', 'cargos quedan')} sin área. Esta acción no se puede deshacer.`
    },
    asksOffline: false,
    onQueued: keepDeletion,
  })
  // Runs after the first render and whenever the server sends another `areas`, so the copy follows
  // the page last seen.
  useEffect(() => keepList(areas), [areas])
  // Builds the request from the stored id. The address is made anew here, which is why the entry
  // does not have to carry it.
  usePendingEntries(DELETIONS, ({ id }: { id: number }) => ({
    method: 'DELETE',
    url: route('areas.destroy', id),
    data: {},
  }))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Áreas"
          badge={areas.meta.total}
          actions={[{ label: 'Crear Área', icon: <Plus />, href: route('areas.create') }]}
        />
      }
    >
      <Head title="Áreas" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar área..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={areaStates.options} />
      </ListFilters>
      <DataTable
        label="Áreas"
        rows={held.data}
        rowKey={area => area.id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={area => (
          <EditAndDelete editHref={route('areas.edit', area.id)} onDelete={() => remove(area)} />
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron áreas"
            none="No hay áreas"
            purpose="Las áreas son las partes de tu empresa; a cada una pertenecen sus cargos."
          />
        }
      />
      <Pagination data={areas} />
    </AppLayout>
  )
}

/**
 * Keeps the rows without the page's `meta`. Each call overwrites the last, so a filtered list
 * replaces a full one.
 */
function keepList({ data }: PaginatedData<Area>) {
  writeStored('cachedAreas', { data, timestamp: Date.now() })
}

/**
 * Runs when a deletion was queued and not sent. The list is saved again from `rest`, because the
 * effect above runs only when `areas` changes.
 */
function keepDeletion({ id }: Area, rest: PaginatedData<Area>, requestId: string) {
  keepList(rest)
  // Appended, so earlier deletions that still wait are kept. `requestId` ties the entry to the
  // request in the queue.
  appendStored(DELETIONS, { id, action: 'delete', timestamp: Date.now(), requestId })
  alert('Área eliminada localmente. Se sincronizará cuando regrese la conexión.')
}
