/*
 * Runs search, reveal, import and enrichment through the routes of a test server, as a coordinator
 * and an administrator of the same company. The tests share that server and its data, so credits
 * are compared with what was left before and not with a fixed sum.
 */
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { companies } from '../records'
import { credits } from './account'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const admin = await server.signIn('admin')
const SEARCH = '/crm/apollo/search'
/**
 * The credits belong to a tenant, which has to be named here because no request does it.
 */
const left = () => asTenant(2, credits)

it('finds people by who they are, where they work and what is left out', async () => {
  const search = async (asked: object) =>
    (await coordinator.json('POST', `${SEARCH}/people`, asked)).data.data
  const bosses = await search({ seniorities: ['c_suite'], industries: ['turismo'] })
  expect(bosses.total).toBe(3)
  // The same question as before, less one person who lives in Viña.
  const others = await search({ seniorities: ['c_suite'], industries: ['turismo'], not_locations: ['Viña'] })
  expect(others.total).toBe(2)
  expect((await search({ technologies_all: ['SAP', 'Salesforce'], per_page: 2 })).people).toHaveLength(2)
  // What makes no sense as a filter narrows nothing.
  expect((await search({ titles: 'Gerente', revenue_range_min: 'mucho' })).total).toBeGreaterThan(50)
  // Search alone doesn't give the email away.
  expect(bosses.people[0].email).toBeUndefined()
})

it('pays once for what the company revealed, whoever asks again', async () => {
  const { people } = (await coordinator.json('POST', `${SEARCH}/people`, { email_status: ['verified'] })).data
    .data
  const [{ id }] = people
  const before = left()
  const ask = { apollo_id: id, reveal_email: true }
  const reveal = (client = coordinator) => client.json('POST', '/crm/apollo/reveal/person', ask)
  // Two colleagues at the same moment.
  const answers = await Promise.all([reveal(), reveal(admin)])
  expect(answers.map(({ data }) => data.data.email)).toEqual([
    expect.stringContaining('@'),
    expect.stringContaining('@'),
  ])
  // The third request for the same email; together they may cost one credit.
  await reveal()
  expect(left()).toBe(before - 1)
  // What the coordinator revealed shows up in a colleague's search too.
  const again = (await admin.json('POST', `${SEARCH}/people`, { email_status: ['verified'] })).data.data
  expect(again.people[0].email).toBe(answers[0].data.data.email)
})

it('leads a second import to the record that exists', async () => {
  const { people } = (await coordinator.json('POST', `${SEARCH}/people`, { organization_name: 'Nimbo' })).data
    .data
  const send = () =>
    coordinator.json('POST', '/crm/apollo/import/person', { apollo_id: people[0].id, person_data: people[0] })
  const first = (await send()).data
  const second = (await send()).data
  expect(first.contacto.empresa.nombre_legal).toBe('Nimbo Software')
  expect(second).toMatchObject({ existente: true, contacto: { id: first.contacto.id } })
  // The second import found the company as well as the contact.
  expect(asTenant(2, () => companies.count({ nombre_empresa: 'Nimbo Software' }))).toBe(1)
  // Still null, as nobody has revealed it. The next import has to add it to the same contact.
  expect(second.contacto.email).toBeNull()
  const ask = { apollo_id: people[0].id, reveal_email: true }
  const { email } = (await coordinator.json('POST', '/crm/apollo/reveal/person', ask)).data.data
  expect((await send()).data.contacto).toMatchObject({ id: first.contacto.id, email })
  expect((await coordinator.json('POST', '/crm/apollo/import/person', { apollo_id: 'nadie' })).status).toBe(
    404,
  )
})

it('fills only what is empty, and charges a repeated batch once', async () => {
  const before = left()
  // One field that must survive and one that must be filled.
  asTenant(2, () => companies.update(902, { industria: 'Hostales', telefono: null }))
  const send = () =>
    coordinator.json('POST', '/crm/apollo/enrich/empresas/batch', { ids: [902, 902, 1, 99999] })
  // Of the four ids, the repeated 902 counts once and 99999 has no record, which leaves two. Only
  // 902 is found.
  expect((await send()).data).toMatchObject({ success: true, message: expect.stringContaining('1 de 2') })
  await send()
  // Sent twice, yet one credit is gone: 902 was paid the first time, and company 1 costs nothing
  // because it isn't found.
  expect(left()).toBe(before - 1)
  expect(asTenant(2, () => companies.find(902))).toMatchObject({
    industria: 'Hostales',
    telefono: expect.stringContaining('+562'),
  })
  // An id that is no number fails validation, and an agent lacks the permission.
  const wrong = await coordinator.json('POST', '/crm/apollo/enrich/contactos/batch', { ids: ['x'] })
  expect(wrong.status).toBe(422)
  const agent = await server.signIn('agente')
  expect((await agent.json('POST', '/crm/apollo/enrich/empresas/batch', { ids: [1] })).status).toBe(403)
})
