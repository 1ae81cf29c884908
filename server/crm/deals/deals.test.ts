/*
 * Follows deals through the HTTP routes as an agent: creating, moving, editing, listing and
 * removing them. The tests share one server and lean on the ids of the demo data, such as contact
 * 4 at company 3. Where a reply can't show the effect, the records of tenant 2 are read or changed
 * directly.
 */
import { expect, it } from 'vitest'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { invoices } from '../../finance/records'
import { stageMoves, tasks } from '../records'

const server = await startTestServer()
const agent = await server.signIn('agente')

it('creates a deal in the default currency, moves it and remembers the way', async () => {
  const { data } = await agent.json('POST', '/crm/deals', { titulo: 'Cámaras', valor_estimado: 1500 })
  // Only a title and an amount were sent. The currency is the default, the stage is the first one,
  // and the owner is whoever signed in, here user 4.
  expect(data.deal).toMatchObject({ moneda: 'CLP', etapa: 'prospecto', asignado: { id: 4 } })
  const { id } = data.deal
  await agent.json('PATCH', `/crm/deals/${id}/change-estado`, { etapa: 'calificado' })
  // The refused stage must leave no trace: the history below holds just the creation and the one
  // valid move.
  expect((await agent.json('PATCH', `/crm/deals/${id}/change-estado`, { etapa: 'otra' })).status).toBe(422)
  const way = stageMoves.of(2).where({ deal_id: id })
  expect(way.map(({ desde, hasta }) => [desde, hasta])).toEqual([
    [null, 'prospecto'],
    ['prospecto', 'calificado'],
  ])
})

it('goes on counting the days of a deal whose card had only slipped', async () => {
  const move = (etapa: string) => agent.json('PATCH', '/crm/deals/1/change-estado', { etapa })
  const { deal, desde } = (await agent.visit('/crm/deals/1')).props
  const way = stageMoves.of(2).where({ deal_id: 1 })
  // Deal 1 starts as ganado in the demo data. The first move therefore changes nothing, the second
  // records ganado to perdido, and the third finds that move within the slip minutes and removes
  // it. History and start date end as they began.
  for (const etapa of ['ganado', 'perdido', deal.etapa]) await move(etapa)
  expect((await agent.visit('/crm/deals/1')).props.desde).toBe(desde)
  expect(stageMoves.of(2).where({ deal_id: 1 })).toEqual(way)
})

it('gives a deal the company of its contact', async () => {
  const { data } = await agent.json('POST', '/crm/deals', { titulo: 'Red', crm_contacto_id: 4 })
  expect(data.deal.crm_empresa).toMatchObject({ id: 3 })
})

it('takes along what is still to be done when it goes to another company', async () => {
  const { deal } = (await agent.json('POST', '/crm/deals', { titulo: 'Red', crm_empresa_id: 2 })).data
  for (const titulo of ['Llamar por la red', 'Visitar la red']) {
    const task = { titulo, tipo_tarea: 'llamada', fecha_inicio: today(), crm_deal_id: deal.id }
    expect((await agent.json('POST', '/crm/tareas/quick', task)).status).toBe(200)
  }
  const [first] = tasks.of(2).where({ crm_deal_id: deal.id })
  // One task is finished before the deal changes company. It must stay with company 2, while the
  // open one follows the deal to company 3.
  tasks.of(2).update(first!.id, { estado: 'completada' })
  await agent.json('PUT', `/crm/deals/${deal.id}`, { titulo: 'Red', crm_empresa_id: 3 })
  const titles = async (company: number) =>
    (await agent.json('GET', `/crm/empresas/${company}/tareas`)).data.map(
      ({ titulo }: { titulo: string }) => titulo,
    )
  expect(await titles(3)).toContain('Visitar la red')
  expect(await titles(2)).toContain('Llamar por la red')
  expect(await titles(2)).not.toContain('Visitar la red')
})

it('gives the board whatever the filters leave, and the table a page', async () => {
  const board = await agent.visit('/crm/deals?vista=tablero&etapa=ganado')
  // An exact match: the board's rows come without meta, so pagination there would fail this.
  expect(board.props.deals).toEqual({ data: expect.any(Array) })
  const table = await agent.visit('/crm/deals?per_page=2&crm_empresa_id=3')
  expect(table.props.deals).toMatchObject({ data: { length: 2 }, meta: { per_page: 2 } })
})

it.each([
  ['a company of nobody', { crm_empresa_id: 999 }, 'crm_empresa_id'],
  ['a currency that the company lacks', { moneda: 'XYZ' }, 'moneda'],
  ['words for an amount', { valor_estimado: 'mucho' }, 'valor_estimado'],
])('refuses %s', async (_, change, field) => {
  // The title is valid, so the one changed field causes the refusal. The unknown currency passes
  // the field's rules, as it isn't a disabled one, and is caught in saving against the catalogue.
  const reply = await agent.json('POST', '/crm/deals', { titulo: 'Cámaras', ...change })
  expect(reply).toMatchObject({ status: 422, data: { errors: { [field]: expect.anything() } } })
})

it('keeps a deal that has proposals', async () => {
  // Deal 3 has a single proposal in the demo data, hence the wording in the singular.
  expect((await agent.json('DELETE', '/crm/deals/3')).data.message).toContain('una propuesta')
})

it('lets what named a deal or a contact go on without it', async () => {
  const { deal } = (await agent.json('POST', '/crm/deals', { titulo: 'Red' })).data
  const [first] = invoices.of(2).all()
  // The updated record is kept for comparison: after the deal is gone, only crm_deal_id may
  // differ, so even the time of the last change must stay.
  const invoice = invoices.of(2).update(first!.id, { crm_deal_id: deal.id })
  expect((await agent.json('DELETE', `/crm/deals/${deal.id}`)).status).toBe(200)
  // Nobody worked on it.
  expect(invoices.of(2).find(invoice.id)).toEqual({ ...invoice, crm_deal_id: null })
})

it('gives nothing new to an account that is switched off, and leaves it what it has', async () => {
  // User 7 gets the deal while the account is still active, which makes it an owner from before.
  const { deal } = (await agent.json('POST', '/crm/deals', { titulo: 'Red', asignado_a: 7 })).data
  const admin = await server.signIn('admin')
  await admin.json('PATCH', '/users/7/estado', { estado_usuario: 'Inactivo' })
  const save = (change: object) => agent.json('PUT', `/crm/deals/${deal.id}`, { titulo: 'Red', ...change })
  // Sending back the owner that the deal already has passes, though the account is inactive by
  // now.
  expect((await save({ asignado_a: 7, valor_estimado: 10 })).status).toBe(200)
  // The form has to offer that owner as well, or saving it unchanged would lose the assignment.
  const { vendedores } = (await agent.visit(`/crm/deals/${deal.id}/edit`)).props
  expect(vendedores).toContainEqual(expect.objectContaining({ id: 7 }))
  // Once the deal belongs to user 4, user 7 counts as a new choice and is refused.
  await save({ asignado_a: 4 })
  expect((await save({ asignado_a: 7 })).data.errors).toHaveProperty('asignado_a')
  // Assigning a contact keeps to the same rule.
  const contact = await agent.json('PATCH', '/crm/contactos/101/asignar', { usuario_asignado_id: 7 })
  expect(contact.data.errors).toHaveProperty('usuario_asignado_id')
})
