/*
 * Turns a task into the values that the form's controls can hold and names which of them change
 * together. Missing texts and ids become empty text, as controlled inputs need a value, while
 * missing coordinates stay null.
 */
import type { CrmTask } from '@/crm/model/tasks'
import { today } from '@/lib/format'

export type TaskFields = {
  titulo: string
  descripcion: string
  tipo_tarea: string
  prioridad: string
  fecha_inicio: string
  fecha_fin: string
  hora_inicio: string
  hora_fin: string
  todo_el_dia: boolean
  /**
   * Ids are text from here on, empty for none, because selects work with text.
   */
  crm_empresa_id: string
  crm_contacto_id: string
  crm_deal_id: string
  asignado_a: string
  ubicacion: string
  ubicacion_place_id: string
  ubicacion_lat: number | null
  ubicacion_lng: number | null
}

/**
 * An id of 0 counts as none, like null.
 */
const textOf = (id: number | null | undefined) => (id ? String(id) : '')

/**
 * An empty object gives a new task: a `reunion` of priority `media` that begins and ends today.
 * Hours are cut to five characters, `09:15:00` to `09:15`.
 */
export function fieldsOf(task: Partial<CrmTask>): TaskFields {
  const first = task.fecha_inicio ?? today()
  return {
    titulo: task.titulo ?? '',
    descripcion: task.descripcion ?? '',
    tipo_tarea: task.tipo_tarea ?? 'reunion',
    prioridad: task.prioridad ?? 'media',
    fecha_inicio: first,
    fecha_fin: task.fecha_fin ?? first,
    hora_inicio: task.hora_inicio?.slice(0, 5) ?? '',
    hora_fin: task.hora_fin?.slice(0, 5) ?? '',
    todo_el_dia: task.todo_el_dia ?? false,
    crm_empresa_id: textOf(task.crm_empresa_id),
    crm_contacto_id: textOf(task.crm_contacto_id),
    crm_deal_id: textOf(task.crm_deal_id),
    asignado_a: textOf(task.asignado_a),
    ubicacion: task.ubicacion ?? '',
    ubicacion_place_id: task.ubicacion_place_id ?? '',
    ubicacion_lat: task.ubicacion_lat ?? null,
    ubicacion_lng: task.ubicacion_lng ?? null,
  }
}

/**
 * The names must be keys of `TaskFields`; a field that depends on others belongs in their group.
 */
export const TOGETHER = [
  ['fecha_inicio', 'fecha_fin', 'hora_inicio', 'hora_fin', 'todo_el_dia'],
  ['crm_empresa_id', 'crm_contacto_id', 'crm_deal_id'],
  ['ubicacion', 'ubicacion_place_id', 'ubicacion_lat', 'ubicacion_lng'],
] as const

/** Another text is another place: coordinates of the former one would lead there. */
export const placeTyped = (ubicacion: string) => ({
  ubicacion,
  ubicacion_place_id: '',
  ubicacion_lat: null,
  ubicacion_lng: null,
})
