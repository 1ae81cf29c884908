import { type ReactNode, useState } from 'react'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { BubblesContext } from '@/messaging/officialInbox/bubbles/bubblesContext'
import { MessageBubble } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { MessageMenu } from '@/messaging/officialInbox/bubbles/MessageMenu'
import type { Chat } from '@/messaging/officialInbox/state/inboxState'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { DayLine } from '@/messaging/thread/DayLine'
import { EmptyState } from '@/ui/EmptyState'
import { EndlessList } from '@/ui/EndlessList'

/** The messages of a conversation, and what stands over them: one menu, one dialog. */
export function MessageList({ chat }: { chat: Chat }) {
  const { conversation, messages, hasOlder, target } = chat
  const store = useInboxStore()
  const [menu, setMenu] = useState<{ message: InboxMessage; anchor: HTMLElement } | null>(null)
  const [dialog, setDialog] = useState<ReactNode>(null)
  const bubbles = {
    show: (draw: (close: () => void) => ReactNode) => setDialog(draw(() => setDialog(null))),
    openMenu: (message: InboxMessage, anchor: HTMLElement) => setMenu({ message, anchor }),
    goTo: (id: number) => store.irAMensaje(conversation, id),
  }
  return (
    <BubblesContext value={bubbles}>
      <EndlessList
        label="Mensajes"
        className="h-full"
        items={messages}
        target={target}
        onOlder={hasOlder ? store.cargarMensajesAntiguos : undefined}
        empty={<EmptyState title="Aún no hay mensajes" />}
      >
        {(message, index) => (
          <>
            <DayLine moment={message.created_at} before={messages[index - 1]?.created_at} />
            <MessageBubble message={message} />
          </>
        )}
      </EndlessList>
      {menu && <MessageMenu {...menu} conversation={conversation} onClose={() => setMenu(null)} />}
      {dialog}
    </BubblesContext>
  )
}
