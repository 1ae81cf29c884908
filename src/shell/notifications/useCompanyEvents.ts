/*
 * Listens to the public channel of the user's company and passes on what concerns him. Each render
 * builds a table from event name to handler; a handler filters its event or converts it to the
 * common notification shape, then calls `notify`. Without a user or a tenant the table stays empty
 * and the channel name is null.
 */
import type { AuthUser } from '@/lib/page'
import { useChannel } from '@/lib/useChannel'
import { can, tenantId } from '@/lib/user'
import { isMessageOnScreen } from '@/shell/notifications/chatOnScreen'
import { type GatewayMessageEvent, gatewayNotification } from '@/shell/notifications/gatewayMessage'
import { isFor, type RealtimeNotificationEvent } from '@/shell/notifications/notification'
import {
  type RealtimeTicketEvent,
  TICKET_EVENTS,
  ticketNotification,
} from '@/shell/notifications/ticketEvents'

/**
 * Parameters are checked in reverse, so `never` lets handlers of different event types share one
 * record.
 */
type Handler = (event: never) => void

/** The other inbox numbers its conversations too. */
const isInFront = (notification: RealtimeNotificationEvent) =>
  notification.data?.url === location.pathname && isMessageOnScreen(notification)

/** Everything on the company's channel that the user is to be told of. */
export function useCompanyEvents(
  user: AuthUser | null,
  notify: (event: RealtimeNotificationEvent) => void,
): void {
  const tenant = tenantId(user)
  const handlers: Record<string, Handler> = {}

  if (user && tenant) {
    handlers['.notificacion'] = (event: RealtimeNotificationEvent) => {
      if (isFor(event, user.id)) notify(event)
    }
    for (const name of TICKET_EVENTS) {
      // Not filtered by user: whoever listens to the company's channel is told of each ticket
      // event.
      handlers[name] = (event: RealtimeTicketEvent) => notify(ticketNotification(name, event))
    }
    // Without this permission there is no handler for gateway messages at all.
    if (can(user, 'ver chat whatsapp oficial')) {
      handlers['.whatsapp.mensaje.recibido'] = (event: GatewayMessageEvent) => {
        const notification = gatewayNotification(event, { id: user.id, tenant })
        if (notification && !isInFront(notification)) notify(notification)
      }
    }
  }
  useChannel<Record<string, never>>('public', user && tenant ? `empresa.${tenant}` : null, handlers)
}
