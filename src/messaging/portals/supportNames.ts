/*
 * Works out the words by which a support customer knows his conversations: name, title, initials,
 * preview, and whom he can mention. Names and titles rest on `counterpart`, which picks the person
 * he talks to; the search and the initials build on those in turn. Everything is derived from the
 * conversation passed in, and nothing is changed.
 */
import { fullName, initialsOf } from '@/lib/people'
import {
  type ChatConversation,
  type ChatMessage,
  type ChatParticipant,
  DELETED_TEXT,
  isDeletedMessage,
} from '@/messaging/model/chat'
import { isPersons } from '@/messaging/model/chatPeople'
import { chatKindOf } from '@/messaging/model/messageKinds'
import { getInitials } from '@/messaging/thread/chatHelpers'

type Text = string | null | undefined

/** Whom the customer talks to: somebody of the company, where there is one. */
function counterpart(
  { participantes = [] }: ChatConversation,
  customerId: number,
): ChatParticipant | undefined {
  const others = participantes.filter(one => !isPersons(one, { tipo: 'portal', id: customerId }))
  // Staff first, wherever they stand in the list, then the first other customer. Undefined when
  // the viewer is alone.
  return others.find(({ usuario_id }) => usuario_id) ?? others[0]
}

function personName(one: ChatParticipant | undefined): string {
  if (one?.usuario_id) return one.usuario?.name || fullName(one.usuario)
  return fullName(one?.usuario_cliente)
}

/** How a customer's list calls a conversation, if it has a name at all. */
export function getConversationName(conversation: ChatConversation, customerId: number): Text {
  if (conversation.titulo_mostrar) return conversation.titulo_mostrar
  if (conversation.es_grupo) return conversation.titulo
  const other = counterpart(conversation, customerId)
  // `||` rather than `??`, because an empty name must fall through to `nombre_participante` as
  // well.
  return personName(other) || other?.nombre_participante
}

/** What stands above the open conversation. */
export function getConversationTitle(conversation: ChatConversation | null, customerId: number): string {
  if (!conversation) return ''
  const { id, titulo, titulo_mostrar, es_grupo } = conversation
  if (titulo_mostrar) return titulo_mostrar
  if (es_grupo) return titulo || 'Grupo'
  // Unlike the name, the title skips `nombre_participante` and ends in the conversation's number,
  // so it is never empty for an open conversation.
  return personName(counterpart(conversation, customerId)) || titulo || `Chat #${id}`
}

type MentionCandidate = {
  id: number
  nombre: string
  iniciales: string
  email?: Text
  online: boolean
}

/** Customers mention the company's people, not each other. */
export const getMentionCandidates = (conversation: ChatConversation | null): MentionCandidate[] =>
  (conversation?.participantes ?? []).flatMap(({ usuario_id, usuario, nombre_participante }) => {
    // An empty array makes `flatMap` drop the participant, so customers leave no gap among the
    // candidates.
    if (!usuario_id) return []
    const nombre = usuario ? usuario.name || fullName(usuario) : nombre_participante
    return {
      id: usuario_id,
      nombre: nombre ?? '',
      iniciales: initialsOf(usuario) || '?',
      email: usuario?.email,
      online: false,
    }
  })

export function previewOf(last: ChatMessage | null | undefined): string {
  // System messages and deleted ones are settled first, so that the words of their kind can't take
  // their place.
  if (last?.es_sistema) return `⚙ ${last.contenido ?? ''}`
  if (last && isDeletedMessage(last)) return DELETED_TEXT
  // Each default falls back to the one before: `portalWords` to `chatWords`, and that to `words`.
  // A kind that has words shows them even if the message has text; `contenido` is for kinds
  // without.
  const { words, chatWords = words, portalWords = chatWords } = chatKindOf(last?.tipo_mensaje)
  return portalWords || last?.contenido || 'Sin mensajes'
}

/** What a search in the list finds. Blanks alone look for nothing. */
export function matches(conversation: ChatConversation, customerId: number, search: string): boolean {
  // The trim serves this test alone. Otherwise blanks count: "salas " with a blank at the end
  // doesn't find "Jorge Salas".
  if (!search.trim()) return true
  const { titulo, ticket } = conversation
  return [titulo, ticket?.numero_ticket, getConversationName(conversation, customerId)].some(text =>
    text?.toLowerCase().includes(search.toLowerCase()),
  )
}

/**
 * Taken from the title, not the name, so there is text to take them from even when nobody else
 * takes part.
 */
export const initialsIn = (conversation: ChatConversation, customerId: number) =>
  getInitials(getConversationTitle(conversation, customerId))
