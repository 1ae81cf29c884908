/*
 * Serves the agenda: a calendar with filters, the tasks of the coming days, the forms to plan and
 * edit a task, and a quick change of its state. Both views of the index start from the same
 * filtered and sorted tasks, but only the calendar heeds the dates and the switches for done and
 * overdue ones. Whatever the forms save passes through sound, which judges the task as a whole and
 * fills in its company.
 */
import { type CrmTask, TASK_KINDS, type TaskKind, taskPriorities, taskStates } from '@/crm/model/tasks'
import { fullName } from '@/lib/people'
import type { Visit } from '../../core/context'
import { dayIn, today } from '../../core/days'
import { filtered, sentFilters } from '../../core/lists'
import { invalid } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch } from '../../core/routes'
import { users } from '../../core/staff'
import {
  date,
  flag,
  idOf,
  matches,
  max,
  number,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { customerOf } from '../activities/tasks'
import { atWork, peopleFor } from '../people'
import { MAY } from '../permissions'
import { companies, contacts, deals, tasks } from '../records'
import { googleEvents } from './googleEvents'

/**
 * Narrower than its namesake in activities/tasks.ts: a cancelled task doesn't count as done here,
 * so it stays on the calendar without the switch for completed ones.
 */
const isDone = ({ estado }: CrmTask) => estado === 'completada'
/**
 * A task without an end lasts one day. Empty text means that it has no day at all, which isOverdue
 * has to rule out, because it sorts before any date.
 */
export const lastDay = ({ fecha_inicio, fecha_fin }: CrmTask) => fecha_fin ?? fecha_inicio ?? ''
/** Its last day is over, and nobody did it or gave it up. */
export const isOverdue = (task: CrmTask) =>
  lastDay(task) !== '' && lastDay(task) < today() && !['completada', 'cancelada'].includes(task.estado)

/** What the day begins with first; what is done has less to say. */
const byTime = (a: CrmTask, b: CrmTask) => timeOf(a).localeCompare(timeOf(b))
/**
 * Compared as text, first 0 or 1 for done, then the day, then the hour. A task for the whole day
 * has no hour and so comes before one at 09:00 on the same day, and a completed one comes after
 * both.
 */
const timeOf = (task: CrmTask) =>
  `${Number(isDone(task))} ${task.fecha_inicio} ${task.todo_el_dia ? '' : (task.hora_inicio ?? '')}`

/**
 * The names are looked up at each call and are null where the task has no contact or company.
 */
export function shownTask(task: CrmTask) {
  const contact = contacts.find(task.crm_contacto_id)
  const company = companies.find(task.crm_empresa_id)
  return {
    ...task,
    contacto: contact ? { nombre: fullName(contact) } : null,
    crm_empresa: company ? { nombre_empresa: company.nombre_empresa } : null,
  }
}

const words = (options: { value: string; label: string }[]) =>
  Object.fromEntries(options.map(({ value, label }) => [value, label]))

/** A day more on either side: whoever travels has another today. */
const COMING_DAYS = Array.from({ length: 10 }, (_, index) => index - 1)

function agenda({ query, user }: Visit) {
  // An empty bound is open. A task counts when its days overlap the range: one from 5 to 8 March
  // is shown from 7 March on, although it began earlier.
  const from = String(query.fecha_inicio ?? '')
  const until = String(query.fecha_fin ?? '')
  const asked = filtered(tasks.all(), { filters: ['estado', 'tipo_tarea', 'prioridad'] }).sort(byTime)
  const isBetween = (task: CrmTask) =>
    (!from || lastDay(task) >= from) && (!until || (task.fecha_inicio ?? '') <= until)
  // Asking for the state completada alone must show completed tasks too; otherwise the filter
  // would pick them and the calendar would hide them again.
  const alsoDone = query.mostrar_completadas === '1' || query.estado === 'completada'
  const alsoOverdue = query.mostrar_vencidas === '1'
  const onCalendar = asked.filter(
    task => isBetween(task) && (alsoDone || !isDone(task)) && (alsoOverdue || !isOverdue(task)),
  )
  // Whoever completes a task still finds it among those of its day. Dates for the calendar leave no day empty here.
  const tasksOf = (day: string) =>
    asked.filter(task => (task.fecha_inicio ?? '') <= day && lastDay(task) >= day)
  // The coming days run from yesterday to eight days ahead, ten in all, and a task of several days
  // appears under each of them. Google events are handed over as a function, so nothing is fetched
  // while this object is built.
  return page('crm/agenda/CrmAgenda', {
    tareas: onCalendar.map(shownTask),
    tareasPorDia: Object.fromEntries(
      COMING_DAYS.map(distance => [dayIn(distance), tasksOf(dayIn(distance)).map(shownTask)]),
    ),
    eventosGoogle: () => (user.google_linked ? googleEvents() : []),
    estados: words(taskStates.options),
    tiposTarea: Object.fromEntries(Object.entries(TASK_KINDS).map(([kind, { label }]) => [kind, label])),
    filters: sentFilters(),
  })
}

/**
 * Serves both forms. Only a new task gets initial values: its planner as assignee, and the company
 * and day that the link named. An unknown company or a day of another shape is left out instead of
 * refused.
 */
function choices({ query, user }: Visit, task?: CrmTask) {
  const company = companies.find(String(query.crm_empresa_id ?? ''))
  return {
    empresas: companies
      .all()
      .map(({ id, nombre_empresa }) => ({ id, nombre_empresa }))
      .sort((a, b) => a.nombre_empresa.localeCompare(b.nombre_empresa, 'es')),
    contactos: contacts
      .all()
      .map(contact => ({
        id: contact.id,
        nombre: fullName(contact),
        crm_empresa_id: contact.crm_empresa_id ?? null,
      }))
      .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')),
    deals: deals.all().map(({ id, titulo, crm_empresa_id }) => ({ id, titulo, crm_empresa_id })),
    usuarios: peopleFor(MAY.seeAgenda, [task?.asignado_a]).map(({ id, name }) => ({ id, nombre: name })),
    ...(!task && {
      inicial: {
        asignado_a: user.id,
        crm_empresa_id: company?.id,
        ...(DAY.test(String(query.fecha)) && { fecha_inicio: String(query.fecha) }),
      },
    }),
  }
}

/**
 * The function above reads this only when a request comes in, after the module has loaded. Without
 * the g flag, test keeps no position between calls.
 */
const DAY = /^\d{4}-\d\d-\d\d$/
const day = matches(DAY)
const time = matches(/^([01]\d|2[0-3]):[0-5]\d(:\d\d)?$/)

/**
 * The links that must agree with each other; sound compares them with the stored ones to tell
 * whether an edit touched them.
 */
const ABOUT = ['crm_empresa_id', 'crm_contacto_id', 'crm_deal_id'] as const

/** A task's days and hours go forward, and what it is about belongs together. */
function sound(values: Partial<CrmTask>, record?: CrmTask): Partial<CrmTask> {
  // The sent values lie over the stored ones, so that a change of one field is judged together
  // with those that stay.
  const task = { ...record, ...values } as CrmTask
  // An empty text falls back to the first day as well, not only null.
  const fecha_fin = task.fecha_fin || task.fecha_inicio
  if (fecha_fin! < task.fecha_inicio!) throw invalid({ fecha_fin: 'La tarea termina antes de comenzar.' })
  // A task for the whole day loses its hours. They are returned as null, so that hours stored
  // earlier are erased too.
  const hours = task.todo_el_dia ? { hora_inicio: null, hora_fin: null } : {}
  // The hours are read after that erasure, or leftover ones could refuse a task for the whole day.
  const { hora_inicio, hora_fin } = { ...task, ...hours }
  // Hours are compared only within one day: from 22:00 to 01:00 is fine when the task ends on the
  // next day.
  if (fecha_fin === task.fecha_inicio && hora_inicio && hora_fin && hora_fin < hora_inicio)
    throw invalid({ hora_fin: 'La tarea termina antes de comenzar.' })
  // Contacts go to another company while their tasks stay: that is no reason to refuse what else is edited.
  const isAsBefore = ABOUT.every(field => (record?.[field] ?? null) === (task[field] ?? null))
  // Once a link has changed, the contact and the deal must both be of the task's company; one
  // without a company is refused too. Contact 4 moving from company 3 to 2 leaves a task with
  // company 3 editable, until its company, contact or deal is changed. A task without a company
  // isn't refused here.
  const isElsewhere = (linked?: { crm_empresa_id?: number | null }) =>
    !isAsBefore && task.crm_empresa_id && linked && linked.crm_empresa_id !== task.crm_empresa_id
  if (isElsewhere(contacts.find(task.crm_contacto_id)))
    throw invalid({ crm_contacto_id: 'El contacto es de otra empresa.' })
  if (isElsewhere(deals.find(task.crm_deal_id)))
    throw invalid({ crm_deal_id: 'El negocio es de otra empresa.' })
  // Only the company is taken from customerOf: a task sent with contact 4 and no company gets
  // company 3 if that is the contact's. A contact known only through the deal is not filled in,
  // unlike in the short form.
  return { ...values, ...hours, fecha_fin, crm_empresa_id: customerOf(task).crm_empresa_id }
}

/**
 * The index has a route of its own because it shows a calendar; the remaining screens come from
 * resource, with sound called before each save.
 */
export default [
  get('crm.agenda.index', { permission: MAY.seeAgenda }, agenda),

  ...resource<CrmTask>('crm.agenda', {
    records: tasks,
    permission: MAY.seeAgenda,
    only: ['create', 'store', 'show', 'edit', 'update', 'destroy'],
    showsEdited: true,
    screens: {
      create: 'crm/agenda/CrmAgendaTaskCreate',
      edit: 'crm/agenda/CrmAgendaTaskEdit',
      show: 'crm/agenda/CrmAgendaTaskShow',
    },
    props: { list: 'tareas', record: 'tarea' },
    rules: {
      titulo: [required, max(255)],
      descripcion: [optional, max(5000)],
      tipo_tarea: [required, oneOf(...(Object.keys(TASK_KINDS) as TaskKind[]))],
      prioridad: [required, oneOf(...taskPriorities.values)],
      fecha_inicio: [required, day, date],
      fecha_fin: [optional, day, date],
      hora_inicio: [optional, time],
      hora_fin: [optional, time],
      todo_el_dia: [flag],
      crm_empresa_id: [optional, idOf(companies)],
      crm_contacto_id: [optional, idOf(contacts)],
      crm_deal_id: [optional, idOf(deals)],
      asignado_a: [optional, idOf(users), atWork],
      ubicacion: [optional, max(500)],
      ubicacion_place_id: [optional, max(500)],
      ubicacion_lat: [optional, number],
      ubicacion_lng: [optional, number],
    },
    labels: { titulo: 'título', fecha_inicio: 'fecha de inicio', ubicacion: 'lugar' },
    texts: {
      stored: 'Tarea creada exitosamente.',
      updated: 'Tarea actualizada exitosamente.',
      destroyed: 'Tarea eliminada exitosamente.',
    },
    show: shownTask,
    formProps: choices,
    // Adds the deal's title and the assignee's name, which the page of a single task shows beyond
    // what shownTask gives.
    showProps: (_, task) => {
      const deal = deals.find(task.crm_deal_id)
      const assignee = users.find(task.asignado_a)
      return {
        tarea: {
          ...shownTask(task),
          crm_deal: deal ? { titulo: deal.titulo } : null,
          asignado: assignee ? { nombre: fullName(assignee) } : null,
        },
      }
    },
    // The creator and the first state are set only when there is no record yet, so an edit keeps
    // both. The form has no rule for the state; it changes through the route below.
    saving: (values, record, { user }) => ({
      ...sound(values, record),
      ...(!record && { creador_id: user.id, estado: 'pendiente' }),
    }),
  }),

  patch(
    'crm.agenda.change-estado',
    { path: '/crm/agenda/{tarea}/estado', permission: MAY.seeAgenda },
    ({ params }) => {
      // An unknown task ends the request here, before the sent state is looked at.
      const task = tasks.findOrFail(params.tarea)
      const { estado } = validate({ estado: [required, oneOf(...taskStates.values)] }, { record: task })
      tasks.update(task.id, { estado })
      return back().with({ success: `${task.titulo}: ${taskStates.label(estado)}` })
    },
  ),
]
