import type { Priority } from '@/lib/priorities'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type ProjectTask = {
  id: number
  proyecto_id: number
  /** The task that this one is a part of. */
  tarea_padre_id?: number | null
  titulo: string
  descripcion?: Text
  estado: 'pendiente' | 'en_progreso' | 'completada' | 'cancelada' | (string & {})
  prioridad: Priority | (string & {})
  /** Older tasks name one person in `asignado_a` instead: read both with `assigneesOf`. */
  asignados_ids?: number[] | null
  asignado_a?: number | null
  hito_id?: number | null
  fecha_inicio?: Text
  fecha_vencimiento?: Text
  horas_estimadas: number
  /** The place in its column of the board. */
  orden: number
  porcentaje_avance: number
  created_at: string
}

export type Milestone = {
  id: number
  proyecto_id: number
  titulo: string
  descripcion?: Text
  estado: 'pendiente' | 'en_progreso' | 'completado' | 'cancelado' | (string & {})
  color?: Text
  fecha_limite?: Text
  responsables_ids: number[]
}

type Assigned = Pick<ProjectTask, 'asignados_ids' | 'asignado_a'>

export const assigneesOf = ({ asignados_ids, asignado_a }: Assigned): number[] =>
  asignados_ids ?? (asignado_a ? [asignado_a] : [])

/** In the order of the board's columns. */
export const taskStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  completada: { label: 'Completada', tone: 'success' },
  cancelada: { label: 'Cancelada', tone: 'error' },
})

export const milestoneStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})
