/*
 * Draws the open conversation: a header, the messages, and at the foot either the composer or a
 * notice that it is taken. The chat is looked up once by its key and handed down, so the parts
 * draw the same state. Whether the agent may answer is also settled once, and decides both the
 * header's controls and the foot. The chat's status picks between messages, loading and a retry.
 */
import { useMediaQuery } from '@/lib/useMediaQuery'
import { TakenOver } from '@/messaging/inbox/TakenOver'
import { channelOf, chatKey, isTemporary, shownName, shownPhone } from '@/messaging/model/officialInbox'
import { conversationControls } from '@/messaging/officialInbox/actions/actions'
import { MessageList } from '@/messaging/officialInbox/bubbles/MessageList'
import { useDraft } from '@/messaging/officialInbox/composer/drafts'
import { MessageInput } from '@/messaging/officialInbox/composer/MessageInput'
import type { Chat } from '@/messaging/officialInbox/state/inboxState'
import { useInboxState, useInboxStore, useMayAnswer } from '@/messaging/officialInbox/state/useInbox'
import { BackToList } from '@/messaging/thread/BackToList'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'

/** The open conversation. Mount anew for another one. */
export function ChatArea({ chatKey }: { chatKey: string }) {
  const chat = useInboxState(state => state.chats.get(chatKey))
  // Runs before the early return because hooks must be called in the same order on each render;
  // hence it may get undefined.
  const mayAnswer = useMayAnswer(chat?.conversation)
  if (!chat) return null
  return (
    <section
      aria-label={`Conversación con ${shownName(chat.conversation)}`}
      className="chat-window flex min-w-0 flex-1 flex-col"
    >
      <ChatHeader chat={chat} mayAnswer={mayAnswer} />
      <Messages chat={chat} />
      {/* Of a conversation that only a link named, nothing is known yet. */}
      {(chat.status === 'ready' || chat.conversation.ultimo_mensaje_at) &&
        (mayAnswer ? <MessageInput conversation={chat.conversation} /> : <Taken chat={chat} />)}
    </section>
  )
}

/**
 * Takes the composer's place when the agent may not answer, and hands over the draft kept for this
 * conversation, so that its text stays at hand.
 */
function Taken({ chat: { conversation } }: { chat: Chat }) {
  const text = useDraft(chatKey(conversation))
  return <TakenOver name={conversation.asignado_a_relacion?.full_name} text={text} />
}

type ChatHeaderProps = { chat: Chat; mayAnswer: boolean }

function ChatHeader({ chat: { conversation }, mayAnswer }: ChatHeaderProps) {
  const store = useInboxStore()
  // Decides only where the controls go; the button back to the list follows the store's own
  // `isMobile`.
  const isPhone = useMediaQuery('(width < 48rem)')
  const { telefono, username, profile_picture } = conversation
  const name = shownName(conversation)
  const address = telefono ? shownPhone(telefono) : username && `@${username}`
  // A temporary conversation gets no controls, whoever may answer it; others get those that list
  // its channel.
  const controls =
    mayAnswer && !isTemporary(conversation)
      ? conversationControls.filter(({ channels }) => channels.includes(channelOf(conversation)))
      : []
  const draw = (some: typeof controls) =>
    some.map(({ key, Part }) => <Part key={key} conversation={conversation} />)
  // On a narrow screen, controls not marked `besideName` move to a row of their own. On a wide one
  // this is empty, so all stay beside the name.
  const below = isPhone ? controls.filter(({ besideName }) => !besideName) : []
  return (
    <header className="chat-head flex min-h-14 flex-wrap items-center gap-x-1.5 gap-y-1 border-border border-b bg-card px-4 py-1.5 max-phone:gap-x-0 max-phone:px-3">
      {store.isMobile && <BackToList onClick={store.volverALista} />}
      <Avatar name={name} src={mediaSource(profile_picture)} />
      <div className="min-w-32 flex-1 px-1.5">
        <h3 className="truncate font-semibold">{name}</h3>
        {address && address !== name && (
          <p className="truncate text-muted-foreground text-xs tabular-nums">{address}</p>
        )}
      </div>
      {draw(controls.filter(control => !below.includes(control)))}
      {below.length > 0 && (
        // However many tags there are, they don't push the messages down.
        <div className="order-last flex basis-full items-center gap-1.5 overflow-x-auto *:shrink-0">
          {draw(below)}
        </div>
      )}
    </header>
  )
}

/**
 * Any status other than `ready` and `loading` ends in the error text, whose button selects the
 * same conversation again.
 */
function Messages({ chat }: { chat: Chat }) {
  const store = useInboxStore()
  const { conversation, status } = chat
  if (status === 'ready') {
    return (
      <div className="min-h-0 flex-1 bg-background">
        <MessageList chat={chat} />
      </div>
    )
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col justify-center bg-background">
      {status === 'loading' ? (
        <Loading />
      ) : (
        <EmptyState
          title="No pudimos cargar los mensajes"
          action={
            <Button variant="outline" onClick={() => void store.seleccionarConversacion(conversation)}>
              Reintentar
            </Button>
          }
        />
      )}
    </div>
  )
}
