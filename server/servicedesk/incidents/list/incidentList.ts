/*
 * Serves the list of incidents, the ids of everything it finds and the driving distances from a
 * point. The page and the ids both go through `foundIncidents`, so choosing all covers the same
 * incidents that the filters show. For the page, the found incidents are then cut down by
 * `linked`, and only what remains is made into rows with people, merchant and counts.
 */
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { currentVisit } from '../../../core/context'
import type { Fields } from '../../../core/fields'
import { filtered, linked, sentFilters } from '../../../core/lists'
import { page } from '../../../core/replies'
import { get, post } from '../../../core/routes'
import { personOf, type StaffUser, technicians } from '../../../core/staff'
import { integer, list, max, number, required, validate } from '../../../core/validation'
import { contactsOf, merchantOf } from '../../merchants/records'
import { MAY } from '../../permissions'
import { agents } from '../agents'
import { communeOf, type Incident, incidents, LIST, listedIncident, regionOf } from '../records'
import { incidentFilters } from './filters'
import { askedPoint, distanceTo, drive, nearby } from './nearness'

/** All incidents that the query asks for, in its order. An order that nobody knows is none. */
function foundIncidents(user: StaffUser, query: Fields = currentVisit().query): Incident[] {
  // The order is taken out of the query when it is neither a field nor a sortable name, while the
  // filters stay in force. `Object.hasOwn` keeps inherited names such as "constructor" from
  // passing as known.
  const { sort, ...rest } = query
  const isKnown = LIST.fields.includes(String(sort)) || Object.hasOwn(LIST.sortable, String(sort))
  const rows = filtered(
    incidents.all(),
    { ...LIST, filters: [incidentFilters(user)] },
    isKnown ? query : rest,
  )
  return nearby(rows, query)
}

function row(incident: Incident, countOf: (code: string) => number, query: Fields): IncidentRow {
  // An incident whose merchant isn't found still gets a row, with null in place of the merchant.
  const merchant = merchantOf(incident)
  const point = askedPoint(query)
  // Without a point there is no distance, and the field is then left out of the row. Otherwise it
  // is rounded to two decimals: 3.14159 becomes 314 / 100, which is 3.14.
  const distance = point && distanceTo(point, incident)
  return {
    ...listedIncident(incident),
    agente: personOf(incident.agente_id),
    tecnico_qpl: personOf(incident.tecnico_qpl_id),
    comercio: merchant
      ? { id: merchant.id, nombre_fantasia: merchant.nombre_fantasia, contactos: contactsOf(incident) }
      : null,
    tickets_comercio: countOf(incident.codigo_comercio),
    ...(distance !== undefined && { distancia_km: Math.round(distance * 100) / 100 }),
  }
}

function shownPage(user: StaffUser, query: Fields) {
  const found = linked(foundIncidents(user, query))
  // The counts cover all incidents of a merchant, also closed ones and those that the filters
  // leave out. One pass over the collection, limited to the codes in these rows, replaces a search
  // for each row.
  const codes = new Set(found.data.map(({ codigo_comercio }) => codigo_comercio))
  const counts = new Map<string, number>()
  for (const { codigo_comercio: code } of incidents.all()) {
    if (codes.has(code)) counts.set(code, (counts.get(code) ?? 0) + 1)
  }
  return { ...found, data: found.data.map(incident => row(incident, code => counts.get(code) ?? 1, query)) }
}

const distinct = (values: (string | null | undefined)[]) =>
  [...new Set(values)]
    .filter((value): value is string => Boolean(value))
    .sort((a, b) => a.localeCompare(b, 'es'))

/** With a point and without a word on the order, the distance doesn't order the list. */
function appliedFilters(query: Fields): Fields {
  // What matters is whether the key was sent, not its value, so an explicit choice stays as it is.
  const filters = sentFilters()
  return askedPoint(query) && !('ordenar_distancia' in filters)
    ? { ...filters, ordenar_distancia: false }
    : filters
}

export default [
  get('qpl.incidentes.index', { permission: MAY.seeIncidents }, ({ user, query }) => {
    // The values are handed over as functions, `agents` and `technicians` included, so nothing is
    // computed at this point. The number of open incidents and the options for the filters come
    // from all incidents and don't shrink with the filters.
    return page('servicedesk/incidents/list/IncidentList', {
      incidentes: () => shownPage(user, query),
      filters: () => appliedFilters(query),
      abiertos: () => incidents.count(({ estado }) => !countsAsClosed(estado)),
      agentes: agents,
      tecnicos: technicians,
      categorias: () => distinct(incidents.all().map(({ categoria }) => categoria)),
      regiones: () => distinct(incidents.all().map(regionOf)),
      comunas: () => distinct(incidents.all().map(communeOf)),
    })
  }),

  get('qpl.incidentes.todos-ids', { permission: MAY.seeIncidents }, ({ user, query }) => ({
    todos_ids: foundIncidents(user, query).map(({ id }) => id),
  })),

  post('qpl.incidentes.calcular-distancias-driving', { permission: MAY.seeIncidents }, () => {
    const { origin_lat, origin_lng, incidente_ids } = validate({
      origin_lat: [required, number],
      origin_lng: [required, number],
      incidente_ids: [required, list, max(25)],
      'incidente_ids.*': [integer],
    })
    const origin = { lat: origin_lat, lng: origin_lng }
    // Ids that no longer exist drop out here, so the answer, keyed by id, has no entry for them
    // and the others still get theirs.
    const places = incidente_ids.flatMap(id => incidents.find(id) ?? [])
    return { distancias: Object.fromEntries(places.map(place => [place.id, drive(origin, place)])) }
  }),
]
