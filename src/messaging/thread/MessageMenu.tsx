/*
 * Shows the menu of one message, anchored to the element that opened it. Most rows depend on two
 * things: the matching handler in `actions`, whose absence removes the row, and what the message
 * itself allows, such as having text to copy or not being a poll. Most rows pass the message or
 * its id straight to `actions`, while editing and forwarding go through callbacks of the parent.
 * Deleting waits for a confirmation first.
 */
import {
  Copy,
  Forward,
  MessageSquareText,
  Pencil,
  Pin,
  PinOff,
  Reply,
  Star,
  StarOff,
  Trash2,
} from 'lucide-react'
import { copyText } from '@/lib/device/copyText'
import { type ChatMessage, pollOf } from '@/messaging/model/chat'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { QUICK_REACTIONS } from '@/messaging/thread/reactions/emojiCategories'
import { ask } from '@/ui/ask'
import { AnchoredMenu, MenuItem, MenuSeparator } from '@/ui/Menu'
import { toast } from '@/ui/toast'

/**
 * Both outcomes go into a single `then`, so a failed copy ends in a toast and not in an unhandled
 * rejection. Null text is copied as an empty string.
 */
const copyMessage = (text: string | null | undefined) =>
  copyText(text ?? '').then(
    () => toast.success('Mensaje copiado'),
    () => toast.error('No se pudo copiar el mensaje'),
  )

type MessageMenuProps = {
  mensaje: ChatMessage
  esMio: boolean
  anchor: HTMLElement
  actions: MessageActions
  /**
   * Called by the edit row, but whether that row appears depends on `actions.onEditarMensaje`.
   * Forwarding is split the same way, so a parent has to pass both halves.
   */
  onEdit?: () => void
  onForward?: () => void
  onClose: () => void
}

/** All that can be done to one message. */
export function MessageMenu(props: MessageMenuProps) {
  const { mensaje, esMio, anchor, actions, onEdit, onForward, onClose } = props
  const { id, contenido, tipo_mensaje, fijado_at, es_favorito } = mensaje
  // Asked of `pollOf` and not of `tipo_mensaje`: a message of kind 'texto' that holds a poll still
  // gets no edit row, and no poll can be forwarded.
  const isPoll = pollOf(mensaje) !== null
  // Either flag is enough to make it an internal note, and notes get no forward row.
  const isNote = Boolean(mensaje.es_nota_interna || mensaje.es_interno)
  // Nothing is deleted until `ask` resolves to something truthy. The handler is called with `?.`
  // because the check that draws the row doesn't narrow its type in here.
  const remove = async () => {
    const question = {
      title: '¿Eliminar este mensaje?',
      description: 'Todos verán que fue eliminado.',
      confirmText: 'Eliminar',
    }
    if (await ask(question)) actions.onEliminarMensaje?.(id)
  }
  return (
    <AnchoredMenu anchor={anchor} onClose={onClose}>
      {actions.onToggleReaccion && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset has no place in a menu
        <div role="group" aria-label="Reaccionar" className="flex">
          {QUICK_REACTIONS.map(emoji => (
            <MenuItem key={emoji} onClick={() => void actions.onToggleReaccion?.(id, emoji)}>
              {emoji}
            </MenuItem>
          ))}
        </div>
      )}
      {actions.onReply && (
        <MenuItem icon={<Reply />} onClick={() => actions.onReply?.(mensaje)}>
          Responder
        </MenuItem>
      )}
      {actions.onAbrirHilo && (
        <MenuItem icon={<MessageSquareText />} onClick={() => actions.onAbrirHilo?.(mensaje)}>
          Responder en hilo
        </MenuItem>
      )}
      {contenido && (
        <MenuItem icon={<Copy />} onClick={() => void copyMessage(contenido)}>
          Copiar
        </MenuItem>
      )}
      {actions.onReenviarMensaje && !isPoll && !isNote && (
        <MenuItem icon={<Forward />} onClick={onForward}>
          Reenviar
        </MenuItem>
      )}
      {actions.onToggleFijado && (
        <MenuItem icon={fijado_at ? <PinOff /> : <Pin />} onClick={() => void actions.onToggleFijado?.(id)}>
          {fijado_at ? 'Desfijar' : 'Fijar'}
        </MenuItem>
      )}
      {actions.onToggleFavorito && (
        <MenuItem
          icon={es_favorito ? <StarOff /> : <Star />}
          onClick={() => void actions.onToggleFavorito?.(id)}
        >
          {es_favorito ? 'Quitar de favoritos' : 'Marcar como favorito'}
        </MenuItem>
      )}
      {esMio && (actions.onEditarMensaje || actions.onEliminarMensaje) && <MenuSeparator />}
      {esMio && actions.onEditarMensaje && tipo_mensaje === 'texto' && !isPoll && (
        <MenuItem icon={<Pencil />} onClick={onEdit}>
          Editar
        </MenuItem>
      )}
      {esMio && actions.onEliminarMensaje && (
        <MenuItem icon={<Trash2 />} destructive onClick={() => void remove()}>
          Eliminar
        </MenuItem>
      )}
    </AnchoredMenu>
  )
}
