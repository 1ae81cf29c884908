/*
 * Checks useApolloSearch against a fetch that the test answers by hand. Each call is parked in
 * sent with its body, so answers can come late or out of order. Mounting the hook again shows what
 * the cache kept, and storage is tied to a named user who can be swapped.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useApolloSearch } from '@/crm/prospecting/useApolloSearch'
import { storeInTheNameOf } from '@/lib/storage'

type Sent = { body: Record<string, unknown>; answer: (data: unknown, status?: number) => Promise<void> }
let sent: Sent[]

beforeEach(() => {
  localStorage.clear()
  storeInTheNameOf(() => ({ name: 'staff/3@2', isConfidential: false }))
  sent = []
  vi.stubGlobal('route', (name: string) => `/${name}`)
  // The stub pays no heed to the abort signal, so a question that was overtaken can still be
  // answered.
  vi.stubGlobal('fetch', (_: string, { body }: { body: string }) => {
    return new Promise(resolve =>
      sent.push({
        body: JSON.parse(body),
        // Answers inside act, so that React has applied the state changes before the next expect.
        answer: (data, status = 200) => act(async () => resolve(Response.json(data, { status }))),
      }),
    )
  })
})

const open = () =>
  renderHook(() =>
    useApolloSearch<{ keywords: string; titles: string[]; similar: boolean }, { people: string[] }>({
      defaultFilters: { keywords: '', titles: [], similar: true },
      filtersCacheKey: 'filters',
      resultsCacheKey: 'results',
      searchRoute: 'search',
    }),
  )

it('answers only the newest question, leafs through its own results, and finds them again', async () => {
  const { result, unmount } = open()
  act(() => result.current.setFilter('keywords', 'hotel'))
  act(() => void result.current.handleSearch())
  act(() => result.current.setFilter('keywords', 'clínica'))
  act(() => void result.current.handleSearch())
  // The second question is answered first; Berta then arrives for an aborted one and must change
  // nothing.
  await sent[1]!.answer({ success: true, data: { people: ['Ana'] } })
  await sent[0]!.answer({ success: true, data: { people: ['Berta'] } })
  expect(result.current).toMatchObject({ results: { people: ['Ana'] }, loading: false, page: 1 })

  // What was typed since belongs to the next search.
  act(() => result.current.setFilter('keywords', 'banco'))
  act(() => void result.current.handleSearch(3))
  expect(sent[2]!.body).toMatchObject({ keywords: 'clínica', page: 3, per_page: 25 })
  await sent[2]!.answer({ success: true, data: { people: ['Carla'] } })
  act(() => result.current.changeResults(({ people }) => ({ people: [...people, 'revelada'] })))
  unmount()

  const again = open().result
  // The cached filters hold 'banco', which alone makes activeCount 1: titles is empty and similar
  // is a boolean. Page 4 still asks for 'clínica', as the results carry their own question.
  expect(again.current).toMatchObject({ results: { people: ['Carla', 'revelada'] }, page: 3, activeCount: 1 })
  act(() => void again.current.handleSearch(4))
  expect(sent[3]!.body).toMatchObject({ keywords: 'clínica', page: 4 })

  // The same keys under another name: staff/4 must not see what staff/3 searched.
  storeInTheNameOf(() => ({ name: 'staff/4@2', isConfidential: false }))
  expect(open().result.current.results).toBeUndefined()
})

it('keeps what is there when the server refuses, with its words, and forgets after half an hour', async () => {
  const { result, unmount } = open()
  act(() => void result.current.handleSearch())
  await sent[0]!.answer({ success: true, data: { people: ['Ana'] } })
  act(() => void result.current.handleSearch())
  await sent[1]!.answer({ message: 'Apollo está en mantención.' }, 503)
  await waitFor(() => expect(result.current.error).toBe('Apollo está en mantención.'))
  expect(result.current.results).toEqual({ people: ['Ana'] })
  unmount()
  const now = Date.now()
  // One second past the 30 minutes, counted from a moment after the last write.
  vi.spyOn(Date, 'now').mockReturnValue(now + 30 * 60_000 + 1000)
  expect(open().result.current.results).toBeUndefined()
  vi.restoreAllMocks()
})
