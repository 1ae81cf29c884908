/*
 * Pins down the rules of the contact screens that are easy to break: totals by currency, phone
 * links, stage columns, custom values and their starting values, and filtering without a
 * connection. Apart from one that renders a component, the tests call plain functions with small
 * made-up records.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { contactFields } from '@/crm/contacts/form/contactForm'
import { narrowed } from '@/crm/contacts/list/narrowed'
import { stageColumns } from '@/crm/contacts/list/stageColumns'
import { daysSinceContact, dealsTotal, purchasesTotal } from '@/crm/contacts/page/figures'
import { chatLink, dialLink } from '@/lib/phones'
import { CustomValue } from '@/shell/customFields/CustomValue'

it('never adds pesos to dollars, and counts a line without a quantity as one', () => {
  // The null amount adds nothing to the pesos, and the dollars stay a sum of their own with two
  // decimals.
  const deals = [
    { valor_estimado: 1_000_000, moneda: 'CLP' },
    { valor_estimado: 5000, moneda: 'USD' },
    { valor_estimado: null, moneda: 'CLP' },
  ]
  expect(dealsTotal(deals)).toBe('$1.000.000 + US$5.000,00')
  expect(dealsTotal([])).toBe('$0')
  // The quantity of 0 counts as one: 2500 × 1 + 2500 × 3 = 10.000.
  const line = { precio_compra: 2500, moneda: 'CLP' }
  expect(
    purchasesTotal([
      { ...line, cantidad: 0 },
      { ...line, cantidad: 3 },
    ]),
  ).toBe('$10.000')
  // A fixed moment keeps the result independent of the clock. The last contact lies 71 hours
  // before it, which is two full days and not yet three.
  const now = Date.parse('2027-03-10T12:00:00Z')
  expect(daysSinceContact({ ultimo_contacto_at: '2027-03-07T13:00:00Z' }, now)).toBe(2)
  expect(daysSinceContact({ ultimo_contacto_at: null }, now)).toBeNull()
})

it('dials abroad with the plus sign, which chats want without', () => {
  expect(dialLink('+54 9 (11) 5555-0000')).toBe('tel:+5491155550000')
  expect(chatLink('+54 9 (11) 5555-0000')).toBe('https://wa.me/5491155550000')
})

it('gives each stage a column after the one for contacts without any', () => {
  const stage = (slug: string, color = '') => ({ slug, nombre: slug.toUpperCase(), color })
  // "sin_etapa" is passed second but has to come out first, and only once. "b" and "c" bring no
  // colour, so the columns must supply a colour or a tone for them.
  const columns = stageColumns([stage('a', '#123456'), stage('sin_etapa'), stage('b'), stage('c')])
  expect(columns.map(({ id, color, tone }) => [id, color ?? tone])).toEqual([
    ['sin_etapa', 'neutral'],
    ['a', '#123456'],
    ['b', '#ec4899'],
    ['c', 'primary'],
  ])
  // With no stages at all, the first column is "sin_estado" instead.
  expect(stageColumns([])[0]).toMatchObject({ id: 'sin_estado', label: 'Sin Estado' })
})

it.each([
  ['date', '2027-03-01', '01-03-2027'],
  ['boolean', '0', 'No'],
  ['boolean', undefined, '-'],
  ['url', 'javascript:alert(1)', 'javascript:alert(1)'],
] as const)('shows a %s of %s as %s', (tipo, value, shown) => {
  render(<CustomValue tipo={tipo} value={value} />)
  // This matters for the javascript: address, which must appear as text and not as a link.
  expect(screen.getByText(shown)).not.toHaveAttribute('href')
})

it('starts a needed yes or no with no, and other fields empty', () => {
  const field = { nombre: 'x', opciones: [], tipo: 'boolean' } as const
  // "as const" makes opciones readonly, so the map gives each field a mutable array again.
  const fields = [
    { ...field, id: 1, es_requerido: true },
    { ...field, id: 2, es_requerido: false },
  ].map(one => ({ ...one, opciones: [] }))
  // Values are keyed by the field's id: the required one starts at "0", the optional one stays
  // empty.
  expect(contactFields(fields).campos_custom).toEqual({ 1: '0', 2: '' })
})

it.each([
  [{ search: 'nunez' }, [1]],
  [{ search: 'ana maule' }, [2]],
  [{ etapa: 'sin_etapa' }, [1]],
  [{ es_principal: '0', crm_empresa_id: '7' }, []],
  [{ sort: 'crm_empresa' }, [1, 2]],
])('narrows %j to %j without a connection', (filters: Record<string, string>, ids) => {
  const person = { es_principal: true, valores_custom: [], created_at: '' }
  // Both are called Ana, so "ana maule" must match across name and company to find only 2, and
  // "nunez" must find Núñez without the accents. Contact 1 has a null etapa, which "sin_etapa"
  // selects. Contact 2 belongs to company 7 but is a principal one, so asking for "0" there leaves
  // nobody. The ids start in reverse, which shows that sorting by company puts the contact without
  // one first.
  const rows = [
    {
      ...person,
      id: 2,
      nombre: 'Ana',
      etapa: 'nuevo',
      crm_empresa_id: 7,
      crm_empresa: { id: 7, nombre_empresa: 'Maule' },
    },
    { ...person, id: 1, nombre: 'Ana', apellido: 'Núñez', etapa: null },
  ]
  const sort = { key: filters.sort, direction: 'asc' as const, toggle: () => {} }
  expect(narrowed(rows, { value: name => filters[name] ?? '', sort }).map(({ id }) => id)).toEqual(ids)
})
