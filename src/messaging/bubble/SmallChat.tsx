/*
 * Shows the end of one conversation and sends answers through the outbox. Messages from the server
 * and letters still on their way are drawn as one thread, and a letter leaves the second group
 * when its message turns up in the first. Chat events and deliveries both load the messages again
 * and tell the parent through onChange. The chat's kind selects how to read, how to write and
 * which draft to use.
 */
import clsx from 'clsx'
import { SendHorizontal } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { formatTime } from '@/lib/format'
import type { AuthUser } from '@/lib/page'
import { type BubbleMessage, type InboxKind, inboxRequests } from '@/messaging/bubble/inboxRequests'
import { inboxWriting } from '@/messaging/bubble/inboxWriting'
import type { UnreadChat } from '@/messaging/bubble/unreadChat'
import { useChatEvents } from '@/messaging/bubble/useChatEvents'
import { type Letter, post, useLetters, useNotYetIn, whenDelivered } from '@/messaging/engine/outbox'
import { LetterBubble } from '@/messaging/thread/LetterBubble'
import { useKeptInput } from '@/offline/typed/keptInput'
import { Button } from '@/ui/Button'
import { GrowingField } from '@/ui/GrowingField'
import { Loading } from '@/ui/Loading'

/**
 * Taken from the end of the reply: of 45 messages, the 16th to the 45th are kept.
 */
const SHOWN = 30

type SmallChatProps = {
  chat: UnreadChat & { tipo: InboxKind }
  user: AuthUser | null
  /** Something changed that the list of unread chats should know of. */
  onChange: () => void
}

/** The last messages of a conversation with a contact, and a line to answer. Mount anew for another one. */
export function SmallChat({ chat, user, onChange }: SmallChatProps) {
  const { id, tipo } = chat
  const requests = inboxRequests[tipo]
  const { drafts, key, line, letterWith } = inboxWriting[tipo](chat)
  // The text lives in the draft store and not in this component, so closing the panel does not
  // lose it.
  const text = useKeptInput(drafts, key)
  const [messages, setMessages] = useState<BubbleMessage[]>([])
  // Turns false after the first load and stays so; later loads leave the thread in view without a
  // loading sign.
  const [loading, setLoading] = useState(true)
  const field = useRef<HTMLTextAreaElement>(null)

  const load = async () => {
    // A failed request leaves the messages already shown, and still ends the loading.
    const reply = await requests.messages(id).catch(() => null)
    if (reply) setMessages((reply.mensajes ?? []).slice(-SHOWN))
    setLoading(false)
  }
  const start = useEffectEvent(() => void load())
  useEffect(() => {
    start()
    // On touch screens, taking focus would raise the keyboard over the conversation.
    if (matchMedia('(hover: hover)').matches) field.current?.focus()
  }, [])

  // Events without an id match no conversation and are ignored here.
  useChatEvents(user, (kind, conversation) => {
    if (kind === tipo && conversation === id) void hear()
  })
  // The order matters: the parent reloads its list last, when the server has already been told
  // that this chat is read. A refusal to mark it is swallowed, so the parent is told in any case.
  const hear = async () => {
    await load()
    // Someone who looks at the conversation has read it.
    if (document.visibilityState === 'visible') await requests.markRead(id).catch(() => undefined)
    onChange()
  }

  // Letters that already have their message in the thread are left out, or they would appear
  // twice.
  const waiting = useNotYetIn(line, messages, useLetters(line), isSameMessage)
  const send = () => {
    const written = text.trim()
    if (!written) return
    // Passes along the id of the newest message shown, or undefined in an empty thread.
    post(line, { ...letterWith(written), after: messages.at(-1)?.id })
    // The field empties at once, without waiting for delivery; the text is seen as a waiting
    // letter from then on.
    drafts.change(key, '')
  }
  // What was on its way is there now.
  const arrive = useEffectEvent((conversation: string) => {
    if (conversation !== line) return false
    void load()
    onChange()
    return true
  })
  // The effect runs once, yet arrive sees the current line and onChange because it is an effect
  // event. Whatever whenDelivered returns becomes the effect's clean-up.
  useEffect(() => whenDelivered(({ conversation }) => arrive(conversation)), [])

  return (
    <>
      {/* Written from the end, so that the newest message is in sight however long the others are. */}
      <div className="flex min-h-0 flex-1 flex-col-reverse overflow-y-auto overscroll-contain bg-background p-3">
        <ol className="flex flex-col gap-1.5" aria-label="Mensajes">
          {messages.map(message => (
            <Message key={message.id} message={message} />
          ))}
          {waiting.map(letter => (
            <li key={letter.id}>
              <LetterBubble line={line} letter={letter} />
            </li>
          ))}
        </ol>
        {loading && <Loading size="sm" />}
      </div>
      <div className="chat-composer flex items-end gap-2 border-border border-t p-2">
        <GrowingField
          ref={field}
          value={text}
          onChange={event => drafts.change(key, event.target.value)}
          onKeyDown={event => {
            // Escape closes the bubble, but not with a message half written.
            if (event.key === 'Escape' && text) event.stopPropagation()
          }}
          onEnter={send}
          aria-label="Mensaje"
          placeholder="Escribe un mensaje..."
          className="max-h-24"
        />
        <Button
          size="icon"
          aria-label="Enviar"
          disabled={!text.trim()}
          onClick={() => {
            // Sending empties the field and so disables this button, which could not keep the
            // focus; the field takes it back for the next message.
            send()
            field.current?.focus()
          }}
        >
          <SendHorizontal />
        </Button>
      </div>
    </>
  )
}

function Message({ message }: { message: BubbleMessage }) {
  const isOwn = message.direccion === 'saliente'
  return (
    <li
      className={clsx(
        'max-w-[85%] rounded-lg px-3 py-1.5',
        isOwn ? 'self-end bg-primary-soft' : 'self-start border border-border bg-card',
      )}
    >
      <span className="whitespace-pre-line break-words">{textOf(message) || 'Archivo adjunto'}</span>
      <time className="ml-2 inline-block text-2xs text-muted-foreground tabular-nums">
        {formatTime(message.created_at, '')}
      </time>
    </li>
  )
}

/**
 * An empty contenido also falls through to mensaje. When both are empty, the bubble speaks of an
 * attachment.
 */
const textOf = ({ contenido, mensaje }: BubbleMessage) => contenido || mensaje

/**
 * A letter is matched by its text, and only with outgoing messages: a contact who writes the same
 * "Hola" does not make a waiting "Hola" disappear.
 */
const isSameMessage = (message: BubbleMessage, { text }: Letter) =>
  message.direccion === 'saliente' && textOf(message) === text
