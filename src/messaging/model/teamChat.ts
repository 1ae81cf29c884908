/** A conversation among colleagues. */
export type ChatConversation = {
  id: number
  tipo: 'directa' | 'grupal'
  /** A group's name; a direct conversation goes by the other person's. */
  titulo: string | null
  participantes: ChatParticipant[]
  ultimo_mensaje_at: string | null
  created_at?: string
}

export type ChatParticipant = { usuario_id: number; mensajes_no_leidos: number }

export type ChatMessage = {
  id: number
  conversacion_id: number
  usuario_id: number
  tipo_mensaje: string
  contenido: string
  created_at?: string
}
