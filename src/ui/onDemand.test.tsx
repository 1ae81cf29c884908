import { act, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toast } from '@/ui/toast'
import { onDemand } from './onDemand'

test('only who has opened a part hears that it doesn’t come', () => {
  vi.useFakeTimers()
  const complaint = vi.spyOn(toast, 'error').mockReturnValue('')
  const onClose = vi.fn()
  // This promise never settles, so the part stays missing without counting as a failed load.
  const Panel = onDemand<{ isOpen: boolean; onClose: () => void }>(() => new Promise(() => undefined))

  const { rerender } = render(<Panel isOpen={false} onClose={onClose} />)
  act(() => void vi.advanceTimersByTime(60_000))
  expect(complaint).not.toHaveBeenCalled()

  rerender(<Panel isOpen onClose={onClose} />)
  // A minute is well past the 8000 ms limit, which starts only once the part is open.
  act(() => void vi.advanceTimersByTime(60_000))
  expect(complaint).toHaveBeenCalledOnce()
  expect(onClose).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('whoever has come to a stand-in by keyboard goes on from the part that takes its place', async () => {
  let arrive = () => {}
  const Choice = onDemand<object>(
    () =>
      new Promise(resolve => {
        // Set while `Choice` is first drawn, so `arrive` does nothing before `render`.
        arrive = () => resolve(() => <button type="button">Elegir</button>)
      }),
    () => <button type="button">Espera</button>,
  )
  render(
    <div>
      <input aria-label="Antes" />
      <Choice />
    </div>,
  )
  screen.getByRole('button', { name: 'Espera' }).focus()
  arrive()
  await waitFor(() => expect(screen.getByRole('button', { name: 'Elegir' })).toHaveFocus())
})
