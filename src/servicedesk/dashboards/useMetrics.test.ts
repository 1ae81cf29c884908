/*
 * Checks that `useMetrics` ignores an answer overtaken by a cleared cache. Requests are held open
 * by a fake `fetch`, so the test decides in which order they're answered.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useMetrics } from '@/servicedesk/dashboards/useMetrics'

const asked: { url: string; answer: (body: unknown) => Promise<void> }[] = []
const last = () => asked.at(-1)!

beforeEach(() => {
  // Emptied in place, because `last` and the fake `fetch` hold on to this same array.
  asked.length = 0
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.stubGlobal(
    'fetch',
    (url: string) =>
      new Promise(resolve =>
        asked.push({ url, answer: body => act(async () => resolve(Response.json(body))) }),
      ),
  )
})
afterEach(() => vi.unstubAllGlobals())

it('asks for the tab and days that are chosen once the cache is empty', async () => {
  const { result } = renderHook(() => useMetrics('terreno', { fecha: '2025-03' }))
  await waitFor(() => expect(asked).toHaveLength(1))
  await last().answer({ success: true, data: 'marzo' })
  expect(result.current.data).toBe('marzo')

  act(() => void result.current.clearCache())
  // Must be picked up before `open` sends its own request, after which `last` would return that
  // one.
  const emptied = last()
  act(() => result.current.open('casos'))
  const early = last()
  act(() => result.current.change({ fecha: '2025-04' }))
  await emptied.answer({ success: true })
  expect(last().url).toContain('tab=casos&filtro=mes&fecha=2025-04')
  // This is question 2, but the renewal has already asked question 3 for the same tab, so the
  // reply is dropped and loading goes on.
  await early.answer({ success: true, data: 'marzo' })
  expect(result.current).toMatchObject({ data: undefined, loading: true })
  await last().answer({ success: true, data: 'abril' })
  expect(result.current).toMatchObject({ data: 'abril', loading: false })
})
