/*
 * Tests the polling hook together with both readers, on top of a faked `fetch`. Each test queues
 * replies, which requests take in order; an empty queue plays the broken line. A reply must
 * therefore be queued before the request that is to get it. Timers are faked as well, so polls
 * come due only when a test moves the clock.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { readCampaigns } from '@/callcentre/campaigns/readCampaigns'
import { readList } from './readList'
import { isAnswer, useCentral, wordsOf } from './useCentral'

type Reply = { status?: number; body: unknown }
/**
 * A promise in here holds its answer back until the test resolves it.
 */
let replies: (Reply | Promise<Reply>)[]
let asked: string[]

beforeEach(() => {
  vi.useFakeTimers()
  replies = []
  asked = []
  vi.stubGlobal('route', (name: string, params?: object) => `/${name}?${new URLSearchParams({ ...params })}`)
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(url)
    const reply = await replies.shift()
    if (!reply) throw new TypeError('Failed to fetch')
    return Response.json(reply.body, { status: reply.status ?? 200 })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * Moves the clock by nothing, which still lets waiting promises finish, and does so within `act`
 * so that React has rendered before the next expectation.
 */
const settle = () => act(() => vi.advanceTimersByTimeAsync(0))
const open = (every?: number) =>
  renderHook(() =>
    useCentral('colas', {
      read: signal => readList<{ name: string }>('/colas', signal),
      failed: failure => (isAnswer(failure) ? wordsOf(failure, 'error') : 'Error de conexión'),
      every,
    }),
  ).result

it('keeps the last list while the call centre refuses or is gone, and says so until it answers again', async () => {
  replies.push({ body: { success: true, rows: [{ name: 'Ventas' }, null] } })
  const central = open()
  expect(central.current).toMatchObject({ isFilling: true, isKnown: false })
  await settle()
  expect(central.current).toMatchObject({ data: [{ name: 'Ventas' }], isFilling: false, error: undefined })

  // In order: a refusal, whose `error` is preferred to its `message`; a 503 without words, hence
  // without text; a broken line, as nothing is queued; and a reply whose `data` is no list, so
  // that `readList` throws.
  const outcomes: [Reply | undefined, string | undefined][] = [
    [{ body: { success: false, error: 'Apagada', message: 'otra' } }, 'Apagada'],
    [{ status: 503, body: { success: false } }, undefined],
    [undefined, 'Error de conexión'],
    [{ body: { success: true, data: 'nada' } }, 'Error de conexión'],
  ]
  for (const [reply, text] of outcomes) {
    if (reply) replies.push(reply)
    act(() => central.current.reload())
    await settle()
    expect(central.current.error?.text).toBe(text)
    expect(central.current.data).toEqual([{ name: 'Ventas' }])
  }
  replies.push({ body: { success: true } })
  act(() => central.current.reload())
  // Asking again doesn't clear the error; only the answer does. That answer has neither `rows` nor
  // `data`, so it counts as an empty list and replaces the old one.
  expect(central.current.error?.text).toBe('Error de conexión')
  await settle()
  expect(central.current).toMatchObject({ data: [], isKnown: true, error: undefined })
})

it('never shows what another question was answered with once its own was refused', async () => {
  replies.push({ body: { success: true, rows: [{ name: 'Ventas' }] } })
  const { result, rerender } = renderHook(
    ({ asked }) => useCentral(asked, { read: signal => readList('/colas', signal), failed: 'Sin respuesta' }),
    { initialProps: { asked: 'activas' } },
  )
  await settle()
  // Nothing is queued for this question, so it fails. The old rows may stay while it is awaited,
  // marked by `isOwn`, but not after that.
  rerender({ asked: 'inactivas' })
  expect(result.current).toMatchObject({ data: [{ name: 'Ventas' }], isOwn: false })
  await settle()
  expect(result.current).toMatchObject({ data: undefined, isKnown: false, error: { text: 'Sin respuesta' } })
})

it('leaves a poll out while an answer is awaited', async () => {
  let arrive = (_: Reply) => {}
  replies.push(new Promise(resolve => (arrive = resolve)))
  const central = open(1000)
  // Polls fall due at 1000, 2000 and 3000 ms, and all three are left out because the first request
  // still hangs.
  await act(() => vi.advanceTimersByTimeAsync(3500))
  expect(asked).toHaveLength(1)
  arrive({ body: { success: true, data: [{ name: 'Lenta' }] } })
  await settle()
  expect(central.current.data).toEqual([{ name: 'Lenta' }])
  await act(() => vi.advanceTimersByTimeAsync(1000))
  await settle()
  expect(asked).toHaveLength(2)
})

it('passes over the campaigns of a type that is refused, but not over a broken line', async () => {
  const { signal } = new AbortController()
  const one = { body: { success: true, data: [{ id: 1 }] } }
  const no = { body: { success: false, error: 'No' } }
  // One reply for each of the four types: the first and third succeed, the others are passed over.
  replies.push(one, no, one, no)
  const found = await readCampaigns('all', signal)
  expect(found.map(({ type, id }) => `${type} ${id}`)).toEqual(['ivr 1', 'progressive 1'])
  replies.push(no, no, no, no)
  await expect(readCampaigns('all', signal)).rejects.toThrow('No')
  // The second type finds the queue empty. That is no refusal, so it is thrown at once and the
  // campaign already found is given up.
  replies.push(one)
  await expect(readCampaigns('all', signal)).rejects.toThrow('Failed to fetch')
})
