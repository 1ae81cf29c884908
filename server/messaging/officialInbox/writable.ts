import type { Visit } from '../../core/context'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { MAY } from '../permissions'
import { sendMessage } from './messages'
import { askedConversation, type StoredConversation, windowIsOpen } from './records'

export const SHUT = 'La ventana de 24 horas terminó: envía una plantilla.'

const isWhatsApp = ({ canal }: StoredConversation) => (canal ?? 'whatsapp') === 'whatsapp'

/** Only WhatsApp shuts a conversation, a day after its contact's last message. */
export const isShut = (conversation: StoredConversation) =>
  isWhatsApp(conversation) && !windowIsOpen(conversation)

export type Content = Parameters<typeof sendMessage>[2]

/** A route that sends what a tool of the composer made. Its handler only says what the message holds. */
export const sendRoute = (name: string, contentOf: (visit: Visit<StaffUser>) => Content | Promise<Content>) =>
  post(name, { permission: MAY.readInbox }, async visit => {
    const conversation = askedConversation(visit.user, visit.input.conversacion_id)
    if (!isWhatsApp(conversation)) throw refused('Esto solo se puede enviar por WhatsApp.')
    if (isShut(conversation)) throw refused(SHUT)
    return { success: true, mensaje: sendMessage(visit.user, conversation, await contentOf(visit)) }
  })
