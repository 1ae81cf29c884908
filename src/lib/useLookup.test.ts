import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useLookup } from '@/lib/useLookup'

afterEach(() => vi.unstubAllGlobals())

/** A server that answers when it is told to. */
function slowServer() {
  const answers = new Map<string, (reply: Response) => void>()
  vi.stubGlobal('fetch', (url: string) => new Promise(resolve => answers.set(url, resolve)))
  return async (url: string, body: unknown, status = 200) => {
    await waitFor(() => expect(answers.has(url)).toBe(true))
    await act(async () => answers.get(url)!(Response.json(body, { status })))
    answers.delete(url)
  }
}

it('never gives one country the regions of another, however late they come', async () => {
  const answer = slowServer()
  const { result, rerender } = renderHook(({ url }) => useLookup<string[]>(url), {
    initialProps: { url: '/chile' as string | null },
  })
  await waitFor(() => expect(result.current.slow).toBe(true))
  rerender({ url: '/peru' })
  expect(result.current).toMatchObject({ data: undefined, loading: true, slow: false })
  await answer('/peru', ['Tacna'])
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
  expect(result.current).toMatchObject({ error: 'Vuelve más tarde.', loading: false })
  act(() => result.current.reload())
  expect(result.current).toMatchObject({ error: undefined, loading: true })
  await answer('/uno', ['A'])
  rerender({ url: '/dos' })
  expect(result.current).toMatchObject({ data: ['A'], loading: true })
  await answer('/dos', ['B'])
  expect(result.current.data).toEqual(['B'])
})
