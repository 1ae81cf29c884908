/** An entry of a notification list, as the browser keeps it. */
export type AppNotification = {
  id: number
  tipo: string
  titulo: string
  mensaje: string
  /** Details of the event; `url` is the page that the entry leads to. */
  data: NotificationData
  /** ISO 8601 */
  timestamp: string
  leida: boolean
}

export type NotificationData = { url?: string; [detail: string]: unknown }

/** `.notificacion` on the company's channel: what the server tells one user, or everyone in the company. */
export type RealtimeNotificationEvent = {
  /** Empty means everyone. */
  usuario_id?: number | null
  tipo?: string
  titulo?: string
  mensaje?: string
  data?: NotificationData | null
  timestamp?: string
  /** `prioridad`: "alta" shakes the device and stands on the page too, "baja" makes no sound. */
  categoria?: { sonido_url?: string | null; prioridad?: string; [field: string]: unknown } | null
  sonido_url?: string | null
  /** One of the sounds in `public/sounds`, by name. */
  sonido_predefinido?: string | null
  url?: string | null
  icono?: string | null
}

export function toNotification(event: RealtimeNotificationEvent): AppNotification {
  return {
    id: Date.now() + Math.random(),
    tipo: event.tipo || 'general',
    titulo: event.titulo || 'Nueva notificación',
    mensaje: event.mensaje || '',
    data: event.data || {},
    timestamp: event.timestamp || new Date().toISOString(),
    leida: false,
  }
}

export const isFor = (event: RealtimeNotificationEvent, userId: number) =>
  !event.usuario_id || event.usuario_id === userId
