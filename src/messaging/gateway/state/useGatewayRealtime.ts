/*
 * Feeds realtime events into the gateway store for as long as the calling component is mounted.
 * The tenant decides the private channel; its events go to store methods, and the incident event
 * may also raise a toast. Returning to the tab, regaining the network or reconnecting the socket
 * calls the store as well, so that gaps in the event stream can be made up. The last effect
 * answers whether a given notification belongs to a conversation the store says is in view.
 */
import { useEffect, useEffectEvent } from 'react'
import type { AuthUser } from '@/lib/page'
import { useChannel, useRealtime, useReconnected } from '@/lib/useChannel'
import { tenantId } from '@/lib/user'
import type { MessageEvent } from '@/messaging/gateway/state/gatewayState'
import type { GatewayStore } from '@/messaging/gateway/state/gatewayStore'
import type { GatewayConversation, GatewayRelatedIncident } from '@/messaging/model/gateway'
import { tellChatOnScreen } from '@/shell/notifications/chatOnScreen'
import { toast } from '@/ui/toast'

type IncidentEvent = { incidente: Pick<GatewayRelatedIncident, 'id' | 'incidente' | 'estado' | 'prioridad'> }

/** Keeps the inbox in step with what merchants write and colleagues do. */
export function useGatewayRealtime(store: GatewayStore, user: AuthUser | null): void {
  const realtime = useRealtime()
  const tenant = tenantId(user)
  const hasRealtime = realtime !== null
  const channel = user && tenant ? `empresa.${tenant}` : null

  useEffect(() => {
    if (!hasRealtime) toast.error('Error: WebSocket no configurado')
    else if (!tenant) {
      const duration = 5000
      toast.error('Error: No se puede conectar a notificaciones (empresa no definida)', { duration })
    }
  }, [hasRealtime, tenant])
  useEffect(() => {
    if (!realtime || !channel) return
    // This hold exists for its error callback; the event handlers are registered separately below.
    // The cleanup leaves the channel joined in the same run, so a change of tenant swaps one hold
    // for the other.
    const held = realtime.join('private', channel)
    held.onError(() => toast.error('Error de conexión en tiempo real'))
    return () => held.leave()
  }, [realtime, channel])

  useChannel<{
    '.whatsapp.mensaje.recibido': MessageEvent
    '.textmebot.conversacion.actualizada': { conversacion: GatewayConversation }
    '.incidente.actualizado': IncidentEvent
  }>('private', channel, {
    '.whatsapp.mensaje.recibido': store.escuchar,
    '.textmebot.conversacion.actualizada': ({ conversacion }) => store.conversacionCambiada(conversacion),
    '.incidente.actualizado': ({ incidente: { id, incidente, estado, prioridad } }) => {
      // Taken before the store hears of the change: read afterwards, it could already carry the
      // new values, and the comparison below would find no difference and show no toast.
      const open = store.getState().actual?.incidente
      store.incidenteCambiado({ id, estado, prioridad })
      // Incidents are saved for many reasons: only these two are news here.
      const isNews = open?.id === id && (open.estado !== estado || open.prioridad !== prioridad)
      if (isNews) toast.success(`🎫 Estado actualizado: ${incidente}`, { duration: 3000, icon: '🔄' })
    },
  })
  useReconnected(realtime, store.ponerseAlDia)

  useEffect(() => {
    document.addEventListener('visibilitychange', store.mirar)
    // A short loss breaks requests off, but not the websocket.
    window.addEventListener('online', store.ponerseAlDia)
    // Removal works by identity, so the store's methods must be the same functions that were added
    // above.
    return () => {
      document.removeEventListener('visibilitychange', store.mirar)
      window.removeEventListener('online', store.ponerseAlDia)
    }
  }, [store])
  // An effect event, so the listener registered once on mount still asks the current store. The
  // payload is untyped, hence Number(): an id of "12" and one of 12 are treated alike.
  const looksAt = useEffectEvent(
    (data: Record<string, unknown>) =>
      data.url === '/textmebot/chat' && store.sees(Number(data.conversacion_id)),
  )
  useEffect(() => tellChatOnScreen(data => looksAt(data)), [])
}
