import { counted } from '@/lib/format'
import { taskStates } from '@/servicedesk/model/fieldTask'
import { isCalledOff, scheduledSlot } from '@/servicedesk/model/providerTicket'
import { bareState, stageByChanges } from '@/servicedesk/model/visitStage'
import type { WorkListRow } from '@/servicedesk/technician/workListRow'
import { collection, type Stored } from '../../core/records'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { integer, list, oneOf, required, validate } from '../../core/validation'
import { type Incident, incidents, listedIncident, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { type FieldTask, fieldTasks, taskIsOpen } from '../tasks/fieldTasks'
import { type ProviderTicket, providerTickets } from '../tickets/records'

/** What a technician put aside for the day, in order. */
export type DayEntry = Stored & {
  tecnico_id: number
  tipo: WorkListRow['_tipo']
  registro_id: number
  /** Its place in the day. What was added since the last ordering has none and stands at the end. */
  orden?: number
}
export const dayEntries = collection<DayEntry>('qpl_jornada')

/** Its technician has been there, or needn't set out any more. */
export function ticketIsOver(ticket: ProviderTicket): boolean {
  const stage = stageByChanges(ticket.cambios)
  const incidente_velora = incidents.find(ticket.qpl_incidente_id)
  return stage === 'cerrado' || (stage === 'inicio' && isCalledOff({ ...ticket, incidente_velora }))
}

const keyOf = ({ tipo, registro_id }: Pick<DayEntry, 'tipo' | 'registro_id'>) => `${tipo}_${registro_id}`

/** Work under way stands on top, then what comes first by its date. */
function workOf({ id }: StaffUser): WorkListRow[] {
  const rows = [
    ...incidents
      .where(incident => incident.tecnico_qpl_id === id && stageOf(incident) !== 'cerrado')
      .map(incidentRow),
    ...providerTickets
      .where(ticket => ticket.tecnico_id === id && !ticketIsOver(ticket))
      .flatMap(withIncident(ticketRow)),
    ...fieldTasks.where(task => task.tecnico_id === id && taskIsOpen(task)).flatMap(withIncident(taskRow)),
  ]
  return rows.sort((one, other) => urgencyOf(one).localeCompare(urgencyOf(other)))
}

/** One record as the lists show it; nothing once it or its incident is gone. */
export function workRow(tipo: WorkListRow['_tipo'], id: number): WorkListRow | undefined {
  if (tipo === 'incidente') return incidents.where({ id }).map(incidentRow)[0]
  if (tipo === 'ticket') return providerTickets.where({ id }).flatMap(withIncident(ticketRow))[0]
  return fieldTasks.where({ id }).flatMap(withIncident(taskRow))[0]
}

const UNDER_WAY = ['en_ruta', 'en_sitio', 'diagnostico', 'reparacion']

function urgencyOf(row: WorkListRow) {
  if (UNDER_WAY.includes(bareState(row.estado_tecnico ?? row.estado))) return '0'
  const [day, hour] = plannedTime(row)
  return day ? `${day} ${hour ?? ''}` : '9'
}

/** A task has a day of its own, whatever was agreed for its incident. */
function plannedTime(row: WorkListRow) {
  if (row._tipo === 'tarea') return [row.fecha_programada, row.hora_inicio]
  return row.fecha_agendamiento_1
    ? [row.fecha_agendamiento_1, row.hora_inicio_1]
    : [row.fecha_agendamiento_2, row.hora_inicio_2]
}

const incidentRow = (incident: Incident): WorkListRow => ({ _tipo: 'incidente', ...listedIncident(incident) })

/** Work whose incident is gone has no place and no merchant: the rest of the list stands without it. */
const withIncident =
  <Work extends { qpl_incidente_id: number }>(row: (work: Work, incident: Incident) => WorkListRow) =>
  (work: Work): WorkListRow[] => {
    const incident = incidents.find(work.qpl_incidente_id)
    return incident ? [row(work, incident)] : []
  }

function ticketRow(ticket: ProviderTicket, incident: Incident): WorkListRow {
  const { id, estado_tecnico, numero_ticket } = ticket
  const row = {
    ...listedIncident(incident),
    _tipo: 'ticket' as const,
    id,
    incidente: numero_ticket,
    estado_tecnico,
  }
  const agreed = scheduledSlot({ ...ticket, incidente_velora: incident })?.slot
  if (!agreed) return row
  const { fecha, hora_inicio, hora_fin } = agreed
  return { ...row, fecha_agendamiento_1: fecha, hora_inicio_1: hora_inicio, hora_fin_1: hora_fin }
}

function taskRow(task: FieldTask, whole: Incident): WorkListRow {
  const { estado_tecnico: _, ...incident } = listedIncident(whole)
  const { id, estado, fecha_programada, hora_inicio, hora_fin } = task
  const estado_label = estado === 'en_espera' ? 'En Espera' : taskStates.label(estado)
  return { ...incident, _tipo: 'tarea', id, estado, estado_label, fecha_programada, hora_inicio, hora_fin }
}

/** How a choice of work joined the day. What is missing has left the technician's list, too. */
export function addedToDay(ready: number, chosen: number): string {
  if (!ready) throw refused('Lo elegido ya está cerrado o es de otro técnico.')
  const left = chosen - ready
  if (!left) return 'Agregado a Mi Jornada.'
  const why = counted(left, 'que ya está cerrado o es', 'que ya están cerrados o son')
  return `Agregado a Mi Jornada, salvo ${why} de otro técnico.`
}

export default [
  get('qpl.mi-panel.mis-incidentes', { permission: MAY.work }, ({ user }) =>
    page('servicedesk/technician/MisIncidentes', {
      registros: workOf(user),
      enJornada: dayEntries.where({ tecnico_id: user.id }).map(keyOf),
    }),
  ),

  post('qpl.mi-panel.mi-jornada.agregar', { permission: MAY.work }, ({ user }) => {
    const { registros } = validate({
      registros: [required, list],
      'registros.*.tipo': [required, oneOf('incidente', 'ticket', 'tarea')],
      'registros.*.id': [required, integer],
    })
    const own = new Set(workOf(user).map(({ _tipo, id }) => keyOf({ tipo: _tipo, registro_id: id })))
    const chosen = registros.map(({ tipo, id }) => ({ tipo, registro_id: id }))
    const ready = chosen.filter(entry => own.has(keyOf(entry)))
    const known = new Set(dayEntries.where({ tecnico_id: user.id }).map(keyOf))
    for (const entry of ready) {
      if (!known.has(keyOf(entry))) dayEntries.create({ tecnico_id: user.id, ...entry })
    }
    return back().with({ success: addedToDay(ready.length, chosen.length) })
  }),
]
