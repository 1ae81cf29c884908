import type { Priority } from '@/lib/priorities'
import { safeColor } from '@/ui/ink'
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
  /** Pages get it as `cliente_id`. */
  crm_contacto_id?: number | null
  crm_empresa_id?: number | null
  crm_deal_id?: number | null
  /** What was chosen of the company's own lists, by slug. */
  catalogos?: Partial<Record<ProjectCatalogue, Text>>
  /** Values of the company's own fields, by the field's id. */
  campos?: Record<string, string>
  updated_at: string
}

export type ProjectCatalogue = 'tipo' | 'categoria'

/** An entry of one of the company's lists. */
export type ProjectCatalogValue = {
  id: number
  catalogo: ProjectCatalogue
  slug: string
  nombre: string
  color?: Text
}

export type ProjectMember = {
  id: number
  user_id: number
  rol?: 'lider' | 'miembro' | 'observador' | 'cliente' | null
}

/** Somebody who takes part, as pages get them. */
export type Person = {
  id: number
  nombre: string
  apellido?: Text
  email?: Text
  foto_perfil_url?: Text
  /** Missing: yes. Whose account is switched off reads of nothing new. */
  activo?: boolean
}

/** A member or a guest, with who it is; nobody where the account is gone. */
export type Participant = { user_id: number; usuario?: Person | null }
export type ShownMember = Omit<ProjectMember, 'rol'> & Participant & { rol?: string | null }

export const PROJECT_COLOR = '#3B82F6'

export const projectColor = (color: Text | undefined): string => safeColor(color, PROJECT_COLOR)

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
