/**
 * Describes a month's worked-out pay, where any single amount may be missing or null, and holds
 * the working week and the choices that pay depends on. The length of the week is looked up by day
 * in a table of dates.
 */
type Amounts<Names extends string> = Partial<Record<Names, number | null>>

/** A month's pay as the server worked it out: pesos, and rates in percent. */
export type PayrollResultRecord = {
  /** For which month it is: "Marzo 2025". */
  mes?: string
  totales: Amounts<'sueldo_liquido' | 'total_bruto' | 'costo_total_empresa'>
  imponibles?: Amounts<'sueldo_base' | 'gratificacion' | 'bonos_total' | 'total'> & {
    gratificacion_tipo?: string
    /** Where it isn't the whole month. */
    dias?: number
  }
  no_imponibles?: Amounts<'movilizacion' | 'colacion' | 'viatico' | 'desgaste_herramientas' | 'total'>
  descuentos?: Amounts<
    | 'afp_tasa_total'
    | 'afp_total'
    | 'afp_cotizacion_obligatoria'
    | 'afp_comision'
    | 'salud_total'
    | 'salud_adicional'
    | 'cesantia_tasa'
    | 'cesantia_trabajador'
    | 'impuesto_renta'
    | 'apv'
    | 'total'
  > & { afp_nombre?: string; salud_sistema?: string; apv_regimen?: string }
  horas_extra?: Amounts<'cantidad' | 'valor_hora_normal' | 'factor_recargo' | 'valor_hora_extra' | 'monto'>
  costos_empleador?: Amounts<
    'sis_tasa' | 'sis' | 'mutual_tasa' | 'mutual' | 'cesantia_tasa' | 'cesantia_empleador' | 'total'
  >
  provisiones?: Amounts<'vacaciones' | 'anos_servicio' | 'aguinaldo' | 'total'>
  topes?: Amounts<'afp_clp' | 'afp_uf' | 'salud_clp' | 'salud_uf' | 'cesantia_clp' | 'cesantia_uf'> & {
    imponible_afp_topado?: boolean
    imponible_salud_topado?: boolean
    imponible_cesantia_topado?: boolean
  }
  indicadores?: Amounts<'uf' | 'utm' | 'sueldo_minimo'> & { periodo?: string }
}

/** The hours of a full working week, which the law shortens step by step. */
export const fullWeek = (day: string): number => FULL_WEEKS.find(([from]) => from <= day)?.[1] ?? BEFORE_THEM

/**
 * The latest date must stay first, since the search stops at the first one not after the day.
 * Dates are compared as text, which needs the form `2025-03-07`: that day passes over 2028 and
 * 2026 and gets 44. A date counts from its own day, so `2026-04-26` already gives 42.
 */
const FULL_WEEKS: [from: string, hours: number][] = [
  ['2028-04-26', 40],
  ['2026-04-26', 42],
  ['2024-04-26', 44],
]
/**
 * For days before the earliest date in the table, such as `2024-04-25`.
 */
const BEFORE_THEM = 45

/**
 * The employee's file offers this list and the two below as well, so their values are also what
 * its stored texts are matched against.
 */
export const GRATIFICATIONS = [
  { value: 'legal', label: 'Legal mensual' },
  { value: 'anual', label: 'Anual' },
  { value: 'sin', label: 'Sin gratificación' },
]
export const HEALTH_SYSTEMS = [
  { value: 'fonasa', label: 'Fonasa' },
  { value: 'isapre', label: 'Isapre' },
]
export const SAVINGS_REGIMES = [
  { value: 'A', label: 'Régimen A' },
  { value: 'B', label: 'Régimen B' },
]
