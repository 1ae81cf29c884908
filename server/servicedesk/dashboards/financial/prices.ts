/*
 * Sets what a visit earns and what its technician is paid, by region, zone and day, and serves the
 * screen where those prices are edited. `cities` puts each commune in a zone, and `regionPrices`
 * holds the dated prices of each region. `pricer` joins the two with the parameters of the day and
 * returns a function that prices one case. Its tables are read when it is made, so a new one is
 * needed after prices change.
 */
import { type ClassifiedCity, PRICE_ZONES, type PriceZone, type ZonePrices } from '@/servicedesk/model/prices'
import { CHILE_ID, communes, regions, regionsOf } from '../../../accounts/geography/records'
import { changeFromToday, type Dated, heldOn } from '../../../core/heldOn'
import { collection, type Saved } from '../../../core/records'
import { get, post } from '../../../core/routes'
import { idOf, max, min, number, required, validate } from '../../../core/validation'
import { MAY as HR } from '../../../hr/permissions'
import { MAY } from '../../permissions'
import type { FieldCase } from '../cases'
import { parameters } from './parameters'
import { toldChange } from './toldChange'

/**
 * The client's price is in UF and the technician's pay in pesos, so only the first is multiplied
 * by the UF.
 */
type Priced = { precio_cliente_uf: number; pago_tecnico: number }
type RegionPrices = Dated & { id_region: number } & Record<PriceZone, Priced>

export const regionPrices = collection<RegionPrices>('qpl_precios_zona')

/**
 * One amount above 0 is enough. With both at 0 the zone counts as not priced, and the flat value
 * applies instead.
 */
const isPriced = (price: Priced | undefined): price is Priced =>
  price !== undefined && (price.precio_cliente_uf > 0 || price.pago_tecnico > 0)

/** Places that no road leads to within a day. */
const EXTREME = [
  'Isla de Pascua',
  'Juan Fernández',
  'Cabo de Hornos',
  'Antártica',
  "O'Higgins",
  'Villa O’Higgins',
  'Tortel',
  'General Lagos',
  'Colchane',
  'Ollagüe',
  'Guaitecas',
  'Timaukel',
  'Torres del Paine',
]
/** The last figures count the communes of a province. */
const provinceOf = ({ id }: { id: number }) => Math.floor(id / 100)

/**
 * Keyed by the list itself: the zones are reused while `communes.all()` returns the same array,
 * and worked out again for a new one. Being weak, the map doesn't hold on to old lists.
 */
const classified = new WeakMap<readonly object[], ClassifiedCity[]>()

function cities(): ClassifiedCity[] {
  const list = communes.all()
  const known = classified.get(list)
  if (known) return known
  const all = list.map(commune => {
    const { id, nombre, region_id } = commune
    // The first province of a region holds its capital.
    const isNear = provinceOf(commune) === region_id * 10 + 1
    // In region 13, id 13101 gives province 131, which is 13 * 10 + 1 and so 'cercana'; 13201
    // gives 132 and is 'lejana'. The extreme places are asked first and win even inside a first
    // province.
    const zona: PriceZone = EXTREME.includes(nombre) ? 'extrema' : isNear ? 'cercana' : 'lejana'
    return { id, nombre, id_region: region_id, zona }
  })
  classified.set(list, all)
  return all
}

export type CasePrice = {
  /**
   * 'sin_zona' also covers a known zone that has no price on that day.
   */
  zone: PriceZone | 'sin_zona'
  revenue: number
  pay: number
  /** Withheld from the pay. */
  tax: number
}

/** What a successful visit earns and what its technician gets, by the prices of its day. */
export function pricer(): (one: Pick<FieldCase, 'region' | 'commune' | 'day'>) => CasePrice {
  // Cases carry the names of region and commune, so ids and zones are looked up by name and must
  // be spelled the same.
  const regionIds = new Map(regionsOf(CHILE_ID).map(({ id, nombre }) => [nombre, id]))
  // The region is part of the key, so that communes of the same name in two regions don't replace
  // each other.
  const zones = new Map(cities().map(({ nombre, id_region, zona }) => [`${id_region} ${nombre}`, zona]))
  const prices = versions()
  const parametersOf = remembered(parameters)
  return ({ region, commune, day }) => {
    const { valor_uf_clp, valor_visita_fallback: flat, impuesto_boleta_pct } = parametersOf(day)
    const taxOf = (pay: number) => (pay * impuesto_boleta_pct) / 100
    const id = regionIds.get(region)
    // An unknown region makes a key that begins with "undefined" and matches nothing, which leads
    // to the flat value below.
    const zone = zones.get(`${id} ${commune}`)
    const price = zone && heldOn(prices.get(id ?? 0) ?? [], day)?.[zone]
    // The flat value is both revenue and pay. At 20,000 and a tax of 10 percent the tax is 2,000,
    // still with any decimals.
    if (!zone || !isPriced(price)) return { zone: 'sin_zona', revenue: flat, pay: flat, tax: taxOf(flat) }
    const { precio_cliente_uf, pago_tecnico: pay } = price
    // Half a UF at 38,000 earns 19,000. Revenue is rounded for each visit; tax isn't, and is left
    // for the caller to round after adding.
    return { zone, revenue: Math.round(precio_cliente_uf * valor_uf_clp), pay, tax: taxOf(pay) }
  }
}

/** Thousands of visits have a few hundred days. */
function remembered<Value>(find: (day: string) => Value): (day: string) => Value {
  const known = new Map<string, Value>()
  return day => {
    // Asks `has` and not the value, so that a day whose result is undefined or 0 isn't looked up
    // again.
    if (!known.has(day)) known.set(day, find(day))
    return known.get(day)!
  }
}

/** The prices of each region, with those of earlier days. */
function versions(): Map<number, Saved<RegionPrices>[]> {
  const regions = new Map<number, Saved<RegionPrices>[]>()
  for (const one of regionPrices.all())
    regions.set(one.id_region, [...(regions.get(one.id_region) ?? []), one])
  return regions
}

/**
 * One version per region; regions with none in force drop out.
 */
const presentPrices = () => [...versions().values()].flatMap(prices => heldOn(prices) ?? [])

/**
 * Keyed by region id. The price in pesos is derived from the present UF for display and isn't
 * stored.
 */
function shownPrices(): ZonePrices {
  const { valor_uf_clp } = parameters()
  return Object.fromEntries(
    presentPrices().map(region => {
      const zonas = PRICE_ZONES.map(({ key }) => {
        const { precio_cliente_uf, pago_tecnico } = region[key]
        const precio_cliente = Math.round(precio_cliente_uf * valor_uf_clp)
        return [key, { precio_cliente_uf, precio_cliente, pago_tecnico }]
      })
      return [region.id_region, { zonas: Object.fromEntries(zonas), updated_at: region.updated_at }]
    }),
  )
}

const uf = [required, number, min(0), max(1000)] as const
const pesos = [required, number, min(0), max(9_999_999)] as const
/**
 * The keys are the dotted names used in the validation below, so that messages name the zone in
 * words.
 */
const labels = Object.fromEntries(
  PRICE_ZONES.flatMap(({ key, label }) => [
    [`precios.${key}.precio_cliente_uf`, `precio de ${label}`],
    [`precios.${key}.pago_tecnico`, `pago de ${label}`],
  ]),
)

/**
 * The three zones of `UNPRICED` share this one object, so it must not be altered.
 */
const FREE: Priced = { precio_cliente_uf: 0, pago_tecnico: 0 }
const UNPRICED: Record<PriceZone, Priced> = { cercana: FREE, lejana: FREE, extrema: FREE }

/** Whoever pays the technicians says what a visit is worth to them. */
const permission = [MAY.seeFinancials, HR.payTechnicians]

export default [
  get('qpl.precios-zona.index', { permission }, () => {
    // `regiones_con_precio` below counts regions with a version in force, even one whose amounts
    // are all 0.
    const regiones = regionsOf(CHILE_ID).map(({ id, nombre }) => ({ id, nombre }))
    return {
      precios: shownPrices(),
      ciudades_clasificadas: cities(),
      regiones,
      estado: { regiones_con_precio: presentPrices().length, regiones: regiones.length },
      valor_uf_clp: parameters().valor_uf_clp,
    }
  }),

  post('qpl.precios-zona.precios.store', { permission }, () => {
    // Validated apart and first, since the region decides which prices the second validation takes
    // as its record.
    const { id_region } = validate({ id_region: [required, idOf(regions)] })
    const inForce = () => heldOn(regionPrices.where({ id_region }))
    const known = inForce()
    // `shown` wraps the stored prices in `precios`, to match the dotted names of the form.
    const { precios } = validate(
      {
        'precios.cercana.precio_cliente_uf': uf,
        'precios.cercana.pago_tecnico': pesos,
        'precios.lejana.precio_cliente_uf': uf,
        'precios.lejana.pago_tecnico': pesos,
        'precios.extrema.precio_cliente_uf': uf,
        'precios.extrema.pago_tecnico': pesos,
      },
      { labels, record: known, shown: (precios: RegionPrices) => ({ precios }) },
    )
    // `UNPRICED` serves as the earlier state for a region that has no prices yet.
    toldChange(inForce, UNPRICED, () => {
      // A region's first prices are those of its earlier visits too, which had none.
      if (known) changeFromToday(regionPrices, known, precios as never)
      else regionPrices.create({ id_region, ...(precios as never as Record<PriceZone, Priced>) })
    })
    return { success: true, precios: shownPrices() }
  }),
]
