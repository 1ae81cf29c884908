import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toast } from '@/ui/toast'
import { onDemand } from './onDemand'

test('only who has opened a part hears that it doesn’t come', () => {
  vi.useFakeTimers()
  const complaint = vi.spyOn(toast, 'error').mockReturnValue('')
  const onClose = vi.fn()
  const Panel = onDemand<{ isOpen: boolean; onClose: () => void }>(() => new Promise(() => undefined))

  const { rerender } = render(<Panel isOpen={false} onClose={onClose} />)
  act(() => void vi.advanceTimersByTime(60_000))
  expect(complaint).not.toHaveBeenCalled()

  rerender(<Panel isOpen onClose={onClose} />)
  act(() => void vi.advanceTimersByTime(60_000))
  expect(complaint).toHaveBeenCalledOnce()
  expect(onClose).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
