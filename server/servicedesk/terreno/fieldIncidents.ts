import { bareState } from '@/servicedesk/model/visitStage'
import type { BoardRow } from '@/servicedesk/terreno/boardRow'
import { communes, regions } from '../../accounts/geography/records'
import { now, nowIso } from '../../core/clock'
import { dayOf } from '../../core/days'
import type { Fields } from '../../core/fields'
import { filtered } from '../../core/lists'
import { personName, personOf } from '../../core/staff'
import { fold } from '../../core/text'
import { communeOf, type Incident, incidents, LIST, regionOf } from '../incidents/records'

/** Whoever gives an incident to a technician starts its waiting time. */
incidents.whenSaved(({ action, record, before }) => {
  if (action === 'removed' || !record.tecnico_qpl_id) return
  if (record.tecnico_qpl_id !== before?.tecnico_qpl_id) {
    incidents.update(record.id, { fecha_asignacion_tecnico: nowIso() })
  }
})

/** What its technician was taken from stays on the boards: somebody has to give it to another one. */
const isInField = ({ tecnico_qpl_id, fecha_asignacion_tecnico, historial_visitas }: Incident) =>
  Boolean(tecnico_qpl_id || fecha_asignacion_tecnico) || historial_visitas.visitas.length > 0

/** The days under which the calendar shows an incident: of its visits or, before the first one, of its assignment. */
function daysOf({ historial_visitas, fecha_asignacion_tecnico, created_at }: Incident): string[] {
  const { visitas } = historial_visitas
  if (visitas.length) return visitas.flatMap(({ fecha_cierre }) => (fecha_cierre ? dayOf(fecha_cierre) : []))
  return [dayOf(fecha_asignacion_tecnico || created_at)]
}

const holds = (fields: (incident: Incident) => unknown[]) => (incident: Incident, text: string) =>
  fold(fields(incident).join('\n')).includes(fold(text.trim()))

const FILTERS: Record<string, (incident: Incident, value: string) => boolean> = {
  estado: ({ estado }, value) => bareState(estado) === value,
  estado_tecnico: ({ estado_tecnico }, value) =>
    (bareState(estado_tecnico) || 'pendiente_asignacion') === value,
  tecnico_id: ({ tecnico_qpl_id }, value) => String(tecnico_qpl_id ?? 'sin_asignar') === value,
  resultado_cierre: ({ resultado_cierre }, value) => resultado_cierre === value,
  buscar_comercio: holds(({ codigo_comercio, nombre_fantasia, razon_social }) => [
    codigo_comercio,
    nombre_fantasia,
    razon_social,
  ]),
  buscar_ticket: holds(({ incidente, ticket_qpl_interno }) => [incidente, ticket_qpl_interno]),
  region_id: (incident, value) => regionOf(incident) === regions.find(value)?.nombre,
  comuna_id: (incident, value) => communeOf(incident) === communes.find(value)?.nombre,
}

/** The longest wait is the highest; what is over waits for nobody, and stands by its age behind it. */
function waitOf({ estado_tecnico, fecha_asignacion_tecnico, created_at }: Incident): number {
  const wait = now() - Date.parse(fecha_asignacion_tecnico || created_at || '')
  return ['finalizado', 'cancelado'].includes(bareState(estado_tecnico)) ? -wait : wait
}

const SORTS: Record<string, (incident: Incident) => unknown> = {
  incidente: ({ incidente }) => incidente,
  comercio: ({ nombre_fantasia, razon_social }) => nombre_fantasia || razon_social,
  region: regionOf,
  comuna: communeOf,
  tecnico: incident => personOf(incident.tecnico_qpl_id)?.nombre,
  estado: ({ estado, estado_tecnico }) => `${estado} ${estado_tecnico ?? ''}`,
  cierre: ({ historial_visitas }) => historial_visitas.visitas.at(-1)?.fecha_cierre,
  asignacion: waitOf,
}
export const USUAL_ORDER = { sort_by: 'asignacion', sort_order: 'desc' }

/** The incidents in the field that the query asks for, in its order. An order that nobody knows is the usual one. */
export function fieldIncidents(query: Fields): Incident[] {
  const order = Object.hasOwn(SORTS, String(query.sort_by)) ? {} : USUAL_ORDER
  const from = String(query.fecha_desde ?? '')
  const until = String(query.fecha_hasta ?? '') || '9999'
  const isInSpan = (incident: Incident) => daysOf(incident).some(day => day >= from && day <= until)
  return filtered(
    incidents.where(isInField),
    {
      search: [...LIST.search, ({ tecnico_qpl_id }) => personName(tecnico_qpl_id)],
      filters: [FILTERS],
      sortable: SORTS,
    },
    { ...query, ...order },
  ).filter(incident => (!from && until === '9999') || isInSpan(incident))
}

/** What the boards show of an incident: hundreds of them travel at once. */
export function boardRow(incident: Incident): BoardRow {
  const { id, incidente, ticket_qpl_interno, codigo_comercio, nombre_fantasia, razon_social } = incident
  const { estado, prioridad, estado_tecnico, resultado_cierre, tecnico_qpl_id } = incident
  const { fecha_asignacion_tecnico, created_at, updated_at, historial_visitas } = incident
  return {
    ...{ id, incidente, ticket_qpl_interno, codigo_comercio, nombre_fantasia, razon_social },
    ...{ estado, prioridad, estado_tecnico, resultado_cierre, tecnico_qpl_id },
    ...{ fecha_asignacion_tecnico, created_at, updated_at },
    tecnico_qpl: personOf(tecnico_qpl_id),
    region_display: regionOf(incident) || null,
    comuna_display: communeOf(incident) || null,
    historial_visitas: {
      visitas: historial_visitas.visitas.map(
        ({ numero_visita, fecha_cierre, resultado, latitud, longitud, cerrado_por_nombre }) => ({
          ...{ numero_visita, fecha_cierre, resultado, latitud, longitud, cerrado_por_nombre },
        }),
      ),
    },
  }
}

/** The regions and communes in which there is field work, for the filters. */
export function fieldPlaces() {
  const rows = incidents.where(isInField)
  const names = { region: new Set(rows.map(regionOf)), commune: new Set(rows.map(communeOf)) }
  const byName = (a: { nombre: string }, b: { nombre: string }) => a.nombre.localeCompare(b.nombre, 'es')
  return {
    regiones: regions
      .where(({ nombre }) => names.region.has(nombre))
      .map(({ id, nombre }) => ({ id, nombre }))
      .sort(byName),
    comunas: communes
      .where(({ nombre }) => names.commune.has(nombre))
      .map(({ id, nombre, region_id }) => ({ id, nombre, region_id }))
      .sort(byName),
  }
}
