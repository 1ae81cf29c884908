// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

/**
 * One server stands behind all the tests and keeps its data between them, so what one test saves,
 * the next ones find.
 */
const server = await startTestServer()
const [admin, coordinator, agent] = await Promise.all(
  ['admin', 'coordinador', 'agente'].map(name => server.signIn(name)),
)
/**
 * The first data is the body of the reply, the second the field in which answered() puts the
 * result.
 */
const read = async (path: string) => (await admin!.json('GET', `/admin/central/api/${path}`)).data.data
/**
 * Each save sends all of this with its changes laid over it, so save({}) brings the working
 * connection back.
 */
const connection = {
  xcally_url: 'https://central.velora.test',
  wss_port: 8089,
  wss_enabled: true,
  api_version: 'v2',
  activo: true,
}

it('keeps the key to itself, tests what is saved, and says nothing of the call centre while it is off', async () => {
  const test = async () => (await admin!.json('POST', '/admin/central/config/test')).data
  const save = (changes: object) =>
    admin!.json('POST', '/admin/central/config', { ...connection, ...changes })
  // The page learns that there is a key, not what it is.
  const { config } = (await admin!.visit('/admin/central/config')).props
  expect(config).toMatchObject({ has_api_key: true, xcally_url: connection.xcally_url })
  expect(config).not.toHaveProperty('api_key')
  expect(await test()).toMatchObject({ success: true, data: { version: { api: 'v2' } } })

  const open = await save({ xcally_url: 'http://central.velora.test' })
  expect(open.data.errors.xcally_url[0]).toContain('https://')
  // This address passes the form and is saved, but nothing answers there. The failing test shows
  // that the saved address is tried.
  await save({ xcally_url: 'https://otra.test' })
  expect(await test()).toMatchObject({ success: false, error: expect.stringContaining('No responde') })

  // Asked by a visitor who has not signed in, and fetched anew each time, so it shows the policy
  // that follows from the last save.
  const policy = async () =>
    (await server.visitor().request('GET', '/login')).headers.get('Content-Security-Policy')
  await save({ xcally_url: 'https://central.example.cl', wss_port: 8443 })
  expect(await policy()).toContain('wss://central.example.cl:8443')
  // A semicolon ends a directive in a Content-Security-Policy, so a host that contains one must
  // not get as far as the header.
  expect((await save({ xcally_url: 'https://a;b' })).data.errors.xcally_url).toBeDefined()

  // Switching off has to show in three places: the policy names no telephone server, the interface
  // refuses with its own message, and the agent's pages get no softphone.
  await save({ activo: false })
  expect(await policy()).not.toContain('wss:')
  const off = await admin!.json('GET', '/admin/central/api/teams')
  expect(off.data).toEqual({ success: false, message: 'La integración con xCALLY está desactivada.' })
  expect((await agent!.visit('/notificaciones')).props.softphone).toBeNull()
  // The tests below need the connection, so it has to be on again before this one ends.
  await save({})
  expect(await test()).toMatchObject({ success: true })
  expect((await agent!.visit('/notificaciones')).props.softphone).toMatchObject({ extension_id: '203' })
})

it('ties an extension to one person only, and keeps a password that is left empty', async () => {
  // Person 5 is the one who signs in as tecnico further down.
  const values = {
    nombre: 'Matías',
    xcally_user_id: 105,
    id_usuario: 5,
    webrtc_enabled: true,
    estado: 'activo',
  }
  // Extension 203 is already the agent's, as the softphone above showed.
  const taken = await admin!.json('POST', '/admin/central/agentes', { ...values, xcally_internal: '203' })
  expect(taken.data.errors.xcally_internal[0]).toContain('Ya existe')
  await admin!.json('POST', '/admin/central/agentes', {
    ...values,
    xcally_internal: '205',
    sip_password: 'secreta',
  })
  const { agentes } = (await admin!.visit('/admin/central/agentes?search=205')).props
  expect(agentes.data).toMatchObject([{ nombre: 'Matías', usuario: { nombre: 'Matías' } }])
  expect(agentes.data[0]).not.toHaveProperty('sip_password')

  // Sends no password, so the one saved before must survive the change. The agent also finds
  // itself as the person's active browser telephone, which must not refuse it.
  await admin!.json('PUT', `/admin/central/agentes/${agentes.data[0].id}`, {
    ...values,
    xcally_internal: '206',
  })
  // Signs in as the person of the extension: the new number has arrived, and the old password with
  // it.
  const technician = await server.signIn('tecnico')
  expect((await technician.visit('/notificaciones')).props.softphone).toMatchObject({ extension_id: '206' })
  const { data } = await technician.json('GET', '/qpl/central/webbar/sip-password')
  expect(data.data.sip_password).toBe('secreta')

  const { data: synced } = await admin!.json('POST', '/admin/central/agentes/sync')
  expect(synced.data.nuevos).toBeGreaterThan(0)
  // The first run made all the missing agents, so the second finds every extension known.
  expect((await admin!.json('POST', '/admin/central/agentes/sync')).data.data.nuevos).toBe(0)
})

it('a catalogue is added to, changed and taken from, and refuses what nobody could see', async () => {
  const path = '/admin/central/api/tags'
  // Two digits are no colour that a page could show, so the entry is refused.
  const half = await admin!.json('POST', path, { name: 'Nueva', color: '#12' })
  expect(half.data.errors.color).toBeDefined()
  const { data: made } = await admin!.json('POST', path, { name: 'Nueva', color: '#123456' })
  await admin!.json('PUT', `${path}/${made.data.id}`, { name: 'Otra', color: '#123456' })
  expect(await read('tags')).toContainEqual(expect.objectContaining({ id: made.data.id, name: 'Otra' }))
  expect((await admin!.json('DELETE', `${path}/${made.data.id}`)).data.success).toBe(true)
  // The entry is looked up before it is removed, so deleting it twice ends in a 404 and not in a
  // second success.
  expect((await admin!.json('DELETE', `${path}/${made.data.id}`)).status).toBe(404)
})

it('campaigns of two types that share a number are started apart', async () => {
  // Both types have a campaign 1. Starting the progressive one must leave the predictive one
  // stopped.
  await admin!.json('POST', '/admin/central/campanas/progressive/1/start')
  expect(await read('campanas?type=progressive')).toMatchObject([{ id: 1, active: true }])
  expect((await read('campanas?type=predictive'))[0]).toMatchObject({ id: 1, active: false })
})

it('sends an SMS, unless its number or account is none', async () => {
  const send = (account: number, to: string) =>
    admin!.json('POST', `/admin/central/api/sms/accounts/${account}/send`, { to, body: 'Hola' })
  // Account 1 is active and account 3 is not, so the first refusal is due to the number alone and
  // the second to the account alone.
  expect((await send(1, 'a quien sea')).data.errors.to).toBeDefined()
  expect((await send(3, '+56912345678')).data.message).toContain('inactiva')
  expect((await send(1, '+56912345678')).data.success).toBe(true)
  // The message just sent is expected at the head of the list.
  expect((await read('sms/interactions'))[0]).toMatchObject({
    to: '+56912345678',
    body: 'Hola',
  })
})

it('a recording is heard by those who may, and is gone once it was deleted', async () => {
  // One id serves for both addresses, the one that plays the call and the one that downloads its
  // recording.
  const [{ id }] = await read('recordings?limit=1')
  const heard = await admin!.request('GET', `/admin/central/cdr/${id}/streaming`)
  expect(heard.headers.get('Content-Type')).toContain('audio')
  const kept = await admin!.request('GET', `/admin/central/recordings/${id}/download`)
  // An attachment is saved by the browser instead of being played in the page.
  expect(kept.headers.get('Content-Disposition')).toContain('attachment')
  expect((await agent!.request('GET', `/admin/central/recordings/${id}/download`)).status).toBe(403)

  // Removed through the recordings and then asked for through the history, which has to say that
  // the call has no recording.
  await admin!.json('DELETE', `/admin/central/api/recordings/${id}`)
  const gone = await admin!.request('GET', `/admin/central/cdr/${id}/streaming`)
  expect([gone.status, await gone.text()]).toEqual([404, expect.stringContaining('no tiene grabación')])
})

it('coordinators see the dashboard, the queues and the history, and nothing else', async () => {
  const status = async (path: string) => (await coordinator!.request('GET', `/admin/central/${path}`)).status
  const paths = ['api/realtime', 'api/colas', 'cdr', 'api/teams', 'api/sms/interactions', 'config']
  // Promise.all keeps the order of the paths, whichever answer comes first: the first three are
  // open to coordinators, the last three are not.
  expect(await Promise.all(paths.map(status))).toEqual([200, 200, 200, 403, 403, 403])
  expect((await agent!.json('GET', '/admin/central/api/realtime')).status).toBe(403)
})

it('reports the calls of a period by day, queue and agent', async () => {
  const { props } = await admin!.visit('/admin/central/cdr')
  // Taken from a call in the history, so the period of one day is sure to hold at least one.
  const day = props.llamadas.data[0].calldate.slice(0, 10)
  const report = await read(`analytics?fecha_inicio=${day}&fecha_fin=${day}`)
  expect(report.por_dia).toHaveLength(1)
  // Each call is either answered or not, so the two columns of the only day must add up to the
  // total.
  expect(report.resumen.llamadas).toBe(report.por_dia[0].contestadas + report.por_dia[0].sin_contestar)
  // A period that starts in 2001 and names no end is refused, not reported.
  expect((await admin!.json('GET', '/admin/central/api/analytics?fecha_inicio=2001-01-01')).status).toBe(422)
})
