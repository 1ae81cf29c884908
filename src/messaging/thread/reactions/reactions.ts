import type { ChatMessage, ChatReaction } from '@/messaging/model/chat'
import { type ChatPerson, isPersons } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'

export type ReactionGroup = { emoji: string; count: number; reaccionadoPorMi: boolean }

/** Each emoji once, in the order in which they were first given. */
export function groupReactions(
  reacciones: readonly ChatReaction[] | null | undefined,
  me: ChatPerson,
): ReactionGroup[] {
  const groups = new Map<string, ReactionGroup>()
  for (const reaction of reacciones ?? []) {
    const { emoji } = reaction
    const { count, reaccionadoPorMi } = groups.get(emoji) ?? { count: 0, reaccionadoPorMi: false }
    groups.set(emoji, {
      emoji,
      count: count + 1,
      reaccionadoPorMi: reaccionadoPorMi || isPersons(reaction, me),
    })
  }
  return [...groups.values()]
}

/** A message once the server has added somebody's reaction or taken it away. */
export function withReaction(
  message: ChatMessage,
  emoji: string,
  { action, reaccion }: ChatReplies['toggle-reaccion'],
  me: ChatPerson,
): ChatMessage {
  const known = message.reacciones ?? []
  const isOwn = (one: ChatReaction) => one.emoji === emoji && isPersons(one, me)
  const reacciones = action === 'removed' ? known.filter(one => !isOwn(one)) : [...known, reaccion]
  return { ...message, reacciones }
}
