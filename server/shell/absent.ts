import { type RealtimeNotificationEvent, toNotification } from '@/shell/notifications/notification'
import { currentTenant } from '../core/context'
import { account } from '../core/guards'
import { type StaffUser, users } from '../core/staff'
import { listenersOn } from '../core/websocket'
import { keepNotification } from './notifications'

/**
 * Open pages copy what they hear on the company's channel into their user's history. For those of `isMeant` who have none
 * open the server does it, in the same words, and their next page asks for it.
 */
export function keepForAbsent(event: RealtimeNotificationEvent, isMeant: (user: StaffUser) => boolean): void {
  const listening = new Set(
    listenersOn(`empresa.${currentTenant()}`, { on: 'public' }).map(
      ({ session }) => account.who(session)?.id,
    ),
  )
  const { tipo, titulo, mensaje, data } = toNotification(event)
  for (const user of users.where({ estado_usuario: 'Activo' })) {
    if (listening.has(user.id) || !isMeant(user)) continue
    keepNotification({
      usuario_id: user.id,
      tipo,
      titulo,
      mensaje,
      datos: data,
      url_accion: event.url ?? null,
      icono: event.icono ?? null,
      leida: false,
      perdida: true,
    })
  }
}
