import { fullName } from '@/lib/people'
import type { ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import {
  type ChatPerson,
  ID_FIELDS,
  isPersons,
  personOf,
  type ReceiptKey,
  receiptKey,
} from '@/messaging/model/chatPeople'

/** Whom the viewer talks to: the other side's person, failing that somebody of his own. A prepared title stands for nobody. */
export function findOtherParticipant(
  { participantes = [], titulo_mostrar }: ChatConversation,
  viewer: ChatPerson,
): ChatParticipant | undefined {
  if (titulo_mostrar) return undefined
  const otherSide = ID_FIELDS[viewer.tipo === 'interno' ? 'portal_fs' : 'interno']
  const ownSide = ID_FIELDS[viewer.tipo]
  return (
    participantes.find(one => one[otherSide]) ??
    participantes.find(one => one[ownSide] && !isPersons(one, viewer))
  )
}

export function getFieldConversationName(conversation: ChatConversation, viewer: ChatPerson): string {
  if (conversation.titulo_mostrar) return conversation.titulo_mostrar
  const other = findOtherParticipant(conversation, viewer)
  if (!other) return ''
  const { usuario, usuario_portal_fs: customer, nombre_participante } = other
  const staff = usuario?.name || fullName(usuario)
  const name = staff || customer?.nombre_completo || fullName(customer)
  return name || nombre_participante || ''
}

/** Whether anybody but the viewer is there. */
export const isCounterpartOnline = (
  { participantes = [] }: ChatConversation,
  viewer: ChatPerson,
  online: readonly ReceiptKey[],
) =>
  participantes.some(one => {
    const person = personOf(one)
    return person !== null && !isPersons(one, viewer) && online.includes(receiptKey(person))
  })

/** The list's search. Blanks count as they are typed. */
export function isFound({ titulo, ticket, punto_servicio }: ChatConversation, search: string): boolean {
  const wanted = search.toLowerCase()
  const texts = [titulo, ticket?.numero_ticket, punto_servicio?.nombre]
  return !wanted || texts.some(text => text?.toLowerCase().includes(wanted))
}
