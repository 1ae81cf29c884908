/*
 * Changes a conversation's state, or its agent, whom the user names or foundAgent picks. Every
 * route gets the conversation through askedConversation with the asking user before it changes
 * anything. Both ways of assigning end in the same assign call, so its rules hold for the
 * automatic choice too. The replies carry the conversation as it is afterwards.
 */
import { fullName } from '@/lib/people'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { users } from '../../core/staff'
import { idOf, oneOf, optional, required, validate } from '../../core/validation'
import { tellHistory } from '../client/history'
import { assign } from './assignment/assignment'
import { foundAgent } from './assignment/automaticAgent'
import { onConversation } from './conversationPath'
import { askedConversation, changeConversation, shownConversation } from './records'

export default [
  post(
    'whatsapp.chat-oficial.conversacion.cambiar-estado',
    onConversation('cambiar-estado'),
    ({ user, params }) => {
      const { estado } = validate({
        estado: [required, oneOf('abierta', 'en_proceso', 'resuelta', 'cerrada')],
      })
      const conversation = askedConversation(user, params.conversacion)
      const { id, estado: estado_anterior } = conversation
      // Choosing the state it already has, such as cerrada for a closed one, succeeds without an
      // event or an entry in the history.
      if (estado === estado_anterior) return { success: true, conversacion: shownConversation(conversation) }
      const conversacion = changeConversation(id, { estado }, '.estado.cambiado', {
        estado_anterior,
        estado_nuevo: estado,
      })
      // Comes after the change, so that a change that throws leaves no entry about something that
      // didn't happen.
      tellHistory(conversation, user, 'estado', { metadata: { estado_anterior, estado_nuevo: estado } })
      return { success: true, conversacion }
    },
  ),

  post(
    'whatsapp.chat-oficial.conversacion.asignar-agente',
    onConversation('asignar-agente'),
    ({ user, params }) => {
      // No id and an explicit null mean the same: the conversation goes back to nobody.
      const { agente_id = null } = validate({ agente_id: [optional, idOf(users)] })
      return {
        success: true,
        conversacion: assign(askedConversation(user, params.conversacion), agente_id, user),
      }
    },
  ),

  post(
    'whatsapp.chat-oficial.conversacion.asignar-automaticamente',
    onConversation('asignar-automaticamente'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      const found = foundAgent(conversation)
      // Stops before assign, so a conversation for which nobody is found keeps the agent it has.
      if (!found) throw refused('No hay un ticket asociado ni un agente disponible.')
      const conversacion = assign(conversation, found.agent.id, user)
      // An agent may be found without a ticket; then the message ends after the name.
      const reason = found.ticket ? ` según el ticket ${found.ticket}` : ''
      const name = fullName(found.agent)
      return { success: true, conversacion, message: `Conversación asignada a ${name}${reason}` }
    },
  ),
]
