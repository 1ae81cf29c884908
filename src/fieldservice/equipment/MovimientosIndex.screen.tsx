/*
 * Lists movements page by page, with a search and filters by kind and state. `useServerList` gets
 * the list's route and the current filters, the filter controls work through the object it
 * returns, and the rows arrive as props. The columns are fixed except for the one with the button,
 * which is built while rendering because its link needs the tenant. One `show` function gives the
 * address for both the row and that button.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeftRight, Eye, FileText, Plus } from 'lucide-react'
import { MovementKind } from '@/fieldservice/equipment/EquipmentBadges'
import { movementKinds, movementStates, type StockMovementRecord } from '@/fieldservice/model/equipment'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * `filters` may be absent and then counts as an empty object, so the hook always gets one.
 */
type MovimientosIndexProps = { movimientos: PaginatedData<StockMovementRecord>; filters?: Filters }

/**
 * Outside the component because none of these cells depends on the tenant or the user. `phone`
 * gives a column its role in the narrow layout: the document number is the title and the state
 * sits in the corner.
 */
const COLUMNS: Column<StockMovementRecord>[] = [
  {
    key: 'numero',
    header: 'N° Documento',
    phone: 'title',
    cell: ({ numero_documento }) => <b className="font-mono">{numero_documento}</b>,
  },
  { key: 'tipo', header: 'Tipo', cell: ({ tipo }) => <MovementKind tipo={tipo} /> },
  {
    key: 'camino',
    header: 'Origen → Destino',
    // Either end may be missing. A movement that only has the destination "Bodega" reads "— →
    // Bodega".
    cell: ({ origen, destino }) => `${origen?.nombre ?? '—'} → ${destino?.nombre ?? '—'}`,
  },
  {
    key: 'guia',
    header: 'Guía Despacho',
    // Tested for truth, so an empty string gets the dash just as null does, and the file icon
    // appears only beside a real number.
    cell: ({ guia_despacho_numero }) =>
      guia_despacho_numero ? (
        <span className="inline-flex items-center gap-1.5 font-mono">
          <FileText className="size-4 text-muted-foreground" aria-hidden /> {guia_despacho_numero}
        </span>
      ) : (
        '—'
      ),
  },
  {
    key: 'equipos',
    header: 'Equipos',
    // A record that comes without its count shows 0.
    cell: ({ items_count = 0 }) => <Badge icon={null}>{items_count}</Badge>,
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={movementStates} value={estado} />,
  },
  {
    key: 'fecha',
    header: 'Fecha',
    cell: ({ fecha }) => <span className="whitespace-nowrap text-muted-foreground">{fecha}</span>,
  },
]

/**
 * Takes the address builder instead of the tenant, so the route of a movement is written once on
 * this page.
 */
const actionsOf = (show: (id: number) => string): Column<StockMovementRecord> => ({
  key: 'acciones',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  phone: 'none',
  // The button holds nothing but an icon, so the label is its only name for a screen reader; the
  // document number tells one row's button from the next.
  cell: ({ id, numero_documento }) => (
    <ButtonLink variant="ghost" size="icon" aria-label={`Ver ${numero_documento}`} href={show(id)}>
      <Eye />
    </ButtonLink>
  ),
})

export default function MovimientosIndex({ movimientos, filters = {} }: MovimientosIndexProps) {
  const empresa = useTenantId()
  // Governs only the "Nuevo Movimiento" action. Without the permission the header gets an empty
  // array, and the list and its filters stay the same.
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  // `only` limits a reload to the named props. The names must match this component's props: if
  // `movimientos` were renamed in one place alone, the rows would no longer be refreshed by a
  // filter.
  const list = useServerList(route('fieldservice.inventario.movimientos.index', empresa), filters, {
    only: ['movimientos', 'filters'],
    wait: 0,
  })
  // The parameter's name is also the name of the route's parameter through the shorthand, so
  // renaming it would change the address.
  const show = (movimiento: number) =>
    route('fieldservice.inventario.movimientos.show', { empresa, movimiento })
  // `isFiltered` tells the empty list whether a filter is active, so that no matches can be told
  // apart from no movements at all. The pagination takes the whole `movimientos` object, the table
  // only its `data`.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Movimientos"
          subtitle="Ingresos, egresos, transferencias y devoluciones"
          icon={<ArrowLeftRight />}
          actions={
            mayWrite
              ? [
                  {
                    label: 'Nuevo Movimiento',
                    icon: <Plus />,
                    href: route('fieldservice.inventario.movimientos.create', empresa),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Inventario - Movimientos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por N° documento, guía de despacho..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={movementKinds.options} />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={movementStates.options} />
      </ListFilters>
      <DataTable
        label="Movimientos"
        rows={movimientos.data}
        rowKey={({ id }) => id}
        columns={[...COLUMNS, actionsOf(show)]}
        loading={list.loading}
        hrefOf={({ id }) => show(id)}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={ArrowLeftRight}
            none="No se encontraron movimientos"
            purpose="Un movimiento dice cuándo un equipo entra, sale o cambia de lugar."
          />
        }
      />
      <Pagination data={movimientos} />
    </AppLayout>
  )
}
