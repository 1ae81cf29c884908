/*
 * Shows the messages of a conversation as support bubbles inside `ThreadFrame`, with one menu for
 * the whole list. The frame calls back for each message and says whether it opens a run, which is
 * when its author is named.
 */
import { useState } from 'react'
import type { ChatMessage } from '@/messaging/model/chat'
import { SupportMessageBubble } from '@/messaging/portals/SupportMessageBubble'
import { MessageMenu } from '@/messaging/thread/MessageMenu'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { ThreadFrame, type ThreadProps } from '@/messaging/thread/ThreadFrame'

type SupportMessageListProps = ThreadProps &
  Pick<MessageActions, 'onReply' | 'onToggleReaccion' | 'onToggleFijado'> & {
    /** The customer who is signed in. */
    usuarioId: number
  }

/** What a customer and those who look after him wrote to each other. */
export function SupportMessageList(props: SupportMessageListProps) {
  // What is left in `thread` belongs to the frame; the three actions are taken out for the bubbles
  // and the menu.
  const { usuarioId, onReply, onToggleReaccion, onToggleFijado, ...thread } = props
  const actions = { onReply, onToggleReaccion, onToggleFijado }
  // Null while closed. Opening the menu on another message replaces both message and anchor, so
  // two menus can't be open together.
  const [menu, setMenu] = useState<{ mensaje: ChatMessage; anchor: HTMLElement } | null>(null)
  const openMenu = (mensaje: ChatMessage, anchor: HTMLElement) => setMenu({ mensaje, anchor })
  return (
    <>
      <ThreadFrame {...thread}>
        {(mensaje, { opensRun }) => (
          <SupportMessageBubble
            mensaje={mensaje}
            mostrarAutor={opensRun}
            usuarioId={usuarioId}
            actions={actions}
            onOpenMenu={openMenu}
          />
        )}
      </ThreadFrame>
      {menu && <MessageMenu {...menu} esMio={false} actions={actions} onClose={() => setMenu(null)} />}
    </>
  )
}
