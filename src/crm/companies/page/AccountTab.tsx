/*
 * Shows the account of a company: a card of totals for each currency, then one table of the
 * invoices still to be paid. Amounts are formatted in their own currency and no sum is made across
 * currencies. Everything is worked out beforehand and comes in through the account prop; this code
 * only lays it out.
 */
import { Landmark } from 'lucide-react'
import type { CompanyAccount } from '@/crm/model/companyPage'
import { formatDay, formatMoney } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

/**
 * Defined once outside the component, as the cells need nothing but their row.
 */
const COLUMNS: Column<CompanyAccount['pendientes'][number]>[] = [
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
    cell: ({ fecha_vencimiento }) => formatDay(fecha_vencimiento, ''),
  },
  {
    key: 'vencida',
    header: 'Situación',
    phone: 'corner',
    // The flag comes with the invoice; the due date is not compared with today here.
    cell: ({ vencida }) => (vencida ? <Badge tone="error">Vencida</Badge> : <Badge>Por vencer</Badge>),
  },
  {
    key: 'total',
    header: 'Total',
    align: 'end',
    className: 'whitespace-nowrap',
    // The currency is taken from the row, since the table mixes invoices of all currencies.
    cell: ({ total, moneda }) => formatMoney(total, moneda, { decimals: 2 }),
  },
  {
    key: 'por_cobrar',
    header: 'Por cobrar',
    align: 'end',
    className: 'whitespace-nowrap font-medium',
    // An invoice without an outstanding amount counts as wholly unpaid: a total of 500 and no
    // por_cobrar shows 500. A por_cobrar of 0 is kept and shows as zero.
    cell: ({ por_cobrar, total, moneda }) => formatMoney(por_cobrar ?? total, moneda, { decimals: 2 }),
  },
]

/** What the company was charged and still has to pay, each currency for itself. */
export function AccountTab({ account }: { account?: CompanyAccount | null }) {
  // A missing account, a null one and one without balances all end here, and the table of invoices
  // is then left out too.
  if (!account?.saldos?.length)
    return (
      <div className="card">
        <EmptyState icon={Landmark} title="Esta empresa no tiene movimientos" />
      </div>
    )
  // The currency is the key of its card, so saldos may hold each one only once. The row for credit
  // in the customer's favour appears only when that amount isn't zero or missing.
  return (
    <>
      {account.saldos.map(({ moneda, ...totals }) => (
        <Card key={moneda} title={`Saldo en ${moneda}`}>
          <dl className="grid grid-cols-2 gap-4 phone:grid-cols-4">
            {(
              [
                ['Facturado', totals.facturado],
                ['Cobrado', totals.cobrado],
                ['Facturas por cobrar', totals.por_cobrar],
                ['De ellas vencidas', totals.vencido],
                ...(totals.a_favor ? [['A favor del cliente', totals.a_favor] as const] : []),
              ] as const
            ).map(([label, amount]) => (
              <div key={label}>
                <dt className="text-muted-foreground text-xs">{label}</dt>
                <dd className="wrap-anywhere mt-0.5 font-semibold text-base tabular-nums">
                  {formatMoney(amount, moneda, { decimals: 2 })}
                </dd>
              </div>
            ))}
          </dl>
        </Card>
      ))}
      <DataTable
        label="Facturas por cobrar"
        rows={account.pendientes}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        empty={<EmptyState icon={Landmark} title="No hay facturas por cobrar" />}
      />
    </>
  )
}
