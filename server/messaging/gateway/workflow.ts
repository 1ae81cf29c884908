/*
 * Assigns, tags and changes the state of gateway conversations, and lists the agents who can take
 * them with their load. The writing routes validate their input, resolve the conversation through
 * `askedConversation` and end in `changeConversation`, which both stores the change and broadcasts
 * it. Going around that function would leave open pages with old data.
 */
import type { GatewayConversation } from '@/messaging/model/gateway'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { refused } from '../../core/refusals'
import { get, post } from '../../core/routes'
import { staffWith, users } from '../../core/staff'
import { idOf, oneOf, optional, required, validate } from '../../core/validation'
import { audienceOf } from '../ownChats'
import { MAY } from '../permissions'
import {
  askedConversation,
  gatewayConversations,
  gatewayTags,
  ONE,
  type StoredConversation,
  shownConversation,
} from './records'

const guard = { permission: MAY.readGateway }

/** Whoever reads the inbox can be given conversations. */
const gatewayAgents = () => staffWith(MAY.readGateway)

const audience = (conversation: StoredConversation) =>
  audienceOf(conversation, [MAY.readGateway], MAY.readWholeGateway)

/** Stores it, and tells the pages of those who may answer it now, or could until now. */
export function changeConversation(id: number, changes: Partial<StoredConversation>): GatewayConversation {
  // Must be read before the update: the old audience is worked out from this version.
  const before = gatewayConversations.findOrFail(id)
  const after = gatewayConversations.update(id, changes)
  const conversacion = shownConversation(after)
  // If the audience was users 4 and 9 and is now 7 and 9, the event goes to 4, 9 and 7, with 9
  // named once. User 4 has to hear of it too, or the conversation would stay on that page as it
  // was.
  const only = [...new Set([before, after].flatMap(audience))]
  broadcast(`empresa.${currentTenant()}`, '.textmebot.conversacion.actualizada', { conversacion }, { only })
  return conversacion
}

export default [
  get('textmebot.agentes-disponibles', { path: '/textmebot/agentes-disponibles', ...guard }, () => {
    // Only "cerrada" is left out, so a resolved conversation still counts as load: an agent with
    // one open, one resolved and one closed conversation shows 2.
    const open = gatewayConversations.where(({ estado }) => estado !== 'cerrada')
    return {
      success: true,
      agentes: gatewayAgents().map(({ id, nombre, apellido, email }) => ({
        ...{ id, nombre, apellido, email },
        chats_activos: open.filter(({ asignado_a }) => asignado_a === id).length,
      })),
    }
  }),

  post('textmebot.asignar', { path: `${ONE}/asignar`, ...guard }, ({ user, params }) => {
    // Leaving the field out or sending null both give null, which takes the conversation away from
    // its agent.
    const { asignado_a = null } = validate({ asignado_a: [optional, idOf(users)] })
    const conversation = askedConversation(user, params.conversacion)
    // `idOf(users)` only ties the id to the staff; this also demands the permission to read the
    // gateway's inbox. Null skips it, since releasing a conversation needs no agent.
    if (asignado_a !== null && !gatewayAgents().some(({ id }) => id === asignado_a))
      throw refused('Ese agente no atiende conversaciones.')
    return { success: true, conversacion: changeConversation(conversation.id, { asignado_a }) }
  }),

  post('textmebot.cambiar-estado', { path: `${ONE}/cambiar-estado`, ...guard }, ({ user, params }) => {
    // The current state is not compared with the new one here, so no order between the four is
    // enforced.
    const { estado } = validate({
      estado: [required, oneOf('abierta', 'en_proceso', 'resuelta', 'cerrada')],
    })
    return {
      success: true,
      conversacion: changeConversation(askedConversation(user, params.conversacion).id, { estado }),
    }
  }),

  post('textmebot.tags', { path: `${ONE}/tags`, ...guard }, ({ user, params }) => {
    const { tag_id } = validate({ tag_id: [required, idOf(gatewayTags)] })
    // The tag is added to those already there, and the set drops repeats: tags 2 and 5 with 5 stay
    // as they are, with 7 they become 2, 5 and 7. The default covers a conversation without a
    // list.
    const { id, tag_ids = [] } = askedConversation(user, params.conversacion)
    return {
      success: true,
      conversacion: changeConversation(id, { tag_ids: [...new Set([...tag_ids, tag_id])] }),
    }
  }),
]
