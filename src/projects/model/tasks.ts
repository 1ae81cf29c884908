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
  /** When it was completed last. */
  completada_at?: Text
  creador_id?: number | null
  /** Who put it into its state. */
  movida_por_id?: number | null
  created_at: string
}

/** As pages get it, with the records that it names. */
export type ShownTask = ProjectTask & {
  asignado?: { nombre: string; apellido?: Text; foto_perfil_url?: Text } | null
  hito?: { titulo: string } | null
  subtareas_count: number
  comentarios_count: number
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

/** With how far its tasks are. */
export type ShownMilestone = Milestone & { tareas_count: number; avance: number }

/** One task waits for another. */
export type TaskDependency = {
  id: number
  tarea_id: number
  depende_de_id: number
  tipo: string
  retraso_dias: number
}

export const dependencyKinds = defineVocabulary({
  fin_inicio: { label: 'Fin a inicio', tone: 'neutral' },
  inicio_inicio: { label: 'Inicio a inicio', tone: 'neutral' },
  fin_fin: { label: 'Fin a fin', tone: 'neutral' },
  inicio_fin: { label: 'Inicio a fin', tone: 'neutral' },
})

export type TaskComment = {
  id: number
  tarea_id: number
  user_id: number
  contenido: string
  /** The comment that it answers. */
  parent_id: number | null
  created_at: string
  updated_at: string
}

type Assigned = Pick<ProjectTask, 'asignados_ids' | 'asignado_a'>

export const assigneesOf = ({ asignados_ids, asignado_a }: Assigned): number[] =>
  asignados_ids ?? (asignado_a ? [asignado_a] : [])

/** Due today is late already; so is a cancelled task. */
export const isLate = (
  { estado, fecha_vencimiento }: Pick<ProjectTask, 'estado' | 'fecha_vencimiento'>,
  today: string,
): boolean => estado !== 'completada' && !!fecha_vencimiento && fecha_vencimiento.slice(0, 10) <= today

const TO_DO = {
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
} as const
const OVER = {
  completada: { label: 'Completada', tone: 'success' },
  cancelada: { label: 'Cancelada', tone: 'error' },
} as const

/** What people choose, in the order of the board's columns. */
export const taskStates = defineVocabulary({ ...TO_DO, ...OVER })

/** What a task can be in: rules know one state more. */
export const shownTaskStates = defineVocabulary({
  ...TO_DO,
  en_revision: { label: 'En Revisión', tone: 'primary' },
  ...OVER,
})

export const milestoneStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})
