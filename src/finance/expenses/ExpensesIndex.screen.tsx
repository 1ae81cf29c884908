/*
 * Draws one page of expenses with its filters, sorting, row menus and payment dialog. The server
 * supplies the page, and `useServerList` carries filters and sort back to the same address.
 * `useDeletion` takes that page and returns the list to draw, so the table and the pagination both
 * read its result and not the raw `gastos`. The payment dialog hangs on one piece of state, the
 * row being paid. The row type and the columns are exported because the reader's own list of
 * purchases is built from them too.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, FileUp, Pencil, Plus, Receipt, Trash2, Wallet } from 'lucide-react'
import { useState } from 'react'
import { AwaitingMe } from '@/finance/approvals/AwaitingMe'
import { ModalMarcarPagado, mayMarkPaid } from '@/finance/expenses/ModalMarcarPagado'
import { type Gasto, paymentStates } from '@/finance/model/expenses'
import { approvalStates } from '@/finance/model/invoices'
import { formatMontoDocumento } from '@/finance/model/money'
import { formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/** With names in place of ids, and what its reader may do with it. */
export type ExpenseRow = Gasto & {
  /**
   * Each relation may be missing or null, so a cell reads it through `?.` or tests it before
   * drawing.
   */
  categoria?: { nombre: string; icono?: string | null } | null
  proveedor?: { nombre_display: string } | null
  centro_costo?: { codigo: string; nombre: string } | null
  orden_compra?: { numero_oc: string } | null
  canApprove: boolean
  /**
   * Governs deleting as well as editing: the row menu puts both items behind this one flag.
   */
  canEdit: boolean
  canMarkPaid: boolean
}

type ExpensesIndexProps = {
  /**
   * One page of rows, not the whole list: the rows are in `data`, and the whole object goes on to
   * `Pagination`.
   */
  gastos: PaginatedData<ExpenseRow>
  filters: Filters
  categorias: { id: number; nombre: string }[]
  /**
   * Shows or hides the import and the new expense buttons together.
   */
  canCreate: boolean
  /** How many wait for the reader's own approval. */
  por_aprobar?: number
}

/**
 * The keys matter beyond this table: `MisCompras` finds `estado` and `estado_pago` by key to swap
 * their cells, so a renamed key would leave the shared cell there without any error.
 */
export const EXPENSE_COLUMNS: Column<ExpenseRow>[] = [
  {
    key: 'nombre_item',
    header: 'Gasto',
    sortable: true,
    phone: 'title',
    cell: ({ nombre_item, categoria }) => (
      <TwoLines first={nombre_item || 'Sin nombre'} second={categoria?.nombre} />
    ),
  },
  {
    key: 'proveedor',
    header: 'Proveedor',
    cell: ({ proveedor }) => proveedor?.nombre_display || '-',
  },
  {
    key: 'fecha',
    header: 'Fecha',
    sortable: true,
    width: '7rem',
    cell: ({ fecha }) => formatDay(fecha, '-'),
  },
  {
    key: 'monto',
    header: 'Monto',
    sortable: true,
    align: 'end',
    width: '9rem',
    // A null amount is drawn as zero in the row's own currency.
    cell: ({ monto, moneda }) => (
      <span className="whitespace-nowrap tabular-nums">{formatMontoDocumento(monto || 0, moneda)}</span>
    ),
  },
  {
    key: 'estado',
    header: 'Aprobación',
    sortable: true,
    width: '9rem',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={approvalStates} value={estado} />,
  },
  {
    key: 'estado_pago',
    header: 'Pago',
    sortable: true,
    width: '8rem',
    cell: ({ estado_pago }) => <StatusBadge of={paymentStates} value={estado_pago} />,
  },
]

/**
 * Keeps no copy of the rows: they come in as props, pass through `useDeletion` and are drawn from
 * there.
 */
export default function ExpensesIndex(props: ExpensesIndexProps) {
  const { gastos, filters, categorias, canCreate, por_aprobar } = props
  const { isOnline } = useOnlineStatus()
  // `only` names the props to fetch again with the list. The count of pending approvals is among
  // them so that it keeps up, while `categorias` and `canCreate` stay as first loaded. A new prop
  // that depends on the filters has to be added here or it goes stale.
  const list = useServerList(route('finanzas.gastos.index'), filters, {
    only: ['gastos', 'filters', 'por_aprobar'],
  })
  // The two texts differ for a row without a name: it asks "¿Eliminar este gasto?" beside the row,
  // but is titled "Eliminar un gasto" where the row is no longer there to point at.
  const { list: shown, remove } = useDeletion(gastos, {
    address: id => route('finanzas.gastos.destroy', id),
    question: ({ nombre_item }: ExpenseRow) => `¿Eliminar ${nombre_item || 'este gasto'}?`,
    queuedAs: ({ nombre_item }: ExpenseRow) => ({ title: `Eliminar ${nombre_item || 'un gasto'}` }),
  })
  // Null means no dialog. The menu sets it only after `mayMarkPaid()` returns true, so offline the
  // click ends in a message and nothing opens. The dialog's `key` is the expense's id, so another
  // row gets a new form and not the previous one's fields.
  const [paid, setPaid] = useState<ExpenseRow | null>(null)
  // The view item is on every row, while paying, editing and deleting depend on the row's own
  // flags. The empty list gets `isFiltered` because a search without results and a list without
  // expenses need different words.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Gastos"
          subtitle="Compras, su aprobación y su pago"
          icon={<Receipt />}
          badge={<ConnectionBadge isOnline={isOnline} online="En línea" offline="Sin conexión" />}
          actions={
            canCreate
              ? [
                  {
                    label: 'Importar',
                    icon: <FileUp />,
                    href: route('finanzas.gastos.importar'),
                    variant: 'outline',
                  },
                  { label: 'Nuevo Gasto', icon: <Plus />, href: route('finanzas.gastos.create') },
                ]
              : []
          }
        />
      }
    >
      <Head title="Gastos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por descripción, proveedor o factura..." />
        <SelectFilter list={list} name="estado" all="Toda aprobación" options={approvalStates.options} />
        <SelectFilter list={list} name="estado_pago" all="Todo pago" options={paymentStates.options} />
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <AwaitingMe list={list} count={por_aprobar} />
      </ListFilters>
      <DataTable
        label="Gastos"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={EXPENSE_COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('finanzas.gastos.show', id)}
        actions={expense => (
          <>
            <MenuItem icon={<Eye />} render={<Link href={route('finanzas.gastos.show', expense.id)} />}>
              Ver
            </MenuItem>
            {expense.canMarkPaid && (
              <MenuItem icon={<Wallet />} onClick={() => mayMarkPaid() && setPaid(expense)}>
                Marcar pagado
              </MenuItem>
            )}
            {expense.canEdit && (
              <>
                <MenuItem
                  icon={<Pencil />}
                  render={<Link href={route('finanzas.gastos.edit', expense.id)} />}
                >
                  Editar
                </MenuItem>
                <MenuItem icon={<Trash2 />} destructive onClick={() => remove(expense)}>
                  Eliminar
                </MenuItem>
              </>
            )}
          </>
        )}
        empty={
          <EmptyList
            icon={Receipt}
            isFiltered={list.isFiltered}
            notFound="Ningún gasto coincide"
            none="Todavía no hay gastos"
            purpose="Anota cada compra con su respaldo: aquí se aprueba y se paga."
          />
        }
      />
      <Pagination data={shown} />
      {paid && <ModalMarcarPagado key={paid.id} gasto={paid} onClose={() => setPaid(null)} />}
    </AppLayout>
  )
}
