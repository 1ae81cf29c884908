/*
 * Checks the pure functions behind the gateway inbox: how events, pages of the list, pages of
 * messages and newly stored conversations change the state. Small builders make conversations,
 * messages and events whose times are minutes of one fixed hour, so order can be read off the
 * numbers. Most cases build a state, pass it through one function and compare the rows as a short
 * string. The functions return the next state, so several cases start from the same one without
 * disturbing each other.
 */
import { expect, it } from 'vitest'
import { mergePage } from '@/messaging/engine/messagePages'
import {
  adopt,
  conversationChanged,
  EMPTY,
  type GatewayPageState,
  type MessageEvent,
  messageHeard,
  NO_THREAD,
  storeThread,
  withRows,
} from '@/messaging/gateway/state/gatewayState'
import { type GatewayConversation, type GatewayMessage, isLinkedPhone } from '@/messaging/model/gateway'

/**
 * Padded so that the strings sort like the times: 5 gives 10:05.
 */
const at = (minute: number) => `2027-01-01T10:${String(minute).padStart(2, '0')}:00.000Z`

/**
 * Id 1 gets the number 56911110001, the same that event() uses, so both speak of one conversation.
 */
const talk = (id: number | string, minute: number, more: Partial<GatewayConversation> = {}) =>
  ({
    id,
    telefono: `5691111${String(id).padStart(4, '0')}`,
    nombre_contacto: `Comercio ${id}`,
    ultimo_mensaje: 'antes',
    ultimo_mensaje_at: at(minute),
    no_leidos: 0,
    estado: 'abierta',
    asignado_a: null,
    ...more,
  }) satisfies GatewayConversation

/**
 * The minute follows the id unless given, so a higher id is also a later message.
 */
const message = (id: number, minute = id, more: Partial<GatewayMessage> = {}): GatewayMessage => ({
  ...{ id, conversacion_id: 1, mensaje: `m${id}`, direccion: 'entrante', created_at: at(minute) },
  ...more,
})
/**
 * Carries no estado and no unread count; what a row shows of these has to come from the state.
 */
const event = (mensaje: GatewayMessage, more: Partial<MessageEvent['conversacion']> = {}): MessageEvent => ({
  mensaje,
  conversacion: {
    ...{ id: 1, telefono: '56911110001', nombre_contacto: 'Comercio 1', asignado_a: null, tags: [] },
    ultimo_mensaje: mensaje.mensaje,
    ...more,
  },
})
const viewer = { userId: 4, sees: false, isKnown: false }
const listing = (...conversaciones: GatewayConversation[]): GatewayPageState => ({ ...EMPTY, conversaciones })
/**
 * Order and unread counts at a glance: "1:1 2:0" is conversation 1 on top with one unread, then 2
 * with none.
 */
const rows = ({ conversaciones }: GatewayPageState) =>
  conversaciones.map(({ id, no_leidos }) => `${id}:${no_leidos}`).join(' ')

it('moves a conversation up for news alone, and counts a message once', () => {
  const start = listing(talk(2, 20), talk(1, 10))
  // Minute 30 is later than both rows, so conversation 1 rises above 2 and counts one.
  const heard = messageHeard(start, event(message(30)), viewer)
  expect(rows(heard)).toBe('1:1 2:0')
  // Its delivery mark, and one of a message from before the page opened.
  expect(rows(messageHeard(heard, event(message(30)), { ...viewer, isKnown: true }))).toBe('1:1 2:0')
  // Minute 5 lies before the row's own minute 10, so place, count and time stay as they were.
  const old = messageHeard(start, event(message(5, 5, { estado: 'leido' })), viewer)
  expect(rows(old)).toBe('2:0 1:0')
  expect(old.conversaciones[1]?.ultimo_mensaje_at).toBe(at(10))
})

it('lists new conversations of nobody and of the agent, not those of colleagues', () => {
  const start = listing(talk(2, 20))
  expect(rows(messageHeard(start, event(message(30)), viewer))).toBe('1:1 2:0')
  // 4 is the viewer's own userId. The 9 below is a colleague, whose conversation is left out for a
  // viewer with sees false.
  expect(rows(messageHeard(start, event(message(30), { asignado_a: 4 }), viewer))).toBe('1:1 2:0')
  expect(rows(messageHeard(start, event(message(30), { asignado_a: 9 }), viewer))).toBe('2:0')
  // It stands on a page that isn't loaded yet.
  expect(rows(messageHeard({ ...start, hayMasPaginas: true }, event(message(5)), viewer))).toBe('2:0')
})

it('takes old messages, of which only the state is news, for no part of the thread', () => {
  const thread = { ...NO_THREAD, messages: [message(20), message(21)], hasOlder: true }
  // The thread begins at message 20 and has older ones on the server. Message 5 would leave a gap
  // if it were put in, while 31 belongs at the end.
  const start = storeThread(listing(talk(1, 30)), 1, thread)
  const ids = (state: GatewayPageState) => state.cacheMensajes.get(1)?.messages.map(({ id }) => id)
  expect(ids(messageHeard(start, event(message(5)), viewer))).toEqual([20, 21])
  expect(ids(messageHeard(start, event(message(31)), viewer))).toEqual([20, 21, 31])
})

it('counts what arrives in an open conversation that a filter took out of the list', () => {
  const open = talk(1, 10, { estado: 'resuelta' })
  // Conversation 1 is open but not in the list. Its new row is made from the open one, which is
  // where 'resuelta' comes from.
  const heard = messageHeard({ ...listing(talk(2, 20)), actual: open }, event(message(30)), viewer)
  expect(rows(heard)).toBe('1:1 2:0')
  expect([heard.actual?.no_leidos, heard.conversaciones[0]?.estado]).toEqual([1, 'resuelta'])
})

it('keeps what events brought while a page of messages was on its way', () => {
  const asked = [message(1), message(2), message(3)]
  // Since the request, 3 was read and 5 arrived. The page knows neither, and brings 4.
  const loaded = [message(1), message(2), { ...asked[2]!, estado: 'leido' }, message(5)]
  // Puts back the very objects that were there at the request, so that 1 and 2 count as untouched.
  loaded[0] = asked[0]!
  loaded[1] = asked[1]!
  const page = [message(2), message(3), message(4)]
  const { messages, joinsUp } = mergePage(loaded, page, asked)
  expect(messages.map(({ id }) => id)).toEqual([1, 2, 3, 4, 5])
  expect([messages[2]?.estado, joinsUp]).toEqual(['leido', true])
  // After a long absence nothing joins up: there is no hole in the thread.
  expect(mergePage(asked, [message(8), message(9)], asked).messages.map(({ id }) => id)).toEqual([8, 9])
})

it('gives a stored conversation the place of its temporary one, once', () => {
  const begun = talk('temp-1', 40, { incidente_codigo: 'QPL-1', es_temporal: true })
  const start = { ...listing(talk(1, 50), begun, talk(2, 20)), actual: begun }
  // Conversation 1 is already listed when temp-1 turns out to be it. One row remains, the open
  // conversation keeps its incident code under the new id, and the thread moves from key 'temp-1'
  // to 1.
  const state = adopt(
    storeThread(start, 'temp-1', { ...NO_THREAD, messages: [message(7)] }),
    'temp-1',
    talk(1, 50),
  )
  expect(rows(state)).toBe('1:0 2:0')
  expect([state.actual?.id, state.actual?.incidente_codigo]).toEqual([1, 'QPL-1'])
  expect([...state.cacheMensajes.keys()]).toEqual([1])
  // Whoever looks at another conversation stays there.
  expect(adopt({ ...start, actual: start.conversaciones[2]! }, 'temp-1', talk(1, 50)).actual?.id).toBe(2)
})

it('merges pages of the list by id, and never takes a row back in time', () => {
  const start = listing(talk(1, 30, { no_leidos: 2 }), talk(2, 20))
  const none = { heard: new Set<number>() }
  expect(rows(withRows(start, [talk(2, 20), talk(3, 10)], { as: 'append', ...none }))).toBe('1:2 2:0 3:0')
  // The order is the page's, but row 1 is newer here, at minute 30 against 10, and keeps its 2
  // unread.
  expect(rows(withRows(start, [talk(2, 20), talk(1, 10)], { as: 'refresh', ...none }))).toBe('2:0 1:2')
  expect(rows(withRows(start, [talk(2, 20)], { as: 'replace', ...none }))).toBe('2:0')
  // Replacing drops row 1 in the case above; here it was heard of meanwhile and stays.
  expect(rows(withRows(start, [talk(2, 20)], { as: 'replace', heard: new Set([1]) }))).toBe('1:2 2:0')
})

it('lets a conversation go to a colleague, but not from under the eyes of who reads it', () => {
  const agente_asignado = { id: 9, nombre: 'Ana' }
  const given = talk(1, 30, { asignado_a: 9, agente_asignado })
  const start = { ...listing(talk(1, 30), talk(2, 20)), actual: talk(1, 30) }
  // The row leaves the list, yet the open conversation stays and learns its new agent.
  const left = conversationChanged(start, given, false)
  expect([rows(left), left.actual?.agente_asignado]).toEqual(['2:0', agente_asignado])
  const mine = talk(1, 30, { asignado_a: 4 })
  expect(rows(conversationChanged(listing(talk(2, 20)), mine, true))).toBe('1:0 2:0')
  // With a search under way, a conversation that is not among its results is not added.
  const searching = { ...listing(talk(2, 20)), filtros: { ...EMPTY.filtros, busqueda: 'bazar' } }
  expect(rows(conversationChanged(searching, mine, true))).toBe('2:0')
})

it('remembers twenty threads, the first to come goes first', () => {
  let state = listing()
  for (let id = 1; id <= 20; id++) state = storeThread(state, id, NO_THREAD)
  // Storing thread 1 again does not renew its place, so the 21st pushes out 1 and not 2.
  state = storeThread(storeThread(state, 1, NO_THREAD), 21, NO_THREAD)
  expect([state.cacheMensajes.size, state.cacheMensajes.has(1), state.cacheMensajes.has(2)]).toEqual([
    20,
    false,
    true,
  ])
})

// Spaces and the plus sign don't count, and the country code may be missing. The last digits alone
// are not enough for a full number, but a short number matches itself.
it.each([
  ['56912345678', '+56 9 1234 5678', true],
  ['912345678', '56912345678', true],
  ['56912345678', '', false],
  ['56912345678', '5678', false],
  ['5678', '5678', true],
])('takes %s for the number of a link with "%s": %s', (phone, linked, expected) => {
  expect(isLinkedPhone(phone, linked)).toBe(expected)
})
