/*
 * Fills the demo with incidents at different stages of field work, built from the table ROWS. Each
 * row becomes an incident with its visits, two inventory serials and, after a successful last
 * visit, a receipt. The same visits feed the closing date, the history and the list of changes, so
 * these agree with one another. Afterwards, incidents that have a technician but no assignment
 * date get one.
 */
import type { VisitResult } from '@/servicedesk/model/incident'
import { now } from '../../core/clock'
import { localDay } from '../../core/days'
import { grant } from '../../core/demo'
import { users } from '../../core/staff'
import { type Incident, incidents, type Visit } from '../incidents/records'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { copiedFrom } from '../merchants/records'
import { MAY } from '../permissions'
import { makeReceipt } from '../receipts/receipts'
import { inventorySerials } from '../serials/inventory'
import { demoPhoto } from '../tasks/demoPhotos'

/**
 * Ids follow the order of ROWS from here, so its 14 rows take 5500 to 5513.
 */
const FIRST = 5500
const JAVIERA = 6
const AGENT = 4
const HOUR = 3_600_000

/**
 * Counts back from the clock, so the ages in ROWS hold on whatever day the demo is built: at(0.5)
 * is half an hour ago.
 */
const at = (hours: number) => new Date(now() - hours * HOUR).toISOString()

/** Where each stands, since when its technician has it, and how long ago its visits were closed. */
const ROWS: [state: string, assigned: number, visits?: [hours: number, result: VisitResult][]][] = [
  ['asignado', 0.4],
  ['asignado', 9],
  ['asignado', 80],
  ['en_ruta', 2.5],
  ['en_ruta', 26],
  ['en_sitio', 1.2],
  ['en_sitio [diagnostico]', 7.9],
  ['reparacion', 30],
  ['en_espera', 53, [[28, 'en_espera']]],
  [
    'en_espera',
    200,
    [
      [170, 'en_espera'],
      [98, 'en_espera'],
    ],
  ],
  ['finalizado', 60, [[20, 'exitoso']]],
  [
    'finalizado',
    320,
    [
      [290, 'en_espera'],
      [218, 'en_espera'],
      [146, 'exitoso'],
    ],
  ],
  ['finalizado', 100, [[73, 'sin_exito']]],
  ['cancelado', 120],
]

/** Incidents at every stage of their field work. */
export default function demo() {
  grant('Coordinador', [MAY.followField, MAY.editEquipment])
  for (const [index, row] of ROWS.entries()) addIncident(FIRST + index, row)
  // The rows added above already have their date. updated_at is handed back unchanged, so that
  // filling the gap does not pass for recent work.
  for (const { id, created_at, updated_at } of incidents.where(hasUndatedTechnician)) {
    incidents.update(id, { fecha_asignacion_tecnico: created_at, updated_at })
  }
}

const hasUndatedTechnician = ({ tecnico_qpl_id, fecha_asignacion_tecnico }: Incident) =>
  Boolean(tecnico_qpl_id) && !fecha_asignacion_tecnico

function addIncident(id: number, [estado_tecnico, assigned, closings = []]: (typeof ROWS)[number]) {
  // Steps of 5 through 52 places share no factor, so neighbouring ids get different shops: 5500
  // takes place 44, 5501 takes 49 and 5502 wraps round to 2.
  const shop = DEMO_SHOPS[(id * 5) % 52]!
  const { nombre, apellido } = users.findOrFail(JAVIERA)
  // The id is part of the serial, which keeps it unique among these rows: 5510 has MX55101 and
  // MX55102.
  const serials = [`MX${id}1`, `MX${id}2`]
  const visits = closings.map(([hours, resultado], index): Visit => {
    const isDone = resultado === 'exitoso'
    return {
      numero_visita: index + 1,
      fecha_cierre: at(hours),
      resultado,
      latitud: shop.latitud,
      longitud: shop.longitud,
      cerrado_por_id: JAVIERA,
      cerrado_por_nombre: `${nombre} ${apellido}`,
      observaciones: isDone ? '' : 'El encargado no estaba. Pide volver por la tarde.',
      series: isDone ? [serials[0]!] : [],
      fotos: [demoPhoto(isDone ? `PX${id}` : undefined)],
      entrega: { nombre: 'Marta Ovalle', contacto: '+56981234410', tipo: 'telefono' },
    }
  })
  // ROWS lists visits from the oldest to the latest, so the last one gives the result; without
  // visits it is undefined.
  const result = visits.at(-1)?.resultado
  const isOver = estado_tecnico === 'finalizado'
  // Some fields vary with the id: 5510 becomes QPL-22510, has no ticket number because it divides
  // by 5, and has priority media because it does not divide by 3.
  const incident = incidents.create({
    id,
    incidente: `QPL-${17_000 + id}`,
    ticket_qpl_interno: id % 5 ? `PV-${60_000 + id}` : null,
    estado: isOver ? 'cerrado' : 'coordinado',
    resultado_cierre: isOver ? result : null,
    prioridad: id % 3 ? 'media' : 'alta',
    estado_tecnico,
    agente_id: AGENT,
    tecnico_qpl_id: JAVIERA,
    fecha_asignacion_tecnico: at(assigned),
    ...copiedFrom(shop),
    series_validadas: serials.join(','),
    fecha_cierre: isOver ? visits.at(-1)?.fecha_cierre : null,
    historial_visitas: { visitas: visits },
    cambios: visits.map(({ fecha_cierre, resultado }, index) => ({
      id: index + 1,
      tipo_cambio: resultado === 'en_espera' ? 'visita_espera' : 'cierre',
      created_at: fecha_cierre ?? undefined,
    })),
    cues: [],
    multimedia: [],
    created_at: at(assigned + 20),
  } satisfies Parameters<typeof incidents.create>[0])
  addSerials(incident, serials, result === 'exitoso')
  // A finished incident may still have ended in sin_exito, so the receipt depends on the result
  // and not on the state.
  if (result === 'exitoso') incidents.update(id, { cues: [makeReceipt(incident, visits.at(-1)!)] })
}

/** The first one left with the technician, if anything did. */
function addSerials(incident: Incident, serials: string[], isDone: boolean) {
  const { id, codigo_comercio, historial_visitas } = incident
  const ended = historial_visitas.visitas.at(-1)?.fecha_cierre
  for (const [index, serie] of serials.entries()) {
    // Matches addIncident, where a successful visit lists only the first serial.
    const isTaken = isDone && index === 0
    // For a serial that stays, the last spread is false and adds nothing, so it has no technician
    // and no pick-up date.
    inventorySerials.create({
      serie,
      modelo: 'MOVE 2500',
      estado: isTaken ? 'atendida' : 'pendiente',
      id_incidente: id,
      codigo_comercio,
      retirada: isTaken,
      ...(isTaken && ended && { tecnico_id: JAVIERA, retirada_at: ended, fecha_retiro: localDay(ended) }),
    })
  }
}
