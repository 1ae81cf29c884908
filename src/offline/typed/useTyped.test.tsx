/*
 * Follows typed values through two record numbers: one mounted hook writes for 7 and moves on to
 * 8, then a second one mounts on 7 and finds the values again.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useTyped } from '@/offline/typed/useTyped'

const EMPTY = { motivo: '', dias: 0 }
const open = (of: number) => renderHook(({ of }) => useTyped('permiso', EMPTY, of), { initialProps: { of } })

test('what was typed for one record stands there again, and in no other', () => {
  const first = open(7)
  const [, change] = first.result.current
  act(() => change({ motivo: 'Mudanza', dias: 0 }))
  expect(first.result.current[2]).toEqual(expect.any(String))
  act(() => change(now => ({ ...now, dias: 2 })))
  first.rerender({ of: 8 })
  // The very object passed as `empty`, not merely an equal one.
  expect(first.result.current[0]).toBe(EMPTY)
  first.unmount()

  const later = open(7)
  expect(later.result.current[0]).toEqual({ motivo: 'Mudanza', dias: 2 })
  // As an answer that comes once another record is open.
  later.rerender({ of: 8 })
  // This `change` dates from the first render, so its key still ends in 7: it empties that record
  // while 8 is shown.
  act(() => change(EMPTY))
  later.rerender({ of: 7 })
  expect(later.result.current[0]).toBe(EMPTY)
})
