/*
 * Answers the finance dashboard, the electronic invoicing page and the summary of folios that goes
 * with it. All figures are worked out on request from the shared stores, and nothing is written.
 * Amounts stay apart by currency until the end; only what is still to be collected is converted at
 * the last known rate, and currencies without one are listed on their own. The invoicing page and
 * its summary both depend on the country of the current tenant.
 */
import type { Gasto } from '@/finance/model/expenses'
import { roundMoney } from '@/finance/model/money'
import { payable } from '@/finance/model/voucher'
import { product, sum } from '@/lib/amounts'
import { companies as tenants } from '../../accounts/companies/records'
import { countries } from '../../accounts/geography/records'
import { currentTenant } from '../../core/context'
import { today } from '../../core/days'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { pesosOf, spending } from '../expenses/records'
import { collectedIn, leftToCollect } from '../invoices/records'
import { taxProviderOf } from '../invoices/taxDocuments'
import { MAY } from '../permissions'
import { homeCurrency, lastRate } from '../rates'
import { expenseCategories, expenses, invoices, notes } from '../records'

/**
 * The months are formatted from midnight UTC on the first. In a time zone behind UTC that moment
 * still belongs to the month before, so without `timeZone` each label would be one month off.
 */
const monthName = new Intl.DateTimeFormat('es-CL', { month: 'long', year: 'numeric', timeZone: 'UTC' })

/** "2027-01" and so many months back, the newest first. */
function monthsBack(count: number): string[] {
  // Months count from 0 in `Date.UTC`, and a negative one runs into the year before: for "2027-01"
  // and back = 1 it gets month -1 of 2027, which gives "2026-12".
  const [year = 0, month = 1] = today().split('-').map(Number)
  return Array.from({ length: count }, (_, back) =>
    new Date(Date.UTC(year, month - 1 - back, 1)).toISOString().slice(0, 7),
  )
}

const byCurrency = (rows: readonly { moneda: string; amount: number }[]) => {
  const totals: Record<string, number> = {}
  // The first amount of a currency is added to undefined, so this counts on `sum` taking a missing
  // entry as nothing.
  for (const { moneda, amount } of rows) totals[moneda] = sum([totals[moneda], amount])
  return totals
}

/**
 * A tenant without a country, or a country without an abbreviation, is treated as Chilean.
 */
const countryCode = () =>
  countries.find(tenants.find(currentTenant())?.id_pais)?.abreviatura?.toUpperCase() || 'CL'

/** What the tax service would answer: folios that are left, and the last numbers that it gave. */
function liveSummary(code: string) {
  const company = tenants.find(currentTenant())
  if (code === 'AR') {
    // Invoices without a folio count as 0, and the leading 0 keeps `Math.max` from giving
    // -Infinity when there are none of that kind. A result of 0 becomes null: no number has been
    // given yet.
    const last = (kind: string) =>
      Math.max(
        0,
        ...invoices.where({ tipo_comprobante: kind }).map(({ fe_folio }) => Number(fe_folio) || 0),
      ) || null
    return {
      success: true,
      cuit: company?.ruc_empresa,
      punto_venta: 1,
      cotizacion_usd: 1180.5,
      comprobantes: ['Factura A', 'Factura B', 'Factura C', 'Factura E'].map(label => ({
        label,
        ultimo_numero: last(label),
      })),
    }
  }
  const folios = (used: (number | null | undefined)[], granted: number) => {
    // Numbering starts from 1000 at the least. With 1200 granted and none used, 200 are left and
    // 1001 is next; with 1150 used, 50 are left and 1151 is next. What is left never falls below
    // 0.
    const last = Math.max(1000, ...used.map(folio => Number(folio) || 0))
    return { info: { disponibles: Math.max(0, granted - last), siguiente: last + 1, alerta: 20 } }
  }
  // Only a rate of exactly 0 is exempt. A missing one counts as taxed, so each invoice falls into
  // one of the two lists and never into both.
  const isExempt = (rate: number | null | undefined) => rate === 0
  return {
    success: true,
    contribuyente: {
      razon_social: company?.nombre_empresa,
      rut: company?.ruc_empresa,
      giro: 'Servicios a empresas',
    },
    folios: {
      factura: folios(
        invoices.where(one => !isExempt(one.impuesto_porcentaje)).map(({ fe_folio }) => fe_folio),
        1200,
      ),
      factura_exenta: folios(
        invoices.where(one => isExempt(one.impuesto_porcentaje)).map(({ fe_folio }) => fe_folio),
        1050,
      ),
      nota_credito: folios(
        notes.where({ tipo: 'credito' }).map(({ fe_folio }) => fe_folio),
        1100,
      ),
      nota_debito: folios(
        notes.where({ tipo: 'debito' }).map(({ fe_folio }) => fe_folio),
        1050,
      ),
      guia_despacho: { error: 'Sin folios autorizados' },
    },
  }
}

export default [
  get('finanzas.dashboard', { permission: MAY.seeReports }, ({ query }) => {
    // The query holds text, so "12" is turned into a number first. Whatever isn't 3, 6 or 12, a
    // missing value included, becomes 6.
    const periodo = [3, 6, 12].find(months => months === Number(query.periodo)) ?? 6
    const months = monthsBack(periodo)
    const spent = spending(expenses.where(({ fecha }) => months.includes(fecha.slice(0, 7))))
    // Not limited to the chosen months: what is still owed on older invoices has to count as well.
    // The monthly figures drop the older ones later, by `fecha_emision`.
    const billed = invoices.where(
      ({ estado_aprobacion, estado_cobro }) => estado_aprobacion === 'aprobado' && estado_cobro !== 'anulada',
    )
    // Invoices and notes take the same shape here, as `byCurrency` reads only `moneda` and
    // `amount`. A credit note of 50 goes in as -50.
    const income = [
      ...billed.map(({ moneda, total, fecha_emision }) => ({ moneda, amount: total, fecha_emision })),
      // Issued notes add to what was billed or take it off again.
      ...notes
        .where(({ fe_folio }) => Boolean(fe_folio))
        .map(({ tipo, moneda, total, fecha_emision }) => ({
          moneda,
          amount: tipo === 'credito' ? -total : total,
          fecha_emision,
        })),
    ]
    // Grouped by the currency that each invoice is collected in, which need not be the one it is
    // written in. These keys can therefore differ from those of the monthly income.
    const open = byCurrency(billed.map(one => ({ moneda: collectedIn(one), amount: leftToCollect(one) })))
    const groups = new Map<string, Gasto[]>()
    for (const expense of spent) {
      const name = expenseCategories.find(expense.categoria_id)?.nombre ?? 'Sin categoría'
      // One group for a category and currency, so that amounts in different currencies are never
      // added up. The key is taken apart at the line break further down, so names must not contain
      // one.
      const key = `${name}\n${expense.moneda}`
      groups.set(key, [...(groups.get(key) ?? []), expense])
    }
    // The amount to collect is rounded once, after the sum. With CLP as home currency, 1,000 CLP
    // and 10 USD at a last rate of 900 give 1,000 + 9,000 = 10,000. A currency without a rate
    // shows up under `por_cobrar_aparte` instead.
    return page('finance/reports/FinanceDashboard', {
      periodo,
      meses: months.map(month => ({
        mes: monthName.format(new Date(`${month}-01T00:00:00Z`)),
        gastos_por_moneda: byCurrency(
          spent
            .filter(({ fecha }) => fecha.startsWith(month))
            .map(expense => ({ moneda: expense.moneda, amount: payable(expense) })),
        ),
        ingresos_por_moneda: byCurrency(
          income.filter(({ fecha_emision }) => fecha_emision.startsWith(month)),
        ),
      })),
      categorias: [...groups]
        .map(([key, rows]) => {
          const [categoria, moneda] = key.split('\n')
          return { categoria, moneda, cantidad: rows.length, total: sum(rows.map(payable)) }
        })
        .sort((a, b) => b.total - a.total),
      moneda: homeCurrency(),
      por_cobrar: roundMoney(
        sum(Object.entries(open).map(([currency, amount]) => product(amount, lastRate(currency)))),
        homeCurrency(),
      ),
      // Nobody has said yet what these are worth.
      por_cobrar_aparte: Object.fromEntries(
        Object.entries(open).filter(([currency, amount]) => amount > 0 && !lastRate(currency)),
      ),
      por_pagar: sum(spending(expenses.where({ estado: 'aprobado', estado_pago: 'pendiente' })).map(pesosOf)),
      por_aprobar: expenses.count(({ estado }) => estado === 'pendiente' || estado === 'en_aprobacion'),
    })
  }),

  get('finanzas.facturacion-electronica.index', { permission: MAY.seeTaxDocuments }, () => {
    const code = countryCode()
    const states: Record<string, number> = {}
    // An invoice with no tax state, or an empty one, is counted as pending, together with those
    // that say so themselves.
    for (const { fe_estado } of invoices.all())
      states[fe_estado || 'pendiente'] = (states[fe_estado || 'pendiente'] ?? 0) + 1
    // Dates are compared as text, which puts them in order as long as they are written year first.
    // The cut to eight comes after sorting, so it keeps the newest.
    return page('finance/reports/EInvoicingDashboard', {
      abreviatura: code,
      proveedor: taxProviderOf(code) ?? null,
      estados: states,
      ultimos: invoices
        .where(({ fe_folio }) => Boolean(fe_folio))
        .sort((a, b) => b.fecha_emision.localeCompare(a.fecha_emision))
        .slice(0, 8)
        .map(({ id, numero_factura, fe_folio, fe_estado, total, moneda, fecha_emision }) => ({
          id,
          numero_factura,
          fe_folio,
          fe_estado,
          total,
          moneda,
          fecha_emision,
        })),
    })
  }),
  get(
    'finanzas.facturacion-electronica.resumen',
    { path: '/finanzas/facturacion-electronica/resumen', permission: MAY.seeTaxDocuments },
    () => liveSummary(countryCode()),
  ),
]
