/*
 * Lists a company's invoices with their dates, total, approval and collection state. The rows come
 * ready from the caller, and this tab only formats them and links each to its page where that
 * route is known.
 */
import { ReceiptText } from 'lucide-react'
import { useRecordPage } from '@/crm/companies/page/useRecordPage'
import { dueDay } from '@/finance/model/dueDay'
import { approvalStates, type Invoice } from '@/finance/model/invoices'
import { formatDay, formatMoney } from '@/lib/format'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * The keys have to match what estado_cobro holds, since the badge gets that value together with
 * this vocabulary. The approval states come from the invoice model instead.
 */
const collected = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  cobrado: { label: 'Cobrado', tone: 'success' },
  parcial: { label: 'Parcial', tone: 'primary' },
  vencida: { label: 'Vencida', tone: 'error' },
})

const COLUMNS: Column<Invoice>[] = [
  { key: 'numero_factura', header: 'Factura', cell: ({ numero_factura }) => numero_factura },
  {
    key: 'fecha_emision',
    header: 'Emisión',
    className: 'whitespace-nowrap',
    cell: ({ fecha_emision }) => formatDay(fecha_emision, ''),
  },
  {
    key: 'fecha_vencimiento',
    header: 'Vencimiento',
    className: 'whitespace-nowrap',
    // The date shown is what dueDay makes of the whole invoice, not fecha_vencimiento read
    // directly, so this cell needs the full row.
    cell: invoice => formatDay(dueDay(invoice), ''),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'end',
    className: 'whitespace-nowrap',
    cell: ({ total, moneda }) => formatMoney(total, moneda, { decimals: 2 }),
  },
  {
    key: 'estado_aprobacion',
    header: 'Aprobación',
    cell: ({ estado_aprobacion }) => <StatusBadge of={approvalStates} value={estado_aprobacion} />,
  },
  {
    key: 'estado_cobro',
    header: 'Cobro',
    phone: 'corner',
    cell: ({ estado_cobro }) => <StatusBadge of={collected} value={estado_cobro} />,
  },
]

export function InvoicesTab({ invoices }: { invoices: Invoice[] }) {
  // No permission name is passed, so the links depend on the route alone.
  const pageOf = useRecordPage('finanzas.facturaciones.show')
  return (
    <DataTable
      label="Facturaciones"
      rows={invoices}
      rowKey={({ id }) => id}
      columns={COLUMNS}
      hrefOf={pageOf}
      empty={<EmptyState icon={ReceiptText} title="Esta empresa no tiene facturas" />}
    />
  )
}
