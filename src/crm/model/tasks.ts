import { priorities } from '@/lib/priorities'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A planned task of the CRM's agenda. */
export type CrmTask = {
  id: number
  titulo: string
  descripcion?: Text
  tipo_tarea: string
  prioridad: 'baja' | 'media' | 'alta' | 'urgente' | (string & {})
  estado: 'pendiente' | 'en_progreso' | 'completada' | 'cancelada' | 'pospuesta' | (string & {})
  /** Its own colour; without one it has that of its state. */
  color?: Text
  /** Calendar days, with their hours beside them. */
  fecha_inicio?: Text
  fecha_fin?: Text
  hora_inicio?: Text
  hora_fin?: Text
  todo_el_dia: boolean
  crm_empresa_id?: number | null
  crm_contacto_id?: number | null
  crm_deal_id?: number | null
  ubicacion?: Text
  ubicacion_place_id?: Text
  ubicacion_lat?: number | null
  ubicacion_lng?: number | null
  asignado_a?: number | null
  creador_id?: number | null
}

/** Kinds of tasks, with the colours that calendars give them. */
export const TASK_KINDS = {
  llamada: { label: 'Llamada', emoji: '📞', color: '#10B981' },
  reunion: { label: 'Reunión', emoji: '🤝', color: '#3B82F6' },
  email: { label: 'Email', emoji: '📧', color: '#8B5CF6' },
  seguimiento: { label: 'Seguimiento', emoji: '📋', color: '#F59E0B' },
  presentacion: { label: 'Presentación', emoji: '📊', color: '#EF4444' },
  demo: { label: 'Demo', emoji: '💻', color: '#06B6D4' },
  negociacion: { label: 'Negociación', emoji: '🤝', color: '#F97316' },
  cierre: { label: 'Cierre', emoji: '✅', color: '#84CC16' },
  post_venta: { label: 'Post-venta', emoji: '🛍️', color: '#EC4899' },
  administrativo: { label: 'Administrativo', emoji: '📝', color: '#6B7280' },
  otro: { label: 'Otro', emoji: '📋', color: '#64748B' },
} as const

export type TaskKind = keyof typeof TASK_KINDS

/** A kind that is not listed counts as `otro`. */
export const taskKind = ({ tipo_tarea }: Pick<CrmTask, 'tipo_tarea'>): TaskKind =>
  Object.hasOwn(TASK_KINDS, tipo_tarea) ? (tipo_tarea as TaskKind) : 'otro'

export const taskPriorities = defineVocabulary({
  baja: priorities.term('baja'),
  media: priorities.term('media'),
  alta: priorities.term('alta'),
  urgente: { label: 'Urgente', tone: 'error' },
})

const pending = { label: 'Pendiente', tone: 'neutral' } as const

/** A state that is not listed counts as pending. */
export const taskStates = defineVocabulary(
  {
    pendiente: pending,
    en_progreso: { label: 'En Progreso', tone: 'info' },
    completada: { label: 'Completada', tone: 'success' },
    cancelada: { label: 'Cancelada', tone: 'neutral' },
    pospuesta: { label: 'Pospuesta', tone: 'neutral' },
  },
  pending,
)
