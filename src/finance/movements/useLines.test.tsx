/*
 * Runs `useLines` inside a small form that owns the lines and the unknown codes, as the hook
 * expects of its caller. `refresh` is a bare mock, so new products arrive only through `rerender`,
 * whose new array sets off the second look at the unknown codes.
 */
import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import type { TypedLine } from '@/finance/movements/lines'
import { useLines } from '@/finance/movements/useLines'

type Goods = { id: number; codigo: string }
const refresh = vi.fn()

function useForm(goods: Goods[]) {
  const [lines, change] = useState<TypedLine[]>([{ producto_id: '', cantidad: '' }])
  const [unknown, changeUnknown] = useState<string[]>([])
  const { addByCode } = useLines<Goods, TypedLine>({
    lines,
    change,
    unknown,
    changeUnknown,
    refresh,
    candidates: goods,
    codesOf: ({ codigo }) => [codigo],
    nameOf: ({ codigo }) => codigo,
    idOf: ({ id }) => id,
    counted: 'cantidad',
    newLine: ({ id }) => ({ producto_id: String(id), cantidad: '1' }),
    chosen: line => line,
    emptyLine: () => ({ producto_id: '', cantidad: '' }),
  })
  return { lines, unknown, addByCode }
}

test('what was scanned before its product was there comes into the lines with it', () => {
  const known = [{ id: 1, codigo: 'ROL-80' }]
  const { result, rerender } = renderHook(useForm, { initialProps: known })
  act(() => {
    // All four scans happen before the next render, so none may rely on rendered lines.
    for (const code of ['NEW-1', 'ROL-80', 'NEW-1', 'NEW-2']) result.current.addByCode(code)
  })
  // Both NEW-1 entries stay: each stands for one box, and they later make the quantity 2.
  expect(result.current.unknown).toEqual(['NEW-1', 'NEW-1', 'NEW-2'])
  expect(refresh).toHaveBeenCalled()
  rerender([...known, { id: 2, codigo: 'NEW-1' }])
  expect(result.current.unknown).toEqual(['NEW-2'])
  // ROL-80 took the place of the empty first line; NEW-1 was appended.
  expect(result.current.lines).toEqual([
    { producto_id: '1', cantidad: '1' },
    { producto_id: '2', cantidad: '2' },
  ])
})
