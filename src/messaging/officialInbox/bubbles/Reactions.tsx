/*
 * Sums up a message's reactions in a small pill, which hangs over the bubble's lower edge on the
 * side that `isOwn` picks. The face is short, while the title and the label for screen readers
 * spell out who gave what.
 */
import clsx from 'clsx'
import { fullName } from '@/lib/people'
import type { InboxReaction } from '@/messaging/model/officialInbox'

/**
 * An outgoing reaction without a sender's name counts as the reader's own.
 */
const whoOf = ({ direccion, enviador }: InboxReaction) =>
  direccion === 'entrante' ? 'Cliente' : fullName(enviador) || 'Tú'

/** On the bubble's lower corner: each emoji once, with how many gave it. */
export function Reactions({ reactions, isOwn }: { reactions: InboxReaction[]; isOwn: boolean }) {
  // A set keeps the order of first appearance: 👍 ❤️ 👍 shows 👍❤️ with a 3, because the number
  // counts reactions and not distinct emojis.
  const emojis = [...new Set(reactions.map(({ reaction_emoji }) => reaction_emoji))]
  const words = reactions.map(reaction => `${reaction.reaction_emoji} ${whoOf(reaction)}`).join(', ')
  return (
    <span
      role="img"
      aria-label={`Reacciones: ${words}`}
      title={words}
      className={clsx(
        'absolute -bottom-3 flex items-center gap-0.5 rounded-full border border-border bg-card px-1.5 text-sm leading-5 shadow-xs',
        isOwn ? 'right-2' : 'left-2',
      )}
    >
      {emojis.join('')}
      {reactions.length > 1 && <span className="text-2xs text-muted-foreground">{reactions.length}</span>}
    </span>
  )
}
