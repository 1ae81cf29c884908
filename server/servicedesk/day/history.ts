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

function incidentRow(incident: Saved<Incident>): HistoryRow {
  const { id, incidente, ticket_qpl_interno, fecha_cierre, updated_at } = incident
  return {
    _tipo: 'incidente',
    ...merchantOf(incident),
    ...{ id, incidente, ticket_qpl_interno, fecha_cierre, updated_at },
    resultado_ultima_visita: incident.historial_visitas.visitas.at(-1)?.resultado,
    tiene_rendicion: expenseReports.first({ qpl_incidente_id: id }) !== undefined,
  }
}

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

const finishedBy = ({ id }: StaffUser): HistoryRow[] => [
  ...incidents.where(one => one.tecnico_qpl_id === id && stageOf(one) === 'cerrado').map(incidentRow),
  ...fieldTasks.where(task => task.tecnico_id === id && isOver(task)).map(taskRow),
]

const endedAs = (row: HistoryRow, results: string[]) =>
  results.includes((row._tipo === 'tarea' ? row.estado : row.resultado_ultima_visita) ?? '')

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
  const closedAt = ({ fecha_cierre, updated_at }: HistoryRow) => fecha_cierre || updated_at || ''
  rows.sort((one, other) => closedAt(other).localeCompare(closedAt(one)))
  return page('servicedesk/technician/history/Historial', {
    incidentes: linked(rows),
    filters: sentFilters(),
  })
})
