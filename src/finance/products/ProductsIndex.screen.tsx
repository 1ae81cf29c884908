/*
 * Shows one page of products and services with search, type and category filters, sorting and
 * deletion. useServerList holds the filter, sort and loading state for the server's list, while
 * useDeletion takes the page of rows and returns the one to display along with `remove`. The right
 * to write stock decides whether the user can create, open for editing or delete; without it the
 * screen is a plain list.
 */
import { Head } from '@inertiajs/react'
import { Package, Plus } from 'lucide-react'
import { formatMontoDocumento } from '@/finance/model/money'
import { type Product, productKinds } from '@/finance/model/products'
import { inUnits } from '@/finance/model/stock'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The category is null or absent for a product that has none, and its column then shows '-'.
 */
type Row = Product & {
  categoria?: { nombre: string } | null
  variantes_count: number
}

type ProductsIndexProps = {
  productos: LinkedData<Row>
  filters: Filters
  categorias: { id: number; nombre: string }[]
}

/**
 * The keys of the sortable columns identify them to the table's sorting, which is tied to the
 * server list, so renaming one is more than a change of label.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'nombre',
    header: 'Producto',
    sortable: true,
    phone: 'title',
    cell: ({ nombre, codigo }) => <TwoLines first={nombre} second={codigo} />,
  },
  { key: 'categoria', header: 'Categoría', cell: ({ categoria }) => categoria?.nombre ?? '-' },
  {
    key: 'tipo',
    header: 'Tipo',
    phone: 'corner',
    cell: ({ tipo }) => <StatusBadge of={productKinds} value={tipo} />,
  },
  {
    key: 'precio_unitario',
    header: 'Precio',
    sortable: true,
    align: 'end',
    // Each price is formatted with the product's own currency, so rows in different currencies can
    // stand in one list.
    cell: ({ precio_unitario, moneda }) => (
      <span className="tabular-nums">{formatMontoDocumento(precio_unitario, moneda)}</span>
    ),
  },
  {
    key: 'stock_total',
    header: 'Stock',
    align: 'end',
    // A service shows '-' whatever its stock_total says, which keeps it apart from a product whose
    // stock is zero; that one still goes through inUnits with its unit.
    cell: ({ stock_total, tipo, unidad_medida }) =>
      tipo === 'servicio' ? '-' : inUnits(stock_total, unidad_medida),
  },
]

export default function ProductsIndex({ productos, filters, categorias }: ProductsIndexProps) {
  // `only` names the props that belong to the list and must match their keys in
  // ProductsIndexProps. `categorias` isn't among them, as the choices of the filter don't depend
  // on what is being searched.
  const list = useServerList(route('finanzas.productos.index'), filters, { only: ['productos', 'filters'] })
  // From here on the table and the pager must read `shown`, not `productos`: it is the page as
  // useDeletion gives it back, and mixing the two could make the rows and the pager disagree.
  const { list: shown, remove } = useDeletion(productos, {
    address: id => route('finanzas.productos.destroy', id),
    // Names the product in the question, so the user can see which row was hit: '¿Eliminar
    // Taladro?'.
    question: ({ nombre }: Row) => `¿Eliminar ${nombre}?`,
  })
  // One answer governs the create button, the row links and the row actions, so they appear or
  // vanish together. It shapes this screen only; the requests themselves go to the server's own
  // addresses.
  const mayWrite = useMayWriteStock()
  return (
    <AppLayout
      header={
        <PageHeader
          title="Productos"
          subtitle="Lo que se compra, se guarda y se vende"
          icon={<Package />}
          actions={
            mayWrite
              ? [{ label: 'Nuevo Producto', icon: <Plus />, href: route('finanzas.productos.create') }]
              : []
          }
        />
      }
    >
      <Head title="Productos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o código..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={productKinds.options} />
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Productos"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={mayWrite ? ({ id }) => route('finanzas.productos.edit', id) : undefined}
        actions={
          mayWrite
            ? product => (
                <EditAndDelete
                  editHref={route('finanzas.productos.edit', product.id)}
                  onDelete={() => remove(product)}
                />
              )
            : undefined
        }
        empty={
          <EmptyList
            icon={Package}
            isFiltered={list.isFiltered}
            notFound="Ningún producto coincide"
            none="Todavía no hay productos"
            purpose="Son los productos y servicios que compras, guardas y vendes, con su precio."
          />
        }
      />
      <LinkPager data={shown} />
    </AppLayout>
  )
}
