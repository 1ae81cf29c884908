/*
 * Checks the pure helpers behind the company screens: the columns of the board, the filtering of
 * the offline copy and the country flags. No server or storage is involved, as rows and filters
 * are passed in directly.
 */
import { expect, test } from 'vitest'
import { countryFlag } from '@/crm/companies/badges'
import { companyBoardColumns } from '@/crm/companies/companyBoardColumns'
import { passing } from '@/crm/companies/companyCopy'

test('states of the company’s own get columns in colours that take turns', () => {
  // "lead" is a usual column and takes no turn. The five others are own states 0 to 4, so
  // "en_espera" gets look 4 % 4 = 0, the same as "vip".
  const looks = companyBoardColumns(['lead', 'vip', 'socio', 'a', 'b', 'en_espera']).map(
    ({ label, tone, color }) => [label, color ?? tone],
  )
  expect(looks).toEqual([
    ['Lead', 'info'],
    ['Vip', '#14b8a6'],
    ['Socio', '#ec4899'],
    ['A', 'primary'],
    ['B', 'warning'],
    ['En_espera', '#14b8a6'],
  ])
  expect(companyBoardColumns(['vip'], new Map([['vip', 'Muy especial']]))[0]?.label).toBe('Muy especial')
  expect(companyBoardColumns([])).toHaveLength(5)
})

test('the copy of the list is filtered by what changed since it was made', () => {
  const created_at = '2027-01-01'
  const rows = [
    { id: 1, nombre_empresa: 'Óptica Mar', rut: '76.1', habilitado: true, id_pais: 3, created_at },
    { id: 2, nombre_empresa: 'Muebles', rut: '76.2', habilitado: false, estado: 'cliente', created_at },
  ]
  // The copy was made with the search "76" and nothing else.
  const copy = { filters: { search: '76', habilitado: '', industria: '', tamaño: '' } }
  const shown = (filters: Record<string, string>) =>
    passing(rows, copy, name => filters[name] ?? '').map(({ id }) => id)
  // The server found these by a number that the copy needn't know.
  expect(shown({ search: '76' })).toEqual([1, 2])
  // Now the search differs from the copy's, so names are compared, without regard to accents or
  // capitals.
  expect(shown({ search: 'optica' })).toEqual([1])
  expect(shown({})).toEqual([1, 2])
  expect(shown({ habilitado: '0' })).toEqual([2])
  // The first row has no state and still passes as a lead. The second fails on both filters.
  expect(shown({ estado: 'lead', id_pais: '3' })).toEqual([1])
})

test('only codes of two letters are flags', () => {
  expect(['cl', 'CHL', undefined].map(countryFlag)).toEqual(['🇨🇱', '🌍', '🌍'])
})
