// @vitest-environment node
import Echo from 'laravel-echo'
import Pusher from 'pusher-js'
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { startTestServer, type TestClient } from './testing'

const server = await startTestServer()
vi.stubGlobal('WebSocket', WebSocket)
const open: Echo<'pusher'>[] = []
afterEach(() => {
  for (const echo of open.splice(0)) echo.disconnect()
})

/** The client's own realtime kit, with the settings that the page sends. */
async function connect(client: TestClient) {
  const { broadcastConfig } = (await client.visit('/dashboard')).props
  const { authEndpoint, ...config } = broadcastConfig
  const echo = new Echo<'pusher'>({
    broadcaster: 'pusher',
    Pusher,
    ...config,
    cluster: '',
    enabledTransports: ['ws'],
    channelAuthorization: {
      customHandler: async ({ socketId, channelName }, done) => {
        const { status, data } = await client.json('POST', authEndpoint, {
          socket_id: socketId,
          channel_name: channelName,
        })
        done(status === 200 ? null : new Error(String(status)), data)
      },
    },
  })
  open.push(echo)
  return echo
}

type Joinable = { subscribed(done: () => void): unknown; error(fail: (error: unknown) => void): unknown }
const joined = (channel: Joinable) =>
  new Promise<void>((done, fail) => {
    channel.subscribed(done)
    channel.error(fail)
  })

it('brings events by the names that screens listen to, on the public and the private channel', async () => {
  const admin = await server.signIn('admin')
  const echo = await connect(admin)
  const heard: unknown[] = []
  const company = echo.private('empresa.2')
  company.listen('.AreaEvent', (data: unknown) => heard.push(['private', data]))
  echo.channel('empresa.2').listen('.AreaEvent', () => heard.push(['public']))
  const own = echo.private('permissions.2')
  own.listen('PermissionChanged', (data: unknown) => heard.push(data))
  await Promise.all([joined(company), joined(own)])

  const { area } = (await admin.json('POST', '/areas', { nombre_area: 'Señal' })).data
  await server.control('emit', { channel: 'permissions.2', event: 'PermissionChanged', data: { a: 1 } })
  await vi.waitFor(() => expect(heard).toHaveLength(3))
  expect(heard).toEqual(
    expect.arrayContaining([['private', { id: area.id, accion: 'stored' }], ['public'], { a: 1 }]),
  )
})

it('keeps people out of channels that are not theirs', async () => {
  const echo = await connect(await server.signIn('tecnico'))
  for (const name of ['empresa.1', 'permissions.2', 'App.Models.User.2', 'chat.1']) {
    await expect(joined(echo.private(name)), name).rejects.toBeDefined()
  }
})

it('passes whispers to the others on the channel only', async () => {
  const [admin, agent] = await Promise.all(
    ['admin', 'agente'].map(async name => connect(await server.signIn(name))),
  )
  const heard: unknown[] = []
  const mine = admin!.private('empresa.2').listenForWhisper('escribiendo', () => heard.push('own'))
  const theirs = agent!
    .private('empresa.2')
    .listenForWhisper('escribiendo', (data: unknown) => heard.push(data))
  await Promise.all([joined(mine), joined(theirs)])
  mine.whisper('escribiendo', { user: 2 })
  await vi.waitFor(() => expect(heard).toEqual([{ user: 2 }]))
})
