/*
 * Checks the functions of chatState as plain steps from one state to the next, without a server or
 * a rendered screen. Small builders make messages, conversations and pages, and `open` is the
 * common start: conversation 1 is open and stands below conversation 2 in the list. Results are
 * mostly compared as short lists of ids or row strings; where toBe compares states or messages,
 * the very same object must come back.
 */
import { expect, it } from 'vitest'
import {
  acknowledged,
  added,
  type ChatState,
  deleted,
  deletedSomewhere,
  isOwnTyping,
  NO_CHAT,
  opened,
  pollChanged,
  stoppedTyping,
  typing,
  unseen,
  withLast,
  withNewestPage,
  withOlderPage,
  withRows,
  withStatuses,
} from '@/messaging/engine/chatState'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'
import { unreadIn } from '@/messaging/model/chatPeople'

/**
 * Minutes stand in for time, and message() uses its id as the minute: message 9 dates from 10:09.
 */
const at = (minute: number) => `2027-01-01T10:${String(minute).padStart(2, '0')}:00.000Z`
const me = { tipo: 'interno', id: 4 } as const

const message = (id: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  ...{
    id,
    conversacion_id: 1,
    usuario_id: 7,
    tipo_mensaje: 'texto',
    contenido: `m${id}`,
    created_at: at(id),
  },
  ...more,
})
/**
 * `minute` is also the id of the last message, so talk(2, 20) ends with message 20. The one
 * participant is `me`.
 */
const talk = (id: number, minute: number, more: Partial<ChatConversation> = {}): ChatConversation => ({
  id,
  tipo: 'directa',
  titulo: null,
  participantes: [{ id: id * 10, usuario_id: 4 }],
  ultimo_mensaje: message(minute, { conversacion_id: id }),
  ultimo_mensaje_at: at(minute),
  ...more,
})
/**
 * Ids are given newest first, while the state holds them oldest first.
 */
const page = (current_page: number, last_page: number, ...ids: number[]) => ({
  data: ids.map(id => message(id)),
  current_page,
  last_page,
})
const open = opened({ ...NO_CHAT, conversaciones: [talk(2, 20), talk(1, 10)] }, talk(1, 10))
const ids = ({ mensajes }: ChatState) => mensajes.map(({ id }) => id)
/**
 * A row reads conversation:last message:unread, so '1:30:1' is conversation 1 ending in message 30
 * with one unread.
 */
const rows = ({ conversaciones }: ChatState) =>
  conversaciones.map(one => `${one.id}:${one.ultimo_mensaje?.id}:${unreadIn(one, me)}`).join(' ')
/**
 * `heard` and `read` name conversations that had a message, or were read, after the list was asked
 * for.
 */
const NOTHING = { heard: new Set<number>(), read: new Set<number>() }

it('merges pages by id, and keeps what events brought meanwhile', () => {
  const heard = added(open, 1, message(9))
  const loaded = withNewestPage(heard, page(1, 3, 8, 7, 6), open.mensajes)
  expect([ids(loaded), loaded.hayMasMensajes]).toEqual([[6, 7, 8, 9], true])
  // The new message has shifted the pages by one.
  const older = withOlderPage(loaded, page(2, 2, 6, 5, 4))
  // Message 6 comes in both pages but stays once, and page 2 of 2 leaves nothing older to load.
  expect([ids(older), older.paginaMensajes, older.hayMasMensajes]).toEqual([[4, 5, 6, 7, 8, 9], 2, false])
  // A short absence joins up with what is there; a long one begins anew, without a hole.
  const short = withNewestPage(older, page(1, 2, 11, 10, 9), older.mensajes)
  // Message 9 is in both, so the pages join and the count of loaded pages stays at 2.
  expect([ids(short), short.paginaMensajes]).toEqual([[4, 5, 6, 7, 8, 9, 10, 11], 2])
  // 31 and 32 share nothing with 4 to 9, so the old messages go and paging starts at 1 again.
  const long = withNewestPage(older, page(1, 9, 32, 31), older.mensajes)
  expect([ids(long), long.paginaMensajes, long.hayMasMensajes]).toEqual([[31, 32], 1, true])
  // A message for conversation 2 doesn't enter the open thread of conversation 1.
  expect(ids(added(loaded, 2, message(99)))).toEqual([6, 7, 8, 9])
})

it('counts what nobody has seen, and moves its conversation up', () => {
  const news = { mensaje: message(30), conversacion: talk(1, 30) }
  const counted = unseen(open, news)
  expect([rows(counted), counted.totalNoLeidos]).toEqual(['1:30:1 2:20:0', 1])
  // An unlisted conversation goes on top with the message of the event, 5, although its dates are
  // older than the others'.
  const unlisted = unseen(open, { mensaje: message(5), conversacion: talk(3, 1) })
  expect(rows(unlisted)).toBe('3:5:0 2:20:0 1:10:0')
  // The answer to one's own message can come after somebody else's next one.
  expect(rows(withLast(counted, 1, message(29)))).toBe(rows(counted))
})

it('takes the list from the server, except for what came after the question', () => {
  const start = unseen(open, { mensaje: message(30), conversacion: talk(1, 30) })
  const sent = [talk(2, 20), talk(1, 10)]
  // The server's row still ends in message 10; having been heard from, conversation 1 keeps
  // message 30 and its unread one.
  expect(rows(withRows(start, sent, { ...NOTHING, heard: new Set([1]) }))).toBe('1:30:1 2:20:0')
  // A conversation the server leaves out disappears, unless it was heard from meanwhile, as the
  // next case shows.
  expect(rows(withRows(start, [talk(2, 20)], NOTHING))).toBe('2:20:0')
  expect(rows(withRows(start, [talk(2, 20)], { ...NOTHING, heard: new Set([1]) }))).toBe('1:30:1 2:20:0')
  // The server still counts 3 unread, but the conversation was read after the question, so 0
  // stands.
  const unread = [talk(2, 20, { participantes: [{ id: 1, usuario_id: 4, mensajes_no_leidos: 3 }] })]
  expect(rows(withRows(open, unread, { ...NOTHING, read: new Set([2]) }))).toBe('2:20:0')
})

it('keeps receipts by person, and leaves unchanged messages as they are', () => {
  const thread = added(added(open, 1, message(1, { leido_por: ['interno_7'] })), 1, message(2))
  const once = acknowledged(thread, 'leido_por', 'interno_7')
  expect(once.mensajes.map(one => one.leido_por)).toEqual([['interno_7'], ['interno_7']])
  expect(once.mensajes[0]).toBe(thread.mensajes[0])
  // A receipt already known gives back the same state.
  expect(acknowledged(once, 'leido_por', 'interno_7')).toBe(once)
  // A customer of the same number is somebody else.
  expect(acknowledged(once, 'leido_por', 'portal_7').mensajes[1]?.leido_por).toEqual([
    'interno_7',
    'portal_7',
  ])
  // Readers may come as an object keyed by person or as an array; both name interno_7 here, so
  // nothing changes.
  const same = { leido_por: { interno_7: 'x' }, entregado_por: [] }
  expect(withStatuses(once, { 1: same, 2: same })).toBe(once)
  const told = withStatuses(once, { 2: { leido_por: ['interno_7', 'interno_9'], entregado_por: [] } })
  expect([told.mensajes[0] === once.mensajes[0], told.mensajes[1]?.leido_por]).toEqual([
    true,
    ['interno_7', 'interno_9'],
  ])
})

it('tells people who type apart by kind and number', () => {
  const customer = { usuario_id: 4, tipo_usuario: 'portal' } as const
  const colleague = { usuario_id: 4, tipo_usuario: 'interno' } as const
  // Without a kind, number 4 is taken for the colleague, that is, for oneself.
  expect([customer, colleague, { usuario_id: 4 }].map(one => isOwnTyping(one, me))).toEqual([
    false,
    true,
    true,
  ])
  // The customer types twice and is listed once.
  const both = typing(typing(typing(open, customer), colleague), customer)
  expect(both.tipeandoUsuarios).toEqual([customer, colleague])
  expect(stoppedTyping(both, colleague).tipeandoUsuarios).toEqual([customer])
})

it('marks what was deleted or voted on, wherever it stands', () => {
  const thread = added(open, 1, message(10, { metadata: { encuesta: { pregunta: '¿?', resultados: [] } } }))
  const resultados = [{ id: 1, texto: 'Sí', votos: 2 }]
  const voted = pollChanged(thread, { mensaje_id: 10, resultados })
  // Only the results are replaced; the question stays.
  expect(voted.mensajes[0]?.metadata?.encuesta).toEqual({ pregunta: '¿?', resultados })

  const event = { mensaje_id: 10, eliminado_por: 7, eliminado_at: at(12) }
  const quoting = added(thread, 1, message(11, { respuesta_a: message(10) }))
  // Message 11 quotes message 10, so the quote loses its text as well.
  expect(deleted(quoting, event).mensajes[1]?.respuesta_a?.contenido).toBe('Este mensaje fue eliminado')
  // One function changes the thread, the other the list, where conversation 1 is second and ends
  // in message 10.
  const gone = deletedSomewhere(deleted(thread, event), { ...event, conversacion_id: 1 })
  expect(gone.mensajes[0]).toMatchObject({
    fue_eliminado: true,
    eliminado: true,
    adjuntos: [],
    metadata: null,
  })
  expect(gone.conversaciones[1]?.ultimo_mensaje?.contenido).toBe('Este mensaje fue eliminado')
})
