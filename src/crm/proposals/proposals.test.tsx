/*
 * Checks how template values become page markup, how sample values fill the template, and which
 * deal a proposal goes to. The first test runs `fillTemplate` and `fitted` together, since one
 * escapes plain values and the other cleans the markup that `DETALLE_ITEMS` brings.
 */
import { expect, it } from 'vitest'
import { dealToSend } from '@/crm/proposals/dealToSend'
import { fitted } from '@/crm/proposals/fitted'
import { fillTemplate, sampleValues } from '@/crm/proposals/template'

const textOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.textContent

it('puts values into the template as text, in one pass, and leaves what nobody knows', () => {
  const html = fitted(
    fillTemplate({
      NOMBRE_EMPRESA: '<img src=x onerror=alert(1)> [NOMBRE_CONTACTO]',
      NOMBRE_CONTACTO: null,
      DETALLE_ITEMS: '<tr><td width="900" onclick="alert(1)">Antena</td></tr>',
    }),
  )
  // Text that was put in is not scanned again, so the bracketed name survives even though
  // `NOMBRE_CONTACTO` has an entry.
  expect(textOf(html)).toContain('<img src=x onerror=alert(1)> [NOMBRE_CONTACTO]')
  expect(html).toContain('<td>Antena</td>')
  expect(html).toContain('[TIEMPO_ESTIMADO]')
  expect(html).not.toMatch(/onclick|width/)
})

it('fills every placeholder with samples when the server cannot', () => {
  // Ends in 000042, which shows that the number keeps its leading zeros.
  const moment = new Date(1_767_225_000_042)
  const { numero, values } = sampleValues({ valor_total: 1500, moneda: 'CLP' }, moment)
  expect(numero).toBe('P-000042')
  const text = textOf(fillTemplate(values))
  expect(text).toContain('$1.500')
  // Samples like `[Ingrese nombre de empresa]` may stay: their lower case and spaces don't match
  // this pattern.
  expect(text).not.toMatch(/\[[A-Z_]+\]/)
})

it.each([
  ['the form’s deal', '3', '?deal_id=4', { id: '3' }],
  ['the one of the address', ' ', '?deal_id=4', { id: '4' }],
  ['none that is not offered', '', '?deal_id=9', { complaint: expect.stringContaining('ID 9 no existe') }],
  ['none without an id', '', '', { complaint: expect.stringContaining('ID:3 (Red), ID:4 (Caja)') }],
])('sends %s', (_, chosen, query, answer) => {
  const deals = [
    { id: 3, titulo: 'Red' },
    { id: 4, titulo: 'Caja' },
  ]
  expect(dealToSend(chosen, query, deals)).toEqual(answer)
})
