/*
 * Checks how blocks are packed into rows by width, and that two new blocks of one type are equal
 * in content but separate as objects.
 */
import { expect, test } from 'vitest'
import { agruparBloquesEnFilas, catalogoBloques, crearBloque } from '@/fieldservice/workOrders/bloqueDefaults'
import type { OtBlock } from '@/fieldservice/workOrders/template'

const blocks = (...widths: OtBlock['ancho'][]): OtBlock[] =>
  widths.map((ancho, place) => ({ id: String(place), tipo: 'header', ancho }))

// Each case has a name, the widths in order and the expected number of blocks per row. '75' as
// text is no known width name, so it counts as 100 and stands alone.
test.each<[string, OtBlock['ancho'][], number[]]>([
  ['nothing', [], []],
  ['five quarters', ['cuarto', 'cuarto', 'cuarto', 'cuarto', 'cuarto'], [4, 1]],
  ['two thirds and a third', ['dos_tercios', 'tercio'], [2]],
  ['three thirds', ['tercio', 'tercio', 'tercio'], [3]],
  ['three halves', ['mitad', 'mitad', 'mitad'], [2, 1]],
  ['101 percent', [60, 41], [1, 1]],
  ['100 percent', [35, 65], [2]],
  ['a whole one between halves', ['mitad', 'completo', 'mitad'], [1, 1, 1]],
  ['a number written as text', ['75', 'cuarto'], [1, 1]],
  ['more than a row', [140, 'cuarto'], [1, 1]],
])('packs %s', (_, widths, rows) => {
  expect(agruparBloquesEnFilas(blocks(...widths)).map(row => row.length)).toEqual(rows)
})

// With the full-width block skipped, the halves add up to 100 and share a row. A null flag leaves
// a block on.
test('a block that is switched off takes no room', () => {
  const [one, off, other] = blocks('mitad', 'completo', 'mitad')
  expect(agruparBloquesEnFilas([one!, { ...off!, activo: false }, { ...other!, activo: null }])).toHaveLength(
    1,
  )
})

test('new blocks share neither their id nor their lists', () => {
  for (const { tipo } of catalogoBloques) {
    const [one, other] = [crearBloque(tipo), crearBloque(tipo)]
    expect(one.id).toMatch(/^bloque_\d+_[a-z0-9]{1,9}$/)
    expect(one.id).not.toBe(other.id)
    expect({ ...one, id: '' }).toEqual({ ...other, id: '' })
    // A shared list would carry an edit of one block into the other.
    if (one.campos) expect(one.campos).not.toBe(other.campos)
  }
})
