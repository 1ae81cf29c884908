/*
 * Plays one bulk action's answers through `useLeftOut` and a real `useSelection`, rendered
 * together. Each later call of `list()` mounts both anew, so the rows it shows come from storage
 * and not from React state.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it } from 'vitest'
import { storeInTheNameOf } from '@/lib/storage'
import { useSelection } from '@/lib/useSelection'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import { type LeftOut, useLeftOut } from '@/shell/lists/useLeftOut'

beforeEach(() => storeInTheNameOf(() => ({ name: 'staff/7@2', isConfidential: false })))

const list = () =>
  renderHook(() => {
    const selection = useSelection()
    return { selection, leftOut: useLeftOut('incidentes', selection) }
  }).result
const reply = (sin_cambios: LeftOut[]): CallOutcome<{ sin_cambios: LeftOut[] }> => ({
  kind: 'recorded',
  data: { sin_cambios },
})

it('keeps what an action left out chosen and listed, until the next one takes it', () => {
  const left = { id: 2, nombre: 'QPL-2', motivo: 'Falta una fecha' }
  const gone = { id: 3, nombre: '#3', motivo: 'Ya no existe', eliminado: true }
  const first = list()
  act(() => first.current.selection.replace([1, 2, 3]))
  // Chosen while the answer was on its way.
  act(() => first.current.selection.toggle(9))
  // Settling first unchooses 1, 2 and 3, which leaves 9, and then chooses 2 again. Record 3 is
  // `eliminado`, so it is listed but not chosen.
  act(() => void first.current.leftOut.settle([1, 2, 3], reply([left, gone])))
  expect(first.current.selection.ids).toEqual([9, 2])

  const later = list()
  expect(later.current.leftOut.rows).toEqual([left, gone])
  expect(later.current.selection.ids).toEqual([2])
  // An outcome that is neither recorded nor queued returns before `keep`, so both rows stay.
  act(() => void later.current.leftOut.settle([2], { kind: 'unanswered', cause: '', isTold: true }))
  expect(later.current.leftOut.rows).toHaveLength(2)
  act(() => void later.current.leftOut.settle([2], reply([])))
  expect(list().current.leftOut.rows).toEqual([])
})
