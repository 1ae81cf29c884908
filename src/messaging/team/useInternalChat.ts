/*
 * Joins the shared chat engine with threads, participants and the operations on conversations and
 * messages into the one object the staff chat works with. The engine owns the messages and
 * conversations; the other parts get its getters and setters, so they all work on the same state.
 * Some actions are wrapped here because they touch more than one part: changing conversation
 * closes the thread, archiving closes the conversation, and a changed group updates the known
 * participants.
 */
import { call } from '@/lib/http'
import type { AuthUser } from '@/lib/page'
import type { MessageOptions } from '@/messaging/engine/composer/useComposer'
import { useChatEngine } from '@/messaging/engine/useChatEngine'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { conversationOperations } from '@/messaging/team/conversationOperations'
import { messageOperations } from '@/messaging/team/messageOperations'
import { useParticipants } from '@/messaging/team/useParticipants'
import { useThread } from '@/messaging/team/useThread'
import { writeJson } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

type InternalChatOptions = {
  usuario: AuthUser
  /** False while the list covers the open conversation. */
  isInSight?: boolean
}

const companyOf = ({ id_empresa_pertenece }: AuthUser) => id_empresa_pertenece
/**
 * An absent `menciones` adds no key to the payload, while an empty list is still sent. Like
 * `companyOf` it stands outside the hook, so it remains the same function from render to render.
 */
const mentionsOf = (_text: string, { menciones }: MessageOptions) => ({ ...(menciones && { menciones }) })

/** The chat among colleagues: what all chats have, and groups, threads, polls and what can be done to messages. */
export function useInternalChat({ usuario, isInSight }: InternalChatOptions) {
  const engine = useChatEngine<AuthUser, MessageOptions>({
    usuario,
    getRoutePrefix: 'chat.api',
    channelPrefix: 'chat',
    resolveEmpresaId: companyOf,
    buildSendPayload: mentionsOf,
    isInSight,
  })
  const { r, getState, setMensajes, setConversaciones, setError, actualizarConversacionConMensaje } = engine
  const { conversacionActiva, mensajes, conversaciones, addMensaje, cerrarConversacion, enviarAVarias } =
    engine
  const id = conversacionActiva?.id
  // The thread and the message operations are both bound to this `id`, which is undefined while
  // nothing is open.
  const thread = useThread(r, mensajes, id)
  // These three are taken out of the spread because the hook returns wrapped versions of them
  // under the same names.
  const { archivarConversacion, agregarParticipante, removerParticipante, ...conversationActions } =
    conversationOperations({ r, getState, setConversaciones, setError }, usuario.id)

  // Rows are drawn anew when one of these changes: each names no more than it needs.
  const { cerrarHilo } = thread
  const { seleccionarConversacion: openConversation } = engine
  const seleccionarConversacion = (conversation: ChatConversation | null) => {
    // Its answers would go to the other conversation.
    cerrarHilo()
    return openConversation(conversation)
  }
  const people = useParticipants({
    r,
    id,
    mensajes,
    // The row goes in any case, but closing and the notice are only for the conversation still
    // open: the answer may come after the person has moved to another one.
    onRemoved: removed => {
      setConversaciones(rows => rows.filter(one => one.id !== removed))
      if (removed !== id) return
      cerrarConversacion(removed)
      appToast.info('Ya no participas en esta conversación')
    },
  })

  // Order matters: later keys win, so the `seleccionarConversacion` below, which closes the thread
  // first, replaces the engine's.
  return {
    ...engine,
    ...thread,
    ...conversationActions,
    ...messageOperations(
      { r, getState, setMensajes, actualizarConversacionConMensaje, enviarAVarias },
      usuario.id,
      id,
    ),
    seleccionarConversacion,
    /** The open conversation as the list has it now: pinned, muted, with its newest photo. */
    conversacionAbierta: conversaciones.find(one => one.id === id) ?? conversacionActiva,
    participantes: people.participantes,
    obtenerParticipantes: people.load,
    // `args[0]` is the conversation's id. `take` stores the new participants under it and passes
    // them on; null after a failure leaves the known ones in place.
    agregarParticipante: async (...args: Parameters<typeof agregarParticipante>) =>
      people.take(args[0], await agregarParticipante(...args)),
    removerParticipante: async (...args: Parameters<typeof removerParticipante>) =>
      people.take(args[0], await removerParticipante(...args)),
    // Closes only after the server has archived it, so a failure leaves the conversation open.
    archivarConversacion: async (archived: number) => {
      if (await archivarConversacion(archived)) cerrarConversacion(archived)
    },
    // The third argument is ignored but holds its place: without it `opcion_multiple` and
    // `anonima` would shift for callers.
    crearEncuesta: async (
      pregunta: string,
      opciones: string[],
      _unused: null,
      opcion_multiple: boolean,
      anonima: boolean,
      filling?: string,
    ): Promise<ChatMessage | null> => {
      if (!id) return null
      const outcome = await writeJson<TeamChatReplies['crear-encuesta']>(
        'POST',
        r('crear-encuesta', { conversacion: id }),
        { pregunta, opciones, opcion_multiple, anonima },
        { failed: 'No se pudo crear la encuesta', timeout: 30_000, filling },
      )
      if (outcome.kind !== 'recorded') return null
      const { mensaje } = outcome.data
      // Two steps, as the conversation's entry and the open messages are updated separately.
      actualizarConversacionConMensaje(id, mensaje)
      addMensaje(mensaje)
      return mensaje
    },
    /** Fails when no answer comes. */
    buscarGlobal: async (q: string, signal?: AbortSignal) => {
      // Unlike the writing actions this one lets the error through, an abort by `signal` included,
      // so the caller has to catch it.
      const reply = await call<TeamChatReplies['buscar-global']>('GET', r('buscar-global'), {
        query: { q },
        signal,
      })
      return reply.mensajes
    },
  }
}

/**
 * Derived from the hook, so a key added to or removed from its result changes this type too.
 */
export type InternalChat = ReturnType<typeof useInternalChat>
