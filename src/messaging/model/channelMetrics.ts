/** How the WhatsApp channel did between two days. Servers may leave out what they don't count. */
export type ChannelMetrics = {
  resumen?: {
    total_mensajes?: number
    mensajes_enviados?: number
    mensajes_recibidos?: number
    mensajes_templates?: number
    conversaciones_nuevas?: number
    conversaciones_cerradas?: number
    conversaciones_activas?: number
    agentes_activos?: number
    /** Of a hundred conversations, how many got an answer. */
    tasa_respuesta?: number
    conversaciones_sin_respuesta?: number
    promedio_mensajes_por_conversacion?: number
  }
  tiempos_respuesta?: {
    /** Answers written by people, not by bots. */
    humano?: { mediana_formateada?: string; promedio_formateado?: string; total_muestras?: number }
    tendencia_diaria?: TrendDay[]
    por_agente?: Ranked[]
  }
  mensajes_por_tipo?: Record<string, number>
  /** Messages in each hour of the day. */
  actividad_por_hora?: number[]
  mensajes_por_dia?: { fecha: string; recibidos: number; enviados: number }[]
  conversaciones_por_estado?: Record<string, number>
  entregas?: Deliveries
  tags?: Ranked[]
  incidentes?: { con_incidente: number; sin_incidente: number }
  periodo?: { inicio: string; fin: string }
}

/** `promedio` and `mediana` in seconds. */
export type TrendDay = { fecha: string; promedio: number; mediana: number; muestras: number }

/** Lists of these come with the largest first. */
export type Ranked = { valor: string; cantidad: number }

/** Each stage counts the messages that went beyond it too. */
type Deliveries = {
  total_salientes: number
  enviados: number
  entregados: number
  leidos: number
  fallidos: number
  pendientes: number
  tasa_envio: number
  tasa_entrega: number
  tasa_lectura: number
  tasa_fallo: number
}
