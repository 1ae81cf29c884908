/*
 * Subscribes the inbox to the server's channels and turns each event into a change of the store, a
 * notice, or both. Message events go through `hear`, the others through small handlers that pass
 * the event to a state function. Whether the user is looking at the conversation decides between
 * marking it read and announcing it. After a reconnection the lists are loaded again, and a
 * visibility listener marks the open chat read when the user returns. Notices leave through `tell`
 * as window events.
 */
import { useEffect, useEffectEvent } from 'react'
import type { AuthUser } from '@/lib/page'
import { useChannel, useRealtime, useReconnected } from '@/lib/useChannel'
import { tenantId } from '@/lib/user'
import type { InboxChatNote } from '@/messaging/model/clientData'
import { conversationStates } from '@/messaging/model/conversationStates'
import {
  type Channel,
  channelOf,
  chatKey,
  contactName,
  type InboxConversation,
  isTemporary,
} from '@/messaging/model/officialInbox'
import {
  type AssignmentEvent,
  assigned,
  changedInList,
  type MessageEvent,
  messageNotice,
  type ReactionEvent,
  type ReadEvent,
  reacted,
  read,
  received,
  type StageEvent,
  type StateEvent,
  sent,
  stageChanged,
  stateChanged,
} from '@/messaging/officialInbox/state/events'
import { openChat } from '@/messaging/officialInbox/state/inboxState'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { tellChatOnScreen } from '@/shell/notifications/chatOnScreen'
import { toast } from '@/ui/toast'

type Notice = { tipo: string; titulo: string; mensaje: string; data?: Record<string, unknown> }

/** Who wants to hear of notes that colleagues write from a chat. The client's panel sets it while it is shown. */
export const noteListeners = new Set<(event: { conversacion_id: number; nota: InboxChatNote }) => void>()

/** Keeps the inbox in step with the server's events. */
export function useInboxRealtime(store: InboxStore, user: AuthUser | null): void {
  const tenant = tenantId(user)

  // Both must hold: the chat is open and the viewer sees it. The key includes the channel, so
  // conversation 1 of Instagram ('1_instagram') is not taken for conversation 1 of WhatsApp
  // ('1_whatsapp').
  const isSeen = (conversation: Pick<InboxConversation, 'id' | 'canal'>) =>
    store.getState().openKey === chatKey(conversation) && store.viewer().sees

  const hear = (event: MessageEvent) => {
    // Asked before the store changes, so it speaks of the screen as it was when the message came.
    const seen = isSeen(event.conversacion)
    const { state, isUncertain } = received(store.getState(), event, store.viewer())
    store.hear(() => state)
    // The state is applied at once even when `received` is unsure of it; the reload then brings
    // the server's version.
    if (isUncertain) store.reloadSoon()
    // A message that is seen is marked read and gives no notice.
    if (seen) return store.marcarComoLeido(event.conversacion)
    const { asignado_a } = event.conversacion
    // Unassigned conversations are announced to everybody who hears the event, assigned ones only
    // to their agent. With user 4, a message for agent 7 changes the state but stays silent.
    if (!asignado_a || asignado_a === user?.id) tell(messageNotice(event))
  }

  useChannel<{
    '.mensaje.recibido': MessageEvent
    '.mensaje.enviado': MessageEvent
    '.mensaje.estado.actualizado': StageEvent
    '.reaccion.recibida': ReactionEvent
    '.mensajes.leidos': ReadEvent
    '.estado.cambiado': StateEvent
    '.conversacion.asignada': AssignmentEvent
    '.conversacion.etiquetada': { conversacion: InboxConversation }
    '.nota.chat.creada': { conversacion_id: number; nota: InboxChatNote }
    '.notificacion': Notice
  }>('private', user && tenant ? `whatsapp-oficial.${tenant}` : null, {
    '.mensaje.recibido': hear,
    '.mensaje.enviado': event => store.hear(state => sent(state, event, store.viewer()).state),
    '.mensaje.estado.actualizado': event => store.set(state => stageChanged(state, event)),
    '.reaccion.recibida': event => {
      // Reactions to other chats are dropped here, with neither a state change nor a toast.
      if (store.getState().openKey !== chatKey(event.conversacion)) return
      store.set(state => reacted(state, event))
      toast.success('Nueva reacción recibida', {
        description: `Reaccionaron con ${event.reaccion.emoji} a tu mensaje`,
        duration: 3000,
      })
    },
    '.mensajes.leidos': event => store.hear(state => read(state, event)),
    '.estado.cambiado': event => {
      const { conversacion_id, canal, estado_anterior, estado_nuevo, conversacion } = event
      store.hear(state => stateChanged(state, event, store.viewer()))
      // The state has changed by now for everybody; only the notice is spared to someone already
      // looking at the chat.
      if (isSeen({ id: conversacion_id, canal })) return
      tell({
        tipo: 'estado_cambiado',
        titulo: 'Estado de conversación cambiado',
        mensaje: `${contactName(conversacion ?? {})}: ${conversationStates.label(estado_anterior)} → ${conversationStates.label(estado_nuevo)}`,
        data: { conversacion_id, estado_anterior, estado_nuevo },
      })
    },
    '.conversacion.asignada': event => {
      const { conversacion_id, canal, agente_nuevo_id, asignado_por, conversacion } = event
      store.hear(state => assigned(state, event, store.viewer()))
      // Every agent's list takes the assignment above, but the loading and the notice below are
      // for the new agent alone. An assignment to agent 7 ends here for user 4.
      if (agente_nuevo_id !== user?.id) return
      // What waited there for a colleague is read now.
      if (isSeen({ id: conversacion_id, canal }))
        void store.cargarMensajes(conversacion_id, channelOf({ canal }))
      // It may be new to this agent's list.
      store.reloadSoon()
      tell({
        tipo: 'asignacion',
        titulo: 'Nueva conversación asignada',
        mensaje: `Te asignaron: ${contactName(conversacion ?? {})}`,
        data: { conversacion_id, agente_nuevo_id, asignado_por },
      })
    },
    '.conversacion.etiquetada': ({ conversacion }) => {
      const { tags } = conversacion
      // Only `tags` is passed on as the change, though the event carries a whole conversation.
      store.hear(state => changedInList(state, conversacion, { tags }, store.viewer()))
    },
    '.nota.chat.creada': event => {
      // With no chat open the left side is undefined, so the note reaches no listener.
      if (openChat(store.getState())?.conversation.id !== event.conversacion_id) return
      for (const listener of noteListeners) listener(event)
    },
    '.notificacion': tell,
  })
  // Needs only the user, not the tenant, and carries notices meant for this one person.
  useChannel<{ '.notificacion': Notice }>('private', user ? `whatsapp-oficial.user.${user.id}` : null, {
    '.notificacion': tell,
  })
  // Social messages take the same path as WhatsApp ones through `hear`; the channel in the
  // conversation keeps them apart.
  useChannel<{ '.SocialInboxMensajeRecibido': MessageEvent }>(
    'private',
    user && tenant ? `social-inbox.${tenant}` : null,
    { '.SocialInboxMensajeRecibido': hear },
  )

  // What was missed while there was no connection comes with the next lists: after a loss, and before the page's first one.
  useReconnected(useRealtime(), () => {
    void store.cargarConversaciones(false)
    const open = openChat(store.getState())?.conversation
    // The open chat is loaded beside the list, without waiting for it. A temporary conversation is
    // left out.
    if (open && !isTemporary(open)) void store.cargarMensajes(open.id, channelOf(open))
  })

  // An effect event reads the current store on each call, so the effect below can register once
  // and still answer correctly later.
  const looksAt = useEffectEvent(({ conversacion_id, canal }: Record<string, unknown>) =>
    isSeen({ id: Number(conversacion_id), canal: canal as Channel | undefined }),
  )
  useEffect(() => tellChatOnScreen(conversation => looksAt(conversation)), [])

  // Whoever comes back to a chat in which something arrived has read it now.
  const look = useEffectEvent(() => {
    const open = openChat(store.getState())?.conversation
    // `visibilitychange` fires on leaving as well as on returning, so `sees` is checked at that
    // moment. Chats with nothing unread cause no call.
    if (open && open.no_leidos > 0 && store.viewer().sees) store.marcarComoLeido(open)
  })
  useEffect(() => {
    document.addEventListener('visibilitychange', look)
    return () => document.removeEventListener('visibilitychange', look)
  }, [])
}

/** The bell of the frame hears it and shows it. Of many that come at once each has its own turn. */
const tell = ({ tipo, titulo, mensaje, data = {} }: Notice): void => {
  const notice = new CustomEvent('whatsapp-notification', { detail: { tipo, titulo, mensaje, data } })
  // `dispatchEvent` runs its listeners synchronously. The timeout lets the handler that called
  // `tell` finish its work on the store first.
  setTimeout(() => window.dispatchEvent(notice))
}
