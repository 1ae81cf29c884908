/*
 * Checks what a customer's list calls a conversation, what title stands above it, and what the
 * search finds. Name and title are tested side by side because they fall back differently.
 */
import { expect, it } from 'vitest'
import type { ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import { getConversationName, getConversationTitle, matches } from '@/messaging/portals/supportNames'

/**
 * The same number as Felipe's `usuario_id`, so Paula would hide him if the kind of person were
 * ignored.
 */
const PAULA = 4
const paula: ChatParticipant = { id: 1, usuario_cliente_id: PAULA, nombre_participante: 'Paula Reyes' }
// Staff and customers are numbered apart.
const felipe: ChatParticipant = { id: 2, usuario_id: 4, usuario: { id: 4, nombre: 'Felipe', apellido: null } }
const jorge: ChatParticipant = {
  id: 3,
  usuario_cliente_id: 5,
  usuario_cliente: { id: 5, nombre: 'Jorge', apellido: 'Salas' },
}
/**
 * Has no `usuario_cliente`, just the name kept with the participant. That serves as a name but not
 * as a title, hence "Mesa" beside "Chat #7".
 */
const unnamed: ChatParticipant = { id: 5, usuario_cliente_id: 9, nombre_participante: 'Mesa' }

// The second row puts Felipe last and still expects him, since staff go before other customers.
it.each<[Partial<ChatConversation>, name: string | null | undefined, title: string]>([
  [{ titulo_mostrar: 'Soporte', titulo: 'x' }, 'Soporte', 'Soporte'],
  [{ participantes: [paula, jorge, felipe] }, 'Felipe', 'Felipe'],
  [{ participantes: [paula, jorge] }, 'Jorge Salas', 'Jorge Salas'],
  [{ participantes: [paula, unnamed] }, 'Mesa', 'Chat #7'],
  [{ participantes: [paula] }, undefined, 'Chat #7'],
  [{ es_grupo: true, participantes: [felipe] }, null, 'Grupo'],
])('calls %o by its people', (fields, name, title) => {
  const conversation: ChatConversation = { id: 7, tipo: 'directa', titulo: null, ...fields }
  expect(getConversationName(conversation, PAULA)).toBe(name)
  expect(getConversationTitle(conversation, PAULA)).toBe(title)
})

it('finds conversations by ticket and name; blanks look for nothing', () => {
  const conversation: ChatConversation = {
    id: 7,
    tipo: 'directa',
    titulo: null,
    ticket: { numero_ticket: 'SOP-20' },
    participantes: [paula, jorge],
  }
  // "sop-2" is a part of the ticket "SOP-20", and "salas" is found through Jorge's name, as the
  // conversation has no title.
  const found = ['   ', 'sop-2', 'salas', 'felipe'].map(text => matches(conversation, PAULA, text))
  expect(found).toEqual([true, true, true, false])
})
