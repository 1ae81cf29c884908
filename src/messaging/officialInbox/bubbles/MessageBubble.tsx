/*
 * Draws the frame around one message and leaves the inside to MessageContent. The direction
 * decides side and colour, the message type adds its entry from `LOOKS`, and reactions make room
 * for themselves at the foot. No menu is kept here: the button hands the message and itself to the
 * context that MessageList provides, so one menu serves all the bubbles.
 */
import clsx from 'clsx'
import { Bot } from 'lucide-react'
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import { MessageContent } from '@/messaging/officialInbox/bubbles/MessageContent'
import { Quote } from '@/messaging/officialInbox/bubbles/Quote'
import { Reactions } from '@/messaging/officialInbox/bubbles/Reactions'
import { Failure, TimeLine } from '@/messaging/officialInbox/bubbles/TimeLine'

export type MessageProps = { message: InboxMessage; conversation: InboxConversation }

/** What differs from a plain bubble. A sticker has none around it, and pictures reach almost to its edge. */
const LOOKS: Record<string, string> = {
  image: 'p-1!',
  video: 'p-1!',
  sticker: 'border-transparent! bg-transparent!',
  audio: 'w-72 max-w-full',
  document: 'w-72 max-w-full',
  location: 'w-64 max-w-full',
  contacts: 'w-64 max-w-full',
  template: 'w-80 max-w-full',
}

/** One message: incoming ones on the left, the company's on the right. */
export function MessageBubble({ message }: { message: InboxMessage }) {
  // The button passes its own element along with the message, which gives the shared menu
  // something to anchor to.
  const { openMenu } = useBubbles()
  // Any direction other than `saliente` is drawn as received, on the left.
  const isOwn = message.direccion === 'saliente'
  // False for a missing list and for an empty one. It governs the extra padding on both the row
  // and the bubble, and it is what lets `reactions!` below do without a check of its own.
  const hasReactions = Boolean(message.reactions?.length)
  // The order of class names doesn't settle which style wins, hence the `!` on the `LOOKS` entries
  // that contradict the plain bubble. A type without an entry gives undefined, which clsx drops.
  // Where `phone:opacity-0` applies, the menu button is transparent rather than removed, so the
  // keyboard can still reach it, and focus makes it visible.
  return (
    <article
      aria-label={isOwn ? 'Enviado' : 'Recibido'}
      className={clsx(
        'group flex px-4 py-[3px] max-phone:px-3',
        isOwn ? 'justify-end' : 'justify-start',
        hasReactions && 'pb-4',
      )}
    >
      <div className="relative min-w-0 max-w-[min(75%,36rem)] max-phone:max-w-[88%]">
        <div
          className={clsx(
            'rounded-lg border px-3 py-1.5',
            isOwn ? 'rounded-tr-xs border-primary/15 bg-primary-soft' : 'rounded-tl-xs border-border bg-card',
            hasReactions && 'pb-3',
            message.es_bot && 'border-info/30! border-dashed',
            LOOKS[message.tipo],
          )}
        >
          {message.es_bot && (
            <p className="mb-0.5 flex items-center gap-1 font-medium text-2xs text-info-ink">
              <Bot className="size-3.5" aria-hidden /> Bot
            </p>
          )}
          {message.reply_to && <Quote quoted={message.reply_to} />}
          <MessageContent message={message} />
          <TimeLine message={message} />
        </div>
        <Failure message={message} />
        {hasReactions && <Reactions reactions={message.reactions!} isOwn={isOwn} />}
        <button
          type="button"
          aria-label="Opciones del mensaje"
          aria-haspopup="menu"
          onClick={event => openMenu(message, event.currentTarget)}
          className={clsx(
            'absolute top-1 flex size-6 items-center justify-center rounded-full text-muted-foreground hover:bg-muted focus-visible:opacity-100 group-hover:opacity-100 max-phone:size-8 phone:opacity-0',
            // Drawn with two edges: there is one for every message.
            "after:size-2 after:-translate-y-0.5 after:rotate-45 after:border-current after:border-r-2 after:border-b-2 after:content-['']",
            isOwn ? 'right-full mr-1' : 'left-full ml-1',
          )}
        />
      </div>
    </article>
  )
}
