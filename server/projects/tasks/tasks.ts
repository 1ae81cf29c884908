/*
 * Serves the task board of a project and takes every change to its tasks: one new task, a batch,
 * an edit, a move between columns and a removal. Each route first lets asked settle the project
 * and the visitor's rights, then validates what was sent, writes it, and ends by announcing the
 * project so that others learn of the change. Creation passes its values through tidy and settled,
 * while edits and moves of an existing task go through changeTask. The field orden is a task's
 * place within its state, and every route that puts a task into a state has to give it one.
 */
import { counted } from '@/lib/format'
import { withMoved } from '@/projects/model/taskOrders'
import { assigneesOf, type ProjectTask, shownTaskStates, taskStates } from '@/projects/model/tasks'
import type { New } from '../../core/records'
import { forbidden, invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, get, patch, post, put } from '../../core/routes'
import { personName } from '../../core/staff'
import {
  integer,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rules,
  required,
  validate,
} from '../../core/validation'
import { announce, asked, partOf } from '../access'
import { subtasksOf, tasksOf } from '../progress'
import { projectTasks } from '../records'
import { shownTasks } from '../shown'
import { changeTask, removeTasks, settled } from './change'
import { TASK_LABELS, taskRules, tidy } from './input'

const ONE = '/proyectos/{proyecto}/tareas/{tarea}'
const MOST = 5000
/** What somebody changes there who sees no more of the tasks. */
const ON_SCHEDULE = ['fecha_inicio', 'fecha_vencimiento', 'porcentaje_avance']

/**
 * Gives the place after the last one in that column, or 0 when the column is empty. It goes by the
 * highest place and not by the number of tasks, so gaps do no harm: places 0, 1 and 4 give 5,
 * where counting would give 3.
 */
const lastPlace = (project: number, state: string) =>
  tasksOf(project).reduce(
    (last, { estado, orden }) => (estado === state ? Math.max(last, orden + 1) : last),
    0,
  )

export default [
  get('proyectos.kanban', { path: '/proyectos/{proyecto}/kanban' }, visit => {
    const { project } = asked(visit, { tab: 'tareas' })
    return { tareas: shownTasks(tasksOf(project.id)) }
  }),

  post('proyectos.store-tarea', { path: '/proyectos/{proyecto}/tareas' }, visit => {
    const { project } = asked(visit, { tab: 'tareas', level: 'manage' })
    const values = tidy(validate(taskRules(project), { labels: TASK_LABELS }))
    // The project, place and creator are set after the spread, so nothing in the settled values
    // can replace them.
    projectTasks.create({
      ...settled(values),
      proyecto_id: project.id,
      orden: lastPlace(project.id, values.estado!),
      creador_id: visit.user.id,
    } as New<ProjectTask>)
    announce(project.id)
    return back().with({ success: 'Tarea creada exitosamente' })
  }),

  post('proyectos.store-tarea-masivo', { path: '/proyectos/{proyecto}/tareas-masivo' }, visit => {
    const { project } = asked(visit, { tab: 'tareas', level: 'manage' })
    // Each rule for a single task is filed under a starred name, so it applies to every row and
    // its errors carry the row: fecha_inicio becomes tareas.*.fecha_inicio, and a fault in the
    // third row is reported as tareas.2.fecha_inicio. The labels below need the same names to be
    // found.
    const rules = Object.fromEntries(
      Object.entries(taskRules(project)).map(([name, demands]) => [`tareas.*.${name}`, demands]),
    ) as Rules
    const labels = Object.fromEntries(
      Object.entries(TASK_LABELS).map(([name, label]) => [`tareas.*.${name}`, label]),
    )
    const sent = visit.input.tareas
    // The raw input is looked at before the rules run, so an empty, missing or oversized batch is
    // turned away before each of its rows is judged.
    if (!Array.isArray(sent) || sent.length === 0) throw invalid({ tareas: 'No hay tareas para crear.' })
    if (sent.length > MOST) throw invalid({ tareas: `Se crean ${MOST} tareas como máximo a la vez.` })
    // The rows are all judged here, before the first one is created. Moving this into the loop
    // would leave half a batch behind when a later row fails.
    const { tareas } = validate(rules, { labels }) as { tareas: Record<string, unknown>[] }
    // Holds the next free place for each state met so far. Only the first row of a state searches
    // the project's tasks: if that gives 5, the rows of that state get 5, 6 and 7.
    const places = new Map<string, number>()
    for (const task of tareas) {
      const values = tidy(task)
      const orden = places.get(values.estado!) ?? lastPlace(project.id, values.estado!)
      places.set(values.estado!, orden + 1)
      projectTasks.create({
        ...settled(values),
        proyecto_id: project.id,
        orden,
        creador_id: visit.user.id,
      } as New<ProjectTask>)
    }
    announce(project.id)
    return back().with({
      success: `${counted(tareas.length, 'tarea creada', 'tareas creadas')} exitosamente`,
    })
  }),

  /** The whole form, the state alone, or what was dragged on the schedule: only what came is judged. */
  put('proyectos.update-tarea', { path: ONE }, visit => {
    // Names with a leading underscore do not count as fields. Otherwise one of them beside estado
    // would make a mere change of state ask for 'manage'.
    const sent = Object.keys(visit.input).filter(name => !name.startsWith('_'))
    const isStateAlone = sent.length === 1 && sent[0] === 'estado'
    const { project, access } = asked(visit, {
      tab: ['tareas', 'cronograma'],
      level: isStateAlone ? 'work' : 'manage',
    })
    // Either tab opens this route, so whoever has the schedule without the tasks is held to the
    // three schedule fields. One other name among those sent refuses the whole request.
    if (!access.tabs.includes('tareas') && sent.some(name => !ON_SCHEDULE.includes(name))) throw forbidden()
    const task = partOf(projectTasks, project, visit.params.tarea)
    const rules: Rules = {
      ...taskRules(project, task),
      porcentaje_avance: [required, number, min(0), max(100)],
    }
    // Rules for fields that were not sent are left out, so a required title does not fail when
    // only a date was dragged.
    const values = validate(
      Object.fromEntries(Object.entries(rules).filter(([name]) => sent.includes(name))),
      {
        labels: TASK_LABELS,
        record: task,
        shown: { ...task, asignados_ids: assigneesOf(task) },
      },
    )
    const next = tidy(values)
    // While a task has a subtask that is not cancelled, its progress cannot be set by hand.
    // Cancelled subtasks do not count, so a task with only those takes a value again.
    if ('porcentaje_avance' in next && subtasksOf(task.id).some(({ estado }) => estado !== 'cancelada'))
      throw refused('El avance de esta tarea sigue a sus subtareas.')
    // Sending the present state again is no move: the task keeps its place and whoever moved it
    // last. A real change puts it at the end of the new column.
    const isMoved = next.estado !== undefined && next.estado !== task.estado
    changeTask(task, {
      ...next,
      ...(isMoved && { orden: lastPlace(project.id, next.estado!), movida_por_id: visit.user.id }),
    })
    announce(project.id)
    return back().with({ success: 'Tarea actualizada exitosamente' })
  }),

  patch('proyectos.mover-kanban', { path: `${ONE}/mover` }, visit => {
    const { project } = asked(visit, { tab: 'tareas', level: 'work' })
    const task = partOf(projectTasks, project, visit.params.tarea)
    const { estado, orden, desde } = validate({
      estado: [required, oneOf(...taskStates.values)],
      orden: [required, integer, min(0)],
      desde: [optional, max(50)],
    })
    // False when the visitor was the last to move the task, so nobody is stopped by their own
    // move. Otherwise it is the name for the message: with desde 'pendiente', a task now in
    // 'en_progreso' and 'completada' wanted, the move is refused. Wanting 'en_progreso' too would
    // pass, as both agree.
    const mover = task.movida_por_id !== visit.user.id && personName(task.movida_por_id)
    if (mover && desde && desde !== task.estado && estado !== task.estado)
      throw refused(`${mover} movió «${task.titulo}» a ${shownTaskStates.label(task.estado)} mientras tanto.`)
    // The moved task gets its state and mover through changeTask; its neighbours are written only
    // if their place really changed.
    for (const { id, orden: place } of withMoved(tasksOf(project.id), task.id, estado, orden)) {
      const { orden: before, updated_at } = projectTasks.findOrFail(id)
      // Who only made room keeps the time of its last change.
      const room = { orden: place, updated_at }
      if (id === task.id) changeTask(task, { estado, orden: place, movida_por_id: visit.user.id })
      else if (before !== place) projectTasks.update(id, room)
    }
    announce(project.id)
    return back()
  }),

  del('proyectos.destroy-tarea', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'tareas', level: 'manage' })
    removeTasks([partOf(projectTasks, project, visit.params.tarea).id])
    announce(project.id)
    return back().with({ success: 'Tarea eliminada exitosamente' })
  }),
]
