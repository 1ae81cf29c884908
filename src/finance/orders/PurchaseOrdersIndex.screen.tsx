/*
 * Shows one page of purchase orders, using the rows, total and filters the server passes in as
 * page props. Nothing is filtered or sorted here: a single `list` object from useServerList is
 * shared by the search box, the status select, the table's loading state and the empty message.
 * The table, the subtitle and the pager all read the same `ordenesCompra` page, so they change
 * together when new props arrive. COLUMNS turns each order into cells, with links to its expense,
 * its detail page and its PDF.
 */
import { Head, Link } from '@inertiajs/react'
import { Download, Eye, ShoppingCart } from 'lucide-react'
import { formatMontoDocumento } from '@/finance/model/money'
import { type OrdenCompra, orderStates } from '@/finance/model/orders'
import { counted, formatDay } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink, buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/** An order with what it names. */
export type PurchaseOrder = OrdenCompra & {
  /** The stock movements by which it came in, part by part. */
  ingresos?: { id: number; numero: string }[]
  /** It was received, and lists goods that aren't in stock yet. */
  por_ingresar?: boolean
  /**
   * Second source for the supplier's name: the Proveedor column reads it when the order's own
   * proveedor_nombre is empty.
   */
  proveedor_relacion?: { nombre: string; email?: string | null } | null
  /**
   * Absent or null for an order without an expense. When it is there, `id` must be set, because
   * the Gasto Ref. link is built from it.
   */
  gasto?: {
    id: number
    nombre_item?: string | null
    categoria?: { nombre: string } | null
    monto: number
    moneda?: string | null
  } | null
  creador?: { name: string } | null
}

/**
 * Kept outside the component because no cell needs its state or props, so every render passes the
 * same array.
 */
const COLUMNS: Column<PurchaseOrder>[] = [
  {
    key: 'numero_oc',
    header: 'N° OC',
    width: '8rem',
    phone: 'title',
    cell: ({ numero_oc }) => <span className="font-mono font-semibold">{numero_oc}</span>,
  },
  {
    key: 'proveedor',
    header: 'Proveedor',
    // Uses `||` rather than `??` so that an empty name also falls through: '' with a related
    // supplier 'Acme' shows 'Acme', and with neither shows '-'.
    cell: ({ proveedor_nombre, proveedor_relacion }) => proveedor_nombre || proveedor_relacion?.nombre || '-',
  },
  {
    key: 'gasto',
    header: 'Gasto Ref.',
    // Only an order with an expense gets a link; an expense with id 12 and item 'Resmas' reads
    // '#12 - Resmas'.
    cell: ({ gasto }) =>
      gasto ? (
        <Link href={route('finanzas.gastos.show', gasto.id)} className="text-primary-ink hover:underline">
          #{gasto.id} - {gasto.nombre_item}
        </Link>
      ) : (
        '-'
      ),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'end',
    width: '9rem',
    cell: ({ total, moneda }) => <span className="tabular-nums">{formatMontoDocumento(total, moneda)}</span>,
  },
  {
    key: 'fecha_emision',
    header: 'Emisión',
    width: '8rem',
    cell: order => formatDay(order.fecha_emision, '-'),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '8rem',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={orderStates} value={estado} />,
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    width: '6.5rem',
    align: 'end',
    // The PDF button appears only when pdf_path is filled, yet its address is built from the
    // order's id, not from that path. It is a plain anchor because an Inertia Link would request
    // the address as a page visit and expect a page in return, not a file.
    cell: ({ id, numero_oc, pdf_path }) => (
      <span className="flex justify-end gap-1">
        <ButtonLink
          variant="ghost"
          size="icon"
          title="Ver detalle"
          aria-label={`Ver detalle de ${numero_oc}`}
          href={route('finanzas.ordenes-compra.show', id)}
        >
          <Eye />
        </ButtonLink>
        {pdf_path && (
          <a
            href={route('finanzas.ordenes-compra.pdf', id)}
            title="Descargar PDF"
            aria-label={`Descargar el PDF de ${numero_oc}`}
            className={buttonClass({ variant: 'ghost', size: 'icon' })}
          >
            <Download />
          </a>
        )}
      </span>
    ),
  },
]

type PurchaseOrdersIndexProps = { ordenesCompra: LinkedData<PurchaseOrder>; filters: Filters }

export default function PurchaseOrdersIndex({ ordenesCompra, filters }: PurchaseOrdersIndexProps) {
  // The names in `only` have to match the keys of PurchaseOrdersIndexProps; rename a prop and this
  // list must follow.
  const list = useServerList(route('finanzas.ordenes-compra.index'), filters, {
    only: ['ordenesCompra', 'filters'],
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Órdenes de Compra"
          subtitle={counted(ordenesCompra.total ?? 0, 'orden registrada', 'órdenes registradas')}
          icon={<ShoppingCart />}
        />
      }
    >
      <Head title="Órdenes de Compra" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por N° OC o proveedor..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={orderStates.options} />
      </ListFilters>
      <DataTable
        label="Órdenes de compra"
        rows={ordenesCompra.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={ShoppingCart}
            none="No hay órdenes de compra"
            purpose="Una orden de compra nace de un gasto aprobado que se pide a un proveedor."
          />
        }
      />
      <LinkPager data={ordenesCompra} />
    </AppLayout>
  )
}
