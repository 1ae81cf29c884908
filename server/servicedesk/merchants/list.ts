/*
 * Serves the list of merchants and the ids of those that match its filters. Both routes go through
 * matching(), so that choosing all results covers the same merchants that the list pages through.
 * Incidents and contacts are counted once per request by merchant code, and the filters, the
 * sorting and the shown rows read those counts. Only the rows of the current page are widened with
 * their counts.
 */
import { filtered, paginated, sentFilters } from '../../core/lists'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { agents } from '../incidents/agents'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { merchantContacts, merchants } from './records'

/** How many records each merchant has. */
function countByMerchant(records: readonly { codigo_comercio: string }[]): Map<string, number> {
  const counts = new Map<string, number>()
  // A merchant without records gets no entry at all, instead of a 0. The filters below rely on
  // that: having a key means having at least one record.
  for (const { codigo_comercio } of records)
    counts.set(codigo_comercio, (counts.get(codigo_comercio) ?? 0) + 1)
  return counts
}

/** The merchants that the query asks for, with what hangs from them. */
function matching() {
  const all = countByMerchant(incidents.all())
  // Open is whatever is not "cerrado", so a state added later counts as open too.
  const open = countByMerchant(incidents.where(({ estado }) => estado !== 'cerrado'))
  const people = countByMerchant(merchantContacts.all())
  type Row = (typeof rows)[number]
  const rows = merchants.all()
  const has = (counts: Map<string, number>) => (row: Row) => counts.has(row.codigo_comercio)
  const lacks = (counts: Map<string, number>) => (row: Row) => !counts.has(row.codigo_comercio)
  // The counts are no fields of a merchant, so filtering and sorting by them need functions, while
  // the other filters are named by their field.
  const found = filtered(rows, {
    search: ['codigo_comercio', 'nombre_fantasia', 'razon_social', 'rut', 'dir_concat', 'comuna'],
    filters: [
      'region',
      'comuna',
      'categoria',
      {
        con_incidentes: has(all),
        sin_incidentes: lacks(all),
        con_contactos: has(people),
        sin_contactos: lacks(people),
      },
    ],
    sort: 'nombre_fantasia',
    sortable: {
      incidentes_count: row => all.get(row.codigo_comercio) ?? 0,
      contactos_count: row => people.get(row.codigo_comercio) ?? 0,
    },
  })
  const show = (row: Row) => ({
    ...row,
    incidentes_count: all.get(row.codigo_comercio) ?? 0,
    incidentes_abiertos: open.get(row.codigo_comercio) ?? 0,
    contactos_count: people.get(row.codigo_comercio) ?? 0,
  })
  return { found, show }
}

/** Each region with its communes, of those where there are merchants. */
function places() {
  const regions = new Map<string, Set<string>>()
  for (const { region, comuna } of merchants.all()) {
    // A merchant without a region is left out, even if its commune is known. One with a region but
    // no commune still puts the region on the list.
    if (!region) continue
    const communes = regions.get(region) ?? new Set()
    if (comuna) communes.add(comuna)
    regions.set(region, communes)
  }
  return [...regions]
    .map(([region, communes]) => ({ region, comunas: byName(communes) }))
    .sort((a, b) => a.region.localeCompare(b.region, 'es'))
}

/**
 * Spanish order puts "Ñuñoa" between N and O; a plain sort would put it after Z.
 */
const byName = (names: Iterable<string>) => [...names].sort((a, b) => a.localeCompare(b, 'es'))

export default [
  get('qpl.comercios.index', { permission: MAY.seeMerchants }, ({ user }) => {
    const { found, show } = matching()
    const { data, meta } = paginated(found)
    return page('servicedesk/merchants/ComerciosIndex', {
      comercios: { data: data.map(show), meta },
      filters: sentFilters(),
      lugares: places,
      // A category adds one entry, while an empty or null one becomes an empty list, which flatMap
      // drops.
      categorias: () => byName(new Set(merchants.all().flatMap(({ categoria }) => categoria || []))),
      // Without the right to open incidents the reader gets no agents to choose from.
      agentes: () => (permissionsOf(user).includes(MAY.createIncidents) ? agents() : []),
    })
  }),

  /** All that match the filters, on whatever page they stand. */
  get('qpl.comercios.ids', { path: '/qpl/comercios/api/ids', permission: MAY.seeMerchants }, () =>
    matching().found.map(({ id }) => id),
  ),
]
