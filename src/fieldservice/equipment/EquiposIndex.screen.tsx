/*
 * Lists the equipment inventory page by page, with filters, a link to each piece and, for users
 * with the permission, editing and deletion. Filtering goes through the server list hook, which
 * works from the index address and the filters the page received. The rows take another path: they
 * pass through the deletion hook, and both the table and the pagination read its result. A few
 * filter choices appear only when the page was opened with them already set.
 */
import { Head, Link } from '@inertiajs/react'
import { Barcode, Eye, Package, Pencil, Plus, Trash2 } from 'lucide-react'
import { Condition, EquipmentState } from '@/fieldservice/equipment/EquipmentBadges'
import { conditions, type EquipmentRecord, equipmentStates } from '@/fieldservice/model/equipment'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable } from '@/ui/DataTable'
import { MenuItem, MenuSeparator } from '@/ui/Menu'

type Choice = { id: number; nombre: string }
/**
 * Only equipos is required. Without filters the list counts as unfiltered, and without choices the
 * selects offer just their "all" entry.
 */
type EquiposIndexProps = {
  equipos: PaginatedData<EquipmentRecord>
  filters?: Filters
  tiposEquipo?: Choice[]
  ubicaciones?: Choice[]
}

/** The inventory's dashboard also leads to pieces without a place, and to those in one condition. */
const NOWHERE = 'ninguna'

/**
 * None of the cells needs the user or the tenant, so the columns can live outside the component;
 * the row actions, which need both, are given to the table separately.
 */
const COLUMNS: Column<EquipmentRecord>[] = [
  {
    key: 'codigo_interno',
    header: 'Código Interno',
    phone: 'title',
    cell: ({ codigo_interno }) => (
      <span className="inline-flex items-center gap-1.5 font-mono">
        <Barcode className="size-4 text-muted-foreground" aria-hidden /> {codigo_interno}
      </span>
    ),
  },
  { key: 'tipo', header: 'Tipo', cell: ({ tipo_equipo }) => tipo_equipo?.nombre ?? '—' },
  {
    key: 'modelo',
    header: 'Modelo / Serie',
    // The serial number goes on a second line and is left out when empty, while a missing model
    // still shows a dash to hold the first line.
    cell: ({ modelo, numero_serie }) => (
      <>
        {modelo || '—'}
        {numero_serie && (
          <span className="block font-mono text-muted-foreground text-xs">S/N: {numero_serie}</span>
        )}
      </>
    ),
  },
  { key: 'ubicacion', header: 'Ubicación', cell: ({ ubicacion }) => ubicacion?.nombre ?? 'Sin ubicación' },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <EquipmentState estado={estado} />,
  },
  { key: 'condicion', header: 'Condición', cell: ({ condicion }) => <Condition condicion={condicion} /> },
]

export default function EquiposIndex(props: EquiposIndexProps) {
  const { equipos, filters = {}, tiposEquipo = [], ubicaciones = [] } = props
  const empresa = useTenantId()
  // Covers creating, editing and deleting. The detail link stays for everyone who sees the list.
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  // Builds the address of one piece from the last part of the route name: at('show', 7) leads to
  // fieldservice.inventario.equipos.show for piece 7. The full names appear nowhere here, so a
  // renamed route has to be looked for by its last part.
  const at = (name: string, id: number) =>
    route(`fieldservice.inventario.equipos.${name}`, { empresa, equipo: id })
  // Names the two props that change with a filter. The choices for the selects are left out, so a
  // prop that should follow the filters has to be added here.
  const list = useServerList(route('fieldservice.inventario.equipos.index', empresa), filters, {
    only: ['equipos', 'filters'],
    wait: 0,
  })
  // From here on shown is the list to draw; reading equipos directly would bypass whatever the
  // hook does to the rows.
  const { list: shown, remove } = useDeletion(equipos, {
    address: id => at('destroy', id),
    question: () => '¿Eliminar equipo?',
    description: (_: EquipmentRecord) =>
      'Esta acción no se puede deshacer. Se eliminará el equipo y todo su historial.',
    // Names the piece by its internal code, so that a queued deletion can be told from others.
    queuedAs: ({ codigo_interno }: EquipmentRecord) => ({ title: `Eliminar ${codigo_interno}` }),
  })
  // Turns rows into filter options, with the id left as a number.
  const choices = (rows: Choice[]) => rows.map(({ id, nombre }) => ({ value: id, label: nombre }))
  // The option for pieces without a place is added only while that filter is in force; otherwise
  // the select would hold a value it has no label for. The condition filter likewise appears only
  // when the filters already contain one, so that the user can see it, change it or lift it. The
  // empty table gets isFiltered, which lets it tell a search without hits from an inventory
  // without pieces.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Equipos"
          subtitle="Inventario de equipos con trazabilidad completa"
          icon={<Package />}
          actions={
            mayWrite
              ? [
                  {
                    label: 'Nuevo Equipo',
                    icon: <Plus />,
                    href: route('fieldservice.inventario.equipos.create', empresa),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Inventario - Equipos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por código, serie, modelo..." />
        <SelectFilter
          list={list}
          name="tipo_equipo_id"
          all="Todos los tipos"
          options={choices(tiposEquipo)}
        />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={equipmentStates.options} />
        <SelectFilter
          list={list}
          name="ubicacion_id"
          all="Todas las ubicaciones"
          options={
            filters.ubicacion_id === NOWHERE
              ? [...choices(ubicaciones), { value: NOWHERE, label: 'Sin ubicación' }]
              : choices(ubicaciones)
          }
        />
        {filters.condicion && (
          <SelectFilter
            list={list}
            name="condicion"
            all="Todas las condiciones"
            options={conditions.options}
          />
        )}
      </ListFilters>
      <DataTable
        label="Equipos"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        hrefOf={({ id }) => at('show', id)}
        actionsHeader="Acciones"
        actions={piece => (
          <>
            <MenuItem icon={<Eye />} render={<Link href={at('show', piece.id)} />}>
              Ver Detalle
            </MenuItem>
            {mayWrite && (
              <>
                <MenuItem icon={<Pencil />} render={<Link href={at('edit', piece.id)} />}>
                  Editar
                </MenuItem>
                <MenuSeparator />
                <MenuItem icon={<Trash2 />} destructive onClick={() => remove(piece)}>
                  Eliminar
                </MenuItem>
              </>
            )}
          </>
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={Package}
            none="No se encontraron equipos"
            purpose="Son los equipos que instalas, prestas o reparas, con su estado y su lugar."
          />
        }
      />
      <Pagination data={shown} />
    </AppLayout>
  )
}
