import { contactName, isTemporary } from '@/messaging/model/officialInbox'
import { conversationControls } from '@/messaging/officialInbox/actions/actions'
import { MessageBubble } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { MessageInput } from '@/messaging/officialInbox/composer/MessageInput'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'

/** The open conversation. Mount anew for another one. */
export function ChatArea({ chatKey }: { chatKey: string }) {
  const store = useInboxStore()
  const chat = useInboxState(state => state.chats.get(chatKey))
  if (!chat) return null
  const { conversation, messages, status } = chat
  const name = contactName(conversation)
  return (
    <section aria-label={`Conversación con ${name}`} className="flex min-w-0 flex-1 flex-col">
      <header className="flex min-h-14 items-center gap-3 border-border border-b bg-card px-4">
        <Avatar name={name} />
        <h3 className="min-w-0 flex-1 truncate font-semibold">{name}</h3>
        {!isTemporary(conversation) &&
          conversationControls
            .filter(control => control.channels.includes(conversation.canal ?? 'whatsapp'))
            .map(({ key, Part }) => <Part key={key} conversation={conversation} />)}
      </header>
      {status === 'failed' ? (
        <EmptyState
          title="No pudimos cargar los mensajes"
          action={
            <Button
              variant="outline"
              onClick={() => void store.cargarMensajes(conversation.id, conversation.canal ?? 'whatsapp')}
            >
              Reintentar
            </Button>
          }
        />
      ) : (
        <div className="flex min-h-0 flex-1 flex-col-reverse overflow-y-auto overscroll-contain bg-background p-4">
          <ol aria-label="Mensajes" className="flex flex-col gap-1.5">
            {messages.map(message => (
              <MessageBubble key={message.id} message={message} conversation={conversation} />
            ))}
          </ol>
          {status === 'loading' && <Loading size="sm" />}
        </div>
      )}
      <MessageInput conversation={conversation} />
    </section>
  )
}
