import { defineVocabulary } from '@/ui/vocabulary'

export const callResults = defineVocabulary({
  contestada: { label: 'Contestada', tone: 'success' },
  no_contesta: { label: 'No contesta', tone: 'warning' },
  ocupado: { label: 'Ocupado', tone: 'warning' },
  buzon: { label: 'Buzón de voz', tone: 'neutral' },
  numero_equivocado: { label: 'Número equivocado', tone: 'error' },
})

/** A call to the merchant about an incident. */
export type IncidentCall = {
  id: number
  usuario?: { nombre: string } | null
  resultado_llamada: string
  descripcion?: string | null
  /** In minutes. */
  duracion?: number | null
  /** When to call again, by the clock on the wall. */
  proximo_contacto?: string | null
  created_at?: string
}

export type CallFigures = { total: number; contestadas: number; minutos: number }
