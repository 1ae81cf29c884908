import type { Priority } from '@/lib/priorities'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type ProjectRecord = {
  id: number
  nombre: string
  codigo: string
  descripcion?: Text
  objetivos?: Text
  alcance?: Text
  color?: Text
  estado:
    | 'planificacion'
    | 'en_progreso'
    | 'en_revision'
    | 'completado'
    | 'cancelado'
    | 'pausado'
    | (string & {})
  prioridad: Priority | (string & {})
  porcentaje_avance: number
  fecha_inicio?: Text
  fecha_fin_estimada?: Text
  fecha_fin_real?: Text
  responsable_id?: number | null
  miembros: ProjectMember[]
  /** A contact of the CRM. */
  cliente_id?: number | null
  crm_empresa_id?: number | null
  crm_deal_id?: number | null
  updated_at: string
}

export type ProjectMember = {
  id: number
  user_id: number
  rol?: 'lider' | 'miembro' | 'observador' | 'cliente' | null
}

export const PROJECT_COLOR = '#3B82F6'

export const projectStates = defineVocabulary({
  planificacion: { label: 'Planificación', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  en_revision: { label: 'En Revisión', tone: 'primary' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
  pausado: { label: 'Pausado', tone: 'warning' },
})

export const memberRoles = defineVocabulary({
  lider: { label: 'Líder', tone: 'primary' },
  miembro: { label: 'Miembro', tone: 'neutral' },
  observador: { label: 'Observador', tone: 'neutral' },
  cliente: { label: 'Cliente', tone: 'info' },
})
