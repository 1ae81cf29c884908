/*
 * Keeps typing notices short-lived in both directions. `tell` posts one for the open conversation,
 * at most every 3 seconds; `hear` puts somebody else's into the held state and sets a timer that
 * takes it out after 4. Timers still running stand in `ends`, so that `forget` can stop them.
 */
import type { ChatServer } from '@/messaging/engine/chatServer'
import { type ChatState, isOwnTyping, stoppedTyping, typing } from '@/messaging/engine/chatState'
import type { HeldState } from '@/messaging/engine/heldState'
import type { ChatTyping } from '@/messaging/model/chatEvents'
import type { ChatPerson } from '@/messaging/model/chatPeople'

const TOLD_EVERY = 3000
const SHOWN_FOR = 4000

/** Who is typing in the open conversation, and the word to the others that one is typing oneself. */
export class TypingNotices {
  private toldAt = 0
  private readonly ends = new Set<ReturnType<typeof setTimeout>>()

  constructor(
    private readonly held: HeldState<ChatState>,
    private readonly server: ChatServer,
    private readonly me: ChatPerson,
  ) {}

  tell = (): void => {
    const open = this.held.get().conversacionActiva
    if (!open || Date.now() - this.toldAt < TOLD_EVERY) return
    // Set before the post, so a failed one uses up its 3 seconds too: told at 10,000, the next can
    // go at 13,000.
    this.toldAt = Date.now()
    this.server.post('tipeando', open.id).catch(() => undefined)
  }

  hear = (who: ChatTyping): void => {
    if (isOwnTyping(who, this.me)) return
    this.held.hear(state => typing(state, who))
    const end = setTimeout(() => {
      this.ends.delete(end)
      this.held.set(state => stoppedTyping(state, who))
    }, SHOWN_FOR)
    this.ends.add(end)
  }

  /** Nobody types in a conversation that was left. */
  forget(): void {
    for (const end of this.ends) clearTimeout(end)
    this.ends.clear()
  }
}
