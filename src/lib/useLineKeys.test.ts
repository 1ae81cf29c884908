/*
 * Takes one rendered hook through an edit, a removal and an insertion, each compared with the keys
 * of the first render.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useLineKeys } from '@/lib/useLineKeys'

it('gives a line its key while others are edited, taken out or put before it', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(name => ({ name })) as [object, object, object]
  const { result, rerender } = renderHook(({ lines }) => useLineKeys(lines), {
    initialProps: { lines: [a, b, c] },
  })
  const [ofA, ofB, ofC] = result.current
  const after = (lines: object[]) => {
    rerender({ lines })
    return result.current
  }
  // A new object, found nowhere among the lines before, so it takes over the key of the place it
  // stands in.
  const edited = { name: 'b2' }
  expect(after([a, edited, c])).toEqual([ofA, ofB, ofC])
  expect(after([edited, c])).toEqual([ofB, ofC])
  const [ofNew, ...others] = after([{ name: 'd' }, edited, c])
  expect(others).toEqual([ofB, ofC])
  expect([ofA, ofB, ofC]).not.toContain(ofNew)
})
