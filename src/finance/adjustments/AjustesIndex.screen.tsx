/*
 * Lists the stock adjustments with search and filters that the server applies. The rows come as
 * props, go into the table and are also handed, in the form `localRows` gives them, to the hook
 * for the offline collection. Whether somebody may write stock decides about the create button in
 * the header and the one in the empty table; reading needs no such right here.
 */
import { Head, Link } from '@inertiajs/react'
import { ClipboardCheck, Eye, Plus } from 'lucide-react'
import { type AjusteInventario, adjustmentReasons, adjustmentStates } from '@/finance/model/stock'
import { localRows } from '@/finance/stock/localRows'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { formatDay } from '@/lib/format'
import { useInvAjustesOffline } from '@/offline/hooks/collections'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * A row of the list carries the number of its lines instead of the lines. The page of a single
 * adjustment builds on this type and adds `items` again.
 */
export type AdjustmentRow = Omit<AjusteInventario, 'items'> & {
  items_count?: number
  almacen?: { nombre: string } | null
  creador?: { name: string } | null
}
type AjustesIndexProps = {
  ajustes?: AdjustmentRow[]
  almacenes?: { id: number; nombre: string }[]
  filters?: Filters
}

/**
 * A function, so the address is worked out when a row is drawn and not when the module loads.
 */
const show = (id: number) => route('inventario.ajustes.show', id)

/**
 * Outside the component because no cell needs its props or state; the array thus stays the same
 * between renders.
 */
const COLUMNS: Column<AdjustmentRow>[] = [
  {
    key: 'numero',
    header: 'Número',
    phone: 'title',
    cell: ({ id, numero }) => (
      <Link href={show(id)} className="font-mono text-primary-ink hover:underline">
        {numero}
      </Link>
    ),
  },
  { key: 'tipo', header: 'Tipo', cell: ({ tipo }) => <StatusBadge of={adjustmentReasons} value={tipo} /> },
  { key: 'fecha', header: 'Fecha', cell: ({ fecha }) => formatDay(fecha) },
  { key: 'almacen', header: 'Almacén', cell: ({ almacen }) => almacen?.nombre ?? '-' },
  { key: 'items', header: 'Items', align: 'end', cell: ({ items_count }) => items_count ?? 0 },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={adjustmentStates} value={estado} />,
  },
  {
    key: 'creador',
    header: 'Creado por',
    cell: ({ creador }) => creador?.name ?? '-',
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    width: '6rem',
    phone: 'none',
    // Leads to the same page as the number in the first column, so leaving this column out on a
    // phone loses no way in. The label names the adjustment, since the button shows just an icon.
    cell: ({ id, numero }) => (
      <ButtonLink variant="ghost" size="icon" aria-label={`Ver ${numero}`} href={show(id)}>
        <Eye />
      </ButtonLink>
    ),
  },
]

export default function AjustesIndex({ ajustes = [], almacenes = [], filters = {} }: AjustesIndexProps) {
  // A change of filter asks for these two props alone. The warehouses stay as they first came,
  // because filtering doesn't change which ones can be chosen.
  const list = useServerList(route('inventario.ajustes.index'), filters, { only: ['ajustes', 'filters'] })
  // Runs on each render, before anything is returned, as hooks must. It gets the rows that the
  // server sent for the current filters, so that may be a part of the adjustments.
  useInvAjustesOffline(localRows.adjustments(ajustes))
  const create = route('inventario.ajustes.create')
  const mayWrite = useMayWriteStock()
  return (
    <AppLayout
      header={
        <PageHeader
          title="Ajustes de Inventario"
          subtitle="Conteos físicos, mermas y correcciones de stock"
          icon={<ClipboardCheck />}
          actions={mayWrite ? [{ label: 'Nuevo Ajuste', icon: <Plus />, href: create }] : []}
        />
      }
    >
      <Head title="Ajustes de Inventario" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número o motivo..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={adjustmentReasons.options} />
        <SelectFilter list={list} name="estado" all="Todos" options={adjustmentStates.options} />
        <SelectFilter
          list={list}
          name="almacen_id"
          all="Todos los almacenes"
          options={almacenes.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Ajustes"
        rows={ajustes}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyState
            icon={ClipboardCheck}
            title="Sin ajustes"
            description={
              list.isFiltered ? 'Ninguno coincide con lo que buscas.' : 'Crea tu primer ajuste de inventario.'
            }
            action={mayWrite && <ButtonLink href={create}>Nuevo Ajuste</ButtonLink>}
          />
        }
      />
    </AppLayout>
  )
}
