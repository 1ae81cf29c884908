import { Ban, Check, Clock, X } from 'lucide-react'
import { defineVocabulary } from '@/ui/vocabulary'

export type ScheduledState = 'pendiente' | 'enviado' | 'fallido' | 'cancelado'

/** A message that the server sends at its time. */
export type ScheduledMessage = {
  id: number
  /** `text`, or a template. */
  tipo_mensaje: string
  contenido?: { body?: string | null; template_name?: string | null } | null
  programado_para: string
  estado: ScheduledState | (string & {})
  /** Why it wasn't sent; the gateway calls it otherwise. */
  error?: string | null
  error_detalle?: string | null
  user?: { nombre?: string | null } | null
}

export const SCHEDULED_MESSAGE_STATES = defineVocabulary<ScheduledState>({
  pendiente: { label: 'Pendiente', tone: 'warning', icon: <Clock /> },
  enviado: { label: 'Enviado', tone: 'success', icon: <Check /> },
  fallido: { label: 'Fallido', tone: 'error', icon: <X /> },
  cancelado: { label: 'Cancelado', tone: 'neutral', icon: <Ban /> },
})
