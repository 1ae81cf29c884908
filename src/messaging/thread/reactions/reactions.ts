/*
 * Groups the reactions of a message for display and folds the answer to a toggle back into it.
 * People are compared through `isPersons`, and a missing list counts as empty. Nothing is changed
 * in place.
 */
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
    // Setting a key again keeps its place in the map: 👍 🎉 👍 gives 👍 with 2, then 🎉 with 1.
    groups.set(emoji, {
      emoji,
      count: count + 1,
      reaccionadoPorMi: reaccionadoPorMi || isPersons(reaction, me),
    })
  }
  return [...groups.values()]
}

export const hasReaction = ({ reacciones }: ChatMessage, emoji: string, person: ChatPerson): boolean =>
  reacciones?.some(one => one.emoji === emoji && isPersons(one, person)) === true

/** A message once the server has added somebody's reaction or taken it away. */
export function withReaction(
  message: ChatMessage,
  emoji: string,
  { action, reaccion }: ChatReplies['toggle-reaccion'],
  me: ChatPerson,
): ChatMessage {
  // Drops the own reaction in both cases, so that an `added` answer that comes twice still leaves
  // one entry, at the end.
  const others = (message.reacciones ?? []).filter(one => one.emoji !== emoji || !isPersons(one, me))
  return { ...message, reacciones: action === 'removed' ? others : [...others, reaccion] }
}
