/*
 * Builds the requests a colleague can make about a conversation and writes accepted results into
 * the engine's state. Most actions go through `ask`, which gives the reply's data or null, and
 * then patch the list with `change` or `changeOwn`; on null the list stays as it was. Creating a
 * group reports its failure through `setError`, and exporting saves a file without touching the
 * state. Adding and removing people only return the new participants, for the caller to keep.
 */
import { fetchWithRetry } from '@/lib/http'
import { saveReply } from '@/lib/saveFile'
import type { ChatEngine } from '@/messaging/engine/useChatEngine'
import type { ChatContact, ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import { isPersons, ownParticipant } from '@/messaging/model/chatPeople'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf, writeJson } from '@/shell/forms/write'
import { appToast, toast } from '@/ui/toast'

type Engine = Pick<ChatEngine, 'r' | 'getState' | 'setConversaciones' | 'setError'>

/** What colleagues do to a conversation: for themselves, and to a group. All of it shows once the server did it. */
export function conversationOperations(
  { r, getState, setConversaciones, setError }: Engine,
  usuarioId: number,
) {
  const me = { tipo: 'interno', id: usuarioId } as const
  // The type of the reply follows from `op`. Any outcome but 'recorded' becomes null, so callers
  // need a single check before they touch the state.
  const ask = async <Op extends keyof TeamChatReplies>(
    op: Op,
    conversacion: number,
    body: unknown,
    failed: string,
  ): Promise<TeamChatReplies[Op] | null> => {
    const url = r(op, { conversacion })
    const outcome = await writeJson<TeamChatReplies[Op]>('POST', url, body, { failed, timeout: 60_000 })
    return outcome.kind === 'recorded' ? outcome.data : null
  }
  // Edits the rows as they are when the reply arrives, not as they were at the press. An id that
  // is no longer listed changes nothing.
  const change = (id: number, edit: (row: ChatConversation) => ChatConversation) =>
    setConversaciones(rows => rows.map(one => (one.id === id ? edit(one) : one)))
  // Pinning and muting belong to one person, so they are merged into the own entry of
  // `participantes` and not into the row. A row without that list keeps it undefined.
  const changeOwn = (id: number, own: Partial<ChatParticipant>) =>
    change(id, row => ({
      ...row,
      participantes: row.participantes?.map(one => (isPersons(one, me) ? { ...one, ...own } : one)),
    }))

  /** What a press asks for, by what its person sees. */
  const turned = (id: number, mark: 'anclado' | 'silenciado') => {
    // Sends the wanted state instead of a bare "toggle": with `anclado` true the body is `{
    // anclado: false }`. Without an own entry the mark counts as off, so true is asked for. An
    // unlisted conversation gives undefined, and the request goes out without a body.
    const row = getState().conversaciones.find(one => one.id === id)
    return row && { [mark]: !ownParticipant(row, me)?.[mark] }
  }

  return {
    /** Says why not through `error`. */
    crearGrupo: async (
      titulo: string,
      participantes: number[],
      descripcion: string | null,
      /** By it a second try is known as one, also after a reload. */
      filling?: string,
    ): Promise<ChatConversation | null> => {
      // Clears the complaint of an earlier try, which would otherwise still stand after this one
      // succeeds.
      setError(null)
      const body = { titulo, participantes, descripcion }
      const outcome = await judgedCall<TeamChatReplies['crear-grupo']>('POST', r('crear-grupo'), {
        body,
        filling,
        timeout: 30_000,
      })
      if (outcome.kind !== 'recorded') {
        setError(complaintOf(outcome))
        return null
      }
      const { conversacion: conversation } = outcome.data
      // Puts the group on top and drops any row with the same id, so it can't be listed twice: [4,
      // 9] with a returned 9 becomes [9, 4].
      setConversaciones(rows => [conversation, ...rows.filter(({ id }) => id !== conversation.id)])
      return conversation
    },
    toggleAnclado: async (id: number) => {
      const reply = await ask('toggle-anclado', id, turned(id, 'anclado'), 'No se pudo fijar la conversación')
      if (reply) changeOwn(id, reply)
    },
    toggleSilenciado: async (id: number) => {
      const reply = await ask(
        'toggle-silenciado',
        id,
        turned(id, 'silenciado'),
        'No se pudo silenciar la conversación',
      )
      if (reply) changeOwn(id, reply)
    },
    // The result tells the caller whether to close the conversation as well; here only its row
    // goes.
    archivarConversacion: async (id: number): Promise<boolean> => {
      const reply = await ask('archivar', id, undefined, 'No se pudo archivar la conversación')
      if (reply) {
        setConversaciones(rows => rows.filter(one => one.id !== id))
        appToast.info('Conversación archivada', 'Vuelve a la lista con el próximo mensaje.')
      }
      return reply !== null
    },
    agregarParticipante: async (id: number, { id: usuario_id, tipo }: ChatContact) => {
      // `tipo` is left out of the body altogether when the contact has none.
      const body = { usuario_id, ...(tipo && { tipo }) }
      const reply = await ask('agregar-participante', id, body, 'No se pudo agregar a la persona')
      return reply?.participantes ?? null
    },
    removerParticipante: async (id: number, participante_id: number) => {
      const reply = await ask(
        'remover-participante',
        id,
        { participante_id },
        'No se pudo quitar a la persona',
      )
      return reply?.participantes ?? null
    },
    actualizarFotoGrupo: async (id: number, foto: File) => {
      const body = new FormData()
      body.set('foto', foto)
      const reply = await ask('foto-grupo', id, body, 'No se pudo cambiar la foto')
      // The fields of the reply are laid over the row, and the others keep their values.
      if (reply) change(id, row => ({ ...row, ...reply }))
    },
    // Goes past `ask` because the reply is saved as a file. The `try` covers both the request and
    // the saving, so either failure ends in the toast and the promise still resolves.
    exportarConversacion: async (conversacion: number) => {
      try {
        await saveReply(await fetchWithRetry(r('exportar', { conversacion }), {}, 1))
      } catch {
        toast.error('No se pudo exportar la conversación')
      }
    },
  }
}
