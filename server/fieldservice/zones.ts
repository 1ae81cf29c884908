/*
 * Records how far away each commune counts for the company, one by one or from a workbook. rows()
 * joins the country's communes with their zones for the listing, and both ways of writing end in
 * giveZone, which keeps one record for each commune. The import judges each line separately: good
 * ones are stored, and the rest are handed back with a reason.
 */
import { communes, regions, regionsOf } from '../accounts/geography/records'
import { shownDay } from '../core/days'
import { filtered, linked, sentFilters } from '../core/lists'
import { collection } from '../core/records'
import { invalid } from '../core/refusals'
import { back, page } from '../core/replies'
import { get, patch, post } from '../core/routes'
import { fold } from '../core/text'
import { transaction } from '../core/transaction'
import { fileOf, flag, max, oneOf, required, validate } from '../core/validation'
import { readWorkbook } from '../core/workbooks'
import { ownCompany } from './ownCompany'
import { MAY } from './permissions'

/**
 * The single list of allowed values: the type, the validation, the import and the order of the
 * summary all follow from it.
 */
const ZONES = ['cercana', 'lejana', 'extrema'] as const
type Zone = (typeof ZONES)[number]

/** A commune has one record in each company that gave it a zone. */
export const zones = collection<{ id: number; comuna_id: number; zona: Zone }>('fs_zonas')

const PATH = '/fieldservice/{empresa}/zonas'
const CHILE = 1

/** The capital's region has two: lists that follow the old count say XIII. */
const numberOf = (written: unknown) => fold(written).replace(/^xiii$/, 'rm')

function rows() {
  // Keyed by commune, which relies on giveZone never adding a second record for one.
  const given = new Map(zones.all().map(zone => [zone.comuna_id, zone]))
  const ofChile = new Map(regionsOf(CHILE).map(region => [region.id, region.nombre]))
  return communes.all().flatMap(({ id, nombre, region_id }) => {
    const region = ofChile.get(region_id)
    // Communes of other countries' regions are dropped. Those without a zone stay, with zona null,
    // so that they can be listed and given one.
    if (region === undefined) return []
    const zone = given.get(id)
    const updated_at = shownDay(zone?.updated_at) ?? ''
    return [{ id, region, comuna: nombre, zona: zone?.zona ?? null, updated_at }]
  })
}

export function giveZone(comuna_id: number, zona: Zone) {
  // Updates the record if there is one. Always creating would leave duplicates, and rows() would
  // show just one of them.
  const known = zones.first({ comuna_id })
  if (known) zones.update(known.id, { zona })
  else zones.create({ comuna_id, zona })
}

export default [
  get('fieldservice.zonas.index', { path: PATH, permission: MAY.seeZones }, visit => {
    ownCompany(visit)
    const all = rows()
    // Counts over all communes, not the filtered list, so the summary stays the same while
    // somebody searches.
    const count = (wanted: Zone) => all.filter(({ zona }) => zona === wanted).length
    return page('fieldservice/zones/ZonasCercaniaIndex', {
      totalComunas: all.length,
      resumen: Object.fromEntries(ZONES.map(zone => [zone, count(zone)])),
      comunas: linked(filtered(all, { search: ['comuna', 'region'], filters: ['zona'] }), { size: 25 }),
      filters: sentFilters(),
    })
  }),

  patch('fieldservice.zonas.update', { path: `${PATH}/{comuna}`, permission: MAY.seeZones }, visit => {
    ownCompany(visit)
    const { zona } = validate({ zona: [required, oneOf(...ZONES)] })
    const commune = communes.findOrFail(visit.params.comuna)
    giveZone(commune.id, zona)
    return back().with({ success: `${commune.nombre}: zona ${zona}.` })
  }),

  post('fieldservice.zonas.store', { path: PATH, permission: MAY.seeZones }, async visit => {
    ownCompany(visit)
    const { archivo, crear_comunas } = validate({
      archivo: [required, fileOf('xlsx', 'xls', 'csv'), max(5120)],
      crear_comunas: [flag],
    })
    // Reading the file is asynchronous and so comes before the transaction, whose callback is
    // synchronous.
    const { columns, rows: lines } = await readWorkbook(archivo, { most: 5000, field: 'archivo' })
    // Titles are compared folded, as the cells are below. A sheet with only Zona and Comuna is
    // refused whole, with region named as missing.
    const missing = ['zona', 'region', 'comuna'].filter(name => !columns.some(title => fold(title) === name))
    if (missing.length) throw invalid({ archivo: `Faltan columnas: ${missing.join(', ')}.` })

    // Regions are found by their Roman numeral, not by name. Both sides go through numberOf, so
    // XIII in a sheet meets the region stored as RM.
    const byNumber = new Map(
      regions.where({ id_pais: CHILE }).map(region => [numberOf(region.numero_romano), region]),
    )
    const rechazadas: { fila: number; motivo: string; datos: object }[] = []
    let done = 0
    transaction(() => {
      for (const { line, cells } of lines) {
        // Keyed by folded title, so a column can be read as cell.region however its heading was
        // typed. Empty cells become empty text.
        const cell = Object.fromEntries(
          Object.entries(cells).map(([title, text]) => [fold(title), String(text ?? '').trim()]),
        )
        const region = byNumber.get(numberOf(cell.region))
        const zona = ZONES.find(zone => zone === fold(cell.zona))
        // Looked up anew for each line, so a commune created by an earlier line is found by a
        // later one and not created twice. The region must match too, as a name alone may not tell
        // communes apart.
        const known = communes.first(
          one => one.region_id === region?.id && fold(one.nombre) === fold(cell.comuna),
        )
        // Collects and doesn't throw, so one bad line doesn't stop the others. It returns the
        // cells as they were written, and the chain below gives only the first reason that
        // applies.
        const refuse = (motivo: string) => void rechazadas.push({ fila: line, motivo, datos: cells })
        if (!cell.comuna) refuse('Falta la comuna')
        else if (!region) refuse(`La región "${cell.region ?? ''}" no existe`)
        else if (!zona) refuse(`La zona "${cell.zona ?? ''}" no existe`)
        else if (!known && !crear_comunas) refuse(`${cell.comuna} no está entre las comunas`)
        else {
          giveZone(
            known?.id ?? communes.create({ nombre: cell.comuna, region_id: region.id } as never).id,
            zona,
          )
          // Counts lines, not communes: if one appears twice, both lines count and the later zone
          // stays.
          done++
        }
      }
    })
    const configured = done === 1 ? 'Una comuna configurada' : `${done} comunas configuradas`
    return back().with({
      ...(done > 0 ? { success: `${configured}.` } : { warning: 'No se configuró ninguna comuna.' }),
      import_result: { configuradas: done, rechazadas },
    })
  }),
]
