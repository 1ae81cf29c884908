/*
 * Describes a course as a record, with most of its details optional, and gives the label and tone
 * for each way of holding it.
 */
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type CourseRecord = {
  id: number
  titulo: string
  descripcion?: Text
  categoria: string
  instructor?: Text
  /** Local time, as `2025-03-07T09:30`. */
  fecha_inicio: string
  fecha_fin?: Text
  duracion_horas?: number | null
  modalidad: string
  nombre_ubicacion?: Text
  ubicacion?: Text
  latitud?: number | null
  longitud?: number | null
  url_plataforma?: Text
  cupos_totales?: number | null
  imagen_url?: Text
  activo?: boolean
  certificado?: boolean
  obligatorio?: boolean
  inscripciones_count?: number
  inscrito?: boolean
}

/**
 * The second argument repeats the look of `presencial`, so a change to that label or tone belongs
 * in both places.
 */
export const courseModalities = defineVocabulary(
  {
    presencial: { label: 'Presencial', tone: 'info' },
    online: { label: 'Online', tone: 'primary' },
    hibrido: { label: 'Híbrido', tone: 'warning' },
  },
  { label: 'Presencial', tone: 'info' },
)
