import type { AuthUser } from '@/lib/page'
import { useChannel } from '@/lib/useChannel'
import { can, tenantId } from '@/lib/user'
import type { ChatKind } from '@/messaging/bubble/unreadChat'

type MessageEvent = { conversacion?: { id: number } | null }

/** Calls back for every message that comes or goes in one of the user's chats, and when others read or hand one on. */
export function useChatEvents(
  user: AuthUser | null,
  changed: (tipo: ChatKind, conversationId: number | undefined) => void,
): void {
  const tenant = tenantId(user)
  const on = (permission: string, name: string) =>
    tenant && can(user, permission) ? `${name}.${tenant}` : null
  const message = (tipo: ChatKind) => (event: MessageEvent) => changed(tipo, event.conversacion?.id)

  useChannel<Record<string, MessageEvent>>('private', on('ver chat whatsapp oficial', 'whatsapp-oficial'), {
    '.mensaje.recibido': message('whatsapp'),
    '.mensaje.enviado': message('whatsapp'),
    '.mensajes.leidos': () => changed('whatsapp', undefined),
    // What waits there waits for somebody else now.
    '.conversacion.asignada': () => changed('whatsapp', undefined),
  })
  useChannel<Record<string, MessageEvent>>('public', on('ver chat textmebot', 'empresa'), {
    '.whatsapp.mensaje.recibido': message('textmebot'),
  })
  useChannel<Record<string, MessageEvent>>('private', on('ver chat textmebot', 'empresa'), {
    '.textmebot.conversacion.actualizada': () => changed('textmebot', undefined),
  })
  useChannel<Record<string, MessageEvent>>('private', on('ver chat interno', 'chat-empresa'), {
    '.mensaje.enviado': message('chat-interno'),
    '.mensaje.leido': () => changed('chat-interno', undefined),
  })
}
