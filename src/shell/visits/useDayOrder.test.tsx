/*
 * Checks how `useDayOrder` deals with answers that overlap or refuse, by holding each request open
 * until the test answers it.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useDayOrder } from '@/shell/visits/useDayOrder'
import { appToast } from '@/ui/toast'

type Answer = (outcome: { kind: string; errors?: object }) => void
/**
 * `vi.mock` factories run before the imports, so what they share has to be hoisted too.
 */
const calls = vi.hoisted((): { orden: number[]; answer: Answer }[] => [])
vi.mock('@/shell/forms/judgedCall', () => ({
  judgedCall: (_method: string, _url: string, { body }: { body: { orden: number[] } }) =>
    new Promise(answer => calls.push({ orden: body.orden, answer })),
}))
// Props without `items` end the keeping of the page's copy early.
vi.mock('@/offline/queue/currentUser', () => ({
  currentPage: () => ({ url: '/', props: {} }),
  currentUser: () => ({}),
}))

const told = vi.spyOn(appToast, 'error')

it('sends the newest order again after answers that overlapped, and goes back only when that is refused', async () => {
  const { result } = renderHook(() => useDayOrder('/reordenar'))
  const answer = (call: number, kind: string) => act(async () => calls[call]!.answer({ kind, errors: {} }))
  act(() => {
    void result.current.reorder([2, 1, 3])
    void result.current.reorder([3, 2, 1])
  })
  expect(calls.map(({ orden }) => orden)).toEqual([
    [2, 1, 3],
    [3, 2, 1],
  ])
  // The first answer leaves one request under way, so nothing is decided yet. The second ends the
  // overlap and triggers the resend, whatever its own kind.
  await answer(1, 'recorded')
  await answer(0, 'unanswered')
  expect(calls[2]?.orden).toEqual([3, 2, 1])
  expect(result.current.order).toEqual([3, 2, 1])
  await answer(2, 'recorded')
  expect(calls).toHaveLength(3)
  expect(result.current.order).toEqual([3, 2, 1])

  act(() => void result.current.reorder([1, 2, 3]))
  await answer(3, 'refused')
  expect(result.current.order).toBeNull()
  // Once in the whole test: the unanswered call above was not told.
  expect(told).toHaveBeenCalledOnce()
})
