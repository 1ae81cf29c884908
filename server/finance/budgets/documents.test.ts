// @vitest-environment node
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { indicatorsOn } from '../../hr/indicators'

/**
 * One server serves all tests below, so records outlive the test that made them. Each test
 * therefore searches for a title of its own.
 */
const server = await startTestServer()
const admin = await server.signIn('admin')
const customer = server.visitor()
await customer.visit('/portal-soporte/login')
await customer.send('POST', '/portal-soporte/login', {
  email: 'cliente@velora.test',
  password: 'velora-demo',
})

const BUDGETS = '/finanzas/presupuestos'
const post = (path: string, body: object = {}) => admin.json('POST', path, body)
const read = async (id: number) => (await admin.visit(`${BUDGETS}/${id}`)).props.documento

/** An approved budget of the customer's company. */
async function approvedBudget(titulo: string) {
  // The company hangs on the deal, not on the budget: a new budget is stored with crm_empresa_id
  // null.
  const { deal } = (await post('/crm/deals', { titulo, crm_empresa_id: 2 })).data
  const items = [{ descripcion: 'Visita', cantidad: 2, precio_unitario: 50_000 }]
  const terms = { titulo, moneda: 'CLP', fecha_emision: today(), impuesto_porcentaje: 19, items }
  await post(BUDGETS, { ...terms, crm_deal_id: deal.id })
  // Storing answers with a redirect to the new document, so its id is looked up by title.
  const [{ id }] = (await admin.visit(`${BUDGETS}?search=${titulo}`)).props.presupuestos
  await post(`${BUDGETS}/${id}/aprobar`)
  // Pass visto, an earlier updated_at, to say which version was on the page when the state was
  // chosen.
  const mark = (estado: string, visto?: string) =>
    admin.json('PUT', `${BUDGETS}/${id}/estado`, { estado, visto })
  return { id, mark }
}

it('shows a customer no other prices than those that were approved', async () => {
  const { id, mark } = await approvedBudget('Mantención')
  const totals = async () =>
    (await customer.visit('/portal-soporte/cotizaciones?search=Mantención')).props.cotizaciones.data.map(
      ({ total }: { total: number }) => total,
    )
  const charge = async (precio_unitario: number) => {
    // Read afresh each time, because the whole document is sent back. Its unchanged estado is what
    // makes the update put a sent offer back to 'borrador'.
    const document = await read(id)
    const items = [{ ...document.items[0], precio_unitario }]
    await admin.json('PUT', `${BUDGETS}/${id}`, { ...document, items })
    return read(id)
  }
  // Two visits at 60,000 are 120,000, and 142,800 with 19% tax; at 70,000 they are 140,000 and
  // 166,600. The second round starts from the draft that the first one left.
  for (const [state, price, total] of [
    ['enviado', 60_000, 142_800],
    ['aceptado', 70_000, 166_600],
  ] as const) {
    await mark(state)
    // Taken before the price changes, so that the later answer refers to a version that is gone by
    // then.
    const { updated_at } = await read(id)
    expect((await charge(price)).estado).toBe('borrador')
    // Said of what was sent before.
    expect((await mark('aceptado', updated_at)).data.message).toContain('cambió mientras')
    // The new price waits for approval, so the portal shows neither the old total nor the new one.
    // Approving is enough to bring the offer back.
    expect(await totals()).toEqual([])
    await post(`${BUDGETS}/${id}/aprobar`)
    expect(await totals()).toEqual([total])
  }
})

it('gives no number twice: a customer may have the deleted offer still', async () => {
  const first = await read((await approvedBudget('Alarmas')).id)
  await admin.json('DELETE', `${BUDGETS}/${first.id}`)
  // The same title can be used again because the first budget is deleted by now and the search no
  // longer finds it.
  const second = await read((await approvedBudget('Alarmas')).id)
  expect(second.numero).not.toBe(first.numero)
})

it('bills an accepted budget once, and anew when its invoice is deleted or credited', async () => {
  const { id, mark } = await approvedBudget('Cableado')
  await mark('aceptado')
  // The create page hands over the budget only while it is accepted and not yet converted, hence
  // the mark before it.
  const { presupuesto } = (await admin.visit(`/finanzas/proformas/create?presupuesto=${id}`)).props
  // The budget's own crm_empresa_id is null, while a proforma requires one, so it comes from the
  // company that the page worked out.
  const crm_empresa_id = presupuesto.crm_empresa.id
  // A colleague has the same budget open.
  for (let time = 0; time < 3; time++)
    await post('/finanzas/proformas', {
      ...presupuesto,
      crm_empresa_id,
      presupuesto_id: id,
      estado: 'borrador',
    })
  const [proforma, other, last] = (await admin.visit('/finanzas/proformas?search=Cableado')).props.proformas
  // All three proformas can be stored and approved side by side; whether the budget may still be
  // billed is asked when one is converted.
  for (const one of [proforma, other, last]) await post(`/finanzas/proformas/${one.id}/aprobar`)
  // The customer thinks it over once more.
  await mark('enviado')
  const early = await post(`/finanzas/proformas/${proforma.id}/convertir`)
  expect(early.data.message).toContain('ya no está aceptado')
  await mark('aceptado')
  await post(`/finanzas/proformas/${proforma.id}/convertir`)
  const twice = await post(`/finanzas/proformas/${other.id}/convertir`)
  expect(twice.data.message).toContain(`ya se facturó con ${proforma.numero}`)
  expect((await read(id)).convertido).toBe(true)
  // Deleting the invoice frees the budget again, which lets the second proforma through where it
  // was refused a moment ago.
  const { factura_id } = (await admin.visit(`/finanzas/proformas/${proforma.id}`)).props.documento
  await admin.json('DELETE', `/finanzas/facturaciones/${factura_id}`)
  expect((await read(id)).convertido).toBe(false)
  expect((await post(`/finanzas/proformas/${other.id}/convertir`)).status).toBeLessThan(400)

  const invoice = (await admin.visit(`/finanzas/proformas/${other.id}`)).props.documento.factura_id
  const at = `/finanzas/facturaciones/${invoice}`
  await post(`${at}/aprobar`)
  await post(`/finanzas/facturacion-electronica/${invoice}/emitir`)
  // The credit covers the whole net amount, 2 × 50,000. Writing the note is not enough: the third
  // proforma stays refused until the note has been issued.
  await post(`${at}/notas`, { tipo: 'credito', motivo: 'Anula', fecha_emision: today(), subtotal: 100_000 })
  const convert = () => post(`/finanzas/proformas/${last.id}/convertir`)
  expect((await convert()).data.message).toContain('ya se facturó')
  const [{ id: note }] = (await admin.visit(at)).props.notas
  await post(`/finanzas/notas-credito-debito/${note}/electronica/emitir-credito`)
  expect((await convert()).status).toBeLessThan(400)
})

it('bills a budget in UF part by part in pesos, and no part twice', async () => {
  const { id, mark } = await approvedBudget('Antena en UF')
  const document = await read(id)
  const items = [{ ...document.items[0], cantidad: 1, precio_unitario: 100 }]
  await admin.json('PUT', `${BUDGETS}/${id}`, { ...document, moneda: 'UF', items })
  await post(`${BUDGETS}/${id}/aprobar`)
  await mark('aceptado')
  // This runs outside a request, so the tenant whose indicators are read is named here.
  const { uf } = asTenant(2, () => indicatorsOn())
  // Half of the 100 UF, in whole pesos. Two such proformas use up the budget, so the third must
  // fail.
  const half = [{ ...items[0], precio_unitario: Math.round(50 * uf) }]
  for (let time = 0; time < 3; time++)
    await post('/finanzas/proformas', {
      ...document,
      ...{ moneda: 'CLP', items: half, crm_empresa_id: 2, presupuesto_id: id, estado: 'borrador' },
    })
  const { proformas } = (await admin.visit('/finanzas/proformas?search=Antena en UF')).props
  const statuses: number[] = []
  for (const { id } of proformas) {
    await post(`/finanzas/proformas/${id}/aprobar`)
    statuses.push((await post(`/finanzas/proformas/${id}/convertir`)).status)
  }
  // A successful conversion may answer with a redirect, so everything below 400 counts as done.
  expect(statuses.map(status => status < 400)).toEqual([true, true, false])
})

it('goes on with documents whose product or budget was deleted since', async () => {
  await post('/finanzas/productos', { codigo: 'ANT-Z', nombre: 'Antena Z', tipo: 'producto' })
  const [product] = (await admin.visit('/finanzas/productos?search=ANT-Z')).props.productos.data
  const { id } = await approvedBudget('Antenas')
  const document = await read(id)
  const items = [{ ...document.items[0], producto_id: product.id }]
  // approvedBudget writes lines without a product, so the link that will go stale is added here.
  await admin.json('PUT', `${BUDGETS}/${id}`, { ...document, items })
  await post('/finanzas/proformas', { ...document, items, crm_empresa_id: 2, presupuesto_id: id })
  const [{ id: proforma }] = (await admin.visit('/finanzas/proformas?search=Antenas')).props.proformas
  await admin.json('DELETE', `/finanzas/productos/${product.id}`)
  // Sends back what the page showed, as a form would, including the ids of what has been deleted
  // meanwhile.
  const save = async (path: string) =>
    (await admin.json('PUT', path, { ...(await admin.visit(path)).props.documento, observaciones: 'Urge' }))
      .status
  expect(await save(`${BUDGETS}/${id}`)).toBe(200)
  await admin.json('DELETE', `${BUDGETS}/${id}`)
  expect(await save(`/finanzas/proformas/${proforma}`)).toBe(200)
})
