/*
 * Shows what a contact bought, with a total, and lets the user add and remove lines. The table and
 * the total both draw on the rows from usePendingChanges, so they agree with each other while a
 * change waits to be sent. Removing goes through write directly; adding is left to PurchaseDialog.
 */
import { Package, Plus, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ContactPageProps, PurchaseRow } from '@/crm/contacts/page/contactPage'
import { lineTotal, purchasesTotal } from '@/crm/contacts/page/figures'
import { PurchaseDialog } from '@/crm/contacts/page/PurchaseDialog'
import { usePendingChanges } from '@/crm/contacts/usePendingChanges'
import { formatDay, formatMoney, formatNumber } from '@/lib/format'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The columns that need no handler; the one with the remove button is added inside the component.
 */
const COLUMNS: Column<PurchaseRow>[] = [
  {
    key: 'producto',
    header: 'Producto',
    width: '36%',
    // A line can outlast its product, and then says so in place of the name.
    cell: ({ producto, notas }) => (
      <TwoLines first={producto?.nombre ?? 'Producto eliminado'} second={notas} />
    ),
  },
  {
    key: 'cantidad',
    header: 'Cantidad',
    align: 'end',
    // No quantity, or zero, reads as 1.
    cell: ({ cantidad }) => formatNumber(cantidad || 1),
  },
  {
    key: 'precio_compra',
    header: 'Precio',
    align: 'end',
    cell: ({ precio_compra, moneda }) => formatMoney(precio_compra, moneda, { empty: '-' }),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'end',
    cell: line => formatMoney(lineTotal(line), line.moneda),
  },
  { key: 'fecha_compra', header: 'Fecha', cell: ({ fecha_compra }) => formatDay(fecha_compra, '-') },
]

/**
 * One shared array, so that a contact without purchases hands usePendingChanges the same value on
 * each render and not a fresh array.
 */
const NONE: PurchaseRow[] = []

/** What the contact bought. */
export function ContactPurchases(props: ContactPageProps) {
  const { contacto } = props
  const { rows, hold } = usePendingChanges(contacto.contacto_productos ?? NONE)
  const [adding, setAdding] = useState(false)
  // The id of the line whose button is disabled, or null when nothing is being removed.
  const [removing, setRemoving] = useState<number | null>(null)
  // State only changes with the next render, and a second click can come before that. The ref
  // changes at once and lets one removal through at a time, for the whole table: clicks on other
  // lines do nothing until it ends.
  const isRemoving = useRef(false)

  const remove = async ({ id, producto }: PurchaseRow) => {
    if (isRemoving.current) return
    isRemoving.current = true
    setRemoving(id)
    const outcome = await write(
      'DELETE',
      route('crm.contactos.productos.destroy', [contacto.id, id]),
      undefined,
      { queuedAs: { title: `Quitar ${producto?.nombre ?? 'producto'}` } },
    )
    isRemoving.current = false
    setRemoving(null)
    // Only a queued removal has to be held here, as the server hasn't carried it out yet. Other
    // outcomes leave the held changes as they are.
    if (outcome.kind === 'queued') hold([id], null)
  }
  const actions: Column<PurchaseRow> = {
    key: 'quitar',
    header: '',
    hasButtons: true,
    width: '4rem',
    phone: 'corner',
    cell: line => (
      <Button
        variant="ghost"
        size="icon"
        aria-label={`Quitar ${line.producto?.nombre ?? 'producto'}`}
        disabled={removing === line.id}
        onClick={() => remove(line)}
      >
        <Trash2 />
      </Button>
    ),
  }
  // Used in two places that exclude each other: beside the total when there are rows, and in the
  // empty state when there are none.
  const add = (
    <Button onClick={() => setAdding(true)}>
      <Plus /> Agregar Producto
    </Button>
  )
  return (
    <>
      {rows.length > 0 && (
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p>
            Total: <b className="tabular-nums">{purchasesTotal(rows)}</b>
          </p>
          {add}
        </div>
      )}
      <DataTable
        label="Productos"
        rows={rows}
        rowKey={line => line.id}
        columns={[...COLUMNS, actions]}
        empty={<EmptyState icon={Package} title="No hay productos comprados" action={add} />}
      />
      <PurchaseDialog {...props} open={adding} onClose={() => setAdding(false)} />
    </>
  )
}
