/*
 * Drives `fetchWithRetry` through a stubbed `fetch`, with three attempts and no pause between
 * them. Whether a second try may follow a lost answer depends on the page props, which `openPage`
 * writts where `firstPage` looks for them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fetchWithRetry } from '@/lib/http'

const fetched = vi.fn()
const send = (headers: Record<string, string> = {}) =>
  fetchWithRetry('/pedidos', { method: 'POST', headers }, 3, 0)

beforeEach(() => {
  fetched.mockReset()
  vi.stubGlobal('fetch', fetched)
})
afterEach(() => {
  vi.unstubAllGlobals()
  document.body.innerHTML = ''
})

const openPage = (props: object) => {
  document.body.innerHTML = '<div id="app"></div>'
  document.getElementById('app')!.dataset.page = JSON.stringify({ props })
}

it('sends again what got no answer, and what must not happen twice only to a server that knows its key', async () => {
  const lost = new TypeError('Failed to fetch')
  fetched.mockRejectedValue(lost)
  const tries = async (headers?: Record<string, string>) => {
    // Forgets the calls but keeps the rejection, so each count starts at zero.
    fetched.mockClear()
    await expect(send(headers)).rejects.toBe(lost)
    return fetched.mock.calls.length
  }
  openPage({})
  expect([await tries(), await tries({ 'Idempotency-Key': 'a' })]).toEqual([3, 1])
  openPage({ knowsRepeatedWrites: true })
  expect(await tries({ 'Idempotency-Key': 'a' })).toBe(3)
})

it('renews an expired token and sends again whatever the server knows: it had turned the first try away', async () => {
  openPage({})
  const expired = () => new Response(null, { status: 419 })
  // In the order of the requests: a first try turned away, a new token, a second try turned away,
  // and a renewal that fails. The third try still goes out and gets the `ok` below, though the
  // page never said that its server knows keys.
  const answers = [
    expired(),
    Response.json({ token: 'fresh' }),
    expired(),
    new Response(null, { status: 500 }),
  ]
  fetched.mockImplementation(async () => answers.shift() ?? new Response('ok'))
  expect((await send({ 'Idempotency-Key': 'a', 'X-CSRF-TOKEN': 'old' })).status).toBe(200)
  const [, last] = fetched.mock.lastCall as [string, { headers: Headers }]
  expect(last.headers.has('X-CSRF-TOKEN')).toBe(false)
})
