/*
 * Checks how the form's fields change when a customer is chosen, what is sent from them, and that
 * a refused body can be read back into the same fields. The last check covers both shapes of a
 * body: a plain object and, with a file, form data.
 */
import { expect, it } from 'vitest'
import type { CrmCompany } from '@/crm/model/companies'
import {
  chooseCustomer,
  fieldsFrom,
  invoiceFields,
  NOTHING_FILLED,
  sentInvoice,
} from '@/finance/invoices/invoiceFields'
import { formOf } from '@/offline/queue/queuedRequest'

const company = (more: Partial<CrmCompany>) => ({ id: 1, nombre_empresa: 'Uno', ...more }) as CrmCompany

it('keeps nothing of the former customer but what was typed by hand', () => {
  // The custom data has an "items" key on purpose: it must not replace the invoice's lines, which
  // the first expectation checks.
  const first = company({
    email: 'uno@uno.test',
    rut: '1-9',
    datos_fiscales_custom: { sector: 'A', items: 'x' },
  })
  const start = { ...invoiceFields(), comuna: 'Maipú' }
  const one = chooseCustomer(start, NOTHING_FILLED, first)
  // The RUT goes from the filled-in "1-9" to "9-9", so it now counts as typed by hand.
  const then = { ...start, ...one.changes, rut: '9-9' }
  expect(then).toMatchObject({ email: 'uno@uno.test', fiscales: { sector: 'A' }, items: [{ cantidad: '1' }] })
  const two = chooseCustomer(then, one.filled, company({ id: 2, nombre_empresa: 'Dos' }))
  // The second company has no email or sector, so the first one's values are emptied instead of
  // staying behind.
  expect(two.changes).toMatchObject({
    crm_empresa_id: '2',
    email: '',
    rut: '9-9',
    comuna: 'Maipú',
    contacto: 'Dos',
    fiscales: { sector: '' },
  })
})

it('sends amounts as numbers, and what is none for the server to refuse; lets no field of a country take the place of the invoice’s own', () => {
  const fields = invoiceFields()
  fields.items[0]!.precio_unitario = '1.125'
  fields.items[0]!.cantidad = 'mil'
  // moneda is also a field of the invoice itself, whose "CLP" has to win.
  fields.fiscales = { moneda: 'XXX', sector: 'B' }
  expect(sentInvoice(fields)).toMatchObject({
    moneda: 'CLP',
    sector: 'B',
    items: [{ precio_unitario: 1.125, cantidad: 'mil' }],
  })
})

it('gives a refused invoice back as it was typed, its file and the fields of its country too', () => {
  const fields = invoiceFields()
  Object.assign(fields, { numero_factura: 'F-1', impuesto_porcentaje: '10.5', fiscales: { sector: 'B' } })
  // A second line makes sure that the index in the names of the form data is respected.
  fields.items.push({ ...fields.items[0]!, descripcion: 'Visita', precio_unitario: '1500.5' })
  expect(fieldsFrom(sentInvoice(fields), ['sector'])).toEqual(withAmounts(fields))
  const archivo_pdf = new File(['%PDF'], 'factura.pdf')
  const form = formOf(sentInvoice({ ...fields, archivo_pdf }))!
  expect(fieldsFrom(form, ['sector'])).toEqual({ ...withAmounts(fields), archivo_pdf })
})

/** An empty price goes out as nothing to pay. */
const withAmounts = (fields: ReturnType<typeof invoiceFields>) => ({
  ...fields,
  items: fields.items.map(line => ({ ...line, precio_unitario: line.precio_unitario || '0' })),
})
