/*
 * Drives the hook with a stubbed `fetch` whose answers are handed out one by one, so that the
 * order in which they come is part of each case. `slowServer` keeps the open requests by address;
 * the function it returns waits for one, settles it inside `act` and forgets it.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { call } from '@/lib/http'
import { useLookup } from '@/lib/useLookup'

afterEach(() => vi.unstubAllGlobals())

/** A server that answers when it is told to. */
function slowServer() {
  const answers = new Map<string, (reply: Response) => void>()
  vi.stubGlobal('fetch', (url: string) => new Promise(resolve => answers.set(url, resolve)))
  return async (url: string, body: unknown, status = 200) => {
    // The hook asks from a timer even when `wait` is 0, so the request may not be there yet.
    await waitFor(() => expect(answers.has(url)).toBe(true))
    await act(async () => answers.get(url)!(Response.json(body, { status })))
    // The next question to the same address, as after `reload`, would otherwise find this spent
    // resolver and never be answered.
    answers.delete(url)
  }
}

it('never gives one country the regions of another, however late they come', async () => {
  const answer = slowServer()
  const { result, rerender } = renderHook(({ url }) => useLookup<string[]>(url), {
    initialProps: { url: '/chile' as string | null },
  })
  // Past 200 ms the first request is surely out, so the change of address has something to call
  // off.
  await waitFor(() => expect(result.current.slow).toBe(true))
  rerender({ url: '/peru' })
  expect(result.current).toMatchObject({ data: undefined, loading: true, slow: false })
  await answer('/peru', ['Tacna'])
  // The stub takes no notice of an abort: this answer still comes, after the hook has turned to
  // Peru.
  await answer('/chile', ['Arica'])
  expect(result.current).toMatchObject({ data: ['Tacna'], loading: false })

  act(() => result.current.change((rows = []) => [...rows, 'Piura']))
  expect(result.current.data).toEqual(['Tacna', 'Piura'])
  rerender({ url: null })
  expect(result.current).toMatchObject({ data: undefined, loading: false })
})

it('says why there is nothing, asks again, and keeps what is known meanwhile', async () => {
  const answer = slowServer()
  const { result, rerender } = renderHook(({ url }) => useLookup<string[]>(url, { keepsLast: true }), {
    initialProps: { url: '/uno' },
  })
  await answer('/uno', { message: 'Vuelve más tarde.' }, 503)
  expect(result.current).toMatchObject({
    error: 'Vuelve más tarde.',
    failure: { kind: 'unanswered' },
    loading: false,
  })
  act(() => result.current.reload())
  // The error belongs to the question `0 /uno`; with the count raised it is `1 /uno`, and the old
  // error no longer matches.
  expect(result.current).toMatchObject({ error: undefined, loading: true })
  await answer('/uno', ['A'])
  rerender({ url: '/dos' })
  expect(result.current).toMatchObject({ data: ['A'], loading: true })
  await answer('/dos', ['B'])
  expect(result.current.data).toEqual(['B'])
})

it('hands on a refusal, and reads by other ways than one address', async () => {
  const answer = slowServer()
  // Gives a new function on every render, which asks nothing anew: only the name of the question
  // counts for that.
  const read = (day: string) => async (signal: AbortSignal) =>
    Promise.all(['a', 'b'].map(part => call<string>('GET', `/${day}/${part}`, { signal })))
  const { result, rerender } = renderHook(({ day }) => useLookup(`visitas ${day}`, { read: read(day) }), {
    initialProps: { day: 'lunes' },
  })
  await answer('/lunes/a', 'Ana')
  // One part that fails fails the whole `Promise.all`, so Ana's half isn't shown.
  await answer('/lunes/b', { message: 'Es de otra zona.', zona: 3 }, 403)
  expect(result.current).toMatchObject({
    error: 'Es de otra zona.',
    failure: { kind: 'refused', status: 403, data: { zona: 3 } },
  })
  rerender({ day: 'martes' })
  await answer('/martes/a', 'Eva')
  await answer('/martes/b', 'Luz')
  expect(result.current).toMatchObject({ data: ['Eva', 'Luz'], failure: undefined })
})
