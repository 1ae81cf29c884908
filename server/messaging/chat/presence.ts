/*
 * Tells who is around and lets staff choose how they appear. Only the choice is stored; whether
 * somebody is connected is read from the open listeners at each request, and `presenceOf` joins
 * the two. Staff ask for states by id, while customers of the field portal get a list of those
 * online.
 */
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { currentTenant } from '../../core/context'
import { users } from '../../core/staff'
import { integer, list, max, oneOf, optional, validate } from '../../core/validation'
import { connected, presenceOf, staffKey } from './people'
import { chats, participantOf, presences } from './records'
import { ask, FIELD, TEAM } from './sides'

const chosen = oneOf('disponible', 'ausente', 'no_molestar', 'en_reunion', 'invisible', 'desconectado')

export default [
  ask(TEAM, 'GET', 'estados', ({ query }): TeamChatReplies['estados'] => {
    const { ids } = validate({ ids: [optional, list, max(2000)], 'ids.*': [integer] }, { input: query })
    const isConnected = connected(currentTenant())
    // Ids without a staff record are left out, so the answer may hold fewer entries than were
    // asked for.
    const known = (ids ?? []).filter(id => users.find(id))
    return {
      estados: Object.fromEntries(
        known.map(id => [id, { estado: presenceOf(staffKey({ id: id! }), isConnected) }]),
      ),
    }
  }),

  ask(TEAM, 'GET', 'mi-estado', ({ user }): TeamChatReplies['mi-estado'] => ({
    estado: presences.find(user.id)?.estado ?? 'disponible',
  })),

  ask(
    TEAM,
    'PUT',
    'mi-estado.actualizar',
    ({ user }): TeamChatReplies['mi-estado'] => {
      // The default covers a state that wasn't sent, the `??` below one that is null after
      // validation.
      const { estado = 'disponible' } = validate({ estado: [chosen] })
      presences.replace({ id: user.id, estado: estado ?? 'disponible' })
      return { estado: estado ?? 'disponible' }
    },
    'mi-estado',
  ),

  // Of those with whom the customer has a conversation.
  ask(FIELD, 'GET', 'usuarios-online', ({ me }) => {
    const isConnected = connected(currentTenant())
    const people = chats
      .where(chat => participantOf(chat, me) !== undefined)
      .flatMap(({ participantes }) => participantes.map(({ persona }) => persona))
    // Somebody may share several conversations with the customer, and the set keeps him from
    // appearing twice.
    const online_ids = [...new Set(people)].filter(
      person => person !== me && presenceOf(person, isConnected) !== 'desconectado',
    )
    return { online_ids }
  }),
]
