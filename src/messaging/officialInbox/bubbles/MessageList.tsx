/*
 * Joins a chat's stored messages with the letters still waiting to be sent into one endless list,
 * and keeps the single menu and dialog that the bubbles share. Bubbles reach these through
 * BubblesContext, while loading older messages and jumping to a quoted one go to the store. A
 * waiting letter has a bubble of its own, from which its text can return to the draft.
 */
import { type ReactNode, useState } from 'react'
import { type Letter, useLetters, useNotYetIn } from '@/messaging/engine/outbox'
import { chatKey, type InboxMessage } from '@/messaging/model/officialInbox'
import { BubblesContext } from '@/messaging/officialInbox/bubbles/bubblesContext'
import { MessageBubble } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { MessageMenu } from '@/messaging/officialInbox/bubbles/MessageMenu'
import { drafts } from '@/messaging/officialInbox/composer/drafts'
import type { Chat } from '@/messaging/officialInbox/state/inboxState'
import { isSameMessage, lineOf } from '@/messaging/officialInbox/state/sendMessage'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { DayLine } from '@/messaging/thread/DayLine'
import { LetterBubble } from '@/messaging/thread/LetterBubble'
import { EmptyState } from '@/ui/EmptyState'
import { EndlessList } from '@/ui/EndlessList'

/** The messages of a conversation, and what stands over them: one menu, one dialog. */
export function MessageList({ chat }: { chat: Chat }) {
  const { conversation, messages, hasOlder, target } = chat
  const store = useInboxStore()
  const line = lineOf(conversation)
  // Waiting letters go after the messages, so a message's index in the joined list is also its
  // index in `messages`; the day line relies on that to find the one before. The newest waiting
  // letter also takes precedence over the chat's own `target`.
  const waiting = useNotYetIn(line, messages, useLetters(line), isSameMessage)
  const [menu, setMenu] = useState<{ message: InboxMessage; anchor: HTMLElement } | null>(null)
  // Holds the drawn element itself, not a flag.
  const [dialog, setDialog] = useState<ReactNode>(null)
  const bubbles = {
    // `draw` runs once, at the call, and receives the function that closes the dialog. Showing
    // another replaces the one that is open.
    show: (draw: (close: () => void) => ReactNode) => setDialog(draw(() => setDialog(null))),
    openMenu: (message: InboxMessage, anchor: HTMLElement) => setMenu({ message, anchor }),
    goTo: (id: number) => store.irAMensaje(conversation, id),
  }
  const edit = ({ text }: Letter) => {
    const key = chatKey(conversation)
    // The letter's text goes above what is already in the draft, so nothing typed is lost: `Hola`
    // with a draft `Gracias` gives two lines. An empty part drops out and leaves no blank line.
    drafts.change(key, [text, drafts.read(key)].filter(Boolean).join('\n'))
  }
  // Rows are told apart by `writtenAt`, which marks a letter; a stored message carrying that field
  // would be drawn as one.
  return (
    <BubblesContext value={bubbles}>
      <EndlessList<InboxMessage | Letter>
        label="Mensajes"
        className="h-full"
        items={waiting.length > 0 ? [...messages, ...waiting] : messages}
        target={waiting.at(-1)?.id ?? target}
        onOlder={hasOlder ? store.cargarMensajesAntiguos : undefined}
        empty={<EmptyState title="Aún no hay mensajes" />}
      >
        {(message, index) =>
          'writtenAt' in message ? (
            <LetterBubble line={line} letter={message} onEdit={edit} />
          ) : (
            <>
              <DayLine moment={message.created_at} before={messages[index - 1]?.created_at} />
              <MessageBubble message={message} />
            </>
          )
        }
      </EndlessList>
      {menu && <MessageMenu {...menu} conversation={conversation} onClose={() => setMenu(null)} />}
      {dialog}
    </BubblesContext>
  )
}
