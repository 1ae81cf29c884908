import { isChatAdministrator, mayWriteIn } from '@/messaging/model/chat'
import { personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import type { New, Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { users } from '../../core/staff'
import { tellOfMessage, tellOfReceipt } from './news'
import { canChat, nameOf } from './people'
import {
  changeParticipant,
  chats,
  messages,
  messagesIn,
  participantOf,
  type StoredChat,
  type StoredMessage,
  type StoredParticipant,
} from './records'

export type Draft = Partial<Omit<New<StoredMessage>, 'id' | 'conversacion_id' | 'autor'>>

export function isAdministrator(person: ReceiptKey): boolean {
  const { tipo, id } = personOfKey(person)
  return tipo === 'interno' && isChatAdministrator(users.find(id))
}

/** Ends the request for those who may only read here. */
export function mustBeWritable(chat: StoredChat, person: ReceiptKey) {
  if (mayWriteIn(chat, { isAdministrator: isAdministrator(person) })) return
  throw refused(
    chat.estado === 'cerrada'
      ? 'Esta conversación está cerrada.'
      : 'Solo los administradores escriben en este canal.',
  )
}

/** Otherwise it would wait for somebody who has left, and its author for an answer. Notes are for those who remain. */
function mustBeRead({ tipo, participantes }: StoredChat, autor: ReceiptKey, { es_nota_interna }: Draft) {
  const others = participantes.map(({ persona }) => persona).filter(person => person !== autor)
  if (tipo !== 'directa' || es_nota_interna || others.some(canChat)) return
  const [name = 'Esta persona'] = others.map(nameOf)
  throw refused(`${name} ya no usa el chat y no leería tu mensaje: escribe a otra persona.`)
}

/** A message that stands from now on: its readers are told, and those who had put the conversation away have it back. */
export function say(chat: StoredChat, autor: ReceiptKey, draft: Draft): Saved<StoredMessage> {
  mustBeRead(chat, autor, draft)
  const before = messagesIn(chat.id).at(-1)?.id ?? 0
  const message = messages.create({ ...draft, conversacion_id: chat.id, autor } as New<StoredMessage>)
  const { id } = message
  const moved = (one: StoredParticipant) => ({
    recibido_hasta: id,
    // Whoever answers has read what waited there; whoever forwards something hasn't.
    leido_hasta: draft.reenviado && one.leido_hasta < before ? one.leido_hasta : id,
  })
  const current = chats.update(chat.id, {
    participantes: chats
      .findOrFail(chat.id)
      .participantes.map(one => ({ ...one, archivado: false, ...(one.persona === autor && moved(one)) })),
  })
  tellOfMessage(current, message)
  return message
}

/** How far somebody has come in a conversation. Only what is new to the others is told. */
export function reached(chat: StoredChat, person: ReceiptKey, mark: 'leido_hasta' | 'recibido_hasta') {
  const last = messagesIn(chat.id).at(-1)?.id ?? 0
  const participant = participantOf(chat, person)!
  const isRead = mark === 'leido_hasta'
  if (participant[mark] >= last) return
  const changed = changeParticipant(chat, person, {
    recibido_hasta: last,
    ...(isRead && { leido_hasta: last }),
  })
  if (participant.recibido_hasta < last) tellOfReceipt(changed, '.mensaje.entregado', person)
  if (isRead) tellOfReceipt(changed, '.mensaje.leido', person)
}

/** Customers who join later read from there on; colleagues read what was said before. */
export function newParticipant(persona: ReceiptKey, id: number, from = 0): StoredParticipant {
  const isStaff = personOfKey(persona).tipo === 'interno'
  return {
    id,
    persona,
    leido_hasta: from,
    recibido_hasta: from,
    ...(!isStaff && from && { ve_desde: from + 1 }),
  }
}

type NewChat = Partial<Omit<New<StoredChat>, 'participantes'>> & { tipo: StoredChat['tipo'] }

export const openChat = (people: readonly ReceiptKey[], values: NewChat): Saved<StoredChat> =>
  chats.create({
    ...values,
    participantes: [...new Set(people)].map((persona, index) => newParticipant(persona, index + 1)),
  } as New<StoredChat>)

/** The direct conversation of two people, new if there is none. */
export function directChat(me: ReceiptKey, other: ReceiptKey): Saved<StoredChat> {
  const known = chats.first(
    chat =>
      chat.tipo === 'directa' &&
      chat.soporte_ticket_id === null &&
      chat.participantes.length === 2 &&
      [me, other].every(person => participantOf(chat, person)),
  )
  if (known) return changeParticipant(known, me, { archivado: false })
  if (me === other || !canChat(other)) throw refused('Esta persona no usa el chat.')
  return openChat([me, other], { tipo: 'directa', creado_por: me })
}
