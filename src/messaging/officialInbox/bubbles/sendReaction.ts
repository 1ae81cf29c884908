/*
 * Tests whether a message can take a reaction, posts it, and builds the record to show.
 * takesReactions goes by channel and direction; sendReaction also checks the identifier and the
 * age before it asks the server. A refusal or a failed request ends in a toast and null, so
 * callers need only test the result.
 */
import { request, serverMessage } from '@/lib/http'
import type { AuthUser } from '@/lib/page'
import { channelOf, type InboxMessage, type InboxReaction } from '@/messaging/model/officialInbox'
import type { MessageProps } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { toast } from '@/ui/toast'

/** WhatsApp takes reactions to messages of the last month. */
const NEWEST = 30 * 86_400_000

/**
 * A missing created_at parses to NaN, and NaN < NEWEST is false, so a message without a date takes
 * no reaction. One of 29 days passes, one of exactly 30 days doesn't.
 */
const canReact = ({ direccion, wamid, created_at }: InboxMessage) =>
  direccion === 'entrante' && Boolean(wamid) && Date.now() - Date.parse(created_at ?? '') < NEWEST

/**
 * Says nothing of age or wamid: a message that fails on those gets its explanation as a toast from
 * sendReaction.
 */
export const takesReactions = ({ message, conversation }: MessageProps) =>
  channelOf(conversation) === 'whatsapp' && message.direccion === 'entrante'

/** Sends an agent's reaction; an empty one takes it back. Gives the record to show, if the server took it. */
export async function sendReaction(
  message: InboxMessage,
  emoji: string,
  user: AuthUser | null,
): Promise<InboxReaction | null> {
  if (!canReact(message)) {
    const description =
      message.direccion === 'entrante'
        ? 'El mensaje es muy antiguo o no tiene identificador válido'
        : 'Solo se puede reaccionar a mensajes recibidos'
    toast.error('No se puede reaccionar', { description, duration: 4000 })
    return null
  }
  const complain = (description: string) => {
    toast.error('Error enviando reacción', { description, duration: 3000 })
    return null
  }
  try {
    const { ok, data } = await request<{ reaccion?: { id: number; created_at?: string }; error?: string }>(
      'POST',
      '/whatsapp/chat-oficial/enviar-reaccion',
      { body: { mensaje_id: message.id, emoji } },
    )
    if (!ok) return complain(serverMessage(data) ?? 'Error desconocido')
    // Taking a reaction back is not announced, but still gives a record, with an empty
    // reaction_emoji.
    if (emoji)
      toast.success(`Reaccionaste con ${emoji}`, {
        description: 'Tu reacción se envió correctamente',
        duration: 2000,
      })
    return {
      id: data.reaccion?.id ?? 0,
      reaction_emoji: emoji,
      reaction_to_message_id: message.id,
      created_at: data.reaccion?.created_at,
      direccion: 'saliente',
      enviado_por: user?.id,
      enviador: { nombre: user?.nombre, apellido: user?.apellido },
    }
  } catch {
    return complain('Error interno del servidor')
  }
}
