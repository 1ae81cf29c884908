/*
 * Checks the pure rules for typed lines: which product a code names, where one more of it is
 * counted, which cost survives a change of product, and which empty lines are dropped. The tables
 * and tests share two products and one empty line, and none of them changes these.
 */
import { expect, test } from 'vitest'
import { filledLines, keptOr, named, type TypedLine, withOneMore } from '@/finance/movements/lines'

/**
 * The empty barcode is needed: without the guard in `named`, the code '' would match product 1.
 */
const products = [
  { id: 1, codigo: 'RoL-57', codigo_barras: '' },
  { id: 2, codigo: 'POS', codigo_barras: '780123' },
]
const codesOf = (product: (typeof products)[0]) => [product.codigo, product.codigo_barras]
const empty: TypedLine = { producto_id: '', cantidad: '' }
const rules = {
  idOf: (product: (typeof products)[0]) => product.id,
  counted: 'cantidad' as const,
  newLine: ({ id }: (typeof products)[0]): TypedLine => ({ producto_id: String(id), cantidad: '1' }),
}

// Only the camera ignores case: 'ROL-57' finds 'RoL-57', while a typed 'pos' doesn't find 'POS'.
test.each([
  ['780123', false, 2],
  ['pos', false, undefined],
  ['ROL-57', true, 1],
  ['', false, undefined],
  [' ', true, undefined],
])('the code %j (camera: %s) names product %s', (code, byCamera, id) => {
  expect(named({ code, byCamera, candidates: products, codesOf })?.id).toBe(id)
})

test('a scan fills the empty last line, counts on in a known one, and leaves other empty lines alone', () => {
  const [first, second] = products as [(typeof products)[0], (typeof products)[0]]
  let lines = withOneMore([empty], first, rules).lines
  lines = withOneMore(lines, first, rules).lines
  // The typed 2.5 plus one scan must give 3.5, so a scan keeps fractions.
  lines = withOneMore(lines.with(0, { producto_id: '1', cantidad: '2.5' }), first, rules).lines
  expect(lines).toEqual([{ producto_id: '1', cantidad: '3.5' }])
  // The empty line stands first here, not last, so it stays and the second product becomes line
  // three.
  expect(withOneMore([empty, ...lines], second, rules).lines).toHaveLength(3)
})

test.each([
  ['', undefined, '500'],
  ['41200', '41200', '500'],
  ['39000', '41200', '39000'],
])('of another product, the cost %j beside %j of the former one becomes %s', (typed, former, next) => {
  expect(keptOr(typed, former, '500')).toBe(next)
})

test('empty lines at the end are not sent, those between others are', () => {
  const line = { producto_id: '1', cantidad: '2' }
  expect(filledLines([empty, line, empty, empty], 'cantidad')).toEqual([empty, line])
  // At least one line remains, even when all are empty.
  expect(filledLines([empty], 'cantidad')).toEqual([empty])
})
