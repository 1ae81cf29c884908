/** What the call centre did in a span of days. Tables have the keys for headings, which is why some carry accents. */
export type CentralAnalytics = {
  resumen: Record<string, number | string>
  por_dia: { dia: string; contestadas: number; sin_contestar: number }[]
  por_hora: { hora: number; llamadas: number }[]
  por_resultado: Record<string, number>
  colas: {
    cola: string
    llamadas: number
    contestadas: number
    sin_contestar: number
    duración_media: string
  }[]
  agentes: { agente: string; llamadas: number; contestadas: number; minutos: number }[]
  mensajes: { dia: string; sms_recibidos: number; sms_enviados: number; mensajes_de_voz: number }[]
  mensajes_resumen: Record<string, number>
}

/** `days`: calendar days that end today; none means today alone. */
export const REPORT_PERIOD_PRESETS = [
  { label: 'Hoy', days: 0 },
  { label: '7 días', days: 7 },
  { label: '15 días', days: 15 },
  { label: '30 días', days: 30 },
  { label: '90 días', days: 90 },
]

/** Of the series, in their order. */
export const REPORT_CHART_COLORS = ['#22c55e', '#ef4444', '#f59e0b', '#6366f1', '#8b5cf6']
