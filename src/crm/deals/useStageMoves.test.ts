/*
 * Checks that two stage moves of one deal reach the server one after the other, with a `write`
 * whose answer the test gives by hand.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useStageMoves } from '@/crm/deals/useStageMoves'
import { write } from '@/shell/forms/write'

vi.mock('@/shell/forms/write', () => ({ write: vi.fn() }))
vi.stubGlobal('route', (name: string, id: number) => `/${name}/${id}`)

it('sends the next move of a deal only once the one before has its answer', async () => {
  let answer = (_: unknown) => {}
  // Each write stays pending until `answer` is called, so the second move has something to wait
  // for.
  vi.mocked(write).mockImplementation(() => new Promise(resolve => (answer = resolve as typeof answer)))
  const { result } = renderHook(() => useStageMoves([]))
  const deal = { id: 3, titulo: 'Red', etapa: 'prospecto', updated_at: '' }
  void result.current.move(deal, 'propuesta')
  void result.current.move(deal, 'calificado')
  await vi.waitFor(() => expect(write).toHaveBeenCalled())
  // The second move was already asked for, yet must not have been sent.
  expect(write).toHaveBeenCalledTimes(1)
  answer({ kind: 'recorded' })
  await vi.waitFor(() => expect(write).toHaveBeenCalledTimes(2))
  expect(vi.mocked(write).mock.lastCall?.[2]).toEqual({ etapa: 'calificado' })
})
