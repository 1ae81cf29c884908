import type { NotificationData } from '@/shell/notifications/notification'

/** A notification as the server keeps it for the history. */
export type StoredNotification = {
  id: number
  usuario_id: number
  tipo: string
  titulo: string
  mensaje: string
  datos: NotificationData
  url_accion: string | null
  icono: string | null
  leida: boolean
  /** It came while its user had no page open, so that no bell has it yet. */
  perdida?: boolean
  created_at?: string
}
