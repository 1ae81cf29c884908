import { now } from '../../core/clock'
import { momentOf } from '../../core/days'
import type { Saved } from '../../core/records'
import { personOf } from '../../core/staff'
import { communeOf, type Incident, incidents, regionOf, shownIncident } from '../incidents/records'
import { merchantOf } from '../merchants/records'
import type { FieldTask } from './fieldTasks'

/** A task as its pages show it, with its incident, merchant and technician. */
export function taskRow(task: Saved<FieldTask>) {
  const incident = incidents.find(task.qpl_incidente_id)
  return {
    ...task,
    incidente: incident && withoutVisits(incident),
    comercio: (incident && merchantOf(incident)) ?? null,
    tecnico: personOf(task.tecnico_id),
    /** The day that lists show, and that their filter means. */
    fecha: task.fecha_programada ?? task.created_at,
  }
}

export type TaskRow = ReturnType<typeof taskRow>

function withoutVisits(incident: Incident) {
  const { historial_visitas: _visits, ...shown } = shownIncident(incident)
  return shown
}

export const taskRegion = ({ incidente }: TaskRow) => regionOf(incidente ?? {}) || ''
export const taskCommune = ({ incidente }: TaskRow) => communeOf(incidente ?? {}) || ''

/** Whether the work was done, or can still be done, on the day and by the hour it was planned for. */
export function isInTime({ fecha_programada, hora_fin, fecha_cierre }: FieldTask): boolean | undefined {
  if (!fecha_programada) return undefined
  const end = Date.parse(momentOf(fecha_programada, hora_fin ?? '23:59'))
  return (fecha_cierre ? Date.parse(fecha_cierre) : now()) <= end
}
