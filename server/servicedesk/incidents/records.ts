/*
 * Keeps the collection of incidents and the shared ways of reading one: its stage, names, place,
 * agreed visit, list settings and workbook columns. Lists and exports build on the same small
 * helpers, so a fallback changed in one of them shows up wherever it is used. Loading the module
 * also has effects: at its end it registers with the modules for open work and for technicians'
 * former hands, which call back with a person or an incident.
 */
import { priorities, priorityWeight } from '@/lib/priorities'
import type { CompactField } from '@/servicedesk/exports/compactFields'
import { nameOf } from '@/servicedesk/model/address'
import type {
  CueReceipt,
  IncidentChangeEntry,
  IncidentRecord,
  IncidentVisitRecord,
  WhatsAppMediaItem,
} from '@/servicedesk/model/incident'
import { merchantAddress, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { formatEstadoIncidente, formatFechaAgendamiento } from '@/servicedesk/model/incidenteFormatters'
import { getEstadoTecnicoLabel } from '@/servicedesk/model/QPLEstados'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { holdsWork } from '../../accounts/users/openWork'
import type { ListOptions } from '../../core/lists'
import { collection } from '../../core/records'
import { personName, personOf } from '../../core/staff'
import type { SheetColumn } from '../../core/workbooks'
import { sendsTechnicians, watchHands } from '../visit/formerHands'

/** What a visit left behind, besides what every list of visits shows. */
export type Visit = IncidentVisitRecord & {
  cerrado_por_id?: number
  fotos?: string[]
  series?: string[]
  direccion_retiro?: string
  entrega?: { nombre: string | null; contacto: string | null; tipo: string | null }
  firmas?: string[]
}

/** What a receipt says of its visit, which may be one of a task or of a provider's ticket. */
export type Handover = Pick<Visit, 'numero_visita' | 'series' | 'entrega' | 'cerrado_por_nombre'> &
  Pick<CueReceipt, 'tarea_id' | 'ticket_id'>
export type Receipt = CueReceipt & Handover

/**
 * The visits and receipts of the shared record are swapped for the fuller types above, and
 * `cambios` and `multimedia` are added. `shownIncident` takes these last two out again.
 */
export type Incident = Omit<IncidentRecord, 'historial_visitas' | 'cues'> & {
  historial_visitas: { visitas: Visit[] }
  cues: Receipt[]
  cambios: IncidentChangeEntry[]
  multimedia: WhatsAppMediaItem[]
}

/**
 * The empty lists among the defaults let the code below read `visitas.length` without asking first
 * whether there has been a visit.
 */
export const incidents = collection<Incident>('qpl_incidentes', {
  defaults: {
    estado: 'abierto',
    prioridad: 'media',
    estado_tecnico: 'pendiente_asignacion',
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: [],
    multimedia: [],
  },
})

/**
 * The technician's state alone isn't enough to tell the stage, so the incident's changes go along
 * with it.
 */
export const stageOf = ({ estado_tecnico, cambios }: Incident) => getEtapaVisita(estado_tecnico, cambios)

export const merchantName = ({ nombre_fantasia, razon_social }: Incident) =>
  nombre_fantasia || razon_social || 'comercio'

/** What somebody at the desk opens by hand has none of the acquirer's. */
export const categoryOf = ({ categoria }: Pick<Incident, 'categoria'>) => categoria || 'OTROS'

type Place = Pick<Incident, 'region_validada' | 'region' | 'comuna_validada' | 'comuna'>
/**
 * The region somebody has validated comes first; otherwise the name is drawn from the one that
 * came with the incident. `communeOf` follows the same rule.
 */
export const regionOf = ({ region_validada, region }: Place) => region_validada || nameOf(region)
export const communeOf = ({ comuna_validada, comuna }: Place) => comuna_validada || nameOf(comuna)

/**
 * Gives an empty text, not undefined, when there are no numbers. The export relies on that to fall
 * back on the internal ticket with `||`.
 */
const numbersOf = ({ numeros_qpl }: Incident) =>
  numeros_qpl?.map(({ numero_qpl }) => numero_qpl).join(', ') ?? ''

/** What somebody may type to find an incident, and the orders of its lists. */
export const LIST = {
  search: [
    'incidente',
    'ticket_qpl_interno',
    'codigo_comercio',
    'nombre_fantasia',
    'razon_social',
    'dir_concat',
    'direccion_validada',
    'series_validadas',
    numbersOf,
  ],
  sort: '-created_at',
  sortable: {
    // Sorted by weight, since the alphabet would put the priorities in an order that has nothing
    // to do with urgency.
    prioridad: ({ prioridad }) => priorityWeight(prioridad),
    // Closed incidents share the state 'cerrado', so the result is appended to keep those with the
    // same outcome together.
    estado: ({ estado, resultado_cierre }) => `${estado} ${resultado_cierre ?? ''}`,
    tecnico: ({ tecnico_qpl_id }) => personOf(tecnico_qpl_id)?.nombre,
    // Only the first window counts for this order, whereas `agreedVisit` shows the last one that
    // is filled. Without a first date the value stays empty and no text is built.
    visita: ({ fecha_agendamiento_1, hora_inicio_1 }) =>
      fecha_agendamiento_1 && `${fecha_agendamiento_1} ${hora_inicio_1}`,
  },
  fields: ['created_at', 'incidente', 'nombre_fantasia'],
} satisfies ListOptions<Incident>

/** An incident without what stands beside it on its own pages. */
export function shownIncident({
  cambios: _changes,
  multimedia: _media,
  comentarios: _notes,
  ...incident
}: Incident) {
  // What is left out has to be named in the parameters above; any other field passes through, new
  // ones included.
  return incident
}

/** One row of a list, of which hundreds may travel at once. */
export function listedIncident(incident: Incident) {
  // Starts from `shownIncident`, so a field dropped there is missing from the rows too. Visits and
  // receipts are dropped on top of that, being lists that can grow with each incident.
  const { historial_visitas: _visits, cues: _receipts, ...row } = shownIncident(incident)
  return row
}

/** "Lu - Mi, 10:00 a 13:00": the latest of the agreed times. */
export function agreedVisit(incident: IncidentRecord): string | null {
  // The highest filled number is taken, not the latest day: with windows 1 and 3 filled it is 3,
  // whatever their dates.
  const window = WINDOW_NUMBERS.findLast(number => incident[`fecha_agendamiento_${number}`])
  if (!window) return null
  const hours = [incident[`hora_inicio_${window}`], incident[`hora_fin_${window}`]]
  const day = formatFechaAgendamiento(incident[`fecha_agendamiento_${window}`])
  // '10:00:00' is cut to '10:00', and a missing hour becomes an empty list that `flatMap` drops.
  // With both hours the text is '10:00 a 13:00', with one just that hour, and with none the day
  // stands alone without a comma.
  const span = hours.flatMap(hour => hour?.slice(0, 5) ?? []).join(' a ')
  return [day, span].filter(Boolean).join(', ')
}

/** What a workbook tells of an incident's own fields; `compactFields` has their titles and their order. */
export const EXPORTED = {
  // `satisfies` checks the keys against the known columns without widening the type, so users of
  // `EXPORTED` still see exactly which columns exist.
  incidente: row => row.incidente,
  numeros_qpl: row => numbersOf(row) || row.ticket_qpl_interno,
  estado: row => formatEstadoIncidente(row.estado, row.resultado_cierre),
  prioridad: row => priorities.label(row.prioridad),
  categoria: row => row.categoria,
  created_at: row => row.created_at,
  fecha_cierre: row => row.fecha_cierre,
  codigo_comercio: row => row.codigo_comercio,
  nombre_fantasia: row => row.nombre_fantasia,
  razon_social: row => row.razon_social,
  // Works on a copy whose validated commune is blanked; the commune has a column of its own.
  direccion: row => merchantAddress({ ...row, comuna_validada: null }),
  comuna: communeOf,
  region: regionOf,
  telefono_validado: row => row.telefono_validado,
  correo_validado: row => row.correo_validado,
  agente: row => personName(row.agente_id),
  tecnico: row => personName(row.tecnico_qpl_id),
  // The state may carry more text after a '['. Only the part before it has a label: 'en_sitio [x]'
  // is looked up as 'en_sitio'.
  estado_tecnico: row => getEstadoTecnicoLabel(row.estado_tecnico?.split('[')[0]?.trim()),
  visita: agreedVisit,
  comentarios: row => row.comentarios,
} satisfies Partial<Record<CompactField, SheetColumn<Incident>['value']>>

/**
 * Wider than `isUnderWay` by the stage 'inicio': a technician at that stage already counts as at
 * work for `watchHands`, but not yet as having a visit under way.
 */
const AT_WORK = ['inicio', 'tomar_ticket', 'en_sitio']
const isUnderWay = (incident: Incident) => ['tomar_ticket', 'en_sitio'].includes(stageOf(incident))

// Called with a person to count what that person still holds. Visits count for the technician
// alone, and the same incident may be counted again below.
holdsWork('visita en curso', 'visitas en curso', person =>
  incidents.count(one => one.tecnico_qpl_id === person && isUnderWay(one)),
)
// An incident that isn't closed counts once for a person, even for somebody who is both its agent
// and its technician.
holdsWork('incidente', 'incidentes', person =>
  incidents.count(
    one => one.estado !== 'cerrado' && (one.agente_id === person || one.tecnico_qpl_id === person),
  ),
)

sendsTechnicians(incidents, 'tecnico_qpl_id', isUnderWay)
watchHands(incidents, {
  // Names the technician only while the stage is one of `AT_WORK`; at any other stage nobody is at
  // work on the incident.
  atWork: incident => (AT_WORK.includes(stageOf(incident)) ? incident.tecnico_qpl_id : null),
  // A visit is noticed by the list growing, say from two entries to three. Editing an entry in
  // place doesn't count as one.
  isVisited: ({ historial_visitas: now }, { historial_visitas: then }) =>
    now.visitas.length > then.visitas.length,
})

/** For what hangs from an incident but stands in records of its own. */
export const touch = ({ id }: { id: number }) => void incidents.update(id, {})
