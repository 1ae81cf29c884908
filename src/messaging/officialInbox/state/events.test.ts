/*
 * Checks how events change the inbox state: arriving and sent messages, delivery stages and
 * reassignment, as well as the merging and dropping of loaded chats. Most cases start from the
 * state that `inbox` builds, pass one or two events through and look at the list order, the unread
 * counts and the messages of a chat. The chats are kept under the conversation's id and channel,
 * as in `1_whatsapp`, apart from the rows of the list.
 */
import { expect, test } from 'vitest'
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { assigned, received, sent, stageChanged } from '@/messaging/officialInbox/state/events'
import {
  EMPTY,
  type InboxState,
  NO_FILTERS,
  storeChat,
  withNewestPage,
} from '@/messaging/officialInbox/state/inboxState'

/**
 * The viewer's own id. The tests use 9 for a colleague.
 */
const ME = 4
const viewer = { userId: ME, sees: true }
const conversation = (id: number, more: Partial<InboxConversation> = {}): InboxConversation => ({
  id,
  estado: 'abierta',
  asignado_a: null,
  ultimo_mensaje: null,
  ultimo_mensaje_at: null,
  no_leidos: 0,
  ...more,
})
const message = (id: number, conversacion_id = 1): InboxMessage => ({
  id,
  conversacion_id,
  tipo: 'text',
  contenido: `m${id}`,
  direccion: 'entrante',
})

/**
 * Conversation 2 stands above 1, so a move to the top can be seen. Chat 1 is loaded with message
 * 10 whatever `more` says; passing another `openKey` makes it a loaded chat that isn't on screen.
 */
function inbox(more: Partial<InboxState> = {}): InboxState {
  const base = {
    ...EMPTY,
    conversaciones: [conversation(2), conversation(1)],
    openKey: '1_whatsapp',
    ...more,
  }
  return storeChat(base, '1_whatsapp', {
    conversation: conversation(1),
    messages: [message(10)],
    hasOlder: false,
    status: 'ready',
  })
}
const ids = (state: InboxState) => state.conversaciones.map(({ id }) => id)
/**
 * The message is number 20 each time, so the same event passed in twice means one message heard
 * twice.
 */
const event = (id: number, conversation: Omit<Partial<InboxConversation>, 'id'> = {}) => ({
  mensaje: message(20, id),
  conversacion: { id, asignado_a: null, ultimo_mensaje: 'm20', estado: 'abierta' as const, ...conversation },
})

test('what arrives counts as read only for who looks at its conversation', () => {
  // Chat 1 is open and looked at: its row moves to the top and nothing is counted as unread.
  const seen = received(inbox(), event(1), viewer).state
  expect([ids(seen), seen.conversaciones[0]?.no_leidos, seen.totalNoLeidos]).toEqual([[1, 2], 0, 0])
  expect(seen.chats.get('1_whatsapp')?.messages.map(({ id }) => id)).toEqual([10, 20])

  const away = received(inbox(), event(1), { ...viewer, sees: false }).state
  expect([away.conversaciones[0]?.no_leidos, away.totalNoLeidos]).toEqual([1, 1])
  // A coordinator who only looks on hasn't read it for its agent.
  const colleagues = received(inbox(), event(1, { asignado_a: 9 }), { ...viewer, seesAll: true }).state
  // The conversation belongs to agent 9, so it counts as unread although the viewer has it open.
  expect(colleagues.conversaciones[0]?.no_leidos).toBe(1)
  // Its second message makes no second unread conversation.
  expect(received(away, event(1), { ...viewer, sees: false }).state.totalNoLeidos).toBe(1)
})

test.each([
  ['a new one goes on top', event(3), {}, [3, 2, 1]],
  ['a colleague’s stays out', event(3, { asignado_a: 9 }), {}, [2, 1]],
  ['one that the filters leave out stays out', event(3), { estado: 'resuelta' as const }, [2, 1]],
  ['only the server can search: listed rows stay', event(2), { buscar: 'hola' }, [2, 1]],
])('new messages in the list: %s', (_, what, filters, expected) => {
  // The filters are laid over the neutral ones, so each case is decided by the one it names. A new
  // conversation is `abierta`, for instance, and so doesn't enter a list filtered by `resuelta`.
  const state = inbox({ filtros: { ...NO_FILTERS, ...filters } })
  expect(ids(received(state, what, viewer).state)).toEqual(expected)
})

test('the answer of a send and its event bring one message, in its own conversation', () => {
  // With chat 2 on screen, a message filed under the open chat instead of its own would be
  // noticed.
  const elsewhere = inbox({ openKey: '2_whatsapp' })
  const once = sent(elsewhere, event(1), viewer).state
  const twice = sent(once, event(1), viewer).state
  // Message 10 from the start and message 20 once, although it came in twice.
  expect(twice.chats.get('1_whatsapp')?.messages).toHaveLength(2)
  expect(ids(twice)).toEqual([1, 2])
})

test('what overtook an older message stays the last one, and goes on waiting for its answer', () => {
  const at = (minute: number) => `2027-01-03T12:0${minute}:00Z`
  const asks = event(1, { ultimo_mensaje: '¿Y la boleta?', ultimo_mensaje_at: at(5) })
  // Message 15 dates from 12:04 but is handled after message 20 from 12:05.
  const late = event(1, { ultimo_mensaje: 'Listo', ultimo_mensaje_at: at(4) })
  const asked = received(inbox(), asks, viewer).state
  const state = sent(asked, { ...late, mensaje: { ...message(15), direccion: 'saliente' } }, viewer).state
  // The late one is put in its place by id, not at the end.
  expect(state.chats.get('1_whatsapp')?.messages.map(({ id }) => id)).toEqual([10, 15, 20])
  // The row keeps the newer text, and its last message still counts as incoming although the one
  // handled last was outgoing.
  expect(state.conversaciones[0]).toMatchObject({
    ultimo_mensaje: '¿Y la boleta?',
    ultimo_mensaje_entrante: true,
  })
})

test('stages reach a message in whatever chat it stands, and keep what they don’t name', () => {
  const state = inbox({ openKey: '2_whatsapp' })
  // The event names a message and no conversation, so it has to be found among the loaded chats,
  // here in one that isn't on screen.
  const changed = stageChanged(state, { mensaje: { id: 10, estado: 'read', metadata: { a: 1 } } })
  expect(changed.chats.get('1_whatsapp')?.messages[0]).toMatchObject({
    contenido: 'm10',
    estado: 'read',
    metadata: { a: 1 },
  })
})

test('a conversation given away leaves the list of one’s own', () => {
  const mine = inbox({
    filtros: { ...NO_FILTERS, mis_chats: true },
    conversaciones: [conversation(1, { asignado_a: ME })],
  })
  // The list is filtered to the viewer's own chats, so handing this one to agent 9 takes its row
  // away. The loaded chat stays and shows the new agent's name.
  const given = assigned(mine, { conversacion_id: 1, agente_nuevo_id: 9, agente_nuevo_nombre: 'Ana' }, viewer)
  expect(ids(given)).toEqual([])
  expect(given.chats.get('1_whatsapp')?.conversation.asignado_a_relacion?.full_name).toBe('Ana')
})

test('a refreshed chat keeps loaded older pages that join up, and what was heard meanwhile', () => {
  const all = [1, 2, 3, 4, 5, 6].map(id => message(id))
  // The fetched page holds 3 to 5. Messages 1 and 2 stay because the page overlaps what was
  // loaded, and 6 stays as one that came after the page was read.
  const merged = withNewestPage(all, [message(3), message(4), message(5)], true, false)
  expect(merged.messages.map(({ id }) => id)).toEqual([1, 2, 3, 4, 5, 6])
  expect(merged.hasOlder).toBe(false)
  // Between 1 and 8 nothing overlaps, so the old message is dropped; keeping it would hide a gap
  // in the history.
  expect(withNewestPage([message(1)], [message(8), message(9)], true, false).messages).toHaveLength(2)
})

test('of the loaded chats twenty are kept, the first one opened goes first, and never the one on screen', () => {
  const chat = { conversation: conversation(1), messages: [], hasOlder: false, status: 'ready' as const }
  const keys = (openKey: string) => {
    let state: InboxState = { ...EMPTY, openKey }
    // One chat more than the limit, so exactly one has to go.
    for (let id = 1; id <= 21; id++) state = storeChat(state, `${id}_whatsapp`, chat)
    // A `Map` gives its keys in the order of insertion, so the first two show which of the oldest
    // chats was dropped.
    return [...state.chats.keys()].slice(0, 2)
  }
  expect(keys('9_whatsapp')).toEqual(['2_whatsapp', '3_whatsapp'])
  // Chat 1 would be next to go but is on screen, so chat 2 goes in its place.
  expect(keys('1_whatsapp')).toEqual(['1_whatsapp', '3_whatsapp'])
})

test('only what the list of a channel shows is counted as unread there', () => {
  // Conversation 7 is neither listed nor open beforehand, so its message adds one unread
  // conversation or none.
  const totalOn = (canalActivo: InboxState['canalActivo'], canal: InboxConversation['canal']) =>
    received(inbox({ canalActivo }), event(7, { canal }), viewer).state.totalNoLeidos
  expect([totalOn('messenger', 'whatsapp'), totalOn('messenger', 'messenger')]).toEqual([0, 1])
  // The channels needn't be equal: the `whatsapp` list counts a Messenger conversation too, while
  // the `messenger` list above leaves out one from WhatsApp.
  expect(totalOn('whatsapp', 'messenger')).toBe(1)
})
