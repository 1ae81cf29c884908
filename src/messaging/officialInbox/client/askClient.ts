import { call } from '@/lib/http'
import type { InboxClientData } from '@/messaging/model/clientData'
import { channelOf, type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'

/** Nobody waits longer for a name in a text. */
const PATIENCE = 6000

/** What the server knows of a conversation's customer; null when there is nothing, or no answer. */
export async function askClient(conversation: InboxConversation): Promise<InboxClientData | null> {
  if (isTemporary(conversation) || channelOf(conversation) !== 'whatsapp') return null
  const url = route('whatsapp.chat-oficial.conversacion.datos-cliente', { conversacion: conversation.id })
  return call<InboxClientData>('GET', url, { timeout: PATIENCE }).catch(() => null)
}
