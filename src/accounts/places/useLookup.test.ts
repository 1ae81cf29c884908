/*
 * Takes useLookup through changes of address with replies timed by hand, to check that rows of one
 * address don't show under another.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useLookup } from '@/accounts/places/useLookup'

afterEach(() => vi.unstubAllGlobals())

it('never gives one country the regions of another, however late they come', async () => {
  // Keeps the resolve function of each request under its address, so the test picks the order of
  // the replies. An address must have been fetched before it is answered.
  const answers = new Map<string, (reply: Response) => void>()
  vi.stubGlobal('fetch', (url: string) => new Promise(resolve => answers.set(url, resolve)))
  const answer = (url: string, rows: unknown) => act(async () => answers.get(url)!(Response.json(rows)))

  const { result, rerender } = renderHook(({ url }) => useLookup<string>(url), {
    initialProps: { url: '/chile' as string | null },
  })
  rerender({ url: '/peru' })
  await answer('/peru', ['Tacna'])
  // The stub ignores the abort signal, so this late reply does arrive and has to be dropped.
  await answer('/chile', ['Arica'])
  expect(result.current).toMatchObject({ rows: ['Tacna'], loading: false })

  act(() => result.current.add('Piura'))
  expect(result.current.rows).toEqual(['Tacna', 'Piura'])

  rerender({ url: '/bolivia' })
  // Checked before any reply: the old rows vanish as soon as the address changes.
  expect(result.current).toMatchObject({ rows: [], loading: true })
  await answer('/bolivia', { message: 'No encontrado.' })
  expect(result.current).toMatchObject({ rows: [], loading: false })

  rerender({ url: null })
  expect(result.current).toMatchObject({ rows: [], loading: false })
})
