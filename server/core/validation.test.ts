/*
 * Runs `validate` on plain objects passed as `input`, so no request has to be under way. One test
 * follows a valid input through to its values and their static types; the other takes a table of
 * inputs that break rules and compares the complaints at each field. Both use the rules in
 * `lines`, so a change there touches both.
 */
import { expect, expectTypeOf, it } from 'vitest'
import { type FieldErrors, InvalidInput } from './refusals'
import {
  date,
  email,
  flag,
  integer,
  list,
  max,
  min,
  number,
  oneOf,
  optional,
  record,
  required,
  validate,
} from './validation'

/**
 * `as const` keeps each field's own rules in the type, from which `Valid` works out what is
 * required and what it holds.
 */
const lines = {
  cliente: [required, max(5)],
  lineas: [required, list],
  'lineas.*.nombre': [required],
  'lineas.*.cantidad': [integer, min(1)],
  'etiquetas.*': [max(3)],
  'origen.canal': [oneOf('web', 'app')],
} as const

it('gives the values of nested rows, and drops what no rule names', () => {
  // No rule of `cliente` reads a value, so 12 becomes the text '12' before `max(5)` measures it:
  // two characters, not twelve.
  const valid = validate(lines, {
    input: {
      cliente: 12,
      admin: true,
      lineas: [
        { nombre: ' Papel ', cantidad: '3', precio: 0 },
        { nombre: 'Cinta', cantidad: '' },
      ],
      etiquetas: ['a', 'b'],
      origen: { canal: 'web', ip: '::1' },
    },
  })
  // An empty `cantidad` turns to null before the rules run, so `min(1)` doesn't judge it; a sent 0
  // would fail.
  expect(valid).toEqual({
    cliente: '12',
    lineas: [
      { nombre: 'Papel', cantidad: 3 },
      { nombre: 'Cinta', cantidad: null },
    ],
    etiquetas: ['a', 'b'],
    origen: { canal: 'web' },
  })
  expectTypeOf(valid.lineas).toEqualTypeOf<({ nombre: string } & { cantidad?: number | null })[]>()
  expectTypeOf(valid.etiquetas).toEqualTypeOf<string[] | null | undefined>()
  expectTypeOf(valid.origen?.canal).toEqualTypeOf<'web' | 'app' | null | undefined>()
})

// Each row holds a title, the rules, the input and the expected errors. Errors are keyed by the
// place in the input, with the row's index for `*`, while the message uses a readable label:
// `almacen_destino_id` loses `_id` and gains its accent.
it.each<[string, Parameters<typeof validate>[0], object, FieldErrors]>([
  [
    'a field by the name that people read',
    { almacen_destino_id: [required], 'responsables_ids.*': [integer], fecha_expiracion: [required] },
    { responsables_ids: ['x'] },
    {
      almacen_destino_id: 'El campo almacén destino es obligatorio.',
      'responsables_ids.0': 'El campo responsables no es válido.',
      fecha_expiracion: 'El campo fecha expiración es obligatorio.',
    },
  ],
  [
    'each row of a list',
    lines,
    { cliente: 'Ana', lineas: [{ nombre: 'x' }, { cantidad: 0 }] },
    {
      'lineas.1.nombre': 'El campo nombre es obligatorio.',
      'lineas.1.cantidad': 'El campo cantidad requiere al menos 1.',
    },
  ],
  [
    'an empty list',
    { lineas: [required, list] },
    { lineas: [] },
    { lineas: 'El campo lineas es obligatorio.' },
  ],
  [
    'a text that is none',
    { nombre: [required] },
    { nombre: { a: 1 } },
    { nombre: 'El campo nombre no es válido.' },
  ],
  ['a switch', { estado: [flag] }, { estado: 'x' }, { estado: 'El campo estado no es válido.' }],
  ['a number', { monto: [number] }, { monto: '1,5' }, { monto: 'El campo monto no es válido.' }],
  ['a record', { datos: [record] }, { datos: [1] }, { datos: 'El campo datos no es válido.' }],
  [
    'a long text',
    { nota: [optional, max(2)] },
    { nota: 'abc' },
    {
      nota: 'El campo nota admite como máximo 2 caracteres.',
    },
  ],
  [
    'an address',
    { correo: [email] },
    { correo: 'ana@' },
    {
      correo: 'El campo correo debe ser un correo electrónico válido.',
    },
  ],
  [
    'a date',
    { fecha: [date] },
    { fecha: '2026-13-01' },
    { fecha: 'El campo fecha debe ser una fecha válida.' },
  ],
])('complains about %s', (_, rules, input, errors) => {
  // A function, because `toThrow` makes the call itself; each of the two expectations validates
  // anew.
  const attempt = () => validate(rules, { input: { ...input } })
  expect(attempt).toThrow(InvalidInput)
  // Other properties of the error are free, but `errors` must match as a whole: a complaint at one
  // more field fails the test.
  expect(attempt).toThrow(expect.objectContaining({ errors }))
})
