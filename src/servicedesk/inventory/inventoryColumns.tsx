/*
 * Defines the columns of the inventory table, each drawing its cell from one terminal record.
 * Missing merchants, tickets, dates and values fall back to a dash. Both date columns go through
 * `warehouseDay`, and the state column gives way to a waiting badge.
 */
import { formatMoney } from '@/lib/format'
import { InventoryBadge } from '@/servicedesk/inventory/InventoryBadge'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { Badge } from '@/ui/Badge'
import { type Column, TwoLines } from '@/ui/DataTable'

/** "05-03-25", as the warehouse writes days. */
export const warehouseDay = (value: string | null | undefined): string => {
  // Only the start is matched, so a timestamp works as well: "2025-03-05T10:00" gives "05-03-25".
  // The text is cut rather than parsed as a date, so no time zone can shift the day. No match
  // leaves `year` undefined and yields the dash.
  const [, year, month, day] = /^\d\d(\d\d)-(\d\d)-(\d\d)/.exec(value ?? '') ?? []
  return year ? `${day}-${month}-${year}` : '-'
}

/** `isWaiting`: a new state is on this device, and goes out with the next connection. */
type InventoryRow = TerminalSerialRecord & { isWaiting?: boolean }

export const INVENTORY_COLUMNS: Column<InventoryRow>[] = [
  {
    key: 'serie',
    header: 'Serie',
    sortable: true,
    width: '14%',
    cell: ({ serie, ddll }) => <TwoLines first={<span className="font-mono">{serie}</span>} second={ddll} />,
  },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    phone: 'corner',
    width: '9rem',
    cell: ({ estado, isWaiting }) =>
      isWaiting ? <Badge tone="warning">Por enviar</Badge> : <InventoryBadge estado={estado} />,
  },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    width: '20%',
    // `||` lets an empty trade name fall through to the merchant's code, which `??` would not.
    cell: ({ comercio, codigo_comercio }) => (
      <TwoLines first={comercio?.nombre_fantasia || codigo_comercio || '-'} second={comercio?.comuna} />
    ),
  },
  {
    key: 'incidente',
    header: 'Ticket',
    cell: ({ incidente }) => incidente?.ticket_qpl_interno ?? '-',
  },
  {
    key: 'fecha_retiro',
    header: 'Retiro',
    sortable: true,
    width: '6.5rem',
    cell: ({ fecha_retiro }) => warehouseDay(fecha_retiro),
  },
  {
    key: 'guia',
    header: 'Devolución',
    // The return date decides: without it the cell is a dash, even if a guide number exists.
    cell: ({ fecha_devolucion, numero_guia_despacho }) =>
      fecha_devolucion ? (
        <TwoLines first={warehouseDay(fecha_devolucion)} second={numero_guia_despacho} />
      ) : (
        '-'
      ),
  },
  {
    key: 'valorizado',
    header: 'Valor',
    sortable: true,
    align: 'end',
    width: '8%',
    phone: 'none',
    // A value of 0 shows as a dash, just like a missing one.
    cell: ({ valorizado }) => (valorizado ? formatMoney(valorizado) : '-'),
  },
]
