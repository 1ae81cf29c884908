/*
 * Gives the demo's technician a day to work on and a history to look back at, along with the
 * permissions to see both. Entries of the day only point to incidents, tickets and tasks by kind
 * and id. Times are counted back from the present, so the closed tasks look recent whenever the
 * demo starts.
 */
import { now } from '../../core/clock'
import { grant } from '../../core/demo'
import { expenseReports } from '../expenses/reports'
import { fieldTasks } from '../tasks/fieldTasks'
import { dayEntries } from './workList'

const MATIAS = 5
const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()

export default function demo() {
  grant('Técnico', ['ver mi jornada', 'optimizar rutas', 'ver mi historial'])
  fillDay()
  fillClosedTasks()
}

/** What he put aside for today, of which one visit is done. */
function fillDay() {
  const add = (tipo: 'incidente' | 'ticket' | 'tarea', registro_id: number) =>
    dayEntries.create({ tecnico_id: MATIAS, tipo, registro_id })
  // Added in the order in which the day is meant to be worked through.
  add('incidente', 106)
  add('incidente', 104)
  add('incidente', 102)
  add('ticket', 501)
  add('tarea', 201)
}

/** A task of each ending; the trips of some can still be reported. */
function fillClosedTasks() {
  // hours tells how long ago the task was closed, and the earlier steps are reckoned from it:
  // closed 20 hours ago, it was assigned 40 and taken 21.5 hours ago. more is spread last, so it
  // can replace these values.
  const add = (id: number, incident: number, hours: number, estado: string, more: object = {}) =>
    fieldTasks.create({
      id,
      numero_tarea: 1,
      qpl_incidente_id: incident,
      tecnico_id: MATIAS,
      nombre_tecnico: 'Matías Araya Huenchullán',
      subtipo: 'retiro_equipo',
      descripcion: 'Retirar el terminal, su cargador y el soporte',
      estado,
      resultado: estado === 'finalizado' ? 'exitoso' : estado,
      fecha_asignacion: hoursAgo(hours + 20),
      fecha_toma: hoursAgo(hours + 1.5),
      fecha_llegada: hoursAgo(hours + 0.8),
      fecha_cierre: hoursAgo(hours),
      ...more,
    })
  add(231, 107, 20, 'finalizado', { datos_retiro: { series: ['PX4107'], fotos: [] } })
  add(232, 108, 71.4, 'sin_exito', { observaciones_cierre: 'cliente_ausente' })
  add(233, 121, 80, 'finalizado')
  add(234, 110, 26, 'en_espera')
  // Cancelled before anybody set out, so the times of taking and arriving are emptied.
  add(235, 122, 50, 'cancelado', { fecha_toma: null, fecha_llegada: null })
  // The id is the report's own; the trip it claims is that of task 233, not 231.
  expenseReports.create({
    id: 231,
    user_id: MATIAS,
    qpl_tarea_id: 233,
    numero_visita: 1,
    tipo_rendicion: 'atencion',
    tipo_transporte: 'bus',
    monto_viaje: 1_540,
    valor_total: 1_540,
    estado: 'rechazado',
    motivo_rechazo: 'Falta la boleta',
    pagado: false,
  })
}
