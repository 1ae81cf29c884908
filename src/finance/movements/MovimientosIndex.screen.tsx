/*
 * Lists the stock movements with search, filters and pages, each row leading to its own movement.
 * The filter fields all work on the one `list` from `useServerList`, which asks the index route
 * again, and the rows come back as the `movimientos` prop; nothing is filtered in the browser.
 * `MovementRow` and `wayOf` also serve the page of a single movement, so a change to either shows
 * there too.
 */
import { Head } from '@inertiajs/react'
import { Truck } from 'lucide-react'
import { type MovimientoInventario, movementKinds } from '@/finance/model/stock'
import { MovementState, movementStates } from '@/finance/stock/MovementState'
import { FirstDelivery, useMovementActions } from '@/finance/stock/stockRights'
import { formatDay } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The lines are left out and only their number comes along, as the list shows no more than that.
 * The page of one movement puts `items` back with their products.
 */
export type MovementRow = Omit<MovimientoInventario, 'items'> & {
  items_count: number
  origen?: { nombre: string } | null
  destino?: { nombre: string } | null
  /**
   * May be missing; the column then shows '-'.
   */
  creador?: { name: string } | null
}

type MovimientosIndexProps = {
  /**
   * One page of rows in `data`; the same object goes to `LinkPager` to reach the others.
   */
  movimientos: LinkedData<MovementRow>
  almacenes: { id: number; nombre: string }[]
  filters: Filters
}

/**
 * Names whichever ends there are: 'Central → Norte' for two, 'Norte' alone for one, '-' for none.
 * Empty ends have to go before the join, or a movement with one end would carry a loose arrow.
 * `||` and not `??`, since joining nothing gives an empty string rather than null.
 */
export const wayOf = ({ origen, destino }: Pick<MovementRow, 'origen' | 'destino'>) =>
  [origen?.nombre, destino?.nombre].filter(Boolean).join(' → ') || '-'

/**
 * Kept outside the component, so the columns are the same objects at every drawing. They can use
 * nothing but the row for that reason.
 */
const COLUMNS: Column<MovementRow>[] = [
  {
    key: 'numero',
    header: 'Movimiento',
    phone: 'title',
    cell: ({ numero, motivo }) => <TwoLines first={numero} second={motivo} />,
  },
  {
    key: 'tipo',
    header: 'Tipo',
    width: '9rem',
    phone: 'corner',
    cell: ({ tipo }) => <StatusBadge of={movementKinds} value={tipo} />,
  },
  { key: 'fecha', header: 'Fecha', width: '7rem', cell: ({ fecha }) => formatDay(fecha) },
  { key: 'almacen', header: 'Almacén', cell: wayOf },
  { key: 'items', header: 'Productos', align: 'end', width: '7rem', cell: ({ items_count }) => items_count },
  {
    key: 'estado',
    header: 'Estado',
    width: '9rem',
    cell: ({ estado }) => <MovementState estado={estado} />,
  },
  { key: 'creador', header: 'Registró', cell: ({ creador }) => creador?.name ?? '-' },
]

export default function MovimientosIndex({ movimientos, almacenes, filters }: MovimientosIndexProps) {
  // Names the props that change with a filter. `almacenes` isn't among them, as the warehouses to
  // choose from don't depend on what is filtered.
  const list = useServerList(route('inventario.movimientos.index'), filters, {
    only: ['movimientos', 'filters'],
  })
  // `useMovementActions` is a hook called within the markup, so nothing may return before this
  // point or put the header under a condition.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Movimientos"
          subtitle="Entradas, salidas y traslados"
          icon={<Truck />}
          actions={useMovementActions()}
        />
      }
    >
      <Head title="Movimientos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número o motivo..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={movementKinds.options} />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={movementStates} />
        <SelectFilter
          list={list}
          name="almacen_id"
          all="Todos los almacenes"
          options={almacenes.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Movimientos"
        rows={movimientos.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        hrefOf={({ id }) => route('inventario.movimientos.show', id)}
        empty={
          <EmptyList
            icon={Truck}
            isFiltered={list.isFiltered}
            notFound="Ningún movimiento coincide"
            none="Todavía no hay movimientos"
            purpose="Todo lo que entra a tus almacenes, sale o se traslada queda aquí."
            action={<FirstDelivery />}
          />
        }
      />
      <LinkPager data={movimientos} />
    </AppLayout>
  )
}
