/*
 * Checks that a request whose X-Writer differs from the session in kind of login, person or
 * company gets a 412, for a read as much as for a write.
 */
import { expect, test } from 'vitest'
import { startTestServer } from '../core/testing'

const server = await startTestServer()

test('what one person wrote is not filed under the name of another, or in another company', async () => {
  const tab = await server.signIn('admin')
  const { auth } = (await tab.visit('/areas')).props
  const { id, id_empresa_pertenece: company } = auth.user
  const send = (writer: string) =>
    tab.json('POST', '/areas', { nombre_area: 'Bodega' }, { 'X-Writer': writer })

  expect((await send(`staff/${id + 1}@${company}`)).status).toBe(412)
  expect((await send(`staff/${id}@${company + 1}`)).status).toBe(412)
  expect((await send(`portal-soporte/${id}@${company}`)).status).toBe(412)
  // Asked before the matching send, which goes through and could leave effects of its own.
  expect(await server.control('effects')).toEqual([])
  expect((await send(`staff/${id}@${company}`)).status).toBeLessThan(300)

  const rows = '/api/offline-sync/crm/initial'
  expect((await tab.json('GET', rows, undefined, { 'X-Writer': `staff/${id + 1}@${company}` })).status).toBe(
    412,
  )
})
