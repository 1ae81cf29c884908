/*
 * Checks with a fake clock that the hook keeps to full minutes and catches up after a sleep.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useMinute } from './useMinute'

afterEach(() => void vi.useRealTimers())

it('changes with the minute, however late in it the page was opened', () => {
  vi.useFakeTimers({ now: new Date('2025-03-07T08:59:52') })
  const { result } = renderHook(useMinute)
  // From 08:59:52 exactly 8 seconds are left.
  act(() => void vi.advanceTimersByTime(8000))
  expect(new Date(result.current)).toEqual(new Date('2025-03-07T09:00:00'))
  // The phone slept: its timers did too.
  vi.setSystemTime(new Date('2025-03-07T09:40:10'))
  // Setting the clock fired no timer; this event alone makes the hook read it again.
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  expect(new Date(result.current).getMinutes()).toBe(40)
})
