/*
 * Fills the task collection with ten sample tasks, dated by day offsets so that some are overdue
 * and the rest fall today or within the coming week. Each tuple in TASKS is unpacked by position
 * and becomes one record. The loop derives what the tuple doesn't say: id, assignee, end date, end
 * hour and the all-day flag.
 */
import type { TaskKind } from '@/crm/model/tasks'
import { dayIn } from '../../core/days'
import { tasks } from '../records'

type Line = [
  title: string,
  kind: TaskKind,
  priority: string,
  state: string,
  day: number,
  time: string | null,
  company: number,
  contact: number | null,
]

/**
 * Order counts: a row's position gives its id and assignee. The first becomes 101 for user 3, the
 * second 102 for user 4, and so on in turn.
 */
const TASKS: Line[] = [
  ['Confirmar la orden de compra', 'llamada', 'alta', 'pendiente', -6, '10:00', 3, 4],
  ['Enviar la ficha técnica', 'email', 'media', 'pospuesta', -3, null, 4, 6],
  ['Revisar el contrato con la clínica', 'administrativo', 'baja', 'completada', -2, '16:00', 2, 3],
  ['Visitar la obra del hotel', 'reunion', 'alta', 'en_progreso', 0, '09:30', 3, 5],
  ['Responder dudas del presupuesto', 'seguimiento', 'media', 'pendiente', 0, '17:00', 2, 3],
  ['Presentar el plan anual', 'presentacion', 'urgente', 'pendiente', 1, '11:00', 1, 1],
  ['Feria de proveedores', 'otro', 'media', 'pendiente', 2, null, 5, 7],
  ['Negociar el plazo de entrega', 'negociacion', 'alta', 'pendiente', 4, '15:00', 5, 7],
  ['Encuesta después de la instalación', 'post_venta', 'baja', 'pendiente', 5, null, 1, 2],
  ['Firma del contrato', 'cierre', 'alta', 'pendiente', 6, '12:30', 2, 3],
]

/** Tasks that somebody forgot, and the coming week. */
export default function demo() {
  for (const [index, line] of TASKS.entries()) {
    const [titulo, tipo_tarea, prioridad, estado, day, hora_inicio, crm_empresa_id, crm_contacto_id] = line
    // The title alone makes a task last three days: the fair starts on day 2 and ends on day 4.
    const isFair = titulo.startsWith('Feria')
    // The end is one hour after the start: '09:30' gives 9 + 1 and ':30', so '10:30'. The hour
    // isn't padded, so starts in TASKS stay between 09 and 22. A null start leaves the end null
    // and makes the task last all day.
    tasks.create({
      id: 101 + index,
      titulo,
      tipo_tarea,
      prioridad,
      estado,
      fecha_inicio: dayIn(day),
      fecha_fin: dayIn(isFair ? day + 2 : day),
      hora_inicio,
      hora_fin: hora_inicio && `${Number(hora_inicio.slice(0, 2)) + 1}${hora_inicio.slice(2)}`,
      todo_el_dia: !hora_inicio,
      crm_empresa_id,
      crm_contacto_id,
      asignado_a: index % 2 ? 4 : 3,
      creador_id: 3,
    })
  }
}
