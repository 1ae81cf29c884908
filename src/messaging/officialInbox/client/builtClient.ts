/*
 * Builds client data from the conversation alone, for the cases where asking the server brings
 * nothing. It is the counterpart of askClient: null comes back exactly for WhatsApp conversations
 * that aren't temporary, the ones askClient does ask about.
 */
import type { InboxClientData } from '@/messaging/model/clientData'
import { channelOf, type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'

/** Of people on Messenger and Instagram, and of new numbers, the server knows no more than the conversation says. */
export function builtClient(conversation: InboxConversation): InboxClientData | null {
  const canal = channelOf(conversation)
  const { nombre_contacto, telefono, username, profile_name, created_at } = conversation
  // Tested before the channel, so a new WhatsApp number gets its data here as well.
  if (isTemporary(conversation)) {
    const nombre = nombre_contacto || telefono || 'Nuevo contacto'
    const contacto = { nombre, telefono, whatsapp: telefono }
    return { success: true, tipo_contexto: 'temporal', canal, contacto, comercio: null }
  }
  if (canal === 'whatsapp') return null
  const { platform_user_id, profile_picture } = conversation
  // The name is the first of three that isn't empty. The conversation's creation date serves as
  // cliente_desde.
  return {
    success: true,
    tipo_contexto: 'social_inbox',
    canal,
    contacto: {
      nombre: nombre_contacto || profile_name || username || 'Usuario',
      ...{ username, platform_user_id, profile_picture, cliente_desde: created_at },
    },
    comercio: null,
  }
}
