/*
 * Checks the document masks, the choice of document by country and the RUT check digit against
 * tables of typed and expected values.
 */
import { expect, it } from 'vitest'
import { documentTypeOf } from '@/accounts/model/documents'
import { rutCheckDigit } from '@/accounts/model/rut'
import { formatDocument } from '@/accounts/users/documentMask'

it.each([
  ['rut', '123456785', '12.345.678-5'],
  ['rut', '9.876.543-k', '9.876.543-K'],
  ['rut', '1', '1'],
  ['dni-ar', '12345678', '12.345.678'],
  ['dni-pe', '12.345.678', '12345678'],
  ['cedula-co', '1234567890', '1.234.567.890'],
  ['curp', 'gomc-900101 hdfrrl09', 'GOMC900101HDFRRL09'],
  ['cpf', '12345678900', '123.456.789-00'],
  ['cpf', '1234', '123.4'],
  ['cedula-ve', '12345678', 'V-12.345.678'],
  ['cedula-ve', 'e8123456', 'E-8.123.456'],
  ['cedula-ve', 'v', 'V'],
  ['cedula-uy', '12345678', '1.234.567-8'],
  ['default', 'AB 12/3', 'AB 12/3'],
])('%s writes "%s" as "%s"', (mask, typed, expected) => {
  expect(formatDocument(mask, typed)).toBe(expected)
  // A mask must leave its own result as it is, because a number is formatted again while it is
  // being typed.
  expect(formatDocument(mask, expected)).toBe(expected)
})

it('names the document of the chosen country', () => {
  const countries = [
    { id: 1, abreviatura: 'CL' },
    { id: 8, abreviatura: 'USA' },
  ]
  expect(documentTypeOf(countries, '1').label).toBe('RUT')
  // A country without a document of its own gets the general label. The id may come as a number
  // or, as above, as a string.
  expect(documentTypeOf(countries, 8).label).toBe('Documento de Identidad')
  expect(documentTypeOf(countries, '').placeholder).toBe('Número de documento')
})

// Modulo 11: 10000013 weighs 3×2 + 1×3 + 1×3 = 12, remainder 1, and 11 − 1 = 10 is written K; a
// result of 11 is written 0.
it.each([
  ['12345678', '5'],
  ['76086428', '5'],
  ['10000013', 'K'],
  ['11111111', '1'],
  ['10000004', '0'],
])('the check digit of %s is %s', (body, digit) => {
  expect(rutCheckDigit(body)).toBe(digit)
})
