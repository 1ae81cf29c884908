/*
 * Checks who can read a stored value as the person, the company or the page's confidentiality
 * changes. The tests switch these through `present`, which the storage asks for on every call.
 */
import { beforeEach, expect, test } from 'vitest'
import { forgetPrivate, readOwn, removeOwn, storeInTheNameOf, writeOwn } from '@/lib/storage'

let present = { name: 'staff/7@2' as string | null, isConfidential: false }
storeInTheNameOf(() => present)

beforeEach(() => {
  localStorage.clear()
  present = { name: 'staff/7@2', isConfidential: false }
})

const as = (name: string | null) => {
  present = { ...present, name }
}

test('a value belongs to one person in one company, and private ones go when that person signs out', () => {
  writeOwn('filtros', ['abiertos'])
  writeOwn('columnas', 3, { outlivesSignOut: true })
  as('staff/7@3')
  expect(readOwn('filtros')).toBeUndefined()
  writeOwn('filtros', ['otros'])
  as(null)
  expect(readOwn('filtros')).toBeUndefined()
  expect(writeOwn('filtros', [])).toBe(false)

  // Takes the name as an argument, since by now nobody is signed in. `columnas` stays because it
  // was written with `outlivesSignOut`.
  forgetPrivate('staff/7@2')
  as('staff/7@2')
  expect([readOwn('filtros'), readOwn('columnas')]).toEqual([undefined, 3])
  as('staff/7@3')
  expect(readOwn('filtros')).toEqual(['otros'])
  removeOwn('filtros')
  expect(readOwn('filtros')).toBeUndefined()
})

test('a confidential page leaves no draft and nothing private', () => {
  present = { ...present, isConfidential: true }
  // Only a value that outlives signing out would be written here.
  expect(writeOwn('nota', 'x')).toBe(false)
  expect(localStorage).toHaveLength(0)
})
