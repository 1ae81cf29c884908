/*
 * Checks what belongs to a technician across the pages, the copies on phones and the live news.
 * Two technicians and a desk agent look at the same incidents, so each test can compare who gets
 * them and who doesn't. The data is reset before each test, which makes them independent of each
 * other, unlike the sessions and assignments within one test, where the order counts.
 */
import { beforeEach, expect, it } from 'vitest'
import { broadcastThrough } from '../core/broadcast'
import { asTenant } from '../core/context'
import { roles, users } from '../core/staff'
import { startTestServer, type TestClient } from '../core/testing'
import { inboxConversations } from '../messaging/officialInbox/records'
import { MAY as CHATS } from '../messaging/permissions'
import { incidents } from './incidents/records'

const server = await startTestServer()
const SHOW = '/qpl/mi-panel/incidentes'
const PULL = '/api/offline-sync/qpl'
const [MATIAS, JAVIERA] = [5, 6]

let matias: TestClient
let javiera: TestClient
let agent: TestClient
beforeEach(async () => {
  // The reset comes before signing in, so that the sessions belong to the fresh data.
  await server.control('reset', {})
  matias = await server.signIn('tecnico')
  javiera = await server.signIn('tecnico2')
  agent = await server.signIn('agente')
})

type Row = { id: number; _deleted?: 1 }
/**
 * Without a moment the phone gets its first full copy, with one only the changes since. The answer
 * mixes living rows with rows marked _deleted; the two functions returned here tell them apart,
 * and a table that isn't in the answer counts as empty.
 */
async function pull(client: TestClient, since?: string) {
  const path = since ? `changes?since=${encodeURIComponent(since)}` : 'initial'
  const { data } = await client.json('GET', `${PULL}/${path}`)
  const rows = (table: string): Row[] => data[table] ?? []
  const idsOf = (table: string) => rows(table).flatMap(({ id, _deleted }) => (_deleted ? [] : id))
  const goneFrom = (table: string) => rows(table).flatMap(({ id, _deleted }) => (_deleted ? id : []))
  return { idsOf, goneFrom }
}

it('shows a technician their own incidents and tasks, whatever the address asks for', async () => {
  // 103 is Matías's, as is task 201; 113 is Javiera's.
  for (const path of [
    `${SHOW}/103`,
    `${SHOW}/103?readonly=1`,
    `${SHOW}/103/cerrar`,
    '/qpl/mi-panel/mis-tareas/201',
    '/qpl/mi-panel/ver-ticket/103',
    '/qpl/mi-panel/ver-ticket/5001',
  ]) {
    // The refusal arrives as an error page, not as a failed request. The path is passed along so
    // that a failure names the address.
    await expect(javiera.visit(path), path).resolves.toMatchObject({
      component: expect.stringMatching('error'),
    })
    expect((await matias.visit(path)).component, path).toMatch(/^servicedesk/)
  }
  // The same address opens for the agent, so it is the person that decides, not the page.
  expect((await agent.visit(`${SHOW}/103`)).props.incidente.id).toBe(103)
  // What she visited stays hers to read, whoever has it by now.
  expect((await javiera.visit(`${SHOW}/121?readonly=1`)).props.incidente.tecnico_qpl_id).toBe(MATIAS)
})

it('copies to phones what is their technician’s, and takes it back when it goes to somebody else', async () => {
  const first = await pull(javiera)
  const own = first.idsOf('qpl_incidentes')
  expect(own).toContain(113)
  // Records belong to a company, and outside a request the test has to say which one it means.
  const all = asTenant(2, () => incidents.all())
  // Hers is an incident assigned to her now, or one where she closed at least one visit, whoever
  // has it today.
  const isHers = (id: number) => {
    const { tecnico_qpl_id, historial_visitas } = all.find(one => one.id === id)!
    return tecnico_qpl_id === JAVIERA || historial_visitas.visitas.some(one => one.cerrado_por_id === JAVIERA)
  }
  // Two more are hers by a task.
  expect(own.filter(id => !isHers(id))).toEqual([5302, 5304])
  // The line above finds nothing beyond her own but the two from tasks; this one finds that none
  // of her own is missing.
  expect(all.filter(({ id }) => isHers(id)).every(({ id }) => own.includes(id))).toBe(true)
  const { data: merchants } = await javiera.json('GET', '/qpl/incidentes/search-comercios')
  const shops = first.idsOf('qpl_comercios')
  // The search for merchants and the phone have to agree on which ones she may know, down to the
  // order.
  expect(merchants.map(({ id }: Row) => id)).toEqual(shops)
  const atDesk = await pull(agent)
  expect(atDesk.idsOf('qpl_incidentes')).toHaveLength(all.length)
  expect(atDesk.idsOf('qpl_comercios').length).toBeGreaterThan(2 * shops.length)

  // Incident 101 is the only one at its merchant that she ever had.
  const [SHOP, PERSON] = [2, 2]
  // If she had the merchant already, its arrival further down would prove nothing.
  expect(shops).not.toContain(SHOP)
  const assign = (tecnico_qpl_id: number) =>
    agent.send('POST', '/qpl/incidentes/101/asignar-tecnico', { tecnico_qpl_id })
  // One millisecond earlier, so that a change within the same millisecond still counts as later.
  const start = new Date(Date.now() - 1).toISOString()
  await agent.visit('/qpl/incidentes/101')
  await assign(JAVIERA)
  // Merchant and contact are unchanged since then, yet have to come along: becoming visible to her
  // counts as a change.
  const more = await pull(javiera, start)
  expect(more.idsOf('qpl_incidentes')).toEqual([101])
  // Nobody changed the merchant.
  expect([more.idsOf('qpl_comercios'), more.idsOf('qpl_contactos')]).toEqual([[SHOP], [PERSON]])

  const later = new Date().toISOString()
  await assign(MATIAS)
  // Losing the incident has to send deletions, or the phone would keep the copies. The merchant
  // goes too, as nothing else ties her to it.
  const less = await pull(javiera, later)
  expect(less.idsOf('qpl_incidentes')).toEqual([])
  expect([less.goneFrom('qpl_incidentes'), less.goneFrom('qpl_comercios')]).toEqual([[101], [SHOP]])
  // She may have to correct a visit that was under way.
  expect((await javiera.visit(`${SHOW}/101?readonly=1`)).props.incidente.id).toBe(101)
})

it('clears a phone that holds the copies of all', async () => {
  const since = new Date().toISOString()
  // Nothing has changed since that moment, and 103 isn't hers. It is still reported as gone, so a
  // phone that once held everything gets rid of it.
  const { idsOf, goneFrom } = await pull(javiera, since)
  expect(idsOf('qpl_incidentes')).toEqual([])
  expect(goneFrom('qpl_incidentes')).toContain(103)
  expect(goneFrom('qpl_incidentes')).not.toContain(113)
})

it('tells the news of an incident to those who may read it, or answer its customer', async () => {
  const told = new Map<string, string[]>()
  broadcastThrough(({ event, only }) => {
    // A broadcast may carry a function that picks its readers; without one it goes to all users.
    // Running it over the users of the company gives the names that would have heard it.
    const listeners = asTenant(2, () => users.where(user => typeof only !== 'function' || only(user)))
    // A later event of the same name replaces the earlier entry, so the checks see the last
    // audience.
    told.set(
      event,
      listeners.map(({ email }) => email.split('@')[0]!),
    )
  })
  await matias.visit(`${SHOW}/101`)
  await matias.send('POST', '/qpl/mi-panel/tomar-ticket/101')
  for (const event of ['.incidente.actualizado', '.ticket.actualizado']) {
    expect(told.get(event)).toEqual(expect.arrayContaining(['tecnico', 'agente', 'coordinador']))
    for (const name of ['tecnico2', 'nuevo', 'proveedor']) expect(told.get(event)).not.toContain(name)
  }

  // The new user gets nothing but the right to read the inbox, and a conversation there is tied to
  // incident 101. That link alone should let the news through.
  asTenant(2, () => {
    const { name } = roles.create({ name: 'Recepción de mensajes', permissions: [CHATS.readInbox] })
    users.update(users.first({ email: 'nuevo@velora.test' })!.id, { roles: [name] })
    const conversation = inboxConversations.first({ asignado_a: null })!
    inboxConversations.update(conversation.id, { qpl_incidente_id: 101 })
  })
  await matias.send('POST', '/qpl/mi-panel/en-sitio/101')
  expect(told.get('.incidente.actualizado')).toContain('nuevo')
  // The inbox reader hears that the incident changed, but the ticket event stays with those who
  // work on it.
  expect(told.get('.ticket.actualizado')).not.toContain('nuevo')
})
