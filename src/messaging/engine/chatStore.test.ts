/*
 * Runs the chat store against a network and live channels that the tests control. Requests wait in
 * `asked` until a test answers them, in whatever order it likes, and `emit` plays an event into a
 * joined channel. That makes the races repeatable: answers that come too late, events that
 * overtake answers, failures and second tries. After each answer a test has to await `settled`
 * before it looks at the results.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Realtime } from '@/lib/realtime'
import { ChatStore } from '@/messaging/engine/chatStore'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'

/**
 * `op` is the operation with its numbers, as in 'mensajes 1'. Calling `answer` without arguments
 * gives an empty object with status 200.
 */
type Asked = { op: string; body: unknown; answer: (data?: unknown, status?: number) => void; key?: string }

/** Questions wait here until a test answers them. */
let asked: Asked[]
/**
 * By the channel's name, then the event's. Leaving a channel removes its entry, so the keys show
 * which channels are joined.
 */
let listeners: Map<string, Map<string, (event: unknown) => void>>
let store: ChatStore

/**
 * Has just `join`, `listen` and `leave`; `listen` returns the channel so that calls can be
 * chained.
 */
const realtime = {
  join: (_kind: string, name: string) => {
    const events = new Map<string, (event: unknown) => void>()
    listeners.set(name, events)
    const channel = {
      listen: (event: string, handler: (event: unknown) => void) => {
        events.set(event, handler)
        return channel
      },
      leave: () => void listeners.delete(name),
    }
    return channel
  },
} as unknown as Realtime

beforeEach(() => {
  vi.useFakeTimers()
  asked = []
  listeners = new Map()
  // Makes addresses that are easy to look up: 'chat.api.mensajes' with the conversation 1 becomes
  // 'mensajes 1'.
  vi.stubGlobal('route', (name: string, params?: Record<string, number>) =>
    [name.replace('chat.api.', ''), ...Object.values(params ?? {})].join(' '),
  )
  vi.stubGlobal(
    'fetch',
    (url: string, { body, headers }: RequestInit) =>
      new Promise(resolve => {
        const answer = (data: unknown = {}, status = 200) =>
          resolve(
            new Response(JSON.stringify(data), { status, headers: { 'Content-Type': 'application/json' } }),
          )
        const key = new Headers(headers).get('Idempotency-Key') ?? undefined
        // The query is cut off, so page 1 and page 2 of a conversation are both found under
        // 'mensajes 1', in the order in which they were asked.
        asked.push({ op: url.split('?')[0]!, body, answer, key })
      }),
  )
  store = new ChatStore({ me: { tipo: 'interno', id: 4 }, base: () => 'chat.api' })
  // Tenant 2 gives the company channel 'chat-empresa.2'; opening conversation 1 adds 'chat.1'.
  store.connect(realtime, 'chat', 2)
})
afterEach(() => vi.useRealTimers())

/**
 * Lets waiting promises and short timers run. A hundred milliseconds stay far below the twelve
 * seconds of the store's status poll, so no poll mixes in.
 */
const settled = () => vi.advanceTimersByTimeAsync(100)
const questions = (op: string) => asked.filter(one => one.op === op)
/**
 * An event for a channel that isn't joined is dropped without an error, so a wrong name here would
 * make a test prove nothing.
 */
const emit = (channel: string, event: string, data: unknown) => listeners.get(channel)?.get(event)?.(data)

/**
 * The store's person, number 4, takes part unless `more` says otherwise.
 */
const talk = (id: number, more: Partial<ChatConversation> = {}): ChatConversation => ({
  ...{ id, tipo: 'directa', titulo: null, participantes: [{ id, usuario_id: 4 }] },
  ...more,
})
/**
 * Written by somebody else, number 7. All have the same time, so none counts as older than a row's
 * last message, whatever its number.
 */
const message = (id: number, conversacion_id: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  ...{ id, conversacion_id, usuario_id: 7, created_at: '2027-01-01T10:00:00Z' },
  ...more,
})
/**
 * One page of one, so there is nothing older to load. Several messages must be given newest first,
 * as the server sends them.
 */
const page = (...data: ChatMessage[]) => ({ data, current_page: 1, last_page: 1 })
const ids = () => store.getState().mensajes.map(({ id }) => id)

test('the last press decides what is on screen, and only that is marked read', async () => {
  void store.seleccionarConversacion(talk(1))
  void store.seleccionarConversacion(talk(2))
  questions('mensajes 2')[0]!.answer(page(message(20, 2)))
  await settled()
  // The answer for the first conversation comes last, when the second is open already, and must
  // change nothing.
  questions('mensajes 1')[0]!.answer(page(message(10, 1)))
  await settled()
  expect(ids()).toEqual([20])
  expect([questions('marcar-leido 1').length, questions('marcar-leido 2').length]).toEqual([0, 1])
  // Opening the second conversation has to leave the channel of the first.
  expect([...listeners.keys()]).toEqual(['chat-empresa.2', 'chat.2'])
})

test('what arrives while the messages are on their way stays, whichever channel brings it', async () => {
  void store.seleccionarConversacion(talk(1))
  // Message 12 comes by both channels and must be in the thread once; 13 comes by the company's
  // alone. The page that is answered afterwards knows neither.
  emit('chat.1', '.mensaje.enviado', { mensaje: message(12, 1) })
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: message(12, 1), conversacion: talk(1) })
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: message(13, 1), conversacion: talk(1) })
  questions('mensajes 1')[0]!.answer(page(message(11, 1)))
  await settled()
  expect(ids()).toEqual([11, 12, 13])
  // The conversation is open and in view, so its messages aren't counted as unread.
  expect(store.getState().totalNoLeidos).toBe(0)
})

test("other people's conversations leave no trace", async () => {
  // A customer with the same number 4 as the store's staff member: the number alone must not make
  // it this person's conversation.
  const theirs = talk(9, { participantes: [{ id: 1, usuario_cliente_id: 4 }] })
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: message(90, 9), conversacion: theirs })
  await settled()
  expect([store.getState().conversaciones, store.getState().totalNoLeidos, asked]).toEqual([[], 0, []])

  // Without participants the server decides.
  const { participantes: _, ...unknown } = talk(9)
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: message(91, 9), conversacion: unknown })
  await settled()
  expect(questions('conversaciones')).toHaveLength(1)
})

test('a message stays with its conversation, and its own event is news to others only', async () => {
  // What `start` returns ends the listening again; it is called at the end of the test.
  const hear = store.start()
  void store.seleccionarConversacion(talk(1))
  const sent = store.sending.enviarMensaje(' Hola ')
  void store.seleccionarConversacion(talk(2))
  // Its own event can be here before its answer: nobody has to read it.
  const own = message(14, 1, { usuario_id: 4 })
  // The store is still waiting for the answer to its own message, and that is how it knows this
  // one isn't news.
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: own, conversacion: talk(1) })
  expect(store.getState().totalNoLeidos).toBe(0)
  await settled()
  questions('enviar-mensaje 1')[0]!.answer({ mensaje: message(14, 1) })
  expect((await sent)?.id).toBe(14)
  // Conversation 2 is open by now and its page was never answered; message 14 must not turn up in
  // its thread.
  expect(ids()).toEqual([])
  hear()
})

test('what somebody forwards is no news to himself', async () => {
  const own = message(17, 2, { usuario_id: 4 })
  // The event comes while the forwarding is still running, so the store can't know the message's
  // number yet.
  await store.sending.enviarAVarias([2], async () =>
    emit('chat-empresa.2', '.mensaje.enviado', { mensaje: own, conversacion: talk(2) }),
  )
  expect(store.getState().totalNoLeidos).toBe(0)
})

test('a message counts as read once somebody looks at it', async () => {
  void store.cargarConversaciones()
  questions('conversaciones')[0]!.answer({ data: [talk(1)] })
  await settled()
  void store.seleccionarConversacion(talk(1))
  questions('mensajes 1')[0]!.answer(page())
  await settled()
  questions('marcar-leido 1')[0]!.answer()
  await settled()
  // On a phone the list covers the conversation.
  store.showConversation(false)
  emit('chat-empresa.2', '.mensaje.enviado', { mensaje: message(15, 1), conversacion: talk(1) })
  // The same message by the second channel: it is in the thread once and counted once.
  emit('chat.1', '.mensaje.enviado', { mensaje: message(15, 1) })
  await settled()
  expect([ids(), store.getState().totalNoLeidos, questions('marcar-leido 1').length]).toEqual([[15], 1, 1])
  store.showConversation(true)
  // Nothing has to settle here, since coming back into view sends the request straight away.
  expect(questions('marcar-leido 1')).toHaveLength(2)
})

test('messages that came at the second try count as read too', async () => {
  void store.seleccionarConversacion(talk(1))
  questions('mensajes 1')[0]!.answer({}, 500)
  await settled()
  expect(questions('marcar-leido 1')).toHaveLength(0)
  // With no first page loaded, asking for more repeats the first page instead of going on to the
  // second.
  void store.cargarMasMensajes()
  questions('mensajes 1')[1]!.answer(page(message(16, 1)))
  await settled()
  expect([ids(), questions('marcar-leido 1').length]).toEqual([[16], 1])
})

test('messages that failed without a connection come with it', async () => {
  const stop = store.start()
  void store.seleccionarConversacion(talk(1))
  questions('mensajes 1')[0]!.answer({}, 500)
  await settled()
  expect(store.getState().error).toBe('Error al cargar mensajes')
  // The failed first page is what makes the store ask again; the list hasn't failed here, its
  // request is still open.
  window.dispatchEvent(new Event('online'))
  await settled()
  questions('mensajes 1')[1]!.answer(page(message(16, 1)))
  await settled()
  expect([ids(), store.getState().error]).toEqual([[16], null])
  // Takes the listeners off the window, which would otherwise outlive this test's store.
  stop()
})

test('a list that was asked for again meanwhile and then fails is no longer awaited', async () => {
  void store.cargarConversaciones()
  store.ponerseAlDia()
  // The first question is outdated and reports nothing, so the failure of the second has to clear
  // the loading mark that the first one set.
  questions('conversaciones')[1]!.answer({}, 500)
  await settled()
  expect(store.getState()).toMatchObject({ cargandoConversaciones: false, listaFallida: true })
})
