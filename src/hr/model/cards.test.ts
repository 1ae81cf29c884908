/*
 * Checks the pure helpers behind identity cards: the start number and rows of a batch, the kind of
 * document per country, the places of both faces on paper, and the opening of a stored card. Each
 * case calls a helper with literal values, so none depends on another or on their order.
 */
import { expect, it } from 'vitest'
import { batchRow, documentKind, openedCard, placesOnPaper, startNumber } from '@/hr/model/cards'

it.each([
  ['KVR-0041', 41],
  ['KVR-0', 1],
  ['KVR-', 1],
])('after %s a batch begins at %i', (next, first) => expect(startNumber(next)).toBe(first))

it('a row finds its document under any of its names', () => {
  expect(batchRow({ rut: '1-9' }).documento).toBe('1-9')
  expect(batchRow({ documento: '', documento_numero: '2-7', rut: '1-9' })).toMatchObject({
    documento: '2-7',
    pais: 'chile',
  })
  expect(['Perú', 'Francia'].map(pais => batchRow({ pais }).pais)).toEqual(['peru', 'Francia'])
  expect(documentKind('francia')).toBe('RUT')
  expect(documentKind('peru')).toBe('DNI')
})

it('the back has a page of its own where the first is full', () => {
  // With a height of 54 the back starts at 20 + 54 + 15 = 89 and ends at 143, within 287. With 130
  // it would end at 165 + 130 = 295, so it moves to the top of a new page.
  expect(placesOnPaper({ pdfW: 85.6, pdfH: 54 })).toMatchObject({ backY: 89, needsPage: false })
  expect(placesOnPaper({ pdfW: 100, pdfH: 130 })).toMatchObject({ backY: 20, needsPage: true })
})

it('a card of a batch opens with the usual footer and without fields of its own', () => {
  const record = { id: 1, numero_credencial: 'KVR-1', estado: 'activa', datos_json: '{"bgPattern":"dots"}' }
  const { form, design, camposCustom } = openedCard(record)
  expect(form.textoFooter).toBe('Proveedor Autorizado')
  expect(design.bgPattern).toBe('dots')
  expect(camposCustom).toEqual([])
  expect(() => openedCard({ ...record, datos_json: '{' })).toThrow()
})
