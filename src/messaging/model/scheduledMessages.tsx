import { Ban, Check, Clock, X } from 'lucide-react'
import type { Channel } from '@/messaging/model/officialInbox'
import { defineVocabulary } from '@/ui/vocabulary'

type ScheduledState = 'pendiente' | 'enviado' | 'fallido' | 'cancelado'

/** A message that the server sends at its time. */
export type ScheduledMessage = {
  id: number
  tipo_mensaje: 'text'
  contenido: { body: string }
  programado_para: string
  canal: Channel
  estado: ScheduledState
  /** Why it wasn't sent. */
  error?: string | null
}

export const SCHEDULED_MESSAGE_STATES = defineVocabulary<ScheduledState>({
  pendiente: { label: 'Pendiente', tone: 'warning', icon: <Clock /> },
  enviado: { label: 'Enviado', tone: 'success', icon: <Check /> },
  fallido: { label: 'Fallido', tone: 'error', icon: <X /> },
  cancelado: { label: 'Cancelado', tone: 'neutral', icon: <Ban /> },
})
