/*
 * Describes a request for overtime, with labels and tones for its states and a short form for its
 * clock times. That form keeps the first five characters, and shows "--:--" for a missing or empty
 * time.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type OvertimeRequest = {
  id: number
  user_id: number
  fecha: string
  hora_inicio: string
  hora_fin: string
  motivo: string
  estado: 'pendiente' | 'aprobada' | 'rechazada' | 'cancelada' | (string & {})
  /** What whoever decided had to say. */
  comentario?: string | null
}

export const overtimeStates = defineVocabulary(
  {
    pendiente: { label: 'Pendiente', tone: 'warning' },
    aprobada: { label: 'Aprobada', tone: 'success' },
    rechazada: { label: 'Rechazada', tone: 'error' },
    cancelada: { label: 'Cancelada', tone: 'neutral' },
  },
  { label: 'Pendiente', tone: 'warning' },
)

/** "18:30" of "18:30:00". */
export const formatClockText = (time: string | null | undefined) => time?.slice(0, 5) || '--:--'
