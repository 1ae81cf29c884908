/*
 * Lets the desk create field tasks, assign the pending ones and call them off, and ends the tasks
 * of an incident that is closed. The new state is stored before the technician is told. Creating
 * and calling off also record an activity on the incident and touch it. Steps sent by a person are
 * dated by madeAt, while endTasksOf takes the present moment.
 */
import { fullName } from '@/lib/people'
import { taskKinds } from '@/servicedesk/model/fieldTask'
import { bareState } from '@/servicedesk/model/visitStage'
import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { madeAt } from '../../core/headers/madeAt'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post, urlOf } from '../../core/routes'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { idOf, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { recordActivity } from '../incidents/activities'
import { type Incident, incidents, merchantName, touch } from '../incidents/records'
import { MAY } from '../permissions'
import { type FieldTask, fieldTasks } from './fieldTasks'

const DAY = /^\d{4}-\d\d-\d\d$/
const HOUR = /^\d\d:\d\d(:\d\d)?$/
const LABELS = { labels: { qpl_incidente_id: 'incidente', tecnico_id: 'técnico', subtipo: 'tipo de tarea' } }

/** Whoever gets a task has to be able to open it. */
function technicianFor(id: number): StaffUser {
  // Refuses an inactive account as well as one without the permission for field work, with the
  // message at the technician's field.
  const technician = users.findOrFail(id)
  if (technician.estado_usuario === 'Activo' && permissionsOf(technician).includes(MAY.work))
    return technician
  throw invalid({ tecnico_id: 'Esta persona no trabaja en terreno: no vería la tarea.' })
}

/**
 * These fields change together, both for a new task and for a pending one. The name is stored as
 * it reads at that moment.
 */
const assigned = (technician: StaffUser, at: string) => ({
  estado: 'asignado',
  tecnico_id: technician.id,
  nombre_tecnico: fullName(technician),
  fecha_asignacion: at,
})

/**
 * Without `news` it announces an assignment and adds `valores`; with `news`, the title and text
 * replace the defaults because they are spread after them.
 */
function tellTechnician(
  { id, tecnico_id, qpl_incidente_id, subtipo }: FieldTask,
  news?: { titulo: string; mensaje: string },
) {
  const incident = incidents.find(qpl_incidente_id)
  // A pending task that is called off may have no technician, and then there is nobody to tell.
  if (!tecnico_id || !incident) return
  notify({
    usuario_id: tecnico_id,
    tipo: 'asignacion',
    titulo: 'Tarea de terreno asignada',
    mensaje: `${taskKinds.label(subtipo)} en ${merchantName(incident)}`,
    ...news,
    url: urlOf('qpl.mi-panel.mis-tareas.show', { tarea: id }),
    valores: news
      ? undefined
      : { ticket_numero: incident.incidente, contacto_nombre: merchantName(incident) },
  })
}

const stateOf = ({ estado }: FieldTask) => bareState(estado)
/** Nobody has set out yet. */
const MAY_CANCEL = ['pendiente', 'asignado']

function escalate(visit: Visit) {
  const { tecnico_id, hora_inicio, hora_fin, subtipo, ...sent } = validate(
    {
      qpl_incidente_id: [required, idOf(incidents)],
      tecnico_id: [optional, idOf(users)],
      subtipo: [optional, oneOf(...taskKinds.values)],
      descripcion: [optional, max(2000)],
      fecha_programada: [optional, matches(DAY)],
      hora_inicio: [optional, matches(HOUR)],
      hora_fin: [optional, matches(HOUR)],
    },
    LABELS,
  )
  // Text comparison follows the clock here because hours have two digits: '09:30' comes before
  // '10:00'. Equal times are refused, and so is a visit past midnight, such as 23:00 to 01:00.
  if (hora_inicio && hora_fin && hora_fin <= hora_inicio)
    throw invalid({ hora_fin: 'La hora de fin debe ser posterior a la de inicio.' })
  // Checked before anything is created, so that a refusal leaves no task behind.
  const technician = tecnico_id ? technicianFor(tecnico_id) : undefined
  const at = madeAt(visit)
  const { user } = visit
  // The number goes one above the highest, not by the count: beside 1, 3 and a task without a
  // number, the new one is 4. The 0 in Math.max gives the first task 1; without it, an empty list
  // would yield -Infinity.
  const siblings = fieldTasks.where({ qpl_incidente_id: sent.qpl_incidente_id })
  const task = fieldTasks.create({
    ...sent,
    numero_tarea: Math.max(0, ...siblings.map(({ numero_tarea }) => numero_tarea ?? 0)) + 1,
    subtipo: subtipo ?? 'visita_tecnica',
    hora_inicio,
    hora_fin,
    asignado_por: { nombre: user.nombre, apellido: user.apellido },
    created_at: at,
    ...(technician ? assigned(technician, at) : { estado: 'pendiente', tecnico_id: null }),
  })
  const what = `Tarea de terreno ${task.numero_tarea}: ${taskKinds.label(task.subtipo)}`
  recordActivity({ id: task.qpl_incidente_id }, user, 'tarea', what)
  touch({ id: task.qpl_incidente_id })
  tellTechnician(task)
  return back().with({ success: 'Tarea de terreno creada' })
}

function assign(visit: Visit) {
  const task = fieldTasks.findOrFail(visit.params.ticket)
  const { tecnico_id } = validate({ tecnico_id: [required, idOf(users)] }, LABELS)
  // The same assignment sent twice succeeds without a second notification.
  if (stateOf(task) === 'asignado' && task.tecnico_id === tecnico_id) return back()
  // This also refuses a task that somebody else already has: assigning doesn't pass work from one
  // technician to another.
  if (stateOf(task) !== 'pendiente') throw refused('La tarea ya no está pendiente.')
  const technician = technicianFor(tecnico_id)
  // Goes by the record that update returns, since the one read above may have no technician yet.
  tellTechnician(fieldTasks.update(task.id, assigned(technician, madeAt(visit))))
  return back().with({ success: `Tarea asignada a ${fullName(technician)}` })
}

/**
 * Doesn't look at the state itself: cancel and endTasksOf check beforehand that nobody has set
 * out. The technician stays on the task, and so can be told.
 */
function callOff(task: Saved<FieldTask>, { id, nombre, apellido }: StaffUser, motivo: string, at: string) {
  fieldTasks.update(task.id, {
    estado: 'cancelado',
    resultado: 'cancelado',
    motivo_cancelacion: motivo,
    cancelado_por: { nombre, apellido },
    fecha_cierre: at,
  })
  const what = `Tarea de terreno ${task.numero_tarea ?? task.id} cancelada: ${motivo}`
  recordActivity({ id: task.qpl_incidente_id }, { id, nombre, apellido }, 'tarea', what)
  touch({ id: task.qpl_incidente_id })
  tellTechnician(task, { titulo: 'Tarea de terreno cancelada', mensaje: motivo })
}

/** The desk has ended an incident: nobody has to set out for its tasks any more, to go on, or to come back. */
export function endTasksOf(incident: Incident, author: StaffUser, result: string): void {
  const motivo = `Incidente ${incident.incidente} cerrado: ${result}`
  const at = nowIso()
  for (const task of fieldTasks.where({ qpl_incidente_id: incident.id })) {
    // Tasks in 'en_sitio' and those already closed match neither branch and are left untouched,
    // without the flag below.
    const state = stateOf(task)
    if (MAY_CANCEL.includes(state)) callOff(task, author, motivo, at)
    else if (state === 'en_ruta' || state === 'en_espera') {
      // Somebody has travelled for it, and reports that trip.
      const end = { resultado: 'sin_exito', fecha_cierre: at, observaciones_cierre: motivo }
      // A trip under way gets its result and end here. For a waiting task the spread adds nothing,
      // so what its earlier visit recorded isn't overwritten.
      fieldTasks.update(task.id, { estado: 'sin_exito', ...(state === 'en_ruta' && end) })
      tellTechnician(task, { titulo: 'Ya no hay que ir', mensaje: motivo })
    } else continue
    // Marks the tasks that were ended just now. wentUnaware relies on it to tell them from tasks
    // that were closed in another way.
    fieldTasks.update(task.id, { cerrada_con_incidente: true })
  }
}

function cancel(visit: Visit) {
  const task = fieldTasks.findOrFail(visit.params.ticket)
  const { motivo } = validate({ motivo: [required, max(500)] })
  // A repeated request succeeds but keeps the first reason, author and date, and tells nobody
  // again.
  if (stateOf(task) === 'cancelado') return back()
  if (!MAY_CANCEL.includes(stateOf(task)))
    throw refused('El técnico ya salió: la tarea no se puede cancelar.')
  callOff(task, visit.user, motivo, madeAt(visit))
  return back().with({ success: 'Tarea cancelada' })
}

/**
 * assign and cancel read the task's id from {ticket}, so the parameter has to keep this name.
 */
const below = (last: string) => ({ path: `/qpl/terreno/tickets/{ticket}/${last}`, permission: MAY.seeTasks })

export default [
  post('qpl.terreno.tickets.store', { permission: MAY.createTasks }, escalate),
  post('qpl.terreno.tickets.asignar', below('asignar'), assign),
  post('qpl.terreno.tickets.cancelar', below('cancelar'), cancel),
]
