/*
 * Lists stock by product and warehouse, with filters that are answered by the server. The rows
 * that come back take two paths: the table draws only the portion handed out by `useGrowingRows`,
 * while the count, the total value and the copy for offline use work on the full list. The columns
 * are built once outside the component, since they need nothing but the row itself.
 */
import { Head } from '@inertiajs/react'
import { Boxes, Eye, Package } from 'lucide-react'
import { availableStock, inUnits, type StockItem, stockState, stockStates } from '@/finance/model/stock'
import { StockCopy } from '@/finance/stock/StockCopy'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { product } from '@/lib/amounts'
import { counted, formatNumber, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The row shape that the dashboard and the detail page use too. The product is required and read
 * without checks; the warehouse may be missing or null, so each reader has to allow for that.
 */
export type StockRow = StockItem & {
  producto: { nombre: string; codigo: string; unidad_medida: string }
  almacen?: { nombre: string } | null
}
type StockIndexProps = {
  stocks?: StockRow[]
  almacenes?: { id: number; nombre: string }[]
  filters?: Filters
}

/**
 * Takes unknown input because amounts may be absent or text: '2.500' becomes 2.5, while null,
 * undefined and text that isn't a number all become 0 instead of NaN.
 */
const quantity = (amount: unknown) => formatNumber(Number(amount) || 0, '0', [0, 3])
/**
 * A single row goes through `product`, where plain multiplication could leave traces of binary
 * fractions: 3 * 0.1 gives 0.30000000000000004. The sum over all rows below accepts those for the
 * sake of speed.
 */
const worth = ({ cantidad, costo_promedio }: StockRow) => product(cantidad, costo_promedio)
/** In whole pesos: of five thousand rows, exact decimals would hold up the first screenful. */
const worthOfAll = (rows: StockRow[]) =>
  rows.reduce(
    (total, { cantidad, costo_promedio }) => total + Number(cantidad) * Number(costo_promedio || 0),
    0,
  )

/**
 * Shared by the row's link and the eye button, so both lead to the same page.
 */
const show = (id: number) => route('inventario.stock.show', id)

const COLUMNS: Column<StockRow>[] = [
  {
    key: 'producto',
    header: 'Producto',
    phone: 'title',
    cell: ({ producto }) => (
      <span className="flex items-center gap-2.5">
        <Package className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <span className="min-w-0">
          <span className="line-clamp-3">{producto.nombre}</span>
          <span className="block font-mono text-muted-foreground text-xs">{producto.codigo}</span>
        </span>
      </span>
    ),
  },
  { key: 'almacen', header: 'Almacén', width: '14%', cell: ({ almacen }) => almacen?.nombre ?? '-' },
  {
    key: 'cantidad',
    header: 'Cantidad',
    align: 'end',
    width: '6.25rem',
    // Carries the product's unit, unlike the reserved and available columns, which show the bare
    // number.
    cell: ({ cantidad, producto }) => inUnits(Number(cantidad) || 0, producto.unidad_medida),
  },
  {
    key: 'reservado',
    header: 'Reservado',
    align: 'end',
    width: '5.5rem',
    cell: ({ cantidad_reservada }) => quantity(cantidad_reservada),
  },
  {
    key: 'disponible',
    header: 'Disponible',
    align: 'end',
    width: '5.5rem',
    // Worked out by the same function as on the detail page, so the two agree for the same row.
    cell: row => quantity(availableStock(row)),
  },
  {
    key: 'costo',
    header: 'Costo Unit.',
    align: 'end',
    width: '6rem',
    // `||` and not `??`, so that an empty string counts as 0 as well as null.
    cell: ({ costo_promedio }) => formatPesos(costo_promedio || 0),
  },
  {
    key: 'valor',
    header: 'Valor Total',
    align: 'end',
    width: '7.25rem',
    cell: row => formatPesos(worth(row)),
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    width: '8.5rem',
    cell: row => <StatusBadge of={stockStates} value={stockState(row)} />,
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    width: '5.25rem',
    phone: 'none',
    // The button holds only an icon, so the label with the product's name is what a screen reader
    // announces.
    cell: ({ id, producto }) => (
      <ButtonLink variant="ghost" size="icon" aria-label={`Ver ${producto.nombre}`} href={show(id)}>
        <Eye />
      </ButtonLink>
    ),
  },
]

/**
 * The order written here is the order in the filter. Each value travels as `estado_stock`, and
 * 'bajo' is also what the dashboard's link sends, so renaming it here alone would leave that link
 * without a matching option.
 */
const STATES = ['bajo', 'sin_stock', 'normal', 'sobre_stock'].map(value => ({
  value,
  label: stockStates.label(value),
}))

export default function StockIndex({ stocks = [], almacenes = [], filters = {} }: StockIndexProps) {
  // A change of filter asks again only for the rows and the filters. The warehouses aren't named
  // because their options don't depend on what is chosen; a new prop that does depend on the
  // filters has to be added to `only`.
  const list = useServerList(route('inventario.stock.index'), filters, { only: ['stocks', 'filters'] })
  // `shown` is for the table alone and `end` must stay right below it. Totals taken from `shown`
  // would change as more rows appear.
  const { shown, end } = useGrowingRows(stocks)
  // Decides only whether the empty table offers "Registrar Entrada".
  const mayWrite = useMayWriteStock()
  return (
    <AppLayout
      header={
        <PageHeader title="Stock" subtitle="Niveles de inventario por producto y almacén" icon={<Boxes />} />
      }
    >
      <Head title="Stock" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por producto..." />
        <SelectFilter
          list={list}
          name="almacen_id"
          all="Todos los almacenes"
          options={almacenes.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <SelectFilter list={list} name="estado_stock" all="Todos" options={STATES} />
      </ListFilters>
      {stocks.length > 0 && (
        <p className="flex flex-wrap justify-between gap-x-4 text-muted-foreground">
          {counted(stocks.length, 'registro')}
          <span>
            Valor total{' '}
            <b className="font-semibold text-foreground tabular-nums">{formatPesos(worthOfAll(stocks))}</b>
          </span>
        </p>
      )}
      <DataTable
        label="Stock"
        rows={shown}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        hrefOf={({ id }) => show(id)}
        empty={
          <EmptyState
            icon={Package}
            title="Sin registros de stock"
            description={
              list.isFiltered
                ? 'Ninguno coincide con lo que buscas.'
                : 'Los registros de stock se crean automáticamente al registrar movimientos de inventario.'
            }
            action={
              mayWrite && (
                <ButtonLink href={route('inventario.movimientos.create', { tipo: 'entrada' })}>
                  Registrar Entrada
                </ButtonLink>
              )
            }
          />
        }
      />
      {end}
      <StockCopy rows={stocks} />
    </AppLayout>
  )
}
