/*
 * Follows a draft through three mounts of the hook that share localStorage: the first saves it,
 * the second finds it because since lies before the save, and the third gets nothing because since
 * lies after it.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it } from 'vitest'
import { useTimedDraft } from '@/accounts/geography/useTimedDraft'

beforeEach(() => localStorage.clear())

it('gives back what an earlier visit kept, and nothing once it is of no more use', () => {
  // Mounts the hook afresh, as found is read once per mount.
  const open = (since?: string) =>
    renderHook(() => useTimedDraft<{ nombre: string }>('borrador', since)).result
  const first = open()
  expect(first.current.found).toBeUndefined()
  act(() => first.current.keep({ nombre: 'Pica' }))
  expect(first.current.savedAt).toBeInstanceOf(Date)

  const later = open('2001-01-01T00:00:00.000Z')
  expect(later.current.found).toEqual({ nombre: 'Pica' })
  expect(later.current.savedAt).toEqual(first.current.savedAt)

  const afterAnotherEdit = open('2999-01-01T00:00:00.000Z')
  expect(afterAnotherEdit.current.found).toBeUndefined()
  expect(afterAnotherEdit.current.savedAt).toBeUndefined()

  // Storage must end up empty, so the time has to go along with the fields.
  act(() => later.current.forget())
  expect(localStorage).toHaveLength(0)
})
