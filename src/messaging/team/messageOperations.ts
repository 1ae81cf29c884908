/*
 * Builds the requests a colleague can make about a message of one conversation and copies the
 * server's answer into the engine's messages. `ask` sends and gives the reply or null; `change`
 * then edits the message with that id, and null leaves it untouched. Toggles first let `turned`
 * work out the wanted state from the current messages. Forwarding differs: it goes through
 * `enviarAVarias` and updates the conversations that received a copy.
 */
import { withPoll } from '@/messaging/engine/chatState'
import type { ChatEngine } from '@/messaging/engine/useChatEngine'
import { type ChatMessage, DELETED_TEXT, pollOf } from '@/messaging/model/chat'
import type { ChatReplies, TeamChatReplies } from '@/messaging/model/chatRequests'
import { hasReaction, withReaction } from '@/messaging/thread/reactions/reactions'
import { writeJson } from '@/shell/forms/write'

type Replies = TeamChatReplies & Pick<ChatReplies, 'toggle-reaccion'>
type Method = 'POST' | 'PUT' | 'DELETE'
type Engine = Pick<
  ChatEngine,
  'r' | 'getState' | 'setMensajes' | 'actualizarConversacionConMensaje' | 'enviarAVarias'
>

/** What colleagues do to a message of the open conversation. All of it shows once the server did it. */
export function messageOperations(engine: Engine, usuarioId: number, conversacion: number | undefined) {
  const me = { tipo: 'interno', id: usuarioId } as const
  const { r, getState, setMensajes, actualizarConversacionConMensaje, enviarAVarias } = engine

  // Method and operation come as a pair, and `op` decides the type of the reply. The conversation
  // is the one given when these operations were built.
  const ask = async <Op extends keyof Replies>(
    [method, op]: [Method, Op],
    mensaje: number,
    body: Record<string, unknown> | undefined,
    failed: string,
  ): Promise<Replies[Op] | null> => {
    // With no conversation open there is no address to build; null makes the callers treat it like
    // a request that failed.
    if (!conversacion) return null
    const url = r(op, { conversacion, mensaje })
    const outcome = await writeJson<Replies[Op]>(method, url, body, { failed, timeout: 30_000 })
    return outcome.kind === 'recorded' ? outcome.data : null
  }
  // A message that isn't in the list, such as an answer shown only in its thread, is passed over
  // without an error.
  const change = (id: number, edit: (message: ChatMessage) => ChatMessage) =>
    setMensajes(messages => messages.map(one => (one.id === id ? edit(one) : one)))

  /** What a press asks for, by what its person sees. An answer in a thread may not be among the messages. */
  const turned = (id: number, field: string, isOn: (message: ChatMessage) => boolean) => {
    // Read at the press through `getState`, so the wanted state comes from the current messages
    // and not from an earlier render.
    const message = getState().mensajes.find(one => one.id === id)
    return message && { [field]: !isOn(message) }
  }

  return {
    toggleReaccion: async (id: number, emoji: string) => {
      // If the person's 👍 is already there, the body is `{ emoji: '👍', puesta: false }`. For a
      // message not in the list `turned` gives undefined, which spreads to nothing and leaves
      // `emoji` alone.
      const body = { emoji, ...turned(id, 'puesta', one => hasReaction(one, emoji, me)) }
      const reply = await ask(['POST', 'toggle-reaccion'], id, body, 'No se pudo reaccionar')
      if (reply) change(id, one => withReaction(one, emoji, reply, me))
    },
    toggleFijado: async (id: number) => {
      const body = turned(id, 'fijado', one => Boolean(one.fijado_at))
      const reply = await ask(['POST', 'toggle-fijado'], id, body, 'No se pudo fijar el mensaje')
      // The server's own value is stored, and its presence is what `turned` reads as pinned at the
      // next press.
      if (reply) change(id, one => ({ ...one, fijado_at: reply.fijado_at }))
    },
    toggleFavorito: async (id: number) => {
      const body = turned(id, 'favorito', one => Boolean(one.es_favorito))
      const reply = await ask(['POST', 'toggle-favorito'], id, body, 'No se pudo guardar el favorito')
      if (reply) change(id, one => ({ ...one, es_favorito: reply.es_favorito }))
    },
    editarMensaje: async (id: number, contenido: string): Promise<boolean> => {
      const reply = await ask(['PUT', 'editar-mensaje'], id, { contenido }, 'No se pudo editar el mensaje')
      // The whole message is replaced by the server's version, not just its text.
      if (reply) change(id, () => reply.mensaje)
      return reply !== null
    },
    eliminarMensaje: async (id: number) => {
      const reply = await ask(['DELETE', 'eliminar-mensaje'], id, undefined, 'No se pudo eliminar el mensaje')
      // The message keeps its place in the list and only loses its text and files. The reply
      // serves merely as proof that the server did it.
      if (reply) change(id, one => ({ ...one, eliminado: true, contenido: DELETED_TEXT, adjuntos: [] }))
    },
    reenviarMensaje: async (id: number, conversacion_ids: number[]): Promise<boolean> => {
      const body = { conversacion_ids }
      // One request carries all the targets, so it succeeds or fails as a whole for the caller.
      const reply = await enviarAVarias(conversacion_ids, () =>
        ask(['POST', 'reenviar-mensaje'], id, body, 'No se pudo reenviar el mensaje'),
      )
      // Each copy goes to the conversation named in the copy itself. After a failure the loop runs
      // over an empty list.
      for (const one of reply?.mensajes ?? []) actualizarConversacionConMensaje(one.conversacion_id, one)
      return reply !== null
    },
    votarEncuesta: async (id: number, opcion_id: number) => {
      // With own votes [3], pressing 3 asks for `votada: false` and pressing 5 for true. A message
      // without a poll or without votes counts as not voted.
      const isVoted = (one: ChatMessage) => Boolean(pollOf(one)?.mi_voto_opcion_ids?.includes(opcion_id))
      const body = { opcion_id, ...turned(id, 'votada', isVoted) }
      const reply = await ask(['POST', 'votar-encuesta'], id, body, 'No se pudo registrar tu voto')
      // Takes the poll as the server returns it instead of counting the vote here.
      if (reply) change(id, one => withPoll(one, reply.encuesta))
    },
    cerrarEncuesta: async (id: number) => {
      const reply = await ask(['POST', 'cerrar-encuesta'], id, undefined, 'No se pudo cerrar la encuesta')
      if (reply) change(id, one => withPoll(one, reply.encuesta))
    },
  }
}
