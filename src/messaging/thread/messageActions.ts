import type { ChatMessage } from '@/messaging/model/chat'

/**
 * What can be done to a message. Those that a page leaves out aren't offered; those that promise an answer say whether the
 * server did it.
 */
export type MessageActions = {
  onReply?: (mensaje: ChatMessage) => void
  onAbrirHilo?: (mensaje: ChatMessage) => void
  onToggleReaccion?: (mensajeId: number, emoji: string) => unknown
  onToggleFijado?: (mensajeId: number) => unknown
  onToggleFavorito?: (mensajeId: number) => unknown
  onEditarMensaje?: (mensajeId: number, contenido: string) => Promise<boolean>
  onEliminarMensaje?: (mensajeId: number) => unknown
  onReenviarMensaje?: (mensajeId: number, conversacionIds: number[]) => Promise<boolean>
  onVotarEncuesta?: (mensajeId: number, opcionId: number) => unknown
  onCerrarEncuesta?: (mensajeId: number) => unknown
}
