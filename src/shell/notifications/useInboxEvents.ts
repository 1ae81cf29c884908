import { useEffect, useEffectEvent, useState } from 'react'
import type { AuthUser } from '@/lib/page'
import { useChannel } from '@/lib/useChannel'
import { tenantId } from '@/lib/user'
import { isMessageOnScreen } from '@/shell/notifications/chatOnScreen'
import type { NotificationData, RealtimeNotificationEvent } from '@/shell/notifications/notification'

/** What the official inbox tells the rest of the page: `whatsapp-notification` on the window. */
type WhatsAppNotificationEvent = {
  tipo: string
  titulo: string
  mensaje: string
  data: NotificationData
}

declare global {
  interface WindowEventMap {
    'whatsapp-notification': CustomEvent<WhatsAppNotificationEvent>
  }
}

/** Notifications of the official inbox, wherever the user is. */
export function useInboxEvents(
  user: AuthUser | null,
  notify: (event: RealtimeNotificationEvent) => void,
): void {
  const [isRepeated] = useState(repetitionFinder)
  const hear = useEffectEvent((event: RealtimeNotificationEvent) => {
    if (!isRepeated(event) && !isMessageOnScreen(event)) notify(event)
  })
  const tenant = tenantId(user)
  useChannel<{ '.notificacion': RealtimeNotificationEvent }>(
    'private',
    user && tenant ? `whatsapp-oficial.${tenant}` : null,
    { '.notificacion': event => hear(event) },
  )
  useChannel<{ '.notificacion': RealtimeNotificationEvent }>(
    'private',
    user ? `whatsapp-oficial.user.${user.id}` : null,
    { '.notificacion': event => hear(event) },
  )
  useEffect(() => {
    const listener = ({ detail }: CustomEvent<WhatsAppNotificationEvent>) => hear(detail)
    window.addEventListener('whatsapp-notification', listener)
    return () => window.removeEventListener('whatsapp-notification', listener)
  }, [])
}

const REPEATED_WITHIN = 2000

/** The inbox page passes on to the window what its channels say, so there the same event arrives twice. */
function repetitionFinder() {
  const lastSeen = new Map<string, number>()
  return ({ tipo, titulo, mensaje, data }: RealtimeNotificationEvent): boolean => {
    const now = Date.now()
    for (const [text, at] of lastSeen) if (now - at > REPEATED_WITHIN) lastSeen.delete(text)
    const text = JSON.stringify([tipo, titulo, mensaje, data?.conversacion_id])
    const repeated = lastSeen.has(text)
    lastSeen.set(text, now)
    return repeated
  }
}
