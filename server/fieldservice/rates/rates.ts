/*
 * Keeps what a company charges for each type of ticket: rates, their base prices by region and
 * zone, and surcharges on top. Base prices and surcharges share one collection and are told apart
 * by isBasePrice. Base prices are written through keepPrice, which holds one for each rate, region
 * and zone, while surcharges are simply added. Handlers first check the company in the address,
 * then validate, then write, using a transaction where several rows must change together. Removing
 * a rate takes its prices along.
 */
import type { FieldServiceRate, RatePriceRow, Zone } from '@/fieldservice/model/rates'
import { isBasePrice } from '@/fieldservice/model/rates'
import { counted } from '@/lib/format'
import { countries, regions } from '../../accounts/geography/records'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { transaction } from '../../core/transaction'
import {
  date,
  flag,
  idOf,
  integer,
  list,
  max,
  min,
  number,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import { equipmentTypes, ratePrices, rates, services, ticketTypes } from '../records'

const BASE = '/fieldservice/{empresa}/tarifas'
/**
 * Paths and permission are joined here, so reading pages ask for one permission, and forms and
 * changes for another.
 */
const seeing = (path = '') => ({ path: `${BASE}${path}`, permission: MAY.seeRates })
const writing = (path = '') => ({ path: `${BASE}${path}`, permission: MAY.editRates })

const ZONES = ['cercana', 'lejana', 'extrema'] as const
/**
 * The parts of a price may be left out, unlike the price itself; zero is accepted for both.
 */
const amount = [optional, number, min(0), max(999_999_999)] as const

/**
 * Shared by creating and editing, which each add one field: the type of ticket for a new rate, the
 * service for an existing one.
 */
const RULES = {
  tipo_equipo_id: [optional, idOf(equipmentTypes)],
  nombre: [required, max(150)],
  tipo: [required, oneOf('fija', 'por_hora')],
  monto: [required, number, min(0), max(999_999_999)],
  moneda: [required, oneOf('CLP', 'USD')],
  vigencia_desde: [required, date],
  vigencia_hasta: [optional, date],
  activo: [flag],
} as const
const LABELS = {
  vigencia_desde: 'vigencia desde',
  vigencia_hasta: 'vigencia hasta',
  tipo_ticket_id: 'tipo de ticket',
}

/**
 * Used as it stands for a single price and, with longer names, for a whole list, so both ways
 * accept the same values.
 */
const PRICE = {
  tarifa_id: [required, idOf(rates)],
  region_id: [required, idOf(regions)],
  zona: [required, oneOf(...ZONES)],
  monto: [required, number, min(0), max(999_999_999)],
  pago_tecnico: amount,
  monto_mano_obra: amount,
  monto_transporte: amount,
  monto_materiales: amount,
} as const

/**
 * Prices are rows of their own, and `shown` joins them to the rate only for the page.
 */
type Rate = Omit<FieldServiceRate, 'precios'>

function checkDays({
  vigencia_desde,
  vigencia_hasta,
}: {
  vigencia_desde: string
  vigencia_hasta?: string | null
}) {
  // A rate may end on the day it begins, and one without an end stays open.
  if (vigencia_hasta && vigencia_hasta < vigencia_desde)
    throw invalid({ vigencia_hasta: 'Termina antes de comenzar.' })
}

const shown = (rate: Saved<Rate>): FieldServiceRate => ({
  ...rate,
  precios: ratePrices.where({ tarifa_id: rate.id }),
})

function remove(id: number) {
  // Prices go before the rate they point to. Callers wrap this in a transaction, so a failure
  // halfway doesn't leave a rate stripped of its prices.
  for (const row of ratePrices.where({ tarifa_id: id })) ratePrices.remove(row.id)
  rates.remove(id)
}

/** One for each region and zone. */
const priceAt = ({ tarifa_id, region_id, zona }: Pick<RatePriceRow, 'tarifa_id' | 'region_id' | 'zona'>) =>
  ratePrices.first(
    row =>
      row.tarifa_id === Number(tarifa_id) &&
      isBasePrice(row) &&
      Number(row.region_id) === Number(region_id) &&
      row.zona === zona,
  )

/**
 * The zone doesn't matter here: a region with only a price for "cercana" already counts as priced,
 * even if the one sent is for "lejana". Surcharges don't count.
 */
const hasOtherPrices = (sent: Pick<RatePriceRow, 'tarifa_id' | 'region_id'>) =>
  ratePrices
    .where({ tarifa_id: Number(sent.tarifa_id) })
    .some(row => isBasePrice(row) && Number(row.region_id) === Number(sent.region_id))

function keepPrice(sent: Omit<RatePriceRow, 'id'> & { region_id: number; zona: Zone }) {
  // Saving the same rate, region and zone again replaces the amounts instead of adding a second
  // row. The mark of a base price is set only on creation, because priceAt finds no other kind.
  const known = priceAt(sent)
  if (known) ratePrices.update(known.id, sent)
  else ratePrices.create({ ...sent, es_precio_base: true })
}

const typeChoices = () =>
  ticketTypes.all().map(({ id, nombre, servicio_id }) => {
    // A type whose service can't be found is still offered, with null for the service.
    const service = services.find(servicio_id)
    return { id, nombre, servicio: service ? { nombre: service.nombre } : null }
  })
const equipmentChoices = () => equipmentTypes.all().map(({ id, nombre }) => ({ id, nombre }))
/**
 * The company is certain to be there, since ownCompany has already compared it with the current
 * one.
 */
const ofType = (empresa: string | undefined, type: number) =>
  redirect('fieldservice.tarifas.tipo', { empresa: empresa!, tipo: type })

export default [
  get('fieldservice.tarifas.index', seeing(), visit => {
    ownCompany(visit)
    return page('fieldservice/rates/TarifasIndex', {
      servicios: services.all().map(service => ({
        id: service.id,
        nombre: service.nombre,
        tipos: ticketTypes.where({ servicio_id: service.id }).map(({ id, nombre }) => ({
          id,
          nombre,
          tarifas_count: rates.count({ tipo_ticket_id: id }),
        })),
      })),
    })
  }),

  get('fieldservice.tarifas.tipo', seeing('/tipo/{tipo}'), visit => {
    ownCompany(visit)
    const type = ticketTypes.findOrFail(visit.params.tipo)
    return page('fieldservice/rates/FieldServiceTarifas', {
      servicio: services.find(type.servicio_id) ?? null,
      tipoTicket: { id: type.id, nombre: type.nombre },
      tarifas: rates.where({ tipo_ticket_id: type.id }).map(shown),
      tiposEquipo: equipmentChoices(),
      paises: countries
        .all()
        .map(({ id, nombre_pais, abreviatura }) => ({ id, nombre: nombre_pais, codigo: abreviatura })),
      regiones: regions.all().map(region => ({
        id: region.id,
        nombre: region.nombre,
        id_pais: (region as { id_pais?: number }).id_pais ?? 1,
      })),
      zonas: [
        { value: 'cercana', label: 'Cercana', color: 'success' },
        { value: 'lejana', label: 'Lejana', color: 'warning' },
        { value: 'extrema', label: 'Extrema', color: 'error' },
      ],
    })
  }),

  get('fieldservice.tarifas.create', writing('/create'), visit => {
    ownCompany(visit)
    return page('fieldservice/rates/TarifaCreate', {
      tiposTickets: typeChoices(),
      tiposEquipo: equipmentChoices(),
      tipoTicketIdPreseleccionado: ticketTypes.find(visit.query.tipo as string)?.id ?? null,
    })
  }),

  post('fieldservice.tarifas.store', writing(), visit => {
    ownCompany(visit)
    const sent = validate({ ...RULES, tipo_ticket_id: [required, idOf(ticketTypes)] }, { labels: LABELS })
    checkDays(sent)
    // A rate is active unless told otherwise: only a missing value becomes true, and a sent false
    // stays false.
    rates.create({ ...sent, activo: sent.activo ?? true } as never)
    return ofType(visit.params.empresa, sent.tipo_ticket_id).with({ success: 'Tarifa creada exitosamente.' })
  }),

  get('fieldservice.tarifas.edit', writing('/{tarifa}/edit'), visit => {
    ownCompany(visit)
    const rate = rates.findOrFail(visit.params.tarifa)
    // A rate knows its type of ticket but not its service, so the form gets the service by way of
    // the type.
    return page('fieldservice/rates/TarifaEdit', {
      tarifa: { ...rate, servicio_id: ticketTypes.find(rate.tipo_ticket_id)?.servicio_id ?? null },
      servicios: services.all().map(({ id, nombre }) => ({ id, nombre })),
      tiposEquipo: equipmentChoices(),
    })
  }),

  put('fieldservice.tarifas.update', writing('/{tarifa}'), visit => {
    ownCompany(visit)
    const rate = rates.findOrFail(visit.params.tarifa)
    const service = ticketTypes.find(rate.tipo_ticket_id)?.servicio_id
    // The service is taken off what is saved, as it isn't a field of the rate; it is sent only to
    // be compared with the present one.
    const { servicio_id, ...sent } = validate(
      { ...RULES, servicio_id: [required, idOf(services)] },
      { labels: LABELS, record: rate, shown: { ...rate, servicio_id: service } },
    )
    // Changing the service would need another type of ticket, which this form doesn't send, so a
    // different one is refused rather than ignored.
    if (servicio_id !== service)
      throw invalid({ servicio_id: 'Una tarifa se queda en su servicio: crea otra para este.' })
    // 32.000 pesos would be as many dollars.
    if (sent.moneda !== rate.moneda && ratePrices.count({ tarifa_id: rate.id }) > 0)
      throw invalid({ moneda: `Sus precios y recargos están en ${rate.moneda}: crea otra tarifa para esta.` })
    checkDays(sent)
    rates.update(rate.id, sent as Partial<Rate>)
    return ofType(visit.params.empresa, rate.tipo_ticket_id).with({
      success: 'Tarifa actualizada exitosamente.',
    })
  }),

  post('fieldservice.tarifas.bulk-destroy', writing('/eliminar'), visit => {
    ownCompany(visit)
    const { ids } = validate({ ids: [required, list] })
    // Ids that no longer exist drop out: of 4, 5 and 9 with 5 already gone, two rates are removed
    // and the message says two.
    const found = (ids as unknown[]).flatMap(id => rates.find(id as number) ?? [])
    if (found.length === 0) throw refused('Las tarifas seleccionadas ya no existen.')
    // Either the whole selection goes, prices included, or nothing does.
    transaction(() => {
      for (const { id } of found) remove(id)
    })
    return back().with({ success: counted(found.length, 'tarifa eliminada', 'tarifas eliminadas') })
  }),

  del('fieldservice.tarifas.destroy', writing('/{tarifa}'), visit => {
    ownCompany(visit)
    const rate = rates.findOrFail(visit.params.tarifa)
    // The rate was read beforehand because the redirect still needs its type of ticket after the
    // removal.
    transaction(() => remove(rate.id))
    return ofType(visit.params.empresa, rate.tipo_ticket_id).with({
      success: 'Tarifa eliminada exitosamente.',
    })
  }),

  post('fieldservice.tarifas.precios.store-bulk', writing('/precios/region'), visit => {
    ownCompany(visit)
    // Each rule gets a name such as `precios.*.monto`, which applies it to that field in every row
    // of the list.
    const { precios } = validate(
      Object.fromEntries(
        Object.entries(PRICE).map(([name, rules]) => [`precios.*.${name}`, rules]),
      ) as Record<`precios.*.${keyof typeof PRICE}`, never>,
    ) as unknown as { precios?: (Omit<RatePriceRow, 'id'> & { region_id: number; zona: Zone })[] }
    // The rules speak only of fields within rows, so a missing or empty list gets past them and
    // has to be caught here.
    if (!precios?.length) throw invalid({ precios: 'Debes ingresar al menos un precio' })
    // It was without prices when the form was opened: those of a colleague stay until somebody has seen them.
    if (precios.some(hasOtherPrices))
      throw invalid({ region_id: 'Otra persona ya puso precios a esta región: revísalos en la tarifa.' })
    // The region was checked for the whole list before the first write. Checked row by row, the
    // price for "cercana" would make the one for "lejana" in the same region look like a
    // colleague's.
    transaction(() => {
      for (const price of precios) keepPrice(price)
    })
    return back().with({ success: 'Precios guardados' })
  }),

  post('fieldservice.tarifas.precios.store', writing('/precios'), visit => {
    ownCompany(visit)
    // Read from the raw input, since it decides which rules apply. A form may send false as text
    // or as zero; anything else, a missing value included, means a base price.
    const isSurcharge = [false, 'false', 0, '0'].includes(visit.input.es_precio_base as never)
    if (!isSurcharge) {
      const labels = { monto: 'precio', pago_tecnico: 'pago del técnico' }
      // priceAt turns the ids of the raw input into numbers, so "7" finds the row of region 7.
      // That row is handed to the validation as the record being changed.
      keepPrice(validate(PRICE, { labels, record: priceAt(visit.input as RatePriceRow) }))
      return back().with({ success: 'Precio guardado' })
    }
    // A surcharge has neither region nor zone. What it carries instead are conditions that may be
    // left empty: a minimum of equipment, the hours and the result of the SLA.
    const sent = validate({
      tarifa_id: [required, idOf(rates)],
      tipo_cobro: [required, oneOf('por_equipo', 'fijo')],
      monto: [required, number, min(0), max(999_999_999)],
      cantidad_equipos_min: [optional, integer, min(1), max(100_000)],
      horario: [optional, oneOf('fuera_horario')],
      sla_resultado: [optional, oneOf('vencido')],
      descripcion: [optional, max(255)],
    })
    // Always a new row: a rate can hold several surcharges, and none replaces another.
    ratePrices.create({ ...sent, es_precio_base: false })
    return back().with({ success: 'Recargo guardado' })
  }),

  post('fieldservice.tarifas.precios.bulk-destroy', writing('/precios/eliminar'), visit => {
    ownCompany(visit)
    const { ids } = validate({ ids: [required, list] })
    transaction(() => {
      // Prices that are already gone are passed over, so a list that is partly out of date still
      // removes the rest.
      for (const id of ids as number[]) if (ratePrices.find(id)) ratePrices.remove(Number(id))
    })
    return back().with({ success: 'Precios eliminados' })
  }),

  del('fieldservice.tarifas.precios.destroy', writing('/precios/{precio}'), visit => {
    ownCompany(visit)
    // An id that isn't found ends the request before anything is removed.
    ratePrices.remove(ratePrices.findOrFail(visit.params.precio).id)
    return back().with({ success: 'Recargo eliminado' })
  }),

  post('fieldservice.tarifas.precios.destroy-region', writing('/precios/eliminar-region'), visit => {
    ownCompany(visit)
    const { tarifa_id, region_id } = validate({
      tarifa_id: [required, idOf(rates)],
      region_id: [required, idOf(regions)],
    })
    transaction(() => {
      // The prices of all zones in the region go together. Surcharges of the rate stay, because
      // isBasePrice leaves them out.
      for (const row of ratePrices.where({ tarifa_id }))
        if (isBasePrice(row) && Number(row.region_id) === region_id) ratePrices.remove(row.id)
    })
    return back().with({ success: 'Precios de la región eliminados' })
  }),
]
