/*
 * Seeds five incidents and six field tasks, shared between two technicians or left without one,
 * and a receipt for the finished visit. Times are counted back from the moment of seeding, so the
 * work looks recent whenever the demo begins. The incidents are created first, because the tasks
 * and the receipt refer to them.
 */
import { fullName } from '@/lib/people'
import { now } from '../../core/clock'
import { dayIn, dayOf, localTime } from '../../core/days'
import { grant } from '../../core/demo'
import { users } from '../../core/staff'
import { incidents } from '../incidents/records'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { copiedFrom } from '../merchants/records'
import { MAY } from '../permissions'
import { makeReceipt } from '../receipts/receipts'
import { demoPhoto } from './demoPhotos'
import { type FieldTask, fieldTasks } from './fieldTasks'

const AGENT = 4
const MATIAS = 5
const JAVIERA = 6

const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()
/** Visits are in time or late whatever the hour at which the demo begins. */
const fullHour = (hours: number) => `${localTime(hoursAgo(hours)).slice(11, 13)}:00`

/**
 * Numbers and priority follow from the id: 5301 becomes QPL-21301 and PV-75301, with 'alta'
 * because it is odd.
 */
function addIncident(id: number, shop: number) {
  return incidents.create({
    id,
    incidente: `QPL-${16_000 + id}`,
    ticket_qpl_interno: `PV-${70_000 + id}`,
    estado: 'en_proceso',
    prioridad: id % 2 ? 'alta' : 'media',
    estado_tecnico: 'pendiente_asignacion',
    agente_id: AGENT,
    ...copiedFrom(DEMO_SHOPS[shop]!),
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: [],
    multimedia: [],
    created_at: hoursAgo(160),
  })
}

/**
 * The course of a visit that ended so many hours ago: with 5, it was assigned 25 hours ago, begun
 * 6.4 and reached 5.6 hours ago. The caller adds the end itself.
 */
const steps = (hours: number) => ({
  fecha_asignacion: hoursAgo(hours + 20),
  fecha_toma: hoursAgo(hours + 1.4),
  latitud_toma: -33.4372,
  longitud_toma: -70.6506,
  fecha_llegada: hoursAgo(hours + 0.6),
  latitud_llegada: -33.4545,
  longitud_llegada: -70.601,
})

/**
 * What is passed in `more` comes last and replaces the defaults, such as the assignment date that
 * steps brings along.
 */
function addTask(id: number, incident: number, technician: number | null, more: Partial<FieldTask>) {
  const user = users.find(technician)
  return fieldTasks.create({
    id,
    numero_tarea: 1,
    qpl_incidente_id: incident,
    tecnico_id: technician,
    nombre_tecnico: user && fullName(user),
    asignado_por: { nombre: 'Camila', apellido: 'Muñoz Paredes' },
    subtipo: 'retiro_equipo',
    descripcion: 'Retirar los terminales que ya no se usan',
    estado: 'pendiente',
    fecha_asignacion: technician ? hoursAgo(30) : null,
    created_at: hoursAgo(50),
    ...more,
  })
}

/** Field work in every state. One visit left everything that a register can hold, old entries among it. */
export default function demo() {
  grant('Coordinador', [MAY.seeTasks, MAY.createTasks, MAY.editEquipment])
  // Takes the shops 3, 10, 17, 24 and 31, so DEMO_SHOPS needs at least 32 entries.
  for (let index = 0; index < 5; index++) addIncident(5301 + index, 3 + index * 7)

  const found = demoPhoto('PX5301')
  // Three entries below point at this same picture, so its path is kept instead of calling
  // demoPhoto again.
  const taken = demoPhoto('PX5302')
  // The visit falls within its planned hours: seeded at 15:20, they run from 08:00 to 11:00, with
  // the arrival at 09:44 and the end at 10:20. The pickup data is a JSON string here, and the
  // serials mix plain strings with objects, one of them without a serial; whatever reads tasks has
  // to take all these shapes.
  addTask(5301, 5301, MATIAS, {
    ...steps(5),
    estado: 'finalizado',
    resultado: 'exitoso',
    fecha_programada: dayOf(hoursAgo(4)),
    hora_inicio: fullHour(7),
    hora_fin: fullHour(4),
    fecha_cierre: hoursAgo(5),
    evidencias: [demoPhoto()],
    datos_retiro: JSON.stringify({
      series: [{ serie: 'PX5302', modelo: 'MOVE 2500', foto_path: taken }],
      fotos: [taken, demoPhoto('PX5303')],
    }),
    series_registradas: [
      'PX5300',
      { serie: '', estado: 'Registrada' },
      { serie: 'PX5301', modelo: 'DESK 3500', estado: 'Instalada', foto_path: found },
      { serie: 'PX5302', modelo: 'MOVE 2500', estado: 'Retirada', foto_path: taken },
      { serie: 'PX5304', modelo: 'MOVE 2500', estado: 'Adicional' },
    ],
  })
  const incident = incidents.findOrFail(5301)
  const receipt = makeReceipt(incident, {
    numero_visita: 1,
    tarea_id: 5301,
    series: ['PX5302'],
    cerrado_por_nombre: 'Matías Araya Huenchullán',
    entrega: { nombre: 'Marta Ovalle', contacto: '+56981234410', tipo: 'telefono' },
  })
  incidents.update(incident.id, { cues: [receipt] })
  // Second task of the same incident, hence its number. Nobody has it, so it gets no assignment
  // date.
  addTask(5302, 5301, null, { numero_tarea: 2, subtipo: 'mantenimiento', descripcion: null })

  addTask(5303, 5302, JAVIERA, { estado: 'asignado', fecha_programada: dayIn(1), hora_inicio: '15:00' })
  // Planned for the day of 52 hours ago but ended 28 hours ago, so it was late. Its evidence is an
  // object with photos, not a plain list of paths as in the first task.
  addTask(5304, 5303, MATIAS, {
    ...steps(28),
    estado: 'sin_exito',
    resultado: 'sin_exito',
    fecha_programada: dayOf(hoursAgo(28 + 24)),
    fecha_cierre: hoursAgo(28),
    evidencias: { fotos: [{ path: demoPhoto() }] },
  })
  // It has a result and a closing time although it still counts as open: they belong to the trip
  // that was made, not to the task.
  addTask(5305, 5304, JAVIERA, {
    ...steps(3),
    estado: 'en_espera',
    resultado: 'en_espera',
    fecha_cierre: hoursAgo(3),
  })
  // Has no number, a case for which callOff falls back on the id.
  addTask(5306, 5305, null, {
    numero_tarea: null,
    estado: 'cancelado',
    resultado: 'cancelado',
    subtipo: 'instalacion',
    fecha_cierre: hoursAgo(40),
  })
}
