/*
 * Works out one month's pay from a person's figures and the indicators given, and stores nothing.
 * payrollOf brings the wage to a month, scales it by the days paid and adds overtime, bonus and
 * gratification. Contributions are taken from that sum up to its limits, and the tax comes after
 * them because it counts on what they leave. daysPaid is there for callers who need the days of a
 * broken month: its result fits the dias of the pay, which payrollOf takes as given.
 */
import { periodName } from '@/hr/model/billing'
import { fullWeek, GRATIFICATIONS, HEALTH_SYSTEMS, type PayrollResultRecord } from '@/hr/model/payroll'
import { round } from '@/lib/amounts'
import { dayIn, today } from '../core/days'
import type { PayIndicators } from './indicators'

/** Up to so many UTM a month, the share that is taken, and what is given back of it. */
const TAX: [until: number, rate: number, less: number][] = [
  [13.5, 0, 0],
  [30, 0.04, 0.54],
  [50, 0.08, 1.74],
  [70, 0.135, 4.49],
  [90, 0.23, 11.14],
  [120, 0.304, 17.8],
  [310, 0.35, 23.32],
  [Number.POSITIVE_INFINITY, 0.4, 38.82],
]

function incomeTax(taxed: number, utm: number): number {
  // The first bracket that reaches the amount wins, so the table must stay in rising order; its
  // infinite last row means that one is found. What is given back makes brackets meet: at 30 UTM
  // both 4 % and 8 % come to 0,66 UTM.
  const [, rate, less] = TAX.find(([until]) => taxed <= until * utm)!
  return Math.max(0, taxed * rate - less * utm)
}

export type Pay = {
  sueldo_base: number
  /** For what time it is paid; a month unless it says otherwise. */
  tipo_sueldo?: string | null
  gratificacion?: string | null
  bonos?: number | null
  movilizacion?: number | null
  colacion?: number | null
  viatico?: number | null
  desgaste_herramientas?: number | null
  afp?: { nombre: string; comision: number } | null
  sistema_salud?: string | null
  /** What was agreed with the private insurer. */
  isapre_uf?: number | null
  apv_monto?: number | null
  apv_regimen?: string | null
  horas_extra?: number | null
  horas_semanales?: number | null
  /** Contracts with an end pay nothing for unemployment; their employer pays more. */
  es_indefinido?: boolean
  /**
   * Left out means insured; an explicit false is needed to switch it off.
   */
  seguro_cesantia?: boolean
  /**
   * In percent. Null takes the usual rate, while 0 stays 0.
   */
  mutual_tasa?: number | null
  /** Of the 30 days that every month has for pay. */
  dias?: number
}

const OVERTIME = 1.5
const MANDATORY = 10
const HEALTH = 7
const MONTH = 30
const USUAL_ACCIDENT_RATE = 0.9
const MOST_UNTAXED_UF = 50
/** No month's pay counts for more when somebody is let go. */
const MOST_SEVERANCE_UF = 90

/** For how many days somebody is paid in the month of this day, when their contract begins or ends in it. */
export function daysPaid(day: string, from: string, until: string): number {
  const monthOf = (date: string) => date.slice(0, 7)
  const month = monthOf(day)
  // An empty start sorts before every month and so counts as long begun. An empty end would do the
  // same and look long past, hence its own check.
  if (monthOf(from) > month || (until && monthOf(until) < month)) return 0
  const begin = monthOf(from) === month ? Number(from.slice(8)) : 1
  // An end counts as within the month when the day after it still falls in the month. Whoever
  // leaves on the last day is paid to day 30, even in February. An empty end stops at the first
  // comparison, before dayIn.
  const endsWithin = monthOf(until) === month && monthOf(dayIn(1, until)) === month
  // A start on the 31st would give 30 - 31 + 1 = 0; it counts as one day.
  return Math.max(1, (endsWithin ? Number(until.slice(8)) : MONTH) - begin + 1)
}

/** How often somebody earns in a month what their file says. */
function timesAMonth(kind: string | null | undefined, week: number): number {
  // Weeks are turned into a month of 30 days: 42 hours a week are 180 a month.
  const times: Record<string, number> = { semanal: 30 / 7, diario: 30, por_hora: (week * 30) / 7 }
  // Null, empty and unknown kinds count as a monthly wage.
  return times[kind?.toLowerCase() ?? ''] ?? 1
}

const labelOf = (choices: { value: string; label: string }[], value: string) =>
  choices.find(one => one.value === value)?.label ?? value

/** One month's pay, with what it costs the employer. */
export function payrollOf(pay: Pay, indicators: Omit<PayIndicators, 'id'>): PayrollResultRecord {
  const { uf, utm, sueldo_minimo, tope_afp_uf, tope_cesantia_uf, sis, desde } = indicators
  const [anio, mes] = desde.split('-').map(Number) as [number, number]
  const of = (amount: number, percent: number) => round((amount * percent) / 100)
  const given = (amount: number | null | undefined) => round(Number(amount) || 0)

  const week = Number(pay.horas_semanales) || fullWeek(today())
  const days = pay.dias ?? MONTH
  const whole = given(pay.sueldo_base) * timesAMonth(pay.tipo_sueldo, week)
  // The days shrink the wage and the limit of the gratification; bonuses and allowances count as
  // they were given.
  const base = round((whole * days) / MONTH)
  // Taken from the whole month, so a broken month doesn't make the hour cheaper. It stays
  // unrounded for the overtime: ten hours at 4666,67 give 70.000, at 4667 they would give 70.005.
  const hour = round(whole) / MONTH / (week / 7)
  const hours = Number(pay.horas_extra) || 0
  const overtime = round(hour * OVERTIME * hours)
  const bonos = given(pay.bonos)
  const kind = (pay.gratificacion || 'legal').toLowerCase()
  // A quarter of what is earned, up to a twelfth of 4,75 minimum wages: with 510.636 that is
  // 202.127 for a full month.
  const gratificacion =
    kind === 'legal'
      ? Math.min(of(base + bonos + overtime, 25), round((4.75 * sueldo_minimo * days) / 12 / MONTH))
      : 0
  const taxable = base + gratificacion + bonos + overtime

  const extras = {
    movilizacion: given(pay.movilizacion),
    colacion: given(pay.colacion),
    viatico: given(pay.viatico),
    desgaste_herramientas: given(pay.desgaste_herramientas),
  }
  const untaxed = Object.values(extras).reduce((total, amount) => total + amount, 0)

  // Pension and health share one limit, unemployment has a higher one in the first indicators.
  // Both are in pesos from here on.
  const limits = { afp: round(tope_afp_uf * uf), cesantia: round(tope_cesantia_uf * uf) }
  const pensionBase = Math.min(taxable, limits.afp)
  const jobBase = Math.min(taxable, limits.cesantia)

  const mandatory = of(pensionBase, MANDATORY)
  const commission = of(pensionBase, pay.afp?.comision ?? 0)
  const health = of(pensionBase, HEALTH)
  const system = (pay.sistema_salud || 'fonasa').toLowerCase()
  // The plan's price counts only by what it exceeds the 7 %; a cheaper plan gives 0 and never
  // lowers the 7 %.
  const premium = system === 'isapre' ? Math.max(0, round((Number(pay.isapre_uf) || 0) * uf) - health) : 0
  const isInsured = pay.seguro_cesantia !== false
  const isOpenEnded = pay.es_indefinido !== false
  const jobRate = isInsured && isOpenEnded ? 0.6 : 0
  const job = of(jobBase, jobRate)
  const savings = given(pay.apv_monto)
  const regime = pay.apv_regimen || 'A'
  // Savings of the second kind are taxed when they are taken out, up to so much a month.
  const untaxedSavings = regime === 'B' ? Math.min(savings, round(MOST_UNTAXED_UF * uf)) : 0
  // The part of a private plan above 7 % is deducted from the pay, but doesn't lower what is
  // taxed.
  const taxed = taxable - mandatory - commission - health - job - untaxedSavings
  const tax = round(incomeTax(Math.max(0, taxed), utm))
  const deductions = mandatory + commission + health + premium + job + tax + savings

  // Insured with an open end: 0,6 % from the employee and 2,4 % from the employer. With an end: 0
  // and 3 %.
  const employerRate = isInsured ? (isOpenEnded ? 2.4 : 3) : 0
  const accidentRate = pay.mutual_tasa ?? USUAL_ACCIDENT_RATE
  const costs = {
    sis: of(pensionBase, sis),
    mutual: of(pensionBase, accidentRate),
    cesantia_empleador: of(jobBase, employerRate),
  }
  const employer = costs.sis + costs.mutual + costs.cesantia_empleador
  // Vacation is 1,25 days a month at a thirtieth of the pay: 1.200.000 gives 50.000. These sums
  // are shown apart and are not in the employer's total cost.
  const provisions = {
    vacaciones: round((taxable / 30) * 1.25),
    anos_servicio: isOpenEnded ? round(Math.min(taxable, MOST_SEVERANCE_UF * uf) / 12) : 0,
    aguinaldo: 0,
  }
  const gross = taxable + untaxed
  return {
    totales: {
      sueldo_liquido: gross - deductions,
      total_bruto: gross,
      costo_total_empresa: gross + employer,
    },
    imponibles: {
      sueldo_base: base,
      ...(days < MONTH && { dias: days }),
      gratificacion,
      gratificacion_tipo: labelOf(GRATIFICATIONS, kind),
      bonos_total: bonos,
      total: taxable,
    },
    no_imponibles: { ...extras, total: untaxed },
    descuentos: {
      afp_nombre: pay.afp?.nombre ?? '',
      afp_tasa_total: round(MANDATORY + (pay.afp?.comision ?? 0), 2),
      afp_total: mandatory + commission,
      afp_cotizacion_obligatoria: mandatory,
      afp_comision: commission,
      salud_sistema: labelOf(HEALTH_SYSTEMS, system),
      salud_total: health + premium,
      salud_adicional: premium,
      cesantia_tasa: jobRate,
      cesantia_trabajador: job,
      impuesto_renta: tax,
      apv: savings,
      apv_regimen: regime,
      total: deductions,
    },
    horas_extra: {
      cantidad: hours,
      valor_hora_normal: round(hour),
      factor_recargo: OVERTIME,
      valor_hora_extra: round(hour * OVERTIME),
      monto: overtime,
    },
    costos_empleador: {
      sis_tasa: sis,
      mutual_tasa: accidentRate,
      cesantia_tasa: employerRate,
      ...costs,
      total: employer,
    },
    provisiones: { ...provisions, total: provisions.vacaciones + provisions.anos_servicio },
    topes: {
      imponible_afp_topado: taxable > limits.afp,
      imponible_salud_topado: taxable > limits.afp,
      imponible_cesantia_topado: taxable > limits.cesantia,
      afp_clp: limits.afp,
      afp_uf: tope_afp_uf,
      salud_clp: limits.afp,
      salud_uf: tope_afp_uf,
      cesantia_clp: limits.cesantia,
      cesantia_uf: tope_cesantia_uf,
    },
    indicadores: { uf, utm, sueldo_minimo, periodo: `desde ${periodName({ mes, anio })}` },
  }
}
