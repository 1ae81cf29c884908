/*
 * Checks how the field portal names a conversation, finds the other person, tells who is online
 * and searches its list. The people share their numbers on purpose, so that a comparison by number
 * alone would fail.
 */
import { expect, it } from 'vitest'
import type { ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import type { ChatPerson } from '@/messaging/model/chatPeople'
import {
  findOtherParticipant,
  getFieldConversationName,
  isCounterpartOnline,
  isFound,
} from '@/messaging/portals/fieldNames'

const customer: ChatPerson = { tipo: 'portal_fs', id: 1 }
const own: ChatParticipant = { id: 1, usuario_portal_fs_id: 1, nombre_participante: 'Macarena' }
// Numbered like the customer, and somebody else all the same.
const agent: ChatParticipant = {
  id: 2,
  usuario_id: 1,
  usuario: { id: 1, nombre: 'Felipe', apellido: 'Muñoz' },
}
/**
 * On the viewer's own side but with another number, so he is the second choice after staff.
 */
const neighbour: ChatParticipant = { id: 3, usuario_portal_fs_id: 2, nombre_participante: 'Ana' }
const among = (participantes: ChatParticipant[], more: Partial<ChatConversation> = {}): ChatConversation => ({
  ...{ id: 7, tipo: 'directa', titulo: null, ultimo_mensaje_at: null, participantes },
  ...more,
})

// In the first row the agent stands last and is still chosen, because the other side is searched
// before the viewer's own.
it.each([
  ['the company’s person first', among([own, neighbour, agent]), 'Felipe Muñoz'],
  ['a neighbour where there is none', among([own, neighbour]), 'Ana'],
  ['nobody', among([own]), ''],
  ['a prepared title', among([own, agent], { titulo_mostrar: 'Ticket 8' }), 'Ticket 8'],
])('names a conversation by %s', (_, conversation, expected) =>
  expect(getFieldConversationName(conversation, customer)).toBe(expected),
)

it('has no counterpart behind a prepared title', () =>
  expect(findOtherParticipant(among([own, agent], { titulo_mostrar: 'Ticket 8' }), customer)).toBeUndefined())

// `portal_fs_1` is the viewer himself, who doesn't count; `interno_1` is the agent with the same
// number.
it('tells people of one number apart when it says who is there', () => {
  expect(isCounterpartOnline(among([own, agent]), customer, ['portal_fs_1'])).toBe(false)
  expect(isCounterpartOnline(among([own, agent]), customer, ['interno_1'])).toBe(true)
})

it('finds by title, ticket and place', () => {
  // Case is ignored, so "SUR" finds "Farmacia Sur", and an empty search finds everything. " bomba"
  // fails because its blank is part of what is looked for.
  const conversation = among([], { titulo: 'Bomba', punto_servicio: { nombre: 'Farmacia Sur' } })
  expect(['bomba', 'SUR', '', ' bomba'].map(search => isFound(conversation, search))).toEqual([
    true,
    true,
    true,
    false,
  ])
})
