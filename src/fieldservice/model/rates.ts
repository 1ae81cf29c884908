/*
 * Sorts the price rows of a rate into base prices and surcharges, finds the base price for a
 * region and zone, and writes amounts as text. Both predicates rest on `isMore`, which keeps a row
 * from being base price and surcharge at once.
 */
import { formatMoney, formatNumber } from '@/lib/format'

type Text = string | null
type Figure = number | string | null | undefined

export type Zone = 'cercana' | 'lejana' | 'extrema'

/** What work of one ticket type costs, and what lies below it: prices of regions, and surcharges. */
export type FieldServiceRate = {
  id: number
  tipo_ticket_id: number
  tipo_equipo_id?: number | null
  nombre: string
  tipo: 'fija' | 'por_hora'
  monto: number
  moneda: 'CLP' | 'USD' | (string & {})
  vigencia_desde: string
  vigencia_hasta?: Text
  activo: boolean
  precios: RatePriceRow[]
}

export type RatePriceRow = {
  id: number
  tarifa_id: number
  es_precio_base?: boolean | number | null
  region_id?: number | string | null
  zona?: Zone | null
  monto?: Figure
  /** In pesos, whatever the rate's currency. */
  pago_tecnico?: Figure
  monto_mano_obra?: Figure
  monto_transporte?: Figure
  monto_materiales?: Figure
  tipo_cobro?: 'por_equipo' | 'fijo' | null
  cantidad_equipos_min?: number | null
  horario?: Text
  sla_resultado?: Text
  descripcion?: Text
}

/**
 * Tests by truthiness, so an empty text or a minimum of 0 sets no condition.
 */
const isMore = ({ sla_resultado, horario, cantidad_equipos_min }: RatePriceRow) =>
  Boolean(sla_resultado || horario || cantidad_equipos_min)

/**
 * The flag may be true, 1 or null, but not absent: a row without `es_precio_base` and without
 * conditions is neither base price nor surcharge.
 */
export const isBasePrice = (row: RatePriceRow) =>
  Boolean(row.region_id) && [true, 1, null].includes(row.es_precio_base as never) && !isMore(row)

/**
 * A condition outweighs the flag: a row marked 1 with a `horario` is a surcharge.
 */
export const isSurcharge = (row: RatePriceRow) =>
  isMore(row) || row.es_precio_base === false || row.es_precio_base === 0

/**
 * The first match wins, and undefined means no base price. `Number` lets a `region_id` of "13"
 * match 13.
 */
export const priceIn = ({ precios }: FieldServiceRate, region: number, zone: Zone) =>
  precios.find(row => isBasePrice(row) && Number(row.region_id) === region && row.zona === zone)

/** "US$40,5", "$32.000", "UF 1,50"; "-" where nothing is set, which isn't 0. */
export function rateMoney(amount: Figure, currency: string | null | undefined): string {
  // Zero passes this test and is formatted as an amount.
  if (amount === null || amount === undefined || amount === '') return '-'
  if (currency === 'UF') return `${formatNumber(amount, '0', 2)} UF`
  return formatMoney(amount, currency || 'CLP', { decimals: currency === 'USD' ? [0, 2] : 0, empty: '-' })
}
