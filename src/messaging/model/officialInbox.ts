/** A conversation of the official WhatsApp Business inbox. */
export type InboxConversation = {
  id: number
  canal: 'whatsapp' | 'messenger' | 'instagram'
  /** Digits with the country code. */
  telefono: string
  nombre_contacto: string | null
  estado: 'abierta' | 'en_proceso' | 'resuelta' | 'cerrada'
  /** The agent who answers it; null while it waits for one. */
  asignado_a: number | null
  ultimo_mensaje: string | null
  ultimo_mensaje_at: string | null
  ultimo_mensaje_entrante: boolean
  no_leidos: number
  /** Until then the business may write freely: 24 hours after the contact's last message. */
  ventana_expira: string | null
  created_at?: string
}

export type InboxMessage = {
  id: number
  conversacion_id: number
  tipo: string
  contenido: string | null
  direccion: 'entrante' | 'saliente'
  enviado_por?: number | null
  created_at?: string
}
