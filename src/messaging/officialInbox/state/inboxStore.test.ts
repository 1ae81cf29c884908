/*
 * Drives InboxStore without a network: each `call` lands in `asked` in the order it was made, and
 * a test answers or refuses it by index whenever it likes, so late and crossed answers can be
 * repeated exactly. A test presses, lets timers and promises run with `settled`, then reads
 * `getState()`. List and message questions share one queue, so an extra request in the store
 * shifts the indexes.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { call, HttpError } from '@/lib/http'
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { InboxStore } from '@/messaging/officialInbox/state/inboxStore'

// HttpError stays the real class, because the store tells a 403 from other failures with
// `instanceof`.
vi.mock(import('@/lib/http'), async original => ({ ...(await original()), call: vi.fn(), request: vi.fn() }))

/** Questions wait here until a test answers them. */
let asked: {
  url: string
  query: Record<string, unknown>
  answer: (reply: unknown) => void
  refuse: (status: number) => void
}[]
let store: InboxStore

beforeEach(() => {
  asked = []
  store = new InboxStore({ userId: 4, seesAll: false })
  vi.stubGlobal('route', (name: string) => name)
  // The abort signal isn't heeded here, so a question the store has given up can still be answered
  // or refused late.
  vi.mocked(call).mockImplementation(
    (_method, url, options) =>
      new Promise((resolve, reject) => {
        const refuse = (status: number) => reject(new HttpError(status, {}, ''))
        asked.push({ url, query: options?.query ?? {}, answer: resolve as (reply: unknown) => void, refuse })
      }),
  )
})

const conversation = (id: number, more: Partial<InboxConversation> = {}): InboxConversation => ({
  id,
  canal: 'whatsapp',
  nombre_contacto: `C${id}`,
  estado: 'abierta',
  asignado_a: null,
  ultimo_mensaje: null,
  ultimo_mensaje_at: null,
  no_leidos: 0,
  ...more,
})
const message = (id: number): InboxMessage => ({
  id,
  conversacion_id: 1,
  tipo: 'text',
  direccion: 'entrante',
})
const reply = (id: number, ...ids: number[]) => ({
  conversacion: conversation(id),
  mensajes: ids.map(message),
  hay_mas_antiguos: true,
})
/**
 * A zero timer fires after pending promise callbacks, and after the earlier zero timer on which
 * `seleccionarConversacion` waits for a chat already loaded.
 */
const settled = () => new Promise(resolve => setTimeout(resolve))
const idsOf = (key: string) =>
  store
    .getState()
    .chats.get(key)
    ?.messages.map(({ id }) => id)

test('the last press decides who is on screen, however late the answers come', async () => {
  void store.seleccionarConversacion(conversation(1))
  void store.seleccionarConversacion(conversation(2))
  const [one, two] = asked
  two!.answer(reply(2, 20))
  await settled()
  one!.answer(reply(1, 10))
  await settled()
  expect([store.getState().openKey, idsOf('2_whatsapp'), idsOf('1_whatsapp')]).toEqual([
    '2_whatsapp',
    [20],
    [10],
  ])

  // Nor does a refusal of the one that was left.
  void store.seleccionarConversacion(conversation(1))
  // Chat 1 is ready by now, so its question goes out only after a timer; pressing 2 sooner would
  // abort it unasked, and `asked[2]` would be another.
  await settled()
  void store.seleccionarConversacion(conversation(2))
  asked[2]!.refuse(403)
  await settled()
  expect(store.getState().openKey).toBe('2_whatsapp')
  // Whoever steps on at once asks nothing about those in between.
  for (const id of [1, 2, 1, 2]) void store.seleccionarConversacion(conversation(id))
  await settled()
  expect(asked.slice(4).map(({ query }) => query.conversacion_id)).toEqual([2])
})

test('older messages go to their own conversation, once', async () => {
  void store.seleccionarConversacion(conversation(1))
  asked[0]!.answer(reply(1, 10))
  await settled()
  void store.cargarMensajesAntiguos()
  void store.cargarMensajesAntiguos()
  void store.seleccionarConversacion(conversation(2))
  // The second call gets the promise that `older` keeps for this conversation.
  expect(asked.filter(({ query }) => query.before_id === 10)).toHaveLength(1)
  asked[1]!.answer(reply(1, 8, 9))
  await settled()
  expect([idsOf('1_whatsapp'), idsOf('2_whatsapp')]).toEqual([[8, 9, 10], []])
})

test('a link names no channel: the answer does', async () => {
  void store.abrirPorId(7)
  // The chat was stored as `7_whatsapp`, from the store's default channel; `renameChat` moves it
  // and `openKey` to `7_instagram`.
  asked[0]!.answer({ ...reply(7, 70), conversacion: conversation(7, { canal: 'instagram' }) })
  await settled()
  expect([store.getState().openKey, idsOf('7_instagram')]).toEqual(['7_instagram', [70]])
})

test('a quiet load of the first page drops no loaded row', async () => {
  const list = (page: number, ...ids: number[]) => ({
    conversaciones: { data: ids.map(id => conversation(id)), total: 4, current_page: page, last_page: 2 },
    total_no_leidos: 0,
  })
  const listed = () => store.getState().conversaciones.map(({ id }) => id)
  void store.cargarConversaciones()
  asked[0]!.answer(list(1, 1, 2))
  await settled()
  void store.cargarMas()
  // Page 1 brought 2 rows and wasn't the last, so the page size became 2: floor(2 / 2) + 1 = 2.
  expect(asked[1]!.query.page).toBe(2)
  asked[1]!.answer(list(2, 3, 4))
  await settled()
  void store.cargarConversaciones(false)
  // Row 3 has risen to page 1. The loaded rows missing there, 2 and 4, follow it, and 4 rows of 4
  // leave `hasMore` false.
  asked[2]!.answer(list(1, 3, 1))
  await settled()
  expect([listed(), store.getState().hasMore]).toEqual([[3, 1, 2, 4], false])
})

test('what found no answer without a connection is asked again once it is back', async () => {
  const stop = store.start()
  void store.seleccionarConversacion(conversation(1))
  await settled()
  // Emptying the queue lets the questions after `online` count from zero.
  for (const { refuse } of asked.splice(0)) refuse(503)
  await settled()
  expect(store.getState().chats.get('1_whatsapp')?.status).toBe('failed')
  window.dispatchEvent(new Event('online'))
  await settled()
  expect(asked).toHaveLength(2)
  // `retry` asks for the list first, then for the open chat's messages.
  asked[1]!.answer(reply(1, 5))
  await settled()
  expect(store.getState().chats.get('1_whatsapp')?.status).toBe('ready')
  stop()
})
