/*
 * Plays the part of a phone that syncs over HTTP: it creates, changes, deletes and pulls records,
 * and tries tables it has no right to. All tests share one server and the suppliers table
 * registered at the top. Rows of one test are still there in the next, so each looks for its own
 * by name or id.
 */
import { expect, test } from 'vitest'
import { collection, type Stored } from '../core/records'
import { startTestServer, type TestClient } from '../core/testing'
import { syncTable } from './syncSources'

const server = await startTestServer()
const SUPPLIERS = '/api/offline-sync/finanzas/fin_proveedores'
// Registered here with the same permission for reading and changing, so the tests have a table of
// their own to write to.
syncTable('fin_proveedores', {
  records: collection<Stored & { nombre: string }>('fin_proveedores'),
  permission: 'ver areas',
  changedBy: 'ver areas',
})

test('a creation whose answer got lost counts once when it is repeated', async () => {
  const phone = await server.signIn('admin')
  // Both requests carry this key. It marks the second as a repetition, where the same body alone
  // would be a second supplier.
  const key = { 'Idempotency-Key': 'offline_1' }
  const first = await phone.json('POST', SUPPLIERS, { id: null, nombre: 'Ana', _deleted: 0 }, key)
  const again = await phone.json('POST', SUPPLIERS, { id: null, nombre: 'Ana', _deleted: 0 }, key)

  expect(first.status).toBe(201)
  expect(again.data).toEqual(first.data)
  expect(again.headers.get('Idempotent-Replayed')).toBe('true')
  // The replies could match while two rows were stored, so the table itself is counted as well.
  const { data } = await phone.json('GET', '/api/offline-sync/finanzas/changes')
  expect(data.fin_proveedores.filter((row: { nombre: string }) => row.nombre === 'Ana')).toHaveLength(1)
})

test('a change made on an old version is answered with the present one', async () => {
  const phone = await server.signIn('admin')
  const { data: made } = await phone.json('POST', SUPPLIERS, { nombre: 'Luis' })
  // Older than the record's own time, as if somebody had changed it since the phone last pulled.
  // The reply then brings the present version along with the 409, and the name stays as it was.
  const old = { 'X-Base-Updated-At': '2020-01-01T00:00:00.000Z' }

  const late = await phone.json('PUT', `${SUPPLIERS}/${made.id}`, { nombre: 'Otro' }, old)
  expect(late.status).toBe(409)
  expect(late.data.server_version).toMatchObject({ id: made.id, nombre: 'Luis' })

  // With the time of the present version, the very same change goes through.
  const current = { 'X-Base-Updated-At': made.updated_at }
  expect((await phone.json('PUT', `${SUPPLIERS}/${made.id}`, { nombre: 'Otro' }, current)).status).toBe(200)
})

test('phones hear of deletions, and of nothing that is older than their last pull', async () => {
  const phone = await server.signIn('admin')
  const { data: made } = await phone.json('POST', SUPPLIERS, { nombre: 'Eva' })
  const { data: before } = await phone.json('GET', '/api/offline-sync/finanzas/changes')
  expect(before.fin_proveedores).toContainEqual(expect.objectContaining({ id: made.id }))

  await phone.json('DELETE', `${SUPPLIERS}/${made.id}`)
  // The time is that of the record's creation. Comparing the whole reply also shows that rows left
  // by earlier tests aren't sent again.
  const since = encodeURIComponent(made.updated_at)
  const { data: after } = await phone.json('GET', `/api/offline-sync/finanzas/changes?since=${since}`)
  expect(after).toEqual({ fin_proveedores: [expect.objectContaining({ id: made.id, _deleted: 1 })] })
  // A module that doesn't exist is not found, rather than empty.
  expect((await phone.json('GET', '/api/offline-sync/_settings/changes')).status).toBe(404)
})

test('tables are open to those who have their screens, and take only their own fields', async () => {
  const [agent, technician, nobody] = await Promise.all(['agente', 'tecnico', 'nuevo'].map(server.signIn))
  // A pull doesn't fail for lack of rights: the tables somebody may not see come back empty.
  // Writing to them is answered with 403.
  const pull = async (client: TestClient, module: string) =>
    (await client.json('GET', `/api/offline-sync/${module}/initial`)).data
  expect((await pull(agent!, 'qpl')).qpl_incidentes).not.toHaveLength(0)
  expect((await pull(nobody!, 'qpl')).qpl_incidentes).toEqual([])
  expect((await pull(technician!, 'crm')).crm_contactos).toEqual([])

  const INCIDENT = '/api/offline-sync/qpl/qpl_incidentes/101'
  // The agent has just read incidents and still can't change or delete one: seeing and changing
  // are separate rights.
  for (const client of [agent!, nobody!]) {
    expect((await client.json('PUT', INCIDENT, { estado: 'cerrado' })).status).toBe(403)
    expect((await client.json('DELETE', INCIDENT)).status).toBe(403)
  }
  expect((await technician!.json('POST', SUPPLIERS, { nombre: 'Ana' })).status).toBe(403)

  // Clients and kinds of tickets have screens of their own, with rights of their own.
  for (const record of ['fs_clientes/1', 'fs_tipos_ticket/1', 'fs_servicios/1'])
    expect(
      (await technician!.json('PUT', `/api/offline-sync/fieldservice/${record}`, { nombre: 'X' })).status,
    ).toBe(403)

  // Even an administrator is refused these deletions, so it isn't a matter of a missing role.
  const admin = await server.signIn('admin')
  // Patients and customers with invoices are only deleted where somebody checks.
  for (const record of ['crm_contactos/101', 'crm_empresas/1', 'crm_deals/1', 'crm_actividades/1'])
    expect((await admin.json('DELETE', `/api/offline-sync/crm/${record}`)).status).toBe(403)

  // The unknown field es_admin doesn't make the creation fail. It is left out, as the last check
  // shows.
  const { data: made } = await admin.json('POST', SUPPLIERS, {
    nombre: 'Iris',
    email: 'iris@b.cl',
    es_admin: 1,
  })
  // The id in the body must not move the record: it is found again under the id it was created
  // with, and the email that wasn't sent is still there.
  await admin.json('PUT', `${SUPPLIERS}/${made.id}`, { nombre: 'Iris Paz', id: 1, empresa_id: 1 })
  const row = (await pull(admin, 'finanzas')).fin_proveedores.find(({ id }: { id: number }) => id === made.id)
  expect(row).toMatchObject({ nombre: 'Iris Paz', email: 'iris@b.cl' })
  expect(row).not.toHaveProperty('es_admin')
})
