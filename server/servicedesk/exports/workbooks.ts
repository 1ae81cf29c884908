/*
 * Turns a list of incidents into four workbooks: a full one, a compact one with chosen fields, one
 * of retrieved serials and one of field visits. Each builder hands a name, a list of columns and
 * the rows to `workbook`; a column is a title with a function that reads its value from one row.
 * The last two first spread the incidents out into smaller rows and share the leading columns in
 * PLACE, so their row types must carry the incident. The retrieved serials are the one case that
 * can answer with an error.
 */
import { COMPACT_KEYS, type CompactField } from '@/servicedesk/exports/compactFields'
import { merchantAddress } from '@/servicedesk/model/incident'
import { json } from '../../core/replies'
import { personName } from '../../core/staff'
import { type SheetColumn, workbook } from '../../core/workbooks'
import { agreedVisit, communeOf, type Incident, incidents, type Visit } from '../incidents/records'
import { inventorySerials } from '../serials/inventory'
import { terminalSerials } from '../serials/serials'
import { byKey, incidentColumns } from './columns'

/** Everything about an incident: what a compact workbook may hold, and how it ended. */
export function fullWorkbook(rows: Incident[]): Promise<Response> {
  const columns = incidentColumns()
  return workbook(
    'incidentes',
    [
      ...COMPACT_KEYS.map(key => columns[key]),
      { title: 'Medio de coordinación', value: row => row.medio_coordinacion },
      { title: 'Motivo de baja', value: row => row.motivo_baja },
      { title: 'Enviado a QPL', value: row => row.enviado_qpl },
    ],
    rows,
  )
}

export function compactWorkbook(rows: Incident[], fields: CompactField[]): Promise<Response> {
  // Columns come out in the order of `fields`, so the caller decides both which ones appear and
  // where they stand.
  const columns = incidentColumns()
  return workbook(
    'incidentes_compacto',
    fields.map(field => columns[field]),
    rows,
  )
}

/**
 * These read nothing but `incident`, which lets them stand in front of any row type that has it,
 * whatever else the row holds.
 */
const PLACE: SheetColumn<{ incident: Incident }>[] = [
  { title: 'N° de incidente', value: ({ incident }) => incident.incidente },
  { title: 'N° QPL', value: ({ incident }) => incident.ticket_qpl_interno },
  { title: 'Código de comercio', value: ({ incident }) => incident.codigo_comercio },
  { title: 'Comercio', value: ({ incident }) => incident.nombre_fantasia },
  { title: 'Comuna', value: ({ incident }) => communeOf(incident) },
]

/**
 * `by` is filled from visits alone; a serial known just from the inventory leaves "Retirada por"
 * blank.
 */
type Taken = { incident: Incident; serie: string; at?: string | null; by?: string | null }

/** One row for each terminal that left its merchant, as technicians closed their visits or the warehouse noted it. */
export function retrievedSerials(rows: Incident[]): Promise<Response> | Response {
  // Grouped once, before the loop, under the id as text; the lookup below has to turn the
  // incident's id into text as well, or nothing would match.
  const noted = byKey(
    inventorySerials.where(({ retirada }) => retirada === true),
    ({ id_incidente }) => String(id_incidente),
  )
  const known = new Map(terminalSerials.all().map(terminal => [terminal.serie, terminal]))
  const taken = rows.flatMap(incident => {
    // Keyed by serial, so an incident lists each serial once. The inventory goes in first and the
    // visits after it: a serial found in both ends up with the visit's closing date and the name
    // of whoever closed it.
    const found = new Map<string, Taken>()
    for (const { serie, retirada_at, fecha_retiro } of noted.get(String(incident.id)) ?? [])
      found.set(serie, { incident, serie, at: retirada_at ?? fecha_retiro ?? incident.fecha_cierre })
    for (const { resultado, series, fecha_cierre, cerrado_por_nombre } of incident.historial_visitas
      .visitas) {
      // Serials written down in a visit that failed or is still waiting did not leave the merchant
      // through it.
      if (resultado !== 'exitoso') continue
      for (const serie of series ?? [])
        found.set(serie, { incident, serie, at: fecha_cierre, by: cerrado_por_nombre })
    }
    // `found` starts afresh for each incident, so a serial retrieved under two incidents takes two
    // rows.
    return [...found.values()]
  })
  if (!taken.length) return json({ error: 'Estos incidentes no tienen series retiradas.' }, 422)
  return workbook(
    'series_retiradas',
    [
      ...PLACE,
      { title: 'Serie', value: ({ serie }) => serie },
      { title: 'DDLL', value: ({ serie }) => known.get(serie)?.ddll },
      { title: 'Valorizado', value: ({ serie }) => known.get(serie)?.valorizado, format: '#,##0' },
      { title: 'Retirada', value: ({ at }) => at },
      { title: 'Retirada por', value: ({ by }) => by },
    ],
    taken,
  )
}

const RESULTS = { exitoso: 'Exitoso', sin_exito: 'Sin éxito', en_espera: 'En espera' }

/** One row for each visit; an incident that nobody visited yet has one all the same. */
export function fieldWorkbook(rows: Incident[]): Promise<Response> {
  const visits = rows.flatMap(incident => {
    const { visitas } = incident.historial_visitas
    // The position stands in for a missing visit number: the third visit without one shows 3.
    const known: { incident: Incident; visit?: Visit; number?: number }[] = visitas.map((visit, index) => ({
      incident,
      visit,
      number: visit.numero_visita ?? index + 1,
    }))
    return known.length ? known : [{ incident }]
  })
  // Address, agreed date and technician belong to the incident, so they repeat on each row of its
  // visits.
  return workbook(
    'exportacion_terreno',
    [
      ...PLACE,
      { title: 'Dirección', value: ({ incident }) => merchantAddress(incident) },
      { title: 'Visita agendada', value: ({ incident }) => agreedVisit(incident) },
      { title: 'Técnico', value: ({ incident }) => personName(incident.tecnico_qpl_id) },
      { title: 'N° de visita', value: ({ number }) => number },
      { title: 'Fecha de la visita', value: ({ visit }) => visit?.fecha_cierre ?? visit?.fecha },
      { title: 'Resultado', value: ({ visit }) => visit?.resultado && RESULTS[visit.resultado] },
      { title: 'Cerrada por', value: ({ visit }) => visit?.cerrado_por_nombre },
      { title: 'Series', value: ({ visit }) => visit?.series?.join(', ') },
      { title: 'Observaciones', value: ({ visit }) => visit?.observaciones },
    ],
    visits,
  )
}

/** The company's own among these ids, in their order. */
export const chosenIncidents = (ids: number[]): Incident[] => ids.flatMap(id => incidents.find(id) ?? [])
