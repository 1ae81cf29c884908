import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { wantedState } from '../../core/validation'
import { changeParticipant, participantOf } from './records'
import { askIn, TEAM } from './sides'

/** What people do to a conversation for themselves alone. */
export default [
  askIn(TEAM, 'POST', 'toggle-anclado', ({ me, chat }): TeamChatReplies['toggle-anclado'] => {
    const anclado = wantedState('anclado', participantOf(chat, me)!.anclado ?? false)
    changeParticipant(chat, me, { anclado })
    return { anclado }
  }),

  askIn(TEAM, 'POST', 'toggle-silenciado', ({ me, chat }): TeamChatReplies['toggle-silenciado'] => {
    const silenciado = wantedState('silenciado', participantOf(chat, me)!.silenciado ?? false)
    changeParticipant(chat, me, { silenciado })
    return { silenciado }
  }),

  // It comes back with the next message, or when somebody writes to the person again.
  askIn(TEAM, 'POST', 'archivar', ({ me, chat }): TeamChatReplies['archivar'] => {
    changeParticipant(chat, me, { archivado: true })
    return { archivado: true }
  }),
]
