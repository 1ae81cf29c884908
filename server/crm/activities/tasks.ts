/*
 * Lists the tasks of a company, contact or deal, creates tasks from a short form, and lets open
 * tasks follow a deal to its new customer. The form names as little as a deal; customerOf fills in
 * the company and contact from there, so the lists, which match on the stored ids alone, find the
 * task on each of their pages. The listener on deals is registered when the module loads.
 */
import { type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import type { Deal } from '@/crm/model/deals'
import { type CrmTask, TASK_KINDS, type TaskKind, taskPriorities } from '@/crm/model/tasks'
import type { Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { get, post } from '../../core/routes'
import { date, idOf, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { MAY as CHATS } from '../../messaging/permissions'
import { MAY } from '../permissions'
import { companies, contacts, deals, tasks } from '../records'
import { ANY_OWNER, OWNERS } from './owners'

const DONE = ['completada', 'cancelada']
const isDone = ({ estado }: CrmTask) => DONE.includes(estado)
/**
 * Sorts as text: a task without an hour comes before those of the same day that have one, and one
 * without a date before them all.
 */
const timeOf = ({ fecha_inicio, hora_inicio }: CrmTask) => `${fecha_inicio ?? ''} ${hora_inicio ?? ''}`

/** What is still to do first, the next one on top; then what is done, the last one on top. */
const byUrgency = (a: CrmTask, b: CrmTask) =>
  Number(isDone(a)) - Number(isDone(b)) || timeOf(a).localeCompare(timeOf(b)) * (isDone(a) ? -1 : 1)

/** A task planned on a deal also stands on the pages of its company and contact. */
export function customerOf(task: Pick<CrmTask, 'crm_empresa_id' | 'crm_contacto_id' | 'crm_deal_id'>) {
  const deal = deals.find(task.crm_deal_id)
  const contact = contacts.find(task.crm_contacto_id ?? deal?.crm_contacto_id)
  // What the task names itself wins, then the deal's company, then the contact's.
  const crm_empresa_id = task.crm_empresa_id ?? deal?.crm_empresa_id ?? contact?.crm_empresa_id ?? null
  // A contact that comes from the deal is taken only if it fits the company. A task for company 2
  // on a deal whose contact is in company 3 keeps company 2 and gets no contact. A contact named
  // by the task itself stays in any case.
  const isTheirs = !crm_empresa_id || contact?.crm_empresa_id === crm_empresa_id
  return { crm_empresa_id, crm_contacto_id: task.crm_contacto_id ?? (isTheirs ? contact?.id : null) ?? null }
}

/** Whoever calls about a deal that went to another customer mustn't reach the former one. What is done stays where it was. */
deals.afterWrite(({ action, record, before }: { action: string; record: Saved<Deal>; before?: Deal }) => {
  if (action !== 'updated' || !before) return
  // Null and undefined both mean none, so going from one to the other is no change.
  const changed = (['crm_empresa_id', 'crm_contacto_id'] as const).filter(
    field => (record[field] ?? null) !== (before[field] ?? null),
  )
  if (!changed.length) return
  for (const task of tasks.where({ crm_deal_id: record.id })) {
    // Only a field that still holds the deal's former value follows. If the deal goes from contact
    // 4 to 7, an open task with contact 4 gets 7, while one set to contact 5 keeps it.
    const following = changed.filter(field => (task[field] ?? null) === (before[field] ?? null))
    if (!isDone(task) && following.length)
      tasks.update(task.id, Object.fromEntries(following.map(field => [field, record[field] ?? null])))
  }
})

const day = matches(/^\d{4}-\d\d-\d\d$/)
const time = matches(/^([01]\d|2[0-3]):[0-5]\d(:\d\d)?$/)

export default [
  ...(Object.keys(OWNERS) as ActivityOwner[]).map(kind => {
    const { records, permission } = OWNERS[kind]
    const { family, field } = OWNER_LINKS[kind]
    const path = `/crm/${family}/{registro}/tareas`
    return get(`crm.${family}.tareas`, { path, permission }, ({ params }) =>
      tasks.where({ [field]: records.findOrFail(params.registro).id }).sort(byUrgency),
    )
  }),

  post(
    'crm.tareas.quick',
    {
      path: '/crm/tareas/quick',
      permission: [...ANY_OWNER, MAY.seeAgenda, CHATS.readInbox],
    },
    ({ user }) => {
      const sent = validate(
        {
          titulo: [required, max(255)],
          descripcion: [optional, max(5000)],
          tipo_tarea: [required, oneOf(...(Object.keys(TASK_KINDS) as TaskKind[]))],
          prioridad: [optional, oneOf(...taskPriorities.values)],
          fecha_inicio: [required, day, date],
          fecha_fin: [optional, day, date],
          hora_inicio: [optional, time],
          hora_fin: [optional, time],
          crm_empresa_id: [optional, idOf(companies)],
          crm_contacto_id: [optional, idOf(contacts)],
          crm_deal_id: [optional, idOf(deals)],
        },
        { labels: { titulo: 'título', fecha_inicio: 'fecha', hora_inicio: 'hora', tipo_tarea: 'tipo' } },
      )
      // Dates written year first compare correctly as text, here and in the next line.
      const fecha_fin = sent.fecha_fin ?? sent.fecha_inicio
      if (fecha_fin < sent.fecha_inicio) throw invalid({ fecha_fin: 'La tarea termina antes de comenzar.' })
      // Later entries win: customerOf replaces the ids as sent, and the defaults below replace a
      // missing priority or end. The task is assigned to whoever plans it.
      const tarea = tasks.create({
        ...sent,
        ...customerOf(sent),
        prioridad: sent.prioridad ?? 'media',
        fecha_fin,
        estado: 'pendiente',
        todo_el_dia: !sent.hora_inicio,
        asignado_a: user.id,
        creador_id: user.id,
      })
      return { success: true, tarea }
    },
  ),
]
