// @vitest-environment node
import { expect, it } from 'vitest'
import { moveClock, now } from '../../core/clock'
import { asTenant } from '../../core/context'
import { dayIn, momentOf } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { companies } from '../../crm/records'
import { invoices, notes } from '../records'

/**
 * Each use adds its own `monto_pagado`; all the other fields of a payment are the same throughout.
 */
const PAID = {
  id: 1,
  comentario: '',
  fecha_pago: dayIn(0),
  tipo_pago: 'parcial',
  metodo_pago: '',
  moneda_pago: 'CLP',
  monto_pago: null,
} as const

/**
 * Both tests share this server and its records. The second one looks up PLAN-1, which the first
 * one creates, so they have to run in this order.
 */
const server = await startTestServer()
const admin = await server.signIn('admin')

it('asks whoever pays by instalments for no more than is due', async () => {
  // Four instalments of 100,000, of which one is paid. The first fell due 40 days ago and the
  // second has come due since, so 200,000 is due by now and 100,000 of it is missing.
  const plan = asTenant(2, () => {
    const { id: _, ...known } = invoices.first({ estado_aprobacion: 'aprobado', moneda: 'CLP' })!
    return invoices.create({
      ...known,
      numero_factura: 'PLAN-1',
      crm_empresa_id: null,
      email: 'plan@cliente.test',
      tipo_compra: 'cuotas',
      numero_cuotas: 4,
      fecha_vencimiento: dayIn(-40),
      total: 400_000,
      tipo_cambio: null,
      estado_cobro: 'parcial',
      fe_folio: null,
      retenciones: [],
      pagos: [{ ...PAID, monto_pagado: 100_000 }],
    })
  })
  // Read from the page and not from the store: the record says 'parcial', while the page works out
  // that it is overdue.
  const state = async () =>
    (await admin.visit(`/finanzas/facturaciones/${plan.id}`)).props.facturacion.estado_cobro
  expect(await state()).toBe('vencida')
  const account = async () => {
    // A company of its own, so that its balance holds this one invoice and nothing else.
    const { id } = asTenant(2, () => companies.create({ nombre_empresa: 'En cuotas SpA', habilitado: true }))
    const { id: _, ...known } = plan
    asTenant(2, () => invoices.create({ ...known, numero_factura: 'CUOTAS-1', crm_empresa_id: id }))
    return (await admin.visit(`/crm/empresas/${id}`)).props.cuentaCorriente.saldos
  }
  // 400,000 less the 100,000 paid is still to be collected, but only the second instalment is
  // overdue.
  expect(await account()).toMatchObject([{ por_cobrar: 300_000, vencido: 100_000 }])
  // The list goes by the instalment that is due next, as its column does.
  asTenant(2, () => {
    const { id: _, ...known } = plan
    // Due in one go 20 days ago. That is later than PLAN-1's own `fecha_vencimiento` of 40 days
    // ago but earlier than its next instalment, so sorting by the bare field would turn the two
    // around.
    const once = { tipo_compra: 'contado', fecha_vencimiento: dayIn(-20), estado_cobro: 'cobrado' }
    invoices.create({ ...known, ...once, numero_factura: 'PLAN-2' } as typeof plan)
  })
  const list = await admin.visit('/finanzas/facturaciones?search=PLAN-&sort=fecha_vencimiento')
  expect(list.props.facturaciones.data.map((one: { numero_factura: string }) => one.numero_factura)).toEqual([
    'PLAN-2',
    'PLAN-1',
  ])
  // Replaces the list of payments and doesn't add to it: the number is all that has been paid so
  // far.
  const pay = (monto_pagado: number) =>
    asTenant(2, () => invoices.update(plan.id, { pagos: [{ ...PAID, monto_pagado }] }))
  // 200,000 covers both instalments that are due, so nothing is overdue although half is still
  // open.
  pay(200_000)
  expect(await state()).toBe('parcial')
  // Back to one paid instalment. The next test expects a reminder of the second of four, with
  // 100,000 to pay.
  pay(100_000)
})

it('reminds customers on working days, as often as the company wants and until they pay', async () => {
  const [open, paid] = asTenant(2, () => {
    const company = companies.create({
      nombre_empresa: 'Lenta SpA',
      email: 'hola@lenta.test',
      habilitado: true,
    })
    // Differs from the company's own address, so the check on `to` below shows that the contact
    // goes first.
    companies.update(company.id, { contacto_admin_email: 'pagos@lenta.test' } as object)
    const { id: _, ...known } = invoices.first({ estado_aprobacion: 'aprobado', moneda: 'CLP' })!
    const due = {
      ...known,
      crm_empresa_id: company.id,
      fecha_vencimiento: dayIn(9),
      pagos: [],
      retenciones: [],
    }
    return ['LENTA-1', 'LENTA-2'].map(numero_factura =>
      invoices.create({ ...due, numero_factura, estado_cobro: 'pendiente' }),
    )
  })
  // A credit note has taken off what would be due by now.
  asTenant(2, () => {
    // Like PLAN-1, but with 200,000 credited. Together with the 100,000 paid that covers the two
    // instalments due by now, so no mail may name it even though 100,000 will fall due later.
    const { id: _, ...plan } = invoices.first({ numero_factura: 'PLAN-1' })!
    const { id } = invoices.create({ ...plan, numero_factura: 'NOTA-1' })
    const note = {
      numero_documento: 'NC-1',
      motivo: 'Menos visitas',
      moneda: 'CLP',
      fecha_emision: dayIn(-1),
    }
    const amounts = { subtotal: 200_000, impuesto_monto: 0, total: 200_000 }
    notes.create({ factura_id: id, tipo: 'credito', fe_folio: 7, ...note, ...amounts })
  })
  await admin.json('PUT', '/finanzas/configuracion/notificaciones', {
    notificar_facturas_vencidas: true,
    canal_facturas_vencidas: 'gmail',
    dias_antes_vencimiento: 2,
    tipo_contacto_factura: 'admin',
    cantidad_notificaciones: 3,
  })
  // Only LENTA-2 is settled, so each mail about this customer has to name LENTA-1.
  await admin.json('POST', `/finanzas/facturaciones/${paid!.id}/marcar-cobrado`)

  const days: string[] = []
  // Both are taken before the clock moves, as is the list of days below. The invoices fall due in
  // 9 days and notice is given 2 days ahead, so day 7 is the earliest for a reminder.
  const [present, first] = [now(), dayIn(7)]
  for (const day of Array.from({ length: 16 }, (_, index) => dayIn(index + 1))) {
    // One minute after the daily run at 08:00. The shift is measured from the same starting moment
    // each time, so the shifts don't pile up.
    moveClock(Date.parse(momentOf(day, '08:01')) - present)
    const mails: { to: string; text: string }[] = await server.control('outbox')
    const about = mails.filter(({ text }) => text.includes('LENTA'))
    expect(
      about.every(({ to, text }) => to === 'pagos@lenta.test' && text.includes(open!.numero_factura)),
    ).toBe(true)
    // The outbox keeps earlier mails, so a day counts only when there are more of them than days
    // noted so far.
    if (about.length > days.length) days.push(day)
  }
  // Days 7 to 16 hold at least six working days, so it is the limit of three that ends the
  // reminders.
  expect(days).toHaveLength(3)
  const plan = (await server.control('outbox')).find(({ text }: { text: string }) => text.includes('PLAN-1'))
  expect(JSON.stringify(await server.control('outbox'))).not.toContain('NOTA-1')
  expect(plan.text).toMatch(/^La cuota 2 de 4 de la factura PLAN-1 venció .*\nQueda por pagar: \$100\.000,00/)
  expect(days[0]! >= first).toBe(true)
  // Noon UTC keeps the weekday that of the date itself; 0 is Sunday and 6 is Saturday.
  for (const day of days) expect([0, 6]).not.toContain(new Date(`${day}T12:00Z`).getUTCDay())
})
