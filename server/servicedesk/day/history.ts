/*
 * Collects the work a technician has finished, incidents and field tasks together, and serves it
 * as one list. finishedBy picks the records and turns them into rows through incidentRow and
 * taskRow, which share one row type so that both kinds can be filtered and sorted side by side.
 * The route then narrows the rows by what was sent and puts the latest closing first.
 */
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { expenseReports } from '../expenses/reports'
import { type Incident, incidents, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { type FieldTask, fieldTasks, taskIsOpen } from '../tasks/fieldTasks'

const HISTORY = [MAY.work, MAY.seeHistory]

const merchantOf = ({ nombre_fantasia, razon_social, codigo_comercio }: Incident) => ({
  nombre_fantasia,
  razon_social,
  codigo_comercio,
})

/**
 * Both halves are needed: a closed incident that now belongs to a colleague fails here and can get
 * into the list only through the user's own visit.
 */
const isFinished = (incident: Incident, { id }: StaffUser) =>
  incident.tecnico_qpl_id === id && stageOf(incident) === 'cerrado'

/** A colleague may have it by now: the visit that was made there, and its trip, stay with whoever made them. */
const lastVisitOf = ({ id }: StaffUser, { historial_visitas: { visitas } }: Incident) =>
  visitas.findLast(({ cerrado_por_id }) => cerrado_por_id === id)

/**
 * The closing time is the incident's own only if this user holds it closed. Otherwise it is that
 * of his last visit, since the incident may still be open with a colleague or have been closed
 * later. The result prefers his own visit, too, and falls back on the last visit by anybody when
 * he closed none.
 */
function incidentRow(user: StaffUser, incident: Saved<Incident>): HistoryRow {
  const { id, incidente, ticket_qpl_interno, updated_at, historial_visitas } = incident
  const isOwn = isFinished(incident, user)
  const own = lastVisitOf(user, incident)
  return {
    _tipo: 'incidente',
    ...merchantOf(incident),
    ...{ id, incidente, ticket_qpl_interno, updated_at },
    fecha_cierre: isOwn ? incident.fecha_cierre : own?.fecha_cierre,
    resultado_ultima_visita: (own ?? historial_visitas.visitas.at(-1))?.resultado,
    tiene_rendicion: expenseReports.first({ qpl_incidente_id: id, user_id: user.id }) !== undefined,
  }
}

/**
 * If the incident isn't found, the spread adds nothing and the row goes out without merchant and
 * incident number. The expense report is looked up by the task alone, whereas incidentRow asks for
 * the user as well.
 */
function taskRow(task: Saved<FieldTask>): HistoryRow {
  const { id, numero_tarea, estado, fecha_cierre, updated_at } = task
  const incident = incidents.find(task.qpl_incidente_id)
  return {
    _tipo: 'tarea',
    ...(incident && { ...merchantOf(incident), incidente: incident.incidente }),
    ...{ id, numero_tarea, estado, fecha_cierre, updated_at },
    tiene_rendicion: expenseReports.first({ qpl_tarea_id: id }) !== undefined,
  }
}

/** A visit that has to be repeated is over too, until its technician sets out again. */
const isOver = (task: FieldTask) => !taskIsOpen(task) || (task.estado === 'en_espera' && !!task.fecha_cierre)

/**
 * The two conditions for incidents exclude each other by tecnico_qpl_id, so an incident yields one
 * row at most. One that is still his and not closed stays out, even if he has already made a visit
 * there.
 */
const finishedBy = (user: StaffUser): HistoryRow[] => [
  ...incidents
    .where(
      one =>
        isFinished(one, user) || (one.tecnico_qpl_id !== user.id && lastVisitOf(user, one) !== undefined),
    )
    .map(incident => incidentRow(user, incident)),
  ...fieldTasks.where(task => task.tecnico_id === user.id && isOver(task)).map(taskRow),
]

/**
 * Tasks are judged by their state, incidents by the result of the visit. A missing result becomes
 * an empty text, which none of the lists in KINDS contains.
 */
const endedAs = (row: HistoryRow, results: string[]) =>
  results.includes((row._tipo === 'tarea' ? row.estado : row.resultado_ultima_visita) ?? '')

/**
 * A kind that isn't a key here filters nothing: the lookup in the route gives undefined and its
 * fallback keeps the row.
 */
const KINDS: Record<string, (row: HistoryRow) => boolean> = {
  solo_tareas: ({ _tipo }) => _tipo === 'tarea',
  solo_incidentes: ({ _tipo }) => _tipo === 'incidente',
  cerrado_exitoso: row => endedAs(row, ['finalizado', 'exitoso', 'exitoso_con_observaciones']),
  cerrado_sin_exito: row => endedAs(row, ['sin_exito']),
}

export default get('qpl.mi-panel.historial', { permission: HISTORY }, ({ user }) => {
  const rows = filtered(finishedBy(user), {
    search: ['incidente', 'ticket_qpl_interno', 'nombre_fantasia', 'razon_social', 'codigo_comercio'],
    filters: [
      { sin_rendicion: row => !row.tiene_rendicion, filtro: (row, kind) => KINDS[kind]?.(row) ?? true },
    ],
  })
  // An empty closing time counts as missing, so the last update stands in for it. A row with
  // neither gets an empty text and sinks to the end of the descending order.
  const closedAt = ({ fecha_cierre, updated_at }: HistoryRow) => fecha_cierre || updated_at || ''
  rows.sort((one, other) => closedAt(other).localeCompare(closedAt(one)))
  return page('servicedesk/technician/history/Historial', {
    incidentes: linked(rows),
    filters: sentFilters(),
  })
})
