/*
 * Lists the price changes of a product in a scrolling table, one row per change, with the old
 * price beside the new one. It keeps no state and shows the entries in the order they are handed
 * over.
 */
import clsx from 'clsx'
import type { PriceHistoryEntry } from '@/finance/model/products'
import { formatNumber } from '@/lib/format'
import { type Column, DataTable } from '@/ui/DataTable'

/**
 * Adds the ready-made text shown as the time of the change; the full `fecha` appears as its
 * tooltip.
 */
export type PriceChange = PriceHistoryEntry & { fecha_diff: string }

const plain = (price: number) => formatNumber(price, '0', [0, 3])

const COLUMNS: Column<PriceChange>[] = [
  {
    key: 'fecha',
    header: 'Cuándo',
    cell: ({ fecha, fecha_diff }) => (
      <span className="whitespace-nowrap text-muted-foreground" title={fecha}>
        {fecha_diff}
      </span>
    ),
  },
  {
    key: 'campo',
    header: 'Precio',
    phone: 'corner',
    // Anything other than 'precio_unitario' is labelled as a purchase price, so a third kind of
    // price would need its own case here.
    cell: ({ campo }) => (
      <span className="rounded-full bg-muted px-2 font-mono text-xs">
        {campo === 'precio_unitario' ? 'Venta' : 'Compra'}
      </span>
    ),
  },
  {
    key: 'variante',
    header: 'Variante',
    cell: ({ variante }) => <span className="text-muted-foreground text-xs">{variante ?? <i>Base</i>}</span>,
  },
  {
    key: 'antes',
    header: 'Antes',
    align: 'end',
    cell: ({ precio_anterior }) => (
      <span className="text-muted-foreground">
        {precio_anterior === null ? <i className="text-xs">—</i> : plain(precio_anterior)}
      </span>
    ),
  },
  {
    key: 'ahora',
    header: 'Ahora',
    align: 'end',
    cell: ({ precio_anterior, precio_nuevo }) => {
      // Both sides go through Number because text would compare digit by digit: '900' > '1000' is
      // true as text, false as numbers. A first price, with null before it, counts as higher,
      // while an unchanged one takes the success colour.
      const isHigher = precio_anterior === null || Number(precio_nuevo) > Number(precio_anterior)
      return (
        <span className={clsx(isHigher ? 'text-error-ink' : 'text-success-ink')}>{plain(precio_nuevo)}</span>
      )
    },
  },
  {
    key: 'usuario',
    header: 'Quién',
    cell: ({ usuario }) => <span className="text-muted-foreground">{usuario}</span>,
  },
]

export const PriceHistory = ({ entries }: { entries: PriceChange[] }) => (
  <section aria-label="Historial de Precios" className="flex flex-col gap-2">
    <h3 className="font-semibold">Historial de Precios</h3>
    <div className="max-h-96 overflow-y-auto">
      <DataTable
        label="Historial de Precios"
        rows={entries}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        empty={<p className="p-4 text-muted-foreground">Los precios no han cambiado.</p>}
      />
    </div>
  </section>
)
