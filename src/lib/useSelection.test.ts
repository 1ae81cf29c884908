/*
 * Checks that a setter kept from an older render works on the newest selection.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useSelection } from '@/lib/useSelection'

it('brings nothing back when a request ends after the selection was emptied', () => {
  const { result } = renderHook(useSelection)
  act(() => result.current.setAll([1, 2, 3], true))
  const whenAsked = result.current
  act(() => result.current.clear())
  act(() => result.current.toggle(9))
  // `whenAsked` saw 1, 2 and 3, but its change starts from the set holding 9.
  act(() => whenAsked.setAll([1], false))
  expect(result.current.ids).toEqual([9])
})
