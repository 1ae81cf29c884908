/*
 * Works out what field visits earn and cost in a period, for the four tabs of the financial
 * dashboard. Each tab starts from `accountsOf`, which prices the successful cases through
 * `pricer`, picks the expense reports of the period and adds up revenue, pay, tax and expenses.
 * The tabs then split those sums by month, kind of expense, zone, category, day or technician.
 * Nothing is kept between calls, so the monthly evolution does the whole sum again for each month.
 */
import { PRICE_ZONES } from '@/servicedesk/model/prices'
import { transportLabel, tripKinds } from '@/shell/visits/expenses/expenseReport'
import { dayIn, localDay } from '../../../core/days'
import { expenseReports } from '../../expenses/reports'
import { MAY } from '../../permissions'
import { casesOf, countResults, type FieldCase, percent, technicianName } from '../cases'
import { dashboard } from '../dashboard'
import { daysOf, isWithin, monthOf, type Period, untilToday } from '../period'
import { parameters } from './parameters'
import { type CasePrice, pricer } from './prices'

/**
 * A successful case together with its zone, revenue, pay and tax.
 */
type Earned = FieldCase & CasePrice

const sum = <Item>(items: readonly Item[], figure: (item: Item) => number) =>
  items.reduce((total, item) => total + figure(item), 0)

/** Refused ones cost nothing. Field service has accounts of its own. */
const reportsOf = (period: Period) =>
  expenseReports
    .all()
    .filter(
      ({ field_service_ticket_id, created_at }) =>
        !field_service_ticket_id && isWithin(period, localDay(created_at)),
    )
type Report = ReturnType<typeof reportsOf>[number]
/**
 * A report without an amount is worth 0.
 */
const worth = ({ valor_total }: Report) => valor_total ?? 0
/**
 * Pending reports count as a cost along with the approved ones; being refused is what takes a
 * report out.
 */
const counts = ({ estado }: Report) => estado !== 'rechazado'

/** All that the tabs speak of. */
function accountsOf(period: Period) {
  const cases = casesOf(period)
  // Made once per call, so that the cases share its lookup tables and the parameters it remembers
  // by day.
  const priceOf = pricer()
  // Only successful visits bring in money or pay, so the failed and the coordinated ones weigh on
  // no sum here.
  const earned: Earned[] = cases
    .filter(({ result }) => result === 'exitoso')
    .map(one => ({ ...one, ...priceOf(one) }))
  // Holds the refused reports as well, because the expenses tab shows their amount. Whoever adds
  // up costs must filter by `counts` first.
  const reports = reportsOf(period)
  const facturacion = sum(earned, ({ revenue }) => revenue)
  const sueldos = sum(earned, ({ pay }) => pay)
  // Rounded after adding, since each tax may have decimals: three of 100.4 make 301, whereas
  // rounding one by one would make 300.
  const impuesto = Math.round(sum(earned, ({ tax }) => tax))
  const rendiciones = sum(reports.filter(counts), worth)
  const gastos = rendiciones + sueldos + impuesto
  return { cases, earned, reports, facturacion, sueldos, impuesto, rendiciones, gastos }
}

/**
 * With nothing to divide by, the result is 0 and not NaN or Infinity.
 */
const perOne = (amount: number, count: number) => (count > 0 ? Math.round(amount / count) : 0)

/**
 * UTC matches the midnight in UTC from which `summary` builds its dates. In the time of Chile, the
 * first of a month would fall on the evening before and show the previous month.
 */
const shortMonth = new Intl.DateTimeFormat('es-CL', { month: 'short', year: '2-digit', timeZone: 'UTC' })

/**
 * Calendar months, oldest first, ending with the one that holds the last day of the period,
 * however short the period is.
 */
function monthsUntil({ last }: Period, count = 6): Period[] {
  const months = [monthOf(last.slice(0, 7))]
  // The day before the first of the earliest month lies in the month before it: from 2024-03-01 to
  // 2024-02-29, cut to "2024-02".
  while (months.length < count) months.unshift(monthOf(dayIn(-1, months[0]!.first).slice(0, 7)))
  return months
}

function summary(period: Period) {
  // Revenue is divided by the successful visits but costs by all cases: with 8 successes in 10
  // cases, 800 earned is 100 per ticket and 500 spent is 50.
  const { cases, earned, facturacion, sueldos, impuesto, rendiciones, gastos } = accountsOf(period)
  const margen = facturacion - gastos
  return {
    facturacion_total: facturacion,
    gastos_total: gastos,
    margen,
    margen_pct: percent(margen, facturacion),
    valor_ticket_clp: perOne(facturacion, earned.length),
    costo_por_ticket: perOne(gastos, cases.length),
    ingreso_por_ticket_exitoso: perOne(facturacion, earned.length),
    exitosos: earned.length,
    total_casos: cases.length,
    coordinados: countResults(cases).coordinados,
    distribucion_gastos: [
      { concepto: 'Rendiciones', monto: rendiciones, color: '#f59e0b' },
      { concepto: 'Sueldos', monto: sueldos, color: '#6366f1' },
      { concepto: 'Impuesto', monto: impuesto, color: '#e11d48' },
    ],
    evolucion_mensual: monthsUntil(period).map(month => {
      // Priced case by case like the period itself, so an earlier month keeps the prices and the
      // tax of its own days.
      const accounts = accountsOf(month)
      return {
        mes: shortMonth.format(new Date(`${month.first}T00:00:00Z`)),
        total_casos: accounts.cases.length,
        exitosos: accounts.earned.length,
        facturacion: accounts.facturacion,
        gastos: accounts.gastos,
        margen: accounts.facturacion - accounts.gastos,
      }
    }),
  }
}

/**
 * Pairs of key and items, in the order in which the keys first appear; items keep their order
 * within a group.
 */
function grouped<Item>(items: readonly Item[], keyOf: (item: Item) => string): [string, Item[]][] {
  const groups = new Map<string, Item[]>()
  for (const item of items) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item])
  return [...groups]
}

function expenses(period: Period) {
  const { earned, reports, sueldos, impuesto, rendiciones, gastos } = accountsOf(period)
  const valid = reports.filter(counts)
  // Searches `reports` and not `valid`, or the refused ones would come to 0.
  const inState = (estado: string) =>
    sum(
      reports.filter(report => report.estado === estado),
      worth,
    )
  // Adds up the same reports as `rendiciones`, so the amounts of either breakdown come to that
  // total.
  const by = (keyOf: (report: Report) => string) =>
    grouped(valid, keyOf)
      .map(([tipo, group]) => ({ tipo, monto: sum(group, worth) }))
      .sort((a, b) => b.monto - a.monto)
  // Taken from the valid reports as well; otherwise the unpaid rest, `rendiciones - paid`, would
  // be wrong.
  const paid = sum(
    valid.filter(({ pagado }) => pagado),
    worth,
  )
  // `impuesto_pct` is the rate of the last day of the period, while `impuesto_total` was reckoned
  // with the rate of each visit's day. If the rate changed in between, one doesn't follow from the
  // other.
  return {
    gastos_total: gastos,
    rendiciones_total: rendiciones,
    rendiciones_cantidad: valid.length,
    sueldos_total: sueldos,
    sueldos_cantidad: earned.length,
    impuesto_total: impuesto,
    impuesto_pct: parameters(period.last).impuesto_boleta_pct,
    rendiciones_aprobadas: inState('aprobado'),
    rendiciones_pendientes: inState('pendiente'),
    rendiciones_rechazadas: inState('rechazado'),
    rendicion_promedio: perOne(rendiciones, valid.length),
    rendiciones_pagadas: paid,
    rendiciones_no_pagadas: rendiciones - paid,
    por_transporte: by(({ tipo_transporte }) => transportLabel(tipo_transporte ?? 'otro')),
    por_tipo_rendicion: by(({ tipo_rendicion }) => tripKinds.label(tipo_rendicion)),
    top_rendiciones: [...valid]
      .sort((a, b) => worth(b) - worth(a))
      .slice(0, 10)
      .map(report => ({
        id: report.id,
        tipo_rendicion: tripKinds.label(report.tipo_rendicion),
        tipo_transporte: transportLabel(report.tipo_transporte ?? 'otro'),
        kilometros: report.kilometros ?? null,
        monto: worth(report),
        estado: report.estado,
      })),
  }
}

/**
 * 'sin_zona' is what `pricer` answers for a case without a price of its own; without this entry
 * its revenue would be missing from `por_zona`.
 */
const ZONES = [...PRICE_ZONES, { key: 'sin_zona', label: 'Sin Zona' }]

function revenue(period: Period) {
  const { earned, facturacion } = accountsOf(period)
  // Running total for `facturacion_acumulada`. It depends on the days being mapped in order: 100,
  // 0 and 50 give 100, 100 and 150.
  let acumulado = 0
  const facturacion_diaria = daysOf(untilToday(period)).map(fecha => {
    // A day without successes stays in the series with zeros, so the chart has no gaps.
    const ofDay = earned.filter(({ day }) => day === fecha)
    return { fecha, exitosos: ofDay.length, facturacion: sum(ofDay, one => one.revenue) }
  })
  return {
    facturacion_total: facturacion,
    valor_ticket_clp: perOne(facturacion, earned.length),
    valor_uf_clp: parameters(period.last).valor_uf_clp,
    exitosos: earned.length,
    por_zona: ZONES.flatMap(({ key, label }) => {
      const ofZone = earned.filter(({ zone }) => zone === key)
      // Zones without a successful visit are left out; the others keep the order of `ZONES`.
      if (ofZone.length === 0) return []
      const amount = sum(ofZone, one => one.revenue)
      return {
        zona: key,
        label,
        porcentaje: percent(amount, facturacion),
        facturacion: amount,
        cantidad: ofZone.length,
        pago_tecnico: sum(ofZone, ({ pay }) => pay),
      }
    }),
    por_categoria: grouped(earned, ({ category }) => category)
      .map(([categoria, group]) => {
        const amount = sum(group, one => one.revenue)
        const porcentaje = percent(amount, facturacion)
        return { categoria, porcentaje, facturacion: amount, exitosos: group.length }
      })
      .sort((a, b) => b.facturacion - a.facturacion),
    facturacion_diaria,
    facturacion_acumulada: facturacion_diaria.map(({ fecha, facturacion: diario }) => {
      acumulado += diario
      return { fecha, diario, acumulado }
    }),
  }
}

function technicians(period: Period) {
  const { cases, earned, reports } = accountsOf(period)
  // undefined stands for the cases without a technician, who share a row with no `id`.
  const ids = new Set<number | undefined>(cases.map(({ technician }) => technician))
  // Someone may have filed expenses without having a case in the period. Their row shows costs and
  // no revenue, and so a negative margin if the reports are worth anything.
  for (const report of reports.filter(counts)) ids.add(report.user_id)
  const ranking = [...ids].map(id => {
    const own = cases.filter(({ technician }) => technician === id)
    const successful = earned.filter(({ technician }) => technician === id)
    const ingresos = sum(successful, one => one.revenue)
    const sueldos = sum(successful, ({ pay }) => pay)
    // Rounded per technician, so these may add up to slightly more or less than the tax of the
    // summary, which is rounded once.
    const impuesto = Math.round(sum(successful, ({ tax }) => tax))
    const rendiciones = sum(
      reports.filter(report => report.user_id === id && counts(report)),
      worth,
    )
    const costo_total = sueldos + impuesto + rendiciones
    const margen = ingresos - costo_total
    // `roi` sets the margin against the cost and not against the revenue: 150 earned at a cost of
    // 100 leaves 50, which is measured against 100.
    return {
      ...(id !== undefined && { id }),
      nombre: technicianName(id),
      total: own.length,
      exitosos: successful.length,
      sin_exito: countResults(own).sin_exito,
      ingresos,
      sueldos,
      impuesto,
      rendiciones,
      costo_total,
      margen,
      roi: percent(margen, costo_total),
    }
  })
  return {
    total_tecnicos: ranking.filter(({ id }) => id !== undefined).length,
    ranking: ranking.sort((a, b) => b.margen - a.margen),
  }
}

export default dashboard('qpl.dashboard-financiero', {
  permission: MAY.seeFinancials,
  screen: 'servicedesk/dashboards/financial/DashboardFinanciero',
  // Asked without a day, unlike the figures, which use the parameters of the days they concern.
  props: () => ({ config: parameters() }),
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    gastos: { label: 'Gastos', figures: expenses },
    facturacion: { label: 'Facturación', figures: revenue },
    tecnicos: { label: 'Técnicos', figures: technicians },
  },
})
