/*
 * Builds the CRM tab of a chat: its deals, its tasks and one timeline of past activities and
 * tasks. Everything starts from the contact and company that crmOf finds for the conversation;
 * deals and tasks are matched through one shared test, activities by the kind and id of their
 * owner. Deals and their shown form also serve the general client panel.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import type { Deal } from '@/crm/model/deals'
import type { ContextDeal, ContextTask, CrmContext, CrmTimelineEntry } from '@/messaging/model/clientData'
import { shownDay, shownMoment, today } from '../../core/days'
import type { Saved } from '../../core/records'
import { get } from '../../core/routes'
import { users } from '../../core/staff'
import { activities, deals, pipelineStages, tasks } from '../../crm/records'
import { onConversation } from '../officialInbox/conversationPath'
import { askedConversation, type StoredConversation } from '../officialInbox/records'
import { crmOf } from './whoWrites'

/** Of the contact and of the company, whichever are known. */
function isAbout(conversation: StoredConversation) {
  // Looked up once, then reused for every record tested. A missing contact or company must match
  // nothing: comparing undefined ids loosely would pull in records that have no owner either.
  const { contact, company } = crmOf(conversation)
  return (one: { crm_contacto_id?: number | null; crm_empresa_id?: number | null }) =>
    (contact !== undefined && one.crm_contacto_id === contact.id) ||
    (company !== undefined && one.crm_empresa_id === company.id)
}

/** The newest first. */
export const dealsOf = (conversation: StoredConversation) =>
  deals.where(isAbout(conversation)).sort((one, other) => other.created_at.localeCompare(one.created_at))

/**
 * The stage is found by its key. If none has it, etapa is null and the probability undefined,
 * while estado still carries the key.
 */
export function shownDeal(deal: Saved<Deal>): ContextDeal {
  const stage = pipelineStages.first(({ clave }) => clave === deal.etapa)
  return {
    id: deal.id,
    nombre: deal.titulo,
    valor: deal.valor_estimado,
    moneda: deal.moneda,
    estado: deal.etapa,
    etapa: stage ? { nombre: stage.nombre } : null,
    probabilidad: stage?.probabilidad_default,
    created_at: shownDay(deal.created_at),
  }
}

const nameOf = (id: number | null | undefined) => users.find(id)?.nombre ?? null

/**
 * Latest start first. A task without a start counts as an empty string and so ends up last.
 */
const tasksOf = (conversation: StoredConversation) =>
  tasks
    .where(isAbout(conversation))
    .sort((one, other) => (other.fecha_inicio ?? '').localeCompare(one.fecha_inicio ?? ''))

type Task = ReturnType<typeof tasksOf>[number]

/**
 * Finished and cancelled tasks are never late. Otherwise the end date decides, then the start.
 * With neither, today is compared with itself, which gives false, so an undated task isn't late.
 */
const isLate = ({ estado, fecha_fin, fecha_inicio }: Task) =>
  estado !== 'completada' && estado !== 'cancelada' && (fecha_fin ?? fecha_inicio ?? today()) < today()

const shownTask = (task: Task): ContextTask => ({
  id: task.id,
  titulo: task.titulo,
  descripcion: task.descripcion,
  es_vencida: isLate(task),
  estado: task.estado,
  prioridad: task.prioridad,
  tipo_tarea: task.tipo_tarea,
  fecha_inicio: shownDay(task.fecha_inicio),
  fecha_fin: shownDay(task.fecha_fin),
  creador: nameOf(task.creador_id ?? task.asignado_a),
})

/** What was done with the contact and their company, and is planned. */
function timeline(conversation: StoredConversation): CrmTimelineEntry[] {
  // An unknown contact or company leaves an undefined id, which no activity's numeric owner id
  // equals.
  const { contact, company } = crmOf(conversation)
  const done = activities
    .where(
      ({ actividad_type, actividad_id }) =>
        (actividad_type === ACTIVITY_OWNERS.contacto && actividad_id === contact?.id) ||
        (actividad_type === ACTIVITY_OWNERS.empresa && actividad_id === company?.id),
    )
    .map(one => ({
      at: one.created_at,
      id: `actividad-${one.id}`,
      tipo: one.conversacion_id ? 'nota_chat' : one.tipo,
      completada: one.completada,
      titulo: one.titulo,
      descripcion: one.descripcion,
      creador: nameOf(one.creador_id),
      fecha: one.fecha_programada ? shownMoment(one.fecha_programada) : null,
      fecha_iso: one.created_at,
    }))
  // A task is placed by its start, or by its creation if it has none. The prefixes keep ids apart:
  // activity 7 and task 7 become "actividad-7" and "tarea-7".
  const planned = tasksOf(conversation).map(task => ({
    at: task.fecha_inicio ?? task.created_at,
    id: `tarea-${task.id}`,
    tipo: 'tarea',
    completada: task.estado === 'completada',
    atrasada: isLate(task),
    titulo: task.titulo,
    descripcion: task.descripcion,
    creador: nameOf(task.creador_id ?? task.asignado_a),
    fecha: shownDay(task.fecha_inicio),
  }))
  // Both kinds carry `at` as a common sort key, since the shown dates begin with the day and would
  // sort wrongly as text. It is dropped once the order is set.
  return [...done, ...planned]
    .sort((one, other) => other.at.localeCompare(one.at))
    .map(({ at: _, ...entry }) => entry)
}

export default get(
  'whatsapp.chat-oficial.conversacion.datos-crm',
  onConversation('datos-crm'),
  ({ user, params }) => {
    const conversation = askedConversation(user, params.conversacion)
    const contexto: CrmContext = {
      actividades_crm: timeline(conversation),
      deals: dealsOf(conversation).map(shownDeal),
      tareas: tasksOf(conversation).map(shownTask),
    }
    return { success: true, contexto }
  },
)
