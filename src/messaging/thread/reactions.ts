/*
 * Folds a message's single reactions into one entry per emoji, with a count and whether the given
 * person is among them.
 */
import type { ChatReaction } from '@/messaging/model/chat'
import { type ChatPerson, isPersons } from '@/messaging/model/chatPeople'

export type ReactionGroup = { emoji: string; count: number; reaccionadoPorMi: boolean }

/** Each emoji once, in the order in which they were first given. */
export function groupReactions(
  reacciones: readonly ChatReaction[] | null | undefined,
  me: ChatPerson,
): ReactionGroup[] {
  // A Map keeps a key's first position when its value is replaced: 👍 ❤️ 👍 gives 👍 with 2, then ❤️
  // with 1.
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
