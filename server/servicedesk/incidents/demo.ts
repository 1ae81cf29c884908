/*
 * Fills the incident records with invented cases for a demonstration. State, agent, technician and
 * priority follow from the loop index by remainders, so an incident gets the same ones on every
 * run, while its times are counted back from the present. For each index the incident is created
 * first, then its history, and last an inventory entry for the terminal, if it fetches one.
 */
import { fullName } from '@/lib/people'
import type { VisitWindows } from '@/servicedesk/model/incident'
import { now } from '../../core/clock'
import { dayIn } from '../../core/days'
import { users } from '../../core/staff'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { copiedFrom } from '../merchants/records'
import { entryOf, inventorySerials } from '../serials/inventory'
import { activities, noteText } from './activities'
import { type Incident, incidents } from './records'

const FIRST = 1000
const COUNT = 160
const AGENTS = [4, 95, 96]
const TECHNICIANS = [5, 6]
const CATEGORIES = ['OPN', 'LIMPIEZA', 'CAMBIO DE EQUIPO']
const PRIORITIES = ['media', 'alta', 'baja', 'media', 'critica'] as const
const OPEN_STATES = [
  'abierto',
  'en_proceso',
  'coordinado',
  'pendiente_llamada',
  'buscando_datos',
  'abierto',
  'asignado_proveedor',
  'enviado_a_qpl',
  'escalado_qpl',
  'pendiente_cliente',
]
const RESULTS = [
  'exitoso',
  'sin_exito',
  'equipo_retirado_call',
  'incomunicable',
  'equipo_retirado_qpl',
  'irrecuperable',
  'terreno_con_exito',
  'equipo_perdido_robado',
]
const NOTES = [
  'Confirma horario de atención: de 10 a 19 h.',
  'No contesta. Se vuelve a llamar por la tarde.',
  'Pide que el técnico llame antes de llegar.',
  'El local se cambió a la galería de enfrente.',
]

const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()

/** Incidents in every state, over the last two months. */
export default function demo() {
  for (let index = 0; index < COUNT; index++) addIncident(index)
}

function addIncident(index: number) {
  // The step of 7 shares no factor with 52, so 52 indexes in a row reach each of the first 52
  // shops once. Over 160 incidents each of these shops gets three or four.
  const id = FIRST + index
  // A few merchants have several, some none.
  const shop = DEMO_SHOPS[(index * 7) % 52]!
  // Remainders 3 and 4 are closed, two incidents of every five.
  const isClosed = index % 5 >= 3
  const agent = users.findOrFail(AGENTS[index % AGENTS.length])
  // Hours since the creation: 20 for index 0 and 9 more for each further one, up to 1451, about 60
  // days, for index 159. The other past times are derived from this number so that they fall after
  // the creation: the closing at a third of it, the reopening at a quarter.
  const created = 20 + index * 9
  const state = isClosed ? 'cerrado' : OPEN_STATES[index % OPEN_STATES.length]!
  const hasTechnician = state === 'coordinado' || (isClosed && index % 2 === 0)
  const serial = `VX${shop.id}104`
  const wasReopened = !isClosed && index % 23 === 0
  const incident = incidents.create({
    id,
    incidente: `QPL-${21_000 + index}`,
    ticket_qpl_interno: index % 6 === 5 ? null : `PV-${81_000 + index}`,
    numeros_qpl:
      index % 6 === 5
        ? []
        : [
            {
              id: 1,
              numero_qpl: `PV-${81_000 + index}`,
              origen: 'importacion',
              created_at: hoursAgo(created),
            },
          ],
    estado: state,
    resultado_cierre: isClosed ? RESULTS[index % RESULTS.length] : null,
    prioridad: PRIORITIES[index % PRIORITIES.length]!,
    categoria: CATEGORIES[index % CATEGORIES.length],
    estado_tecnico: hasTechnician ? (isClosed ? 'finalizado' : 'asignado') : 'pendiente_asignacion',
    agente_id: index % 11 === 10 ? null : agent.id,
    tecnico_qpl_id: hasTechnician ? TECHNICIANS[index % TECHNICIANS.length] : null,
    ...copiedFrom(shop),
    ...(index % 3 === 0 && confirmedPlace(shop)),
    ...(state === 'coordinado' && agreedTime(index)),
    // Of a merchant's several incidents the first one fetches the terminal.
    series_validadas: shop.id % 3 && index % 4 === 0 && !entryOf(serial) ? serial : null,
    comentarios:
      index % 2 ? noteText(agent, NOTES[index % NOTES.length]!, now() - (created - 3) * 3_600_000) : null,
    fecha_cierre: isClosed ? hoursAgo(created / 3) : null,
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: wasReopened ? [{ id: 1, tipo_cambio: 'reapertura', created_at: hoursAgo(created / 4) }] : [],
    multimedia: [],
    created_at: hoursAgo(created),
  } as Parameters<typeof incidents.create>[0])
  // Index 12, which is incident 1012, gets a long history of 120 entries; the others get one to
  // four.
  fillHistory(incident, agent, created, index === 12 ? 120 : 1 + (index % 4))
  // This has to follow the creation above, where the serial is looked up: once it is entered here,
  // a later incident of the same shop finds it and goes without.
  if (incident.series_validadas) {
    inventorySerials.create({
      serie: serial,
      estado: isClosed ? 'retirada' : 'pendiente',
      id_incidente: id,
      codigo_comercio: shop.codigo_comercio,
      valorizado: 89_900,
      retirada: isClosed,
    })
  }
}

const confirmedPlace = (shop: (typeof DEMO_SHOPS)[number]) => ({
  direccion_validada: shop.direccion,
  numero_validado: shop.numero,
  local_validado: shop.local,
  comuna_validada: shop.comuna,
  ciudad_validada: shop.ciudad,
  region_validada: shop.region,
})

/**
 * A window of three hours, from two days ago to six days ahead. Index 12 gives day offset 1, as 12
 * % 9 is 3, and the hours 10:00 to 13:00.
 */
const agreedTime = (index: number): VisitWindows => ({
  fecha_agendamiento_1: dayIn((index % 9) - 2),
  hora_inicio_1: `${10 + (index % 4)}:00:00`,
  hora_fin_1: `${13 + (index % 4)}:00:00`,
})

function fillHistory(
  incident: Incident,
  agent: { id: number; nombre: string; apellido: string },
  hours: number,
  count: number,
) {
  // Entries run from oldest to newest at even distances. Dividing by count + 1 keeps the first one
  // after the creation and the last one before now: with 29 hours and two entries they lie about
  // 19.3 and 9.7 hours back. Entry 0 is the assignment, entries 1, 4, 7 and so on are notes, the
  // rest are changes of state.
  for (let entry = 0; entry < count; entry++) {
    const isNote = entry % 3 === 1
    activities.create({
      qpl_incidente_id: incident.id,
      usuario_id: agent.id,
      usuario: { nombre: fullName(agent) },
      tipo: isNote ? 'comentario' : entry === 0 ? 'cambio_asignacion' : 'cambio_estado',
      descripcion: isNote
        ? NOTES[entry % NOTES.length]!
        : entry === 0
          ? `Asignado a ${fullName(agent)}`
          : 'Estado cambiado a En Proceso',
      created_at: hoursAgo((hours * (count - entry)) / (count + 1)),
    })
  }
}
