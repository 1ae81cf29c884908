/*
 * Holds the field tasks and takes a technician's steps of setting out and arriving. A task that is
 * pending, assigned or waiting goes to 'en_ruta', and from there to 'en_sitio'. Both handlers
 * first let steps pass that came too late to matter, then check whose task it is, and then its
 * state; a repeated step changes nothing. The tasks are also made known to the modules that watch
 * open work and changes of technician.
 */
import type { FieldTaskRecord, TaskPickupData } from '@/servicedesk/model/fieldTask'
import { bareState } from '@/servicedesk/model/visitStage'
import { holdsWork } from '../../accounts/users/openWork'
import type { Visit } from '../../core/context'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import { collection, type Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import type { Visit as ClosedVisit } from '../incidents/records'
import { MAY } from '../permissions'
import { formerHand, otherTechnician, sendsTechnicians, visitor, watchHands } from '../visit/formerHands'
import { outlivesAccount } from '../visit/lastVisits'

type Pickup = TaskPickupData & Pick<ClosedVisit, 'direccion_retiro' | 'entrega' | 'firmas'>

export type FieldTask = Omit<
  FieldTaskRecord,
  'incidente' | 'comercio' | 'tecnico' | 'created_at' | 'datos_retiro'
> & {
  /**
   * Either an object or a JSON string, so a reader has to be ready to parse it.
   */
  datos_retiro?: Pickup | string | null
  /** Over because the desk closed its incident. Somebody without a connection may have gone there all the same. */
  cerrada_con_incidente?: boolean
}

export const fieldTasks = collection<FieldTask>('qpl_tareas')

/**
 * 'en_espera' is missing on purpose of the rule below: a waiting task is still open and can be
 * started again.
 */
const CLOSED = ['finalizado', 'sin_exito', 'cancelado']
export const taskIsOpen = ({ estado }: Pick<FieldTask, 'estado'>) => !CLOSED.includes(estado)

/**
 * Having a task isn't enough: assigned and waiting ones don't count, so holdsWork reports just the
 * visits that somebody is on.
 */
const isUnderWay = ({ estado }: FieldTask) => ['en_ruta', 'en_sitio'].includes(bareState(estado))
holdsWork('visita en curso', 'visitas en curso', person =>
  fieldTasks.count(one => one.tecnico_id === person && isUnderWay(one)),
)

sendsTechnicians(fieldTasks, 'tecnico_id', isUnderWay)
// While a task is open, waiting included, it is in its technician's hands; once closed, in
// nobody's. A cancelled one is closed, too, but doesn't count as visited.
watchHands(fieldTasks, {
  atWork: task => (taskIsOpen(task) ? task.tecnico_id : null),
  isVisited: ({ estado }) => !taskIsOpen({ estado }) && estado !== 'cancelado',
})

/** The task, for the technician who has it. */
export function ownTask({ user, params }: Visit): Saved<FieldTask> {
  const task = fieldTasks.findOrFail(params.tarea)
  if (task.tecnico_id === user.id) return task
  throw refused(`La tarea está asignada a ${otherTechnician('qpl_tareas', task, user, task.tecnico_id)}.`)
}

/** Its technician couldn't know that nobody had to come any more: what was done there counts. */
export const wentUnaware = ({ id }: { id: number }, task: FieldTask): boolean =>
  task.tecnico_id === id && !taskIsOpen(task) && task.cerrada_con_incidente === true

/** The task was called off or given to somebody else after this step, which a phone had kept: the end is still to come. */
function isOver(visit: Visit): boolean {
  // The first check is for a task that still has this technician but ended with its incident. The
  // second goes by the time at which the step was made, not by when it arrived.
  const task = fieldTasks.findOrFail(visit.params.tarea)
  if (wentUnaware(visit.user, task)) return true
  return formerHand('qpl_tareas', task, visit.user, madeAt(visit, task)) !== undefined
}

/** A task that had to wait is set out for again. */
const MAY_START = ['pendiente', 'asignado', 'en_espera']
export const TASK_PATH = '/qpl/mi-panel/mis-tareas/{tarea}'

export default [
  post(
    'qpl.mi-panel.mis-tareas.iniciar-ruta',
    { path: `${TASK_PATH}/iniciar-ruta`, permission: MAY.work, guard: visitor },
    visit => {
      // Has to come before ownTask, which would refuse a technician whose task has meanwhile gone
      // to somebody else.
      if (isOver(visit)) return back()
      const task = ownTask(visit)
      const state = bareState(task.estado)
      // Sent again, the step keeps the time and position of the first.
      if (state === 'en_ruta') return back()
      if (!MAY_START.includes(state)) throw refused('Esta tarea ya no se puede iniciar.')
      const { latitud, longitud } = sentPosition()
      // For a task that had to wait, this replaces the start of the earlier trip.
      fieldTasks.update(task.id, {
        estado: 'en_ruta',
        fecha_toma: madeAt(visit, task),
        latitud_toma: latitud,
        longitud_toma: longitud,
      })
      return back()
    },
  ),

  outlivesAccount(
    post(
      'qpl.mi-panel.mis-tareas.registrar-llegada',
      { path: `${TASK_PATH}/registrar-llegada`, permission: MAY.work },
      visit => {
        if (isOver(visit)) return back()
        const task = ownTask(visit)
        const state = bareState(task.estado)
        if (state === 'en_sitio') return back()
        // An arrival can't skip the route: even a waiting task has to be started again first.
        if (state !== 'en_ruta') throw refused('Para registrar tu llegada, primero inicia la ruta.')
        const { latitud, longitud } = sentPosition()
        fieldTasks.update(task.id, {
          estado: 'en_sitio',
          fecha_llegada: madeAt(visit, task),
          latitud_llegada: latitud,
          longitud_llegada: longitud,
        })
        return back()
      },
    ),
    fieldTasks.name,
  ),
]
