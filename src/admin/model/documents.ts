/*
 * Describes digitized documents, their pages and the editable text zones on them, together with
 * the labels and tones that show a document's type and its OCR state.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type DigitizedDocument = {
  id: number
  nombre: string
  nombre_original: string
  categoria: string | null
  etiquetas: string[]
  tipo: string
  mime_type: string
  tamaño: number
  estado_ocr: string
  usuario: { nombre: string; apellido: string } | null
  created_at: string
}

export const DOCUMENT_TYPE_LABELS = defineVocabulary({
  imagen: { label: 'Imagen', tone: 'neutral' },
  pdf: { label: 'PDF', tone: 'neutral' },
  word: { label: 'Word', tone: 'neutral' },
  excel: { label: 'Excel', tone: 'neutral' },
  otro: { label: 'Otro', tone: 'neutral' },
})

/**
 * Used twice below, as the entry for pendiente and as the second argument, so a change of wording
 * here reaches both.
 */
const PENDING = { label: 'Pendiente', tone: 'warning' } as const
/**
 * Shared by completado and listo, two state names that a user sees as the same badge.
 */
const READY = { label: 'OCR listo', tone: 'success' } as const
export const OCR_STATE_BADGES = defineVocabulary(
  {
    pendiente: PENDING,
    procesando: { label: 'Procesando', tone: 'info' },
    completado: READY,
    listo: READY,
    error: { label: 'Error OCR', tone: 'error' },
  },
  PENDING,
)

export type DocumentPage = { numero: number; imagen: string }
export type EditableZone = {
  id: number
  /**
   * Ties the zone to a page by number, as in DocumentPage.numero.
   */
  pagina: number
  /** Within a page of 800 by 1132. */
  posicion: { x: number; y: number; ancho: number; alto: number }
  contenido: string
}
