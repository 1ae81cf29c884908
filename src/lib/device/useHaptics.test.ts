/*
 * Checks which vibration each touch leads to, in a browser with a faked `navigator` and in a faked
 * phone shell. The hook picks its way when a vibration is asked for, so each stub is set before
 * the calls.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { fakeShell } from '@/lib/device/fakeShell'
import { pretendShell } from '@/lib/device/shell'
import { useHaptics } from '@/lib/device/useHaptics'

afterEach(() => {
  pretendShell()
  vi.unstubAllGlobals()
})

const haptics = () => renderHook(useHaptics).result.current

it('vibrates in the browser with a pattern for each touch', async () => {
  const vibrate = vi.fn()
  vi.stubGlobal('navigator', { vibrate })
  const { buttonPress, destructive, warning, cancel } = haptics()
  await buttonPress()
  await destructive()
  await warning()
  cancel()
  // A cancel is sent as a vibration of 0, which ends a running pattern.
  expect(vibrate.mock.calls).toEqual([[10], [50], [[100, 50, 100]], [0]])
})

it('uses the phone’s own haptics and swallows their failures', async () => {
  const shell = fakeShell()
  const impact = vi.spyOn(shell.haptics, 'impact').mockRejectedValue(new Error('Battery saver'))
  pretendShell(shell)
  // In the shell the pattern is dropped for a medium impact. The await would throw if the
  // rejection got through.
  await haptics().vibrate([10, 20])
  expect(impact).toHaveBeenCalledWith('medium')
})

it('does nothing on a device without vibration', async () => {
  vi.stubGlobal('navigator', {})
  expect(haptics().isAvailable).toBe(false)
  await haptics().error()
})
