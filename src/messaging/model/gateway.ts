/** A WhatsApp conversation that goes through the TextMeBot gateway. */
export type GatewayConversation = {
  id: number
  telefono: string
  nombre_contacto: string | null
  estado: 'abierta' | 'en_proceso' | 'resuelta' | 'cerrada'
  asignado_a: number | null
  ultimo_mensaje: string | null
  ultimo_mensaje_at: string | null
  no_leidos: number
  created_at?: string
}

export type GatewayMessage = {
  id: number
  conversacion_id: number
  mensaje: string
  direccion: 'entrante' | 'saliente'
  enviado_por?: number | null
  created_at?: string
}
