/*
 * Lists an internal conversation and holds the menu, the edit dialog and the forward picker that
 * its messages can open. ThreadFrame does the listing and calls back for each row; a row asks for
 * the menu through `openMenu`, and the menu's entries then swap it for one of the dialogs. All
 * three are drawn beside the frame, not inside a row, and share one state.
 */
import { useState } from 'react'
import type { ChatConversation, ChatMessage, ChatParticipant } from '@/messaging/model/chat'
import { ChatMessageBubble } from '@/messaging/thread/ChatMessageBubble'
import { EditDialog } from '@/messaging/thread/EditDialog'
import { ForwardPicker } from '@/messaging/thread/ForwardPicker'
import { MessageMenu } from '@/messaging/thread/MessageMenu'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { ThreadFrame, type ThreadProps } from '@/messaging/thread/ThreadFrame'

type ChatMessageListProps = ThreadProps &
  MessageActions & {
    /** Whoever is signed in. */
    usuarioId: number
    /** What he hadn't read when the conversation was opened. */
    mensajesNoLeidos?: number
    /**
     * Handed on to the bubbles, where the read receipts of own messages need it.
     */
    participantes?: readonly ChatParticipant[]
    /** Where messages can be forwarded to. */
    conversaciones?: readonly ChatConversation[]
  }

/** What stands over the messages: rows out of sight would take it with them. */
type Opened = { mensaje: ChatMessage } & (
  | { part: 'menu'; anchor: HTMLElement }
  | { part: 'edit' }
  | { part: 'forward' }
)

/** The messages of a conversation among colleagues, and what can be done to them. */
export function ChatMessageList(props: ChatMessageListProps) {
  const { conversacionId, mensajes, porEnviar, cargando, hayMas, onCargarMas, tipeandoUsuarios, onDrop } =
    props
  // Missing participants become the shared NOBODY and not a fresh `[]`, which would be a different
  // array on each drawing and make unchanged rows look changed.
  const { usuarioId, mensajesNoLeidos = 0, participantes = NOBODY, conversaciones = [] } = props
  const { onReply, onAbrirHilo, onToggleReaccion, onToggleFijado, onToggleFavorito } = props
  const { onEditarMensaje, onEliminarMensaje, onReenviarMensaje, onVotarEncuesta, onCerrarEncuesta } = props
  // One by one: rows are drawn again only when one of them has changed.
  const actions = {
    ...{ onReply, onAbrirHilo, onToggleReaccion, onToggleFijado, onToggleFavorito },
    ...{ onEditarMensaje, onEliminarMensaje, onReenviarMensaje, onVotarEncuesta, onCerrarEncuesta },
  }
  // One value for all three, so two of them can't be open at once. It holds the message itself,
  // not its place in the list, and so doesn't depend on the row still being drawn.
  const [opened, setOpened] = useState<Opened | null>(null)
  // Closes whatever is open. The menu must not use it: choosing "edit" sets the dialog first, and
  // a plain null after that would shut it again.
  const close = () => setOpened(null)
  const openMenu = (mensaje: ChatMessage, anchor: HTMLElement) => setOpened({ part: 'menu', mensaje, anchor })
  // Index of the first unread message, counted from the end: with 30 messages and 4 unread it is
  // 26, and the line stands above that row. Zero means no line. That is also the result when all
  // 30 are unread, and a count larger than the list gives a negative number, which the check below
  // turns away too.
  const firstNew = mensajesNoLeidos > 0 ? mensajes.length - mensajesNoLeidos : 0
  return (
    <>
      <ThreadFrame
        {...{ conversacionId, mensajes, porEnviar, cargando, hayMas, onCargarMas, tipeandoUsuarios, onDrop }}
      >
        {(mensaje, { index, opensRun }) => (
          <>
            {firstNew > 0 && index === firstNew && <NewLine />}
            <ChatMessageBubble
              mensaje={mensaje}
              mostrarAutor={opensRun}
              usuarioId={usuarioId}
              participantes={participantes}
              actions={actions}
              onOpenMenu={openMenu}
            />
          </>
        )}
      </ThreadFrame>
      {opened?.part === 'menu' && (
        <MessageMenu
          mensaje={opened.mensaje}
          esMio={opened.mensaje.usuario_id === usuarioId}
          anchor={opened.anchor}
          actions={actions}
          onEdit={() => setOpened({ part: 'edit', mensaje: opened.mensaje })}
          onForward={() => setOpened({ part: 'forward', mensaje: opened.mensaje })}
          // An entry may have opened something else by then.
          onClose={() => setOpened(now => (now?.part === 'menu' ? null : now))}
        />
      )}
      {opened?.part === 'edit' && onEditarMensaje && (
        <EditDialog
          mensaje={opened.mensaje}
          onSave={contenido => onEditarMensaje(opened.mensaje.id, contenido)}
          onClose={close}
        />
      )}
      {opened?.part === 'forward' && onReenviarMensaje && (
        <ForwardPicker
          conversaciones={conversaciones}
          onForward={async ids => {
            // Closes only when the forwarding reports success; otherwise the picker stays with its
            // choices, ready for another try.
            if (await onReenviarMensaje(opened.mensaje.id, ids)) close()
          }}
          onClose={close}
        />
      )}
    </>
  )
}

/**
 * Declared below its use, which works because the component reads it when it is drawn, after the
 * whole module has run.
 */
const NOBODY: ChatParticipant[] = []

const NewLine = () => (
  <p className="flex items-center gap-3 px-4 py-2 font-medium text-error-ink text-xs before:h-px before:flex-1 before:bg-error after:h-px after:flex-1 after:bg-error">
    Mensajes nuevos
  </p>
)
