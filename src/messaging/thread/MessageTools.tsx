import clsx from 'clsx'
import { Reply } from 'lucide-react'
import { useState } from 'react'
import type { ChatMessage } from '@/messaging/model/chat'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { QuickReactionPicker } from '@/messaging/thread/reactions/QuickReactionPicker'
import { ToolButton } from '@/messaging/thread/ToolButton'

type MessageToolsProps = {
  mensaje: ChatMessage
  actions: MessageActions
  onOpenMenu: (mensaje: ChatMessage, anchor: HTMLElement) => void
  wasPointedAt: boolean
  /** Where they stand. */
  className: string
}

/** For whoever points at a message. Fingers point at nothing: phones always show the way to the menu, and only that. */
export function MessageTools({ mensaje, actions, onOpenMenu, wasPointedAt, className }: MessageToolsProps) {
  const [isReacting, setReacting] = useState(false)
  const { onToggleReaccion, onReply } = actions
  return (
    <div
      className={clsx(
        'absolute z-1 flex rounded-md border border-border bg-card p-0.5 shadow-xs has-focus-visible:opacity-100 group-hover/message:opacity-100',
        'max-phone:border-transparent max-phone:bg-transparent max-phone:shadow-none max-phone:[&>:not(:last-child)]:hidden',
        className,
        !isReacting && 'phone:opacity-0',
      )}
    >
      {wasPointedAt && onToggleReaccion && (
        <QuickReactionPicker
          onSelect={emoji => void onToggleReaccion(mensaje.id, emoji)}
          onOpenChange={setReacting}
        />
      )}
      {wasPointedAt && onReply && (
        <ToolButton label="Responder" onClick={() => onReply(mensaje)}>
          <Reply />
        </ToolButton>
      )}
      {/* Every message has it: dots as a background cost less than a drawing. */}
      <ToolButton
        label="Opciones del mensaje"
        aria-haspopup="menu"
        onClick={event => onOpenMenu(mensaje, event.currentTarget)}
        className="dots size-7 rounded-sm hover:bg-muted max-phone:size-9"
      />
    </div>
  )
}
