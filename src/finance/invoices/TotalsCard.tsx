/*
 * Works out what the typed invoice comes to and lists its amounts and due dates. The form's text
 * is first read into numbers, and two sets of totals follow from them: one as calculated and one
 * as billed in the invoice's currency. Both get the same further taxes on top, and the instalments
 * are split from the calculated one. Nothing is stored here: each render starts again from the
 * fields.
 */
import { type InvoiceFields, pricedTerms } from '@/finance/invoices/invoiceFields'
import type { Invoice } from '@/finance/model/invoices'
import {
  billedTotals,
  followingTaxes,
  instalments,
  invoiceTotals,
  otherTaxes,
} from '@/finance/model/invoiceTotals'
import { formatMonto, roundMoney } from '@/finance/model/money'
import { enteredAmount, sum } from '@/lib/amounts'
import { formatDay, formatNumber, formatPercent } from '@/lib/format'
import { Card } from '@/ui/Card'

type TotalsCardProps = {
  fields: InvoiceFields
  /** The invoice that is being corrected, with its further taxes. */
  stored?: Invoice
}

/** What an invoice comes to as it stands, and when what is due. */
export function TotalsCard({ fields, stored }: TotalsCardProps) {
  const terms = pricedTerms(fields)
  const totals = invoiceTotals(terms)
  // Unlike the totals above, these are given the currency.
  const charged = billedTotals({ ...terms, moneda: fields.moneda })
  const tributos = followingTaxes(stored, charged)
  // Adds the further taxes to whichever total it is given: 1000 with taxes of 30 and 20 gives
  // 1050.
  const withTaxes = (total: number) => sum([total, ...tributos.map(tax => tax.total)])
  const total = withTaxes(totals.total)
  // Rounded for the currency after the taxes are added, not before. The row for it appears only
  // when it differs from the total: 1190.5 against 1191 shows both, 1191 against 1191 just the
  // total.
  const billed = roundMoney(withTaxes(charged.total), fields.moneda)
  const money = (amount: number) => formatMonto(amount, fields.moneda)
  // The rows are the due dates to list, and left is how many more there are beyond them.
  const { rows, left } = instalments({
    tipo_compra: fields.tipo_compra,
    numero_cuotas: enteredAmount(fields.numero_cuotas),
    fecha_vencimiento: fields.fecha_vencimiento,
    total,
  })
  // Pairs of label and amount in display order; the other taxes follow as further pairs.
  const lines = [
    ['Subtotal', totals.subtotal],
    ['Descuento', totals.descuento_global_monto],
    [`Impuesto (${formatPercent(fields.impuesto_porcentaje)})`, totals.impuesto_monto],
    ...otherTaxes({ ...totals, tributos }).map(({ nombre, monto }) => [nombre, monto] as const),
  ] as const
  // Lines are keyed by position, so two taxes of the same name don't clash. The polite live region
  // lets a screen reader announce changed amounts without breaking in.
  return (
    <Card title="Totales" className="flex flex-col gap-3">
      <dl className="flex flex-col gap-1.5 tabular-nums" aria-live="polite">
        {lines.map(([label, value], index) => (
          <div key={index} className="flex justify-between gap-3">
            <dt className="text-muted-foreground">{label}</dt>
            <dd>{money(value)}</dd>
          </div>
        ))}
        <div className="flex justify-between gap-3 border-border border-t pt-2 font-semibold text-lg">
          <dt>Total</dt>
          <dd>{money(total)}</dd>
        </div>
        {billed !== total && (
          <div className="flex justify-between gap-3 text-muted-foreground">
            <dt>Se cobran</dt>
            <dd>{money(billed)}</dd>
          </div>
        )}
      </dl>
      {rows.length > 0 && (
        <section>
          <h4 className="mb-1 font-medium">Vencimientos</h4>
          <ol className="flex max-h-60 flex-col gap-1 overflow-y-auto text-muted-foreground tabular-nums">
            {rows.map(({ numero, fecha, monto }) => (
              <li key={numero} className="flex justify-between gap-3">
                <span>
                  {numero}. {formatDay(fecha)}
                </span>
                {money(monto)}
              </li>
            ))}
          </ol>
          {left > 0 && <p className="text-muted-foreground text-xs">y {formatNumber(left)} cuotas más</p>}
        </section>
      )}
    </Card>
  )
}
