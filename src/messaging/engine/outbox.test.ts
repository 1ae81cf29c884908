/*
 * Runs the outbox against a server played by a stubbed `fetch`: each request is put in `asked` and
 * stays open until the test answers or loses it. A test opens a tab, posts letters, waits for a
 * number of requests, settles them by hand and looks at what `lettersTo` still holds. A second
 * `openTab` in one test plays a reload, and `held` is cleared before it, as a browser frees the
 * locks of a dead page. The last test needs no server and calls `notYetIn` directly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/offline/queue/fakeServer'

let knowsKeys = true

vi.mock('@/offline/queue/currentUser', async original => ({
  ...(await original<object>()),
  currentUser: () => ({ user: 'staff/7', tenant: 2 }),
  knowsRepeatedWrites: () => knowsKeys,
}))

type Asked = {
  text: string
  key: string | null
  answer: (status: number, data?: object) => void
  lose: () => void
}

/** What reached the server, in order; it waits here until a test answers it. */
let asked: Asked[]

/** A page of its own: nothing in memory, the same device. */
async function openTab() {
  // A new import gets its own listeners, timers and `underWay`, so a later tab knows of earlier
  // letters only through what the device stored.
  vi.resetModules()
  const outbox = await import('@/messaging/engine/outbox')
  outbox.watchLetters()
  return outbox
}

/** As browsers have them: held by a page until it goes. */
const held = new Set<string>()
vi.stubGlobal('navigator', {
  onLine: true,
  locks: {
    // With a name and a callback the lock is taken and kept; with options in between it is only
    // tried, and fails like a timeout while held. The callback itself isn't run.
    request: async (name: string, ...rest: unknown[]) => {
      if (rest.length === 1) held.add(name)
      else if (held.has(name)) throw new DOMException('Timed out', 'AbortError')
      return true
    },
  },
})

beforeEach(() => {
  knowsKeys = true
  openPage()
  asked = []
  vi.stubGlobal(
    'fetch',
    (_url: string, { body, headers }: RequestInit) =>
      new Promise((resolve, reject) => {
        const { text } = JSON.parse(String(body))
        const answer = (status: number, data: object = {}) =>
          resolve(
            new Response(JSON.stringify(data), { status, headers: { 'Content-Type': 'application/json' } }),
          )
        const key = new Headers(headers).get('Idempotency-Key')
        asked.push({ text, key, answer, lose: () => reject(new TypeError('Failed to fetch')) })
      }),
  )
})

const letter = (text: string) => ({ url: '/enviar', body: { text }, text })
const reached = (count: number) => vi.waitFor(() => expect(asked).toHaveLength(count), 5000)
const wake = () => window.dispatchEvent(new Event('online'))

test('two quick messages go out in their order, and the first one’s lost answer sends nothing twice', async () => {
  const { post, lettersTo } = await openTab()
  post('chat 1', letter('uno'))
  post('chat 1', letter('dos'))
  await reached(1)
  asked[0]!.lose()
  // Waits for the trouble before waking: while the line is still under way, a second `sendLetters`
  // returns at once.
  await vi.waitFor(() => expect(lettersTo('chat 1')[0]?.trouble).toMatchObject({ isFinal: false }))
  wake()
  await reached(2)
  expect([asked[1]!.text, asked[1]!.key]).toEqual(['uno', asked[0]!.key])
  // On this answer `settle` raises `after` of the letter left behind from 0 to 40.
  asked[1]!.answer(200, { mensaje: { id: 40 } })
  await reached(3)
  // What is newer than the first one may be the second.
  expect(lettersTo('chat 1')).toMatchObject([{ text: 'dos', after: 40 }])
  asked[2]!.answer(200)
  await vi.waitFor(() => expect(lettersTo('chat 1')).toEqual([]))
})

test('what the server refuses waits for its writer, and holds up nothing', async () => {
  const { post, postAgain, lettersTo, whenDelivered } = await openTab()
  const told = vi.fn()
  whenDelivered(({ letter, outcome }) => {
    told(letter.text, outcome.kind)
    return true
  })
  post('chat 3', letter('tarde'))
  post('chat 3', letter('otra'))
  await reached(1)
  // A refusal is final, so the loop passes over `tarde` and goes on to `otra`.
  asked[0]!.answer(422, { message: 'La ventana está cerrada.' })
  await reached(2)
  asked[1]!.answer(200)
  await vi.waitFor(() =>
    expect(told.mock.calls).toEqual([
      ['tarde', 'refused'],
      ['otra', 'recorded'],
    ]),
  )
  expect(lettersTo('chat 3')).toMatchObject([
    { text: 'tarde', trouble: { reason: 'La ventana está cerrada.', isFinal: true } },
  ])
  // Being online again skips a final letter; `postAgain` clears its trouble and so puts it back in
  // line.
  wake()
  postAgain('chat 3', lettersTo('chat 3')[0]!)
  await reached(3)
  expect(asked[2]!.text).toBe('tarde')
  asked[2]!.answer(200)
  await vi.waitFor(() => expect(lettersTo('chat 3')).toEqual([]))
})

test('a message whose page was killed goes out with the next one, under the same key', async () => {
  const killed = await openTab()
  killed.post('chat 2', letter('Voy saliendo'))
  await reached(1)
  held.clear()

  const next = await openTab()
  await reached(2)
  expect(asked[1]).toMatchObject({ text: 'Voy saliendo', key: asked[0]!.key })
  asked[1]!.answer(200)
  await vi.waitFor(() => expect(next.lettersTo('chat 2')).toEqual([]))
})

test('where the server knows no keys, a message that may have arrived waits for its writer', async () => {
  // Without keys `hasLeft` is stored before the request, so the next tab takes `uno` for
  // unanswered and leaves it to its writer instead of sending it.
  knowsKeys = false
  const killed = await openTab()
  killed.post('chat 4', letter('uno'))
  await reached(1)
  held.clear()

  const { post, postAgain, lettersTo } = await openTab()
  const reason = expect.stringContaining('Revisa si llegó')
  await vi.waitFor(() =>
    expect(lettersTo('chat 4')).toMatchObject([{ text: 'uno', trouble: { reason, isFinal: true } }]),
  )
  post('chat 4', letter('dos'))
  await reached(2)
  asked[1]!.lose()
  await vi.waitFor(() => expect(lettersTo('chat 4')[1]?.trouble).toMatchObject({ reason, isFinal: true }))
  wake()
  postAgain('chat 4', lettersTo('chat 4')[0]!)
  await reached(3)
  expect(asked.map(({ text }) => text)).toEqual(['uno', 'dos', 'uno'])
})

test('a message that an event brought before its answer stands there once', async () => {
  const { notYetIn } = await openTab()
  const waiting = (id: string, text: string, after: number) => ({
    ...letter(text),
    id,
    after,
    files: [],
    writtenAt: '',
  })
  const messages = [5, 6].map(id => ({ id, text: 'ok' }))
  // `a` takes message 6, the newest above 5. `b` has the same text, but 6 is taken and 5 isn't
  // above its `after`, so it stays; `c` matches no text.
  const left = notYetIn(
    messages,
    [waiting('a', 'ok', 5), waiting('b', 'ok', 5), waiting('c', 'otra', 5)],
    (message, { text }) => message.text === text,
  )
  expect(left.map(({ id }) => id)).toEqual(['b', 'c'])
})
