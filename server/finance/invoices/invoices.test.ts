// @vitest-environment node
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { dayIn, today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { companies } from '../../crm/records'

/**
 * One server and its records serve all the tests below. What a test creates stays for the next
 * ones, so each takes invoice numbers of its own; sentInvoice refuses a number that is taken.
 */
const server = await startTestServer()
const admin = await server.signIn('admin')

/**
 * Ten at 60,000 are 600,000, and 19% of that is 114,000, so this invoice comes to 714,000. The
 * total of 1 is sent on purpose: it must not count.
 */
const draft = {
  numero_factura: 'F-9001',
  fecha_emision: today(),
  fecha_vencimiento: dayIn(30),
  rut: '76.1-1',
  email: 'pagos@cliente.test',
  tipo_compra: 'contado',
  moneda: 'CLP',
  impuesto_porcentaje: 19,
  total: 1,
  items: [{ descripcion: 'Visita', cantidad: 10, precio_unitario: 60_000 }],
}
const post = (path: string, body: object = {}) => admin.json('POST', path, body)

/**
 * Posts the draft with the first country of the form, then finds the invoice by searching for its
 * number and returns the first row. A refused post is not reported here; it shows up as a missing
 * or different row. With an empty number the search is empty too, and the caller has to look up
 * the new invoice itself.
 */
async function create(changes: object = {}) {
  const { props } = await admin.visit('/finanzas/facturaciones/create')
  const pais_id = props.configuracionesFiscales[0].pais_id
  await post('/finanzas/facturaciones', { ...draft, pais_id, ...changes })
  const list = await admin.visit(
    `/finanzas/facturaciones?search=${(changes as typeof draft).numero_factura ?? 'F-9001'}`,
  )
  return list.props.facturaciones.data[0]
}
/**
 * Loads the page anew at each call, so a check after an action sees the stored state and not an
 * earlier copy.
 */
const show = async (id: number) => (await admin.visit(`/finanzas/facturaciones/${id}`)).props

it('goes the whole way: approved, issued, paid in parts with a retention, and taken back', async () => {
  const invoice = await create()
  expect(invoice).toMatchObject({ total: 714_000, estado_aprobacion: 'pendiente', canApprove: true })
  const at = `/finanzas/facturaciones/${invoice.id}`
  // The invoice is still waiting for its approval, and a payment is refused until it has one.
  expect((await post(`${at}/registrar-pago`, { tipo_pago: 'total' })).data.message).toContain('aprobadas')
  await post(`${at}/aprobar`, { comentario: 'Correcta' })
  // A second decision on the same invoice is refused, with a message that somebody was faster.
  expect((await post(`${at}/aprobar`)).data.message).toContain('alguien decidió antes')

  expect((await post(`/finanzas/facturacion-electronica/${invoice.id}/emitir`)).status).toBeLessThan(400)
  const issued = await show(invoice.id)
  // Once issued, the invoice can be neither edited nor issued again; from here on corrections go
  // through credit notes.
  expect(issued).toMatchObject({ canEdit: false, canEmitirFE: false, canCreateNotaCredito: true })
  expect(issued.facturacion.fe_folio).toBeGreaterThan(0)
  await post(`/finanzas/facturacion-electronica/${invoice.id}/email`)
  // The newest mail in the outbox is the one just sent, and its first link leads to the PDF.
  const link = new URL(/http\S+/.exec((await server.control('outbox')).at(-1).text)![0])
  // A visitor who never signed in can open the PDF through the whole link, query string included.
  const opened = await server.visitor().request('GET', link.pathname + link.search)
  expect(await opened.text()).toMatch(/^%PDF/)
  // Without the query string the same path gives 404, even to the administrator.
  expect((await admin.request('GET', link.pathname)).status).toBe(404)
  expect(issued.historial[0]).toMatchObject({ accion: 'aprobado', comentario: 'Correcta' })

  const payment = { fecha_pago: today(), moneda_pago: 'CLP', tipo_pago: 'parcial' }
  // A partial payment has to say how much it is; the error names that field.
  expect((await post(`${at}/registrar-pago`, payment)).data.errors.monto_pagado).toBeDefined()
  // Retentions settle the invoice just as money does: 714,000 less 300,000 paid and 14,000
  // withheld leaves 400,000.
  await post(`${at}/registrar-pago`, {
    ...payment,
    monto_pagado: 300_000,
    retenciones: [{ nombre: 'Retención IVA', monto: 14_000, fecha_pago: today() }],
  })
  expect((await show(invoice.id)).facturacion).toMatchObject({ estado_cobro: 'parcial', pendiente: 400_000 })
  // Collects the remaining 400,000 in one step and dates it today.
  await post(`${at}/marcar-cobrado`)
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_cobro: 'cobrado',
    fecha_cobro: today(),
  })
  // Takes back the payments and the retention together, so the full 714,000 is owed again.
  await post(`${at}/revertir-pago`, { motivo: 'Cheque devuelto' })
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_cobro: 'pendiente',
    pendiente: 714_000,
  })
})

it('lets credit notes take off no more than the invoice', async () => {
  // Uses an invoice of the demo data that is both approved and accepted, since credit notes need
  // an issued one.
  const list = await admin.visit('/finanzas/facturaciones?fe_estado=aceptada&estado_aprobacion=aprobado')
  const { id } = list.props.facturaciones.data[0]
  const { props } = await admin.visit(`/finanzas/facturaciones/${id}/notas/create?tipo=credito`)
  const note = { tipo: 'credito', motivo: 'Devolución', fecha_emision: today() }
  const at = `/finanzas/facturaciones/${id}/notas`
  // The limit is tried from both sides: one above what is available is refused, the exact amount
  // passes, and after that not even 1 is left.
  expect((await post(at, { ...note, subtotal: props.disponible + 1 })).data.errors.subtotal).toBeDefined()
  expect((await post(at, { ...note, subtotal: props.disponible })).status).toBeLessThan(400)
  expect((await post(at, { ...note, subtotal: 1 })).data.errors.subtotal).toBeDefined()
})

it('collects what issued notes and every retention leave', async () => {
  const invoice = await create({ numero_factura: 'F-9003' })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/aprobar`)
  await post(`/finanzas/facturacion-electronica/${invoice.id}/emitir`)
  // A body with one retention and no payment beside it.
  const kept = (monto: number) => ({ retenciones: [{ nombre: 'IIBB', monto, fecha_pago: today() }] })
  await post(`${at}/registrar-retenciones`, kept(10_000))
  // The second retention adds to the first instead of replacing it: 714,000 less 10,000 and 4,000
  // leaves 700,000.
  await post(`${at}/registrar-retenciones`, kept(4_000))
  expect((await show(invoice.id)).facturacion).toMatchObject({ pendiente: 700_000, estado_cobro: 'parcial' })

  const note = { tipo: 'credito', motivo: 'Visita de más', fecha_emision: today(), subtotal: 500_000 }
  await post(`${at}/notas`, note)
  const [{ id }] = (await show(invoice.id)).notas
  // A note that was written but not issued changes nothing about what is owed.
  expect((await show(invoice.id)).facturacion.pendiente).toBe(700_000)
  await post(`/finanzas/notas-credito-debito/${id}/electronica/emitir-credito`)
  // Issued, it counts with its tax: 500,000 plus 95,000 is 595,000, and 700,000 less that leaves
  // 105,000.
  expect((await show(invoice.id)).facturacion.pendiente).toBe(105_000)
  await post(`${at}/marcar-cobrado`)
  expect((await show(invoice.id)).facturacion).toMatchObject({ pendiente: 0, estado_cobro: 'cobrado' })
})

it('asks for no instalment that a credit note has covered', async () => {
  const plan = { tipo_compra: 'cuotas', numero_cuotas: 3 }
  // The due date has already passed, so the invoice shows as overdue before the credit arrives.
  const days = { fecha_emision: dayIn(-5), fecha_vencimiento: dayIn(-2) }
  const invoice = await create({ numero_factura: 'F-9014', ...plan, ...days })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/aprobar`)
  await post(`/finanzas/facturacion-electronica/${invoice.id}/emitir`)
  expect((await show(invoice.id)).facturacion.estado_cobro).toBe('vencida')
  // With tax the credit is 357,000, half of 714,000 and more than one third of it (238,000). What
  // was overdue is covered by that, so the rest is merely pending.
  await post(`${at}/notas`, { tipo: 'credito', motivo: 'Menos', fecha_emision: today(), subtotal: 300_000 })
  const [{ id }] = (await show(invoice.id)).notas
  await post(`/finanzas/notas-credito-debito/${id}/electronica/emitir-credito`)
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_cobro: 'pendiente',
    pendiente: 357_000,
  })
})

it('leaves no peso open where an invoice in dollars is credited part by part', async () => {
  const items = [{ descripcion: 'Licencia', cantidad: 3, precio_unitario: 1 }]
  // Three dollars at 950.4 are 2,851.2 pesos, a rate chosen so that rounding leaves a remainder at
  // each step.
  const dollars = { moneda: 'USD', tipo_cambio: 950.4, impuesto_porcentaje: 0, items }
  const invoice = await create({ numero_factura: 'F-9010', ...dollars })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/aprobar`)
  await post(`/finanzas/facturacion-electronica/${invoice.id}/emitir`)
  // The pending amount is what is left in dollars, converted: 2 × 950.4 gives 1,901, then 950,
  // then 0. Subtracting a rounded 950 for each note from 2,851 would leave one peso open at the
  // end.
  for (const pendiente of [1_901, 950, 0]) {
    await post(`${at}/notas`, { tipo: 'credito', motivo: 'Devuelta', fecha_emision: today(), subtotal: 1 })
    const { notas } = await show(invoice.id)
    // The page lists earlier notes as well, so the one just written is picked by its highest id,
    // whatever the order of the list.
    const newest = Math.max(...notas.map(({ id }: { id: number }) => id))
    await post(`/finanzas/notas-credito-debito/${newest}/electronica/emitir-credito`)
    expect((await show(invoice.id)).facturacion.pendiente).toBe(pendiente)
  }
})

it('is owed again once a debit note takes back the credit of all of it, and can be credited anew', async () => {
  const invoice = await create({ numero_factura: 'F-9013' })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/aprobar`)
  await post(`/finanzas/facturacion-electronica/${invoice.id}/emitir`)
  // Each note is for 600,000 net, the whole invoice. The third step shows that the debit note
  // gives back the room for a credit, and not just the debt.
  for (const [tipo, pendiente, estado_cobro] of [
    ['credito', 0, 'cobrado'],
    ['debito', 714_000, 'pendiente'],
    ['credito', 0, 'cobrado'],
  ] as const) {
    await post(`${at}/notas`, { tipo, motivo: 'Por error', fecha_emision: today(), subtotal: 600_000 })
    const { notas } = await show(invoice.id)
    const newest = Math.max(...notas.map(({ id }: { id: number }) => id))
    // Credit and debit notes are issued under different paths, and the type completes the name.
    await post(`/finanzas/notas-credito-debito/${newest}/electronica/emitir-${tipo}`)
    expect((await show(invoice.id)).facturacion).toMatchObject({ pendiente, estado_cobro })
  }
})

it('is settled by the whole pesos that its customer reads, and credited to the last of them', async () => {
  // Three at 12,345 are 37,035, and the tax of 7,036.65 rounds to 7,037. The total is therefore
  // 44,072, where unrounded figures would leave a fraction that nobody can pay.
  const items = [{ descripcion: 'Repuesto', cantidad: 3, precio_unitario: 12_345 }]
  // The customer has a session of its own in the portal, beside the administrator's, so both views
  // of an invoice can be compared.
  const customer = server.visitor()
  await customer.visit('/portal-soporte/login')
  await customer.send('POST', '/portal-soporte/login', {
    email: 'cliente@velora.test',
    password: 'velora-demo',
  })
  // Files the invoice under company 2, whose account this customer reads, and approves it. The
  // path is returned along with it for the calls that follow.
  const open = async (numero_factura: string) => {
    const invoice = await create({ numero_factura, items, crm_empresa_id: 2 })
    await post(`/finanzas/facturaciones/${invoice.id}/aprobar`)
    return { ...invoice, at: `/finanzas/facturaciones/${invoice.id}` }
  }
  const read = async (id: number) => (await customer.visit(`/portal-soporte/facturas/${id}`)).props.factura

  const paid = await open('F-9007')
  expect(paid).toMatchObject({ subtotal: 37_035, impuesto_monto: 7_037, total: 44_072 })
  expect((await read(paid.id)).total).toBe(44_072)
  // The customer pays exactly what the portal states, and nothing may remain open after that.
  const payment = { fecha_pago: today(), moneda_pago: 'CLP', tipo_pago: 'parcial', monto_pagado: 44_072 }
  await post(`${paid.at}/registrar-pago`, payment)
  expect((await show(paid.id)).facturacion).toMatchObject({ estado_cobro: 'cobrado', pendiente: 0 })

  const credited = await open('F-9008')
  await post(`/finanzas/facturacion-electronica/${credited.id}/emitir`)
  // The first note takes 10,000 plus 1,900 and leaves 32,172. The second has a tax of 5,136.65,
  // rounded to 5,137, which makes 32,172 and brings the balance to exactly zero. The portal then
  // calls the invoice annulled.
  for (const [subtotal, left, state] of [
    [10_000, 32_172, 'pendiente'],
    [27_035, 0, 'Anulada'],
  ]) {
    await post(`${credited.at}/notas`, {
      tipo: 'credito',
      motivo: 'Devuelto',
      fecha_emision: today(),
      subtotal,
    })
    const { notas } = await show(credited.id)
    const newest = Math.max(...notas.map(({ id }: { id: number }) => id))
    await post(`/finanzas/notas-credito-debito/${newest}/electronica/emitir-credito`)
    expect(await read(credited.id)).toMatchObject({ total: left, por_pagar: left, estado_cobro: state })
  }
  // The company's current account holds one balance for each currency; this picks the one in
  // pesos.
  const inPesos = async () => {
    const { saldos } = (await admin.visit('/crm/empresas/2')).props.cuentaCorriente
    return saldos.find(({ moneda }: { moneda: string }) => moneda === 'CLP')
  }
  // Kept from before the last credit note, to compare the amount still to be collected afterwards.
  const pesos = await inPesos()
  // What was invoiced has to split into collected and still to collect without a remainder.
  expect(pesos).toMatchObject({ facturado: pesos.cobrado + pesos.por_cobrar, a_favor: 0 })

  // What was credited after the payment is the customer's.
  await post(`/finanzas/facturacion-electronica/${paid.id}/emitir`)
  // The net amount of the whole invoice, which has already been paid. Its 44,072 therefore become
  // a balance in the customer's favour.
  const back = { tipo: 'credito', motivo: 'Devuelto', fecha_emision: today(), subtotal: 37_035 }
  await post(`${paid.at}/notas`, back)
  const [note] = (await show(paid.id)).notas
  await post(`/finanzas/notas-credito-debito/${note.id}/electronica/emitir-credito`)
  expect((await show(paid.id)).facturacion).toMatchObject({ a_favor: 44_072, pendiente: 0 })
  // The credit must not be set off against other debts: what the company still owes stays as it
  // was.
  expect(await inPesos()).toMatchObject({ a_favor: 44_072, por_cobrar: pesos.por_cobrar })
})

it('puts a rejected invoice before its approvers again once it was corrected', async () => {
  const invoice = await create({ numero_factura: 'F-9004' })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/rechazar`, { motivo: 'RUT equivocado' })
  const { props } = await admin.visit(`${at}/edit`)
  // The edit page's own values are sent back with one change, as its form would do, since the
  // request carries the whole invoice.
  await admin.json('PUT', at, { ...props.facturacion, rut: '77.1-1' })
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_aprobacion: 'pendiente',
    canApprove: true,
  })
})

it('takes no invoice that is overdue before it is issued', async () => {
  const { props } = await admin.visit('/finanzas/facturaciones/create')
  const { pais_id } = props.configuracionesFiscales[0]
  // Due 335 days before its issue, as when somebody types the wrong year. It is posted directly
  // because create would look for an invoice that must not exist.
  const slip = { ...draft, pais_id, numero_factura: 'F-9011', fecha_vencimiento: dayIn(-335) }
  expect((await post('/finanzas/facturaciones', slip)).data.errors.fecha_vencimiento).toBeDefined()
})

it('asks for a new approval when the total changes', async () => {
  const invoice = await create({ numero_factura: 'F-9002' })
  await post(`/finanzas/facturaciones/${invoice.id}/aprobar`)
  const { props } = await admin.visit(`/finanzas/facturaciones/${invoice.id}/edit`)
  // Eleven instead of ten: 660,000 plus 125,400 of tax is 785,400. Spreading the stored line keeps
  // its other fields.
  const items = [{ ...props.facturacion.items[0], cantidad: 11 }]
  await admin.json('PUT', `/finanzas/facturaciones/${invoice.id}`, { ...props.facturacion, items })
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_aprobacion: 'pendiente',
    total: 785_400,
  })
})

it('asks again when customer or work change, and not for a tax id that was missing', async () => {
  const invoice = await create({ numero_factura: 'F-9006', rut: '', crm_empresa_id: 1 })
  const at = `/finanzas/facturaciones/${invoice.id}`
  // Approves, edits, and tells what became of the approval: either it still stands, or the newest
  // entry of the history says what changed. When the invoice is already approved the first request
  // is merely refused, so the calls can follow one another.
  const change = async (changes: object) => {
    await post(`${at}/aprobar`)
    const { props } = await admin.visit(`${at}/edit`)
    await admin.json('PUT', at, { ...props.facturacion, ...changes })
    const { facturacion, historial } = await show(invoice.id)
    return facturacion.estado_aprobacion === 'aprobado' ? 'aprobado' : historial[0].comentario
  }
  // Filling in a tax id that was empty, or a district, does not touch what was approved.
  expect(await change({ rut: '76.1-1', comuna: 'Ñuñoa' })).toBe('aprobado')
  // Here a tax id that was already there changes, and the company with it.
  expect(await change({ rut: '77.2-2', crm_empresa_id: 2 })).toBe('Cambió: cliente')
  // Quantity and price stay as they were, so the total is the same 714,000. The description alone
  // has to bring the invoice back to its approvers.
  const items = [{ descripcion: 'Otra cosa', cantidad: 10, precio_unitario: 60_000 }]
  expect(await change({ items })).toBe('Cambió: líneas')
})

it('another currency asks for a new approval, and its rate goes with it', async () => {
  const invoice = await create({ numero_factura: 'F-9005', tipo_cambio: 950, moneda_local: 'CLP' })
  // An invoice in the home currency stores no rate, even though 950 was sent.
  expect(invoice).toMatchObject({ tipo_cambio: null, pendiente: 714_000 })
  const at = `/finanzas/facturaciones/${invoice.id}`
  await post(`${at}/aprobar`)
  const { props } = await admin.visit(`${at}/edit`)
  // Names pesos to collect in, but brings no rate to convert with, as the one sent at first was
  // not kept.
  await admin.json('PUT', at, { ...props.facturacion, moneda: 'USD', moneda_local: 'CLP' })
  expect((await show(invoice.id)).facturacion).toMatchObject({
    estado_aprobacion: 'pendiente',
    moneda: 'USD',
    // Nobody owes as many pesos as dollars.
    moneda_cobro: 'USD',
  })
})

it('an invoice charges the further taxes of its proforma for what it still sells; deleted, the proforma can become another', async () => {
  // The net is 35,000. Its 19% is 6,650, and the further 10% applies to the first line alone,
  // 3,000, so the total is 44,650.
  const items = [
    { descripcion: 'Licor', cantidad: 3, precio_unitario: 10_000, impuesto_adicional_porcentaje: 10 },
    { descripcion: 'Copas', cantidad: 1, precio_unitario: 5_000 },
  ]
  const terms = { titulo: 'Vinos', crm_empresa_id: 1, moneda: 'CLP', fecha_emision: today() }
  await post('/finanzas/proformas', { ...terms, impuesto_porcentaje: 19, items })
  const [proforma] = (await admin.visit('/finanzas/proformas?search=Vinos')).props.proformas
  const at = `/finanzas/proformas/${proforma.id}`
  await post(`${at}/aprobar`)
  // The second round works only if deleting the invoice in the first one released the proforma.
  for (let time = 0; time < 2; time++) {
    expect((await post(`${at}/convertir`)).status).toBeLessThan(400)
    // The conversion gives no number to search for, so the newest invoice is taken by its id.
    const { id } = (await admin.visit('/finanzas/facturaciones?sort=-id')).props.facturaciones.data[0]
    const { props } = await admin.visit(`/finanzas/facturaciones/${id}/edit`)
    // An edit that has nothing to do with the lines must not lose the further tax that came from
    // the proforma.
    await admin.json('PUT', `/finanzas/facturaciones/${id}`, { ...props.facturacion, email: 'a@b.test' })
    expect((await show(id)).facturacion).toMatchObject({
      email: 'a@b.test',
      impuesto_adicional_monto: 3_000,
      total: 44_650,
    })
    // One unit of the first line is left: 10,000 plus 1,900 plus a further tax of 1,000 is 12,900.
    // The further tax has to shrink with the line.
    const fewer = [{ ...props.facturacion.items[0], cantidad: 1 }]
    await admin.json('PUT', `/finanzas/facturaciones/${id}`, { ...props.facturacion, items: fewer })
    expect((await show(id)).facturacion).toMatchObject({ impuesto_adicional_monto: 1_000, total: 12_900 })
    await admin.json('DELETE', `/finanzas/facturaciones/${id}`)
  }
})

it('takes tax id and mail address from its customer’s record, and a number where nobody names one', async () => {
  // Created straight in tenant 2, where the administrator works, with neither tax id nor mail
  // address.
  const company = asTenant(2, () => companies.create({ nombre_empresa: 'Del chat SpA', habilitado: true }))
  await create({ numero_factura: '', rut: '', email: '', crm_empresa_id: company.id })
  // The number was left empty, so create has nothing to search for; the highest id is the new
  // invoice.
  const search = await admin.visit('/finanzas/facturaciones?sort=-id')
  const [{ id, numero_factura }] = search.props.facturaciones.data
  expect(numero_factura).toMatch(/^F-\d+$/)
  await post(`/finanzas/facturaciones/${id}/aprobar`)
  await post(`/finanzas/facturaciones/${id}/marcar-cobrado`)
  const issue = () => post(`/finanzas/facturacion-electronica/${id}/emitir`)
  // Approval and collection go through without a tax id, but issuing needs one and says so.
  expect((await issue()).data.message).toContain('RUT')
  // The invoice itself is not edited: filling in the customer's record is enough for the next
  // attempt.
  asTenant(2, () => companies.update(company.id, { rut: '77.777.777-7' }))
  expect((await issue()).status).toBeLessThan(400)
  // A later change of the record must not reach the issued invoice, which keeps the id it was
  // issued with and its approval.
  asTenant(2, () => companies.update(company.id, { rut: '78.888.888-8' }))
  expect((await show(id)).facturacion).toMatchObject({ rut: '77.777.777-7', estado_aprobacion: 'aprobado' })
  const send = () => post(`/finanzas/facturacion-electronica/${id}/email`)
  // Without an address the message points to the customer's record, where it can be added.
  expect((await send()).data.message).toContain('ficha de Del chat SpA')
  asTenant(2, () => companies.update(company.id, { email: 'hola@delchat.test' }))
  await send()
  // The address is looked up at the time of sending, so the one added after the issue is used.
  expect((await server.control('outbox')).at(-1).to).toBe('hola@delchat.test')
})

it('goes on saying what its country asked for when it was written', async () => {
  const { configuracionesFiscales } = (await admin.visit('/finanzas/facturaciones/create')).props
  const { pais_id, campos_adicionales } = configuracionesFiscales[0]
  const field = {
    tipo: 'text',
    requerido: false,
    placeholder: '',
    ayuda: '',
    opciones: [],
    full_width: false,
  }
  // Replaces the country's whole list of fields by the original ones plus the names given. A name
  // left out in the next call is therefore no longer asked for.
  const asks = (...names: string[]) =>
    admin.json('PUT', `/finanzas/configuracion/fiscal/${pais_id}/campos`, {
      campos_adicionales: [
        ...campos_adicionales,
        ...names.map((nombre, orden) => ({ ...field, nombre, etiqueta: nombre, orden })),
      ],
    })
  await asks('orden_compra', 'hes')
  // The country's fields travel at the top level of the request, beside the fixed ones.
  const { id } = await create({ numero_factura: 'HES-1', orden_compra: 'OC-7', hes: '12' })
  // Stops asking for orden_compra while the invoice already holds a value for it.
  await asks('hes')
  const { props } = await admin.visit(`/finanzas/facturaciones/${id}/edit`)
  await admin.json('PUT', `/finanzas/facturaciones/${id}`, { ...props.facturacion, hes: '13' })
  // OC-7 stays although the form no longer asks for it, and hes takes the new value.
  expect((await show(id)).camposPropios.map(({ valor }: { valor: string }) => valor)).toEqual(['OC-7', '13'])
  // Restores the original fields, since later tests share this country.
  await asks()
})

it('a form still names the customer that was switched off since', async () => {
  const company = asTenant(2, () => companies.create({ nombre_empresa: 'Cerrada SpA', habilitado: true }))
  const { id } = await create({ numero_factura: 'F-9012', crm_empresa_id: company.id })
  // Switched off after the invoice was written, so the two forms below have to differ.
  asTenant(2, () => companies.update(company.id, { habilitado: false }))
  const offered = async (path: string) =>
    (await admin.visit(path)).props.empresasCrm.some((one: { id: number }) => one.id === company.id)
  // Left out of the list here, the customer would vanish from the invoice at its next edit; a new
  // invoice has no such claim.
  expect(await offered(`/finanzas/facturaciones/${id}/edit`)).toBe(true)
  expect(await offered('/finanzas/facturaciones/create')).toBe(false)
})

it('lets only the level’s own person decide', async () => {
  const coordinator = await server.signIn('coordinador')
  const { props } = await coordinator.visit('/finanzas/facturaciones?estado_aprobacion=pendiente')
  // The list offers this person no approval, though it does show the pending invoices.
  expect(props.facturaciones.data.some(({ canApprove }: { canApprove: boolean }) => canApprove)).toBe(false)
  const [{ id }] = props.facturaciones.data
  // The request is sent all the same, because the refusal has to come from the server and not from
  // a hidden button.
  const reply = await coordinator.json('POST', `/finanzas/facturaciones/${id}/aprobar`)
  expect(reply.status).toBe(422)
})

it('imports whole invoices, and says of each refused row why', async () => {
  const body = new FormData()
  // The heading counts as row 1, so the first line of IMP-1 is row 2. Rows that share a number
  // form one invoice, and each later row has a single mistake, apart from IMP-5, which is valid.
  const rows = [
    'numero_factura;fecha_emision;descripcion_item;precio_unitario;cantidad;descuento_global_porcentaje;fecha_cobro;estado_cobro;fecha_vencimiento',
    'IMP-1;15/12/2024;Visita;50.000;2;;;',
    'IMP-1;15/12/2024;Cable;1.000;;;;',
    'IMP-2;31/02/2024;Visita;50.000;1;;;',
    'F-2001;15/12/2024;Visita;50.000;1;;;',
    'IMP-3;15/12/2024;Visita;50.000;1;diez;;',
    'IMP-4;15/12/2024;Visita;-50.000;1;;;',
    'IMP-5;15/12/2024;Visita;50.000;1;;20/12/2024;anulada',
    'IMP-6;15/12/2024;Visita;50.000;1;;;;15/01/2024',
  ]
  body.append('archivo', new File([rows.join('\n')], 'facturas.csv'))
  const { data } = await admin.json('POST', '/finanzas/facturaciones/importar', body)
  // IMP-1 and IMP-5 are created. The refusals are, in order, a day that February lacks, F-2001
  // from the demo data, a discount in words, a negative price and a due date before the issue.
  expect(data).toMatchObject({
    creadas: 2,
    rechazadas: [
      { row: 4, reason: expect.stringContaining('no es una fecha') },
      { row: 5, reason: expect.stringContaining('ya existe') },
      { row: 6, reason: expect.stringContaining('descuento_global_porcentaje') },
      { row: 7, reason: expect.stringContaining('bajo cero') },
      { row: 9, reason: expect.stringContaining('antes de emitirse') },
    ],
  })
  const annulled = (await admin.visit('/finanzas/facturaciones?search=IMP-5')).props.facturaciones.data
  // Row 8 names a day of collection, but an annulled invoice takes no payment from it and waits
  // for no approval.
  expect(annulled).toMatchObject([{ estado_cobro: 'anulada', pagos: [], canApprove: false }])
  const { props } = await admin.visit('/finanzas/facturaciones?search=IMP-1')
  // Dots separate thousands and an empty quantity counts as one: 100,000 plus 1,000 is 101,000,
  // and with 19% it is 120,190.
  expect(props.facturaciones.data).toMatchObject([{ total: 120_190, items: { length: 2 } }])
})

it('takes no total that its lines don’t come to, and no rate that nobody has ever seen', async () => {
  // Row 2 states 400,000 where its line comes to 107,100,000 with tax. Row 3 is off by just two
  // pesos, 59,502 against 59,500, which passes as rounding. Rows 4 and 5 have a rate about a
  // thousand and a hundred times too low.
  const rows = [
    'numero_factura;fecha_emision;descripcion_item;precio_unitario;total_factura;moneda;tipo_cambio',
    `IMP-21;${today()};Proyecto;90.000.000;400.000;;`,
    `IMP-22;${today()};Visita;50.000;59.502;;`,
    `IMP-23;${today()};Licencias;9.000;;USD;9,5`,
    `IMP-24;${today()};Soporte;119;;UF;39,8`,
    `IMP-25;${today()};Licencias;9.000;;USD;1`,
  ]
  const body = new FormData()
  body.append('archivo', new File([rows.join('\n')], 'facturas.csv'))
  expect((await admin.json('POST', '/finanzas/facturaciones/importar', body)).data).toMatchObject({
    creadas: 2,
    rechazadas: [
      { row: 2, reason: expect.stringContaining('las líneas suman $107.100.000') },
      { row: 4, reason: expect.stringContaining('Lo habitual es $9') },
      { row: 5, reason: expect.stringContaining('Lo habitual es $3') },
    ],
  })
  const dollars = (await admin.visit('/finanzas/facturaciones?search=IMP-25')).props.facturaciones.data
  // A rate of 1 is taken as no rate, so the invoice is collected in dollars: 9,000 plus 19% is
  // 10,710.
  expect(dollars).toMatchObject([{ pendiente: 10_710, moneda_cobro: 'USD' }])
  const [{ id }] = (await admin.visit('/finanzas/facturaciones?search=IMP-22')).props.facturaciones.data
  const { props } = await admin.visit(`/finanzas/facturaciones/${id}/edit`)
  // Sends the invoice back with another mail address alone. The imported tax and total must
  // survive, which chargedFor sees to when the terms compute to the same.
  await admin.json('PUT', `/finanzas/facturaciones/${id}`, { ...props.facturacion, email: 'a@b.test' })
  expect((await show(id)).facturacion).toMatchObject({ impuesto_monto: 9_502, total: 59_502 })
})

it('no slip in a rate takes an invoice past its approvers, who read what it is worth', async () => {
  const { grant } = await import('../../core/demo')
  // The coordinator may now handle invoices, but approves just up to the limit of that level.
  asTenant(2, () => grant('Coordinador', ['gestionar facturaciones']))
  const coordinator = await server.signIn('coordinador')
  // At 9.5 pesos a dollar, 9,000 dollars look like 85,500 pesos before tax, little enough to slip
  // under the limit. The third case has an ordinary rate and a small amount, which shows that the
  // coordinator can approve at all.
  const cases = [
    ['USD', 9_000, 9.5],
    ['UF', 100, 39.8],
    ['USD', 100, 950],
  ] as const
  for (const [index, [moneda, precio_unitario, tipo_cambio]] of cases.entries()) {
    const items = [{ descripcion: 'Servicio', cantidad: 1, precio_unitario }]
    const { id } = await create({ numero_factura: `F-93${index}`, moneda, tipo_cambio, items })
    const { facturacion, canApprove } = (await coordinator.visit(`/finanzas/facturaciones/${id}`)).props
    // Only the invoice with the ordinary rate is open to the coordinator; the other two show the
    // usual rate beside the one typed.
    expect(canApprove, moneda).toBe(index === 2)
    expect(Boolean(facturacion.equivale.habitual), moneda).toBe(index < 2)
  }
})

// One line of 100 with 19% comes to 119 in the invoice's own unit. The first two cases give no
// usable rate into another currency, so those 119 are owed in UF. The third checks the currency of
// collection and the usual rate, not the amount.
it.each([
  ['a rate of 1', { moneda: 'UF', tipo_cambio: 1 }, { moneda_cobro: 'UF', pendiente: 119 }],
  [
    'one into its own currency',
    { moneda: 'UF', tipo_cambio: 39_800, moneda_local: 'UF' },
    { moneda_cobro: 'UF', pendiente: 119 },
  ],
  [
    'pesos for a unit that is collected in dollars',
    { moneda: 'UF', tipo_cambio: 39_800, moneda_local: 'USD' },
    { moneda_cobro: 'USD', equivale: { habitual: { tipo_cambio: 39_800 } } },
  ],
])('an invoice owes no other amount than its approvers read, by %s', async (name, rate, expected) => {
  const items = [{ descripcion: 'Soporte', cantidad: 1, precio_unitario: 100 }]
  // The start of each case's name makes its number, which keeps the three invoices apart.
  const { id } = await create({ numero_factura: `F-${name.slice(0, 20)}`, ...rate, items })
  expect((await show(id)).facturacion).toMatchObject(expected)
})

it('a spreadsheet gives nobody the approval of others', async () => {
  const { grant } = await import('../../core/demo')
  // Granted here as well, so that this test doesn't depend on an earlier one.
  asTenant(2, () => grant('Coordinador', ['gestionar facturaciones']))
  const billing = await server.signIn('coordinador')
  // A row marked as collected would need an approval. Row 2 is small enough for this person to
  // give it, row 3 is not and is refused, and row 4 has the same amount but comes in as pending,
  // so it passes.
  const rows = [
    'numero_factura;fecha_emision;descripcion_item;precio_unitario;estado_cobro',
    'IMP-11;15/12/2024;Visita;100.000;cobrado',
    'IMP-12;15/12/2024;Proyecto;90.000.000;cobrado',
    'IMP-13;15/12/2024;Proyecto;90.000.000;pendiente',
  ]
  const body = new FormData()
  body.append('archivo', new File([rows.join('\n')], 'facturas.csv'))
  expect((await billing.json('POST', '/finanzas/facturaciones/importar', body)).data).toMatchObject({
    creadas: 2,
    rechazadas: [{ row: 3, reason: expect.stringContaining('puede aprobarla') }],
  })
})

it('neither offers nor takes a currency that was switched off, and leaves it where it was used', async () => {
  const { currencies } = await import('../../crm/records')
  const own = currencies.of(2)
  // Takes an enabled currency other than the default.
  const { id, codigo } = own.where(({ habilitado, es_default }) => habilitado && !es_default)[0]!
  const codes = async (path: string) =>
    (await admin.visit(path)).props.monedas.map((one: { codigo: string }) => one.codigo)
  const forms = ['facturaciones', 'gastos', 'presupuestos', 'centros-costos'].map(name => `/finanzas/${name}`)
  // A cost centre that uses the currency while it is still on, for the last check of this test.
  const used = { codigo: 'DIV', nombre: 'Divisas', moneda: codigo }
  await admin.json('POST', '/finanzas/centros-costos', used)
  const { centrosCostos } = (await admin.visit('/finanzas/centros-costos?search=DIV')).props
  // Runs with the currency on first, which proves that the checks can pass, and then with it off.
  for (const isOn of [true, false]) {
    own.update(id, { habilitado: isOn })
    for (const form of forms) {
      expect((await codes(`${form}/create`)).includes(codigo), form).toBe(isOn)
      // Just the currency is sent, so other required fields fail in both rounds; what matters is
      // whether moneda is among the errors.
      const { errors } = (await admin.json('POST', form, { moneda: codigo })).data
      expect(errors.moneda === undefined, form).toBe(isOn)
    }
    // The list goes on offering the currency in both rounds, since older invoices may be in it.
    expect(await codes('/finanzas/facturaciones')).toContain(codigo)
  }
  // Saving the cost centre with the currency it already had is accepted, though nobody could
  // choose it anew.
  const kept = await admin.json('PUT', `/finanzas/centros-costos/${centrosCostos.data[0].id}`, used)
  expect(kept.status).toBe(200)
  // Switched on again, because the records are shared by the whole file.
  own.update(id, { habilitado: true })
})
