/*
 * Tells the page whether a conversation's window is open and between which moments it runs, once
 * askedConversation has found the conversation for the user.
 */
import { get } from '../../core/routes'
import { onConversation } from './conversationPath'
import { askedConversation, windowIsOpen } from './records'

export default get(
  'whatsapp.chat-oficial.conversacion.ventana-info',
  onConversation('ventana-info'),
  ({ user, params }) => {
    const conversation = askedConversation(user, params.conversacion)
    // A missing start becomes null, so the reply keeps that key.
    const { ventana_inicio = null, ventana_expira } = conversation
    return { ventana_activa: windowIsOpen(conversation), ventana_inicio, ventana_expira }
  },
)
