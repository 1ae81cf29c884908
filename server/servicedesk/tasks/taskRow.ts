import { nameOf } from '../../../src/servicedesk/model/address'
import { now } from '../../core/clock'
import { momentOf } from '../../core/days'
import type { Saved } from '../../core/records'
import { users } from '../../core/staff'
import { type Incident, incidents } from '../incidents/records'
import { merchantOf } from '../merchants/records'
import type { FieldTask } from './fieldTasks'

/** A task as its pages show it, with its incident, merchant and technician. */
export function taskRow(task: Saved<FieldTask>) {
  const incident = incidents.find(task.qpl_incidente_id)
  const technician = users.find(task.tecnico_id)
  return {
    ...task,
    incidente: incident && shown(incident),
    comercio: (incident && merchantOf(incident)) ?? null,
    tecnico: technician ? { nombre: technician.nombre, apellido: technician.apellido } : null,
    /** The day that lists show, and that their filter means. */
    fecha: task.fecha_programada ?? task.created_at,
  }
}

export type TaskRow = ReturnType<typeof taskRow>

function shown({
  cambios: _changes,
  multimedia: _media,
  historial_visitas: _visits,
  comentarios: _notes,
  ...incident
}: Incident) {
  return incident
}

export const regionOf = ({ incidente }: TaskRow) =>
  incidente?.region_validada || nameOf(incidente?.region) || ''
export const communeOf = ({ incidente }: TaskRow) =>
  incidente?.comuna_validada || nameOf(incidente?.comuna) || ''

/** Whether the work was done, or can still be done, on the day and by the hour it was planned for. */
export function isInTime({ fecha_programada, hora_fin, fecha_cierre }: FieldTask): boolean | undefined {
  if (!fecha_programada) return undefined
  const end = Date.parse(momentOf(fecha_programada, hora_fin ?? '23:59'))
  return (fecha_cierre ? Date.parse(fecha_cierre) : now()) <= end
}
