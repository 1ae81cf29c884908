import type { Person } from '@/projects/model/projects'
import { defineVocabulary } from '@/ui/vocabulary'

/** Somebody who looks into one project from outside of its team. */
export type ProjectGuest = {
  id: number
  proyecto_id: number
  user_id: number
  permiso: 'ver' | 'editar' | 'admin'
  /** Nothing chosen: all sections. */
  secciones_visibles: string[] | null
  notas?: string | null
  /** The last day on which anything opens. */
  fecha_expiracion: string | null
}

export type ShownGuest = ProjectGuest & { usuario?: Person | null; ha_expirado: boolean }

export const guestRights = defineVocabulary({
  ver: { label: 'Solo ver', tone: 'info' },
  editar: { label: 'Ver y editar', tone: 'warning' },
  admin: { label: 'Administrador', tone: 'primary' },
})

/** The parts of a project that a guest may be shown; each is a tab of its page. */
export const SECTIONS = [
  { value: 'resumen', label: 'Resumen' },
  { value: 'tareas', label: 'Tareas' },
  { value: 'hitos', label: 'Hitos' },
  { value: 'documentos', label: 'Documentos' },
  { value: 'cronograma', label: 'Cronograma' },
  { value: 'equipo', label: 'Equipo' },
] as const

/** What only staff and members see. */
export const INNER_TABS = [
  'invitados',
  'calendario',
  'automatizaciones',
  'pizarrones',
  'calculadora',
] as const

export type ProjectTab = (typeof SECTIONS)[number]['value'] | (typeof INNER_TABS)[number]
