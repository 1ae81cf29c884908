/*
 * Draws a row for each unread chat and hands the pressed one back to its owner. The order is that
 * of the array it receives; nothing is sorted, cut or marked as read here.
 */
import { MessageCircleCheck } from 'lucide-react'
import { chatKinds } from '@/messaging/bubble/chatKinds'
import type { UnreadChat } from '@/messaging/bubble/unreadChat'
import { elapsedTime } from '@/shell/notifications/elapsedTime'
import { CountBadge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'

/** The conversations that wait, the oldest message first. */
export function UnreadList({ chats, onOpen }: { chats: UnreadChat[]; onOpen: (chat: UnreadChat) => void }) {
  if (chats.length === 0) return <EmptyState icon={MessageCircleCheck} title="No hay mensajes sin leer" />
  // Ids are unique only within a kind of chat, so the key joins both: whatsapp-7 and textmebot-7
  // can stand in one list.
  return (
    <ul className="min-h-0 flex-1 divide-y divide-border overflow-y-auto overscroll-contain">
      {chats.map(chat => (
        <li key={`${chat.tipo}-${chat.id}`}>
          <ChatRow chat={chat} onOpen={() => onOpen(chat)} />
        </li>
      ))}
    </ul>
  )
}

/**
 * The time is shown as elapsed when it can be parsed as a date, and otherwise word for word, so
 * "Ayer" stays "Ayer". A chat whose last message has no text is described as an attachment.
 */
function ChatRow({ chat, onOpen }: { chat: UnreadChat; onOpen: () => void }) {
  // The icon is renamed with a capital because JSX takes lower-case tags for HTML elements.
  const { name, icon: Icon, look } = chatKinds[chat.tipo]
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex w-full items-center gap-3 px-4 py-2.5 text-left outline-offset-[-2px] hover:bg-muted"
    >
      <span className={`flex size-8 shrink-0 items-center justify-center rounded-full ${look}`} title={name}>
        <Icon className="size-4" role="img" aria-label={name} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span className="truncate font-medium">{chat.nombre}</span>
          <span className="ml-auto shrink-0 text-muted-foreground text-xs tabular-nums">
            {timeOf(chat.tiempo)}
          </span>
        </span>
        <span className="flex items-center gap-2">
          <span className="truncate text-muted-foreground">{chat.ultimo_mensaje || 'Archivo adjunto'}</span>
          <CountBadge count={chat.no_leidos} className="ml-auto shrink-0" />
        </span>
      </span>
    </button>
  )
}

/** Servers send a moment, or words that are ready to be read. */
const timeOf = (tiempo: string) => (Number.isNaN(Date.parse(tiempo)) ? tiempo : elapsedTime(tiempo))
