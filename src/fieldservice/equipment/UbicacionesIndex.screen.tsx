/*
 * Draws the settings page that lists stock locations, with search and type filters above a table.
 * The server supplies both the rows and the filter values; useServerList holds the filter state,
 * whose loading flag dims the table and whose isFiltered flag reaches the empty text.
 * LocationTable passes the rows through useDeletion, then useGrowingRows, then a deferred value
 * before DataTable draws them. The write permission decides whether the create button and the
 * column of row actions appear.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { Package, Plus, Warehouse } from 'lucide-react'
import { memo, useDeferredValue } from 'react'
import { useSettingsTabs } from '@/fieldservice/equipment/useSettingsTabs'
import { locationKinds, type StockLocationRecord } from '@/fieldservice/model/equipment'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

type UbicacionesIndexProps = { ubicaciones?: StockLocationRecord[]; filters?: Filters }

export default function UbicacionesIndex({ ubicaciones = [], filters = {} }: UbicacionesIndexProps) {
  const empresa = useTenantId()
  // Read once here and handed down, so the create button and the table's action column agree.
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  const tabs = useSettingsTabs('ubicaciones')
  // The two names in only are this page's own props: rows and filter values come back together, so
  // the controls and the table describe the same query.
  const list = useServerList(route('fieldservice.inventario.ubicaciones.index', empresa), filters, {
    only: ['ubicaciones', 'filters'],
    wait: 0,
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración"
          subtitle="Ubicaciones y campos personalizados del inventario"
          icon={<Warehouse />}
          tabs={tabs}
          actions={
            mayWrite
              ? [
                  {
                    label: 'Nueva Ubicación',
                    icon: <Plus />,
                    href: route('fieldservice.inventario.ubicaciones.create', empresa),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Inventario - Ubicaciones" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar ubicaciones..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={locationKinds.options} />
      </ListFilters>
      <div className={clsx('transition-opacity', list.loading && 'opacity-60')} aria-busy={list.loading}>
        <LocationTable locations={ubicaciones} mayWrite={mayWrite} isFiltered={list.isFiltered} />
      </div>
    </AppLayout>
  )
}

/**
 * memo compares these three shallowly: a new locations array or a changed flag redraws the table,
 * while other renders of the page leave it alone.
 */
type LocationTableProps = { locations: StockLocationRecord[]; mayWrite: boolean; isFiltered: boolean }

/** All places come at once. Whoever types in the search above doesn't wait until a thousand rows are drawn again. */
const LocationTable = memo(function LocationTable({ locations, mayWrite, isFiltered }: LocationTableProps) {
  const empresa = useTenantId()
  // Builds the address of one location's route, so at('edit', 7) asks for
  // fieldservice.inventario.ubicaciones.edit with ubicacion 7. Both the edit link and the deletion
  // use it.
  const at = (name: string, id: number) =>
    route(`fieldservice.inventario.ubicaciones.${name}`, { empresa, ubicacion: id })
  // The hook takes its rows wrapped in an object with data and gives back a list of the same form.
  // Everything below reads places.data rather than locations, so that the table shows the list as
  // the deletion hook sees it.
  const { list: places, remove } = useDeletion(
    { data: locations },
    {
      address: id => at('destroy', id),
      question: () => '¿Eliminar ubicación?',
      description: (_: StockLocationRecord) =>
        'Esta acción no se puede deshacer. Los equipos asociados quedarán sin ubicación.',
      // Names the place, since this title has to make sense away from its row: for Bodega Norte it
      // reads "Eliminar la ubicación Bodega Norte".
      queuedAs: ({ nombre }: StockLocationRecord) => ({ title: `Eliminar la ubicación ${nombre}` }),
    },
  )
  // shown holds the rows to draw so far, and end has to be rendered after the table. With 50 rows
  // in shown, the first render draws 20 and a deferred one draws all 50; with 20 or fewer the two
  // are alike.
  const { shown, end } = useGrowingRows(places.data)
  // Those below the window are drawn when it has been painted.
  const rows = useDeferredValue(shown, shown.slice(0, 20))
  // The actions column must stay last: for users who may not write, the table gets
  // columns.slice(0, -1), which drops whatever stands at the end.
  const columns: Column<StockLocationRecord>[] = [
    {
      key: 'nombre',
      header: 'Nombre',
      phone: 'title',
      cell: ({ nombre, direccion }) => <TwoLines first={nombre} second={direccion} />,
    },
    {
      key: 'tipo',
      header: 'Tipo',
      width: '10rem',
      cell: ({ tipo }) => <StatusBadge of={locationKinds} value={tipo} />,
    },
    {
      key: 'punto',
      header: 'Punto de Servicio',
      cell: ({ punto_servicio }) => punto_servicio?.nombre ?? '—',
    },
    {
      key: 'responsable',
      header: 'Responsable',
      className: 'truncate',
      cell: ({ responsable }) => responsable?.name ?? '—',
    },
    {
      key: 'equipos',
      header: 'Equipos',
      width: '6rem',
      // A record without equipos_count shows 0 rather than an empty badge.
      cell: ({ equipos_count = 0 }) => <Badge icon={<Package />}>{equipos_count}</Badge>,
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '7rem',
      phone: 'corner',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
      ),
    },
    {
      key: 'acciones',
      phone: 'foot',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      width: '7rem',
      // Takes the whole record, because remove needs it for the queued title as well as for the
      // id.
      cell: place => (
        <span className="flex justify-end">
          <EditAndDeleteIcons of={place.nombre} edit={at('edit', place.id)} onDelete={() => remove(place)} />
        </span>
      ),
    },
  ]
  return (
    <>
      <DataTable
        label="Ubicaciones"
        rows={rows}
        rowKey={({ id }) => id}
        columns={mayWrite ? columns : columns.slice(0, -1)}
        empty={
          <EmptyList
            isFiltered={isFiltered}
            icon={Warehouse}
            none="No se encontraron ubicaciones"
            purpose="Son las bodegas, vehículos y locales donde puede estar un equipo."
          />
        }
      />
      {end}
    </>
  )
})
