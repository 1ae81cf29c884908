import clsx from 'clsx'
import { formatTime } from '@/lib/format'
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'

export type MessageProps = { message: InboxMessage; conversation: InboxConversation }

export function MessageBubble({ message }: MessageProps) {
  const isOwn = message.direccion === 'saliente'
  return (
    <li
      className={clsx(
        'max-w-[75%] rounded-lg px-3 py-1.5',
        isOwn ? 'self-end bg-primary-soft' : 'self-start border border-border bg-card',
      )}
    >
      <span className="wrap-anywhere whitespace-pre-line">{message.contenido || message.mensaje}</span>
      <time className="ml-2 inline-block text-2xs text-muted-foreground tabular-nums">
        {formatTime(message.created_at, '')}
      </time>
    </li>
  )
}
