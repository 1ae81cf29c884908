/*
 * Checks that empty and missing filters stay out of the address, the others follow a fixed order
 * and spaces are encoded as plus signs.
 */
import { expect, it } from 'vitest'
import { exportAddress } from '@/accounting/entries/exportAddress'

it.each([
  [{}, ''],
  [{ diario_id: '3', estado: 'publicado', search: '' }, '?estado=publicado&diario_id=3'],
  [{ search: 'caja chica' }, '?search=caja+chica'],
])('names the filters in force, in their order: %j', (filters: Record<string, string>, query) => {
  expect(exportAddress('/asientos/exportar', name => filters[name])).toBe(`/asientos/exportar${query}`)
})
