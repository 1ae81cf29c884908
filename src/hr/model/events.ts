/*
 * Describes company events, both as stored and as one signed-in user sees them, and gives the
 * label and colour for their kind and modality. The stored kind is free text, so it is looked up
 * through a function that always returns a term.
 */
import type { Tint } from '@/hr/model/tints'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type HrEventRecord = {
  id: number
  titulo: string
  descripcion?: Text
  tipo: string
  modalidad: string
  /** Local time, as `2025-03-07T09:30:00`. */
  fecha_inicio: string
  fecha_fin?: Text
  todo_el_dia: boolean
  ubicacion?: Text
  color?: Text
  obligatorio: boolean
  requiere_confirmacion: boolean
}

/** An event as the signed-in user sees it. */
export type ShownEvent = HrEventRecord & {
  empresa_id?: number
  tipo_label: string
  fecha_inicio_formateada: string
  confirmados: number
  /** "confirmado" for whoever signed up. */
  mi_respuesta: Text
}

type Term = { label: string; tint: Tint }

export const EVENT_KINDS: Record<string, Term> = {
  reunion: { label: 'Reunión', tint: 'info' },
  capacitacion: { label: 'Capacitación', tint: 'success' },
  celebracion: { label: 'Celebración', tint: 'pink' },
  feriado: { label: 'Feriado', tint: 'warning' },
  cierre: { label: 'Cierre', tint: 'error' },
  actividad_integracion: { label: 'Integración', tint: 'accent' },
  otro: { label: 'Otro', tint: 'muted' },
}

/**
 * `Object.hasOwn` keeps a text such as "constructor" from finding something that every object
 * inherits. Null, an empty text and unknown kinds all end as `otro`, so that entry must stay.
 */
export const eventKind = (tipo: string | null | undefined): Term =>
  (tipo && Object.hasOwn(EVENT_KINDS, tipo) && EVENT_KINDS[tipo]) || EVENT_KINDS.otro!

export const eventModalities = defineVocabulary(
  {
    presencial: { label: 'Presencial', tone: 'info' },
    remoto: { label: 'Remoto', tone: 'primary' },
    hibrido: { label: 'Híbrido', tone: 'warning' },
  },
  { label: 'Presencial', tone: 'info' },
)
