import { collection, type Stored } from '../core/records'

/** What notifications are about; users choose by category what reaches them by push. */
export type NotificationCategory = Stored & {
  nombre: string
  descripcion?: string | null
  color: string
  icono_emoji?: string | null
  prioridad_defecto: 'alta' | 'media' | 'baja'
  /** A stored MP3 of the category's own. */
  sonido_archivo?: string | null
  sonido_nombre?: string | null
  /** One of the sounds that the client brings, by name. */
  sonido_predefinido?: string | null
}

export const notificationCategories = collection<NotificationCategory>('notificacion_categorias', {
  defaults: { prioridad_defecto: 'media' },
})
