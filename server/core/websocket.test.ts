/*
 * Joins channels with the real Echo and Pusher clients against a running test server, to check who
 * may listen, what reaches them and when that right ends. `connect` takes a test client, signed in
 * or not, and opens a connection whose cookie and authorization requests are that client's. Tests
 * await `joined` before they send, since a broadcast reaches only connections that hold the
 * channel by then. The last test opens no connection and asks `mayHear` directly.
 */
import Echo from 'laravel-echo'
import Pusher from 'pusher-js'
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { broadcast } from './broadcast'
import { channel, knowChannels, mayHear } from './channels'
import type { Guard } from './guards'
import { notFound } from './refusals'
import { renewCustomer, renewSession, sessionFor } from './sessions'
import { startTestServer, type TestClient } from './testing'

const server = await startTestServer()
/** Browsers tell by themselves whose connection it is. */
let cookies = ''
Pusher.Runtime.createWebSocket = url =>
  new WebSocket(url, { headers: { Cookie: cookies } }) as ReturnType<typeof Pusher.Runtime.createWebSocket>
const open: Echo<'pusher'>[] = []
afterEach(() => {
  for (const echo of open.splice(0)) echo.disconnect()
})

/** The client's own realtime kit, with the settings that the page sends. */
async function connect(client: TestClient) {
  // Settings come from the admin's dashboard whoever `client` is; only the cookie and the
  // authorization requests speak for the client.
  const { broadcastConfig } = (await (await server.signIn('admin')).visit('/dashboard')).props
  // No await stands between this line and `new Echo`, so a `connect` running side by side can't
  // put another client's cookie in between.
  cookies = `velora_session=${client.cookies.get('velora_session')}`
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
/**
 * Call it right after `private` or `channel`, before any await: the callbacks wait for a coming
 * answer, and one that has already passed would leave the promise pending.
 */
const joined = (channel: Joinable) =>
  new Promise<void>((done, fail) => {
    channel.subscribed(done)
    channel.error(fail)
  })

it('brings events by the names that screens listen to, on the form of the channel that they were sent to', async () => {
  const admin = await server.signIn('admin')
  const echo = await connect(admin)
  const heard: unknown[] = []
  const company = echo.private('empresa.2')
  // The leading dot keeps the name as it is; without one, Echo and the server both put
  // `App\Events\` before it, as for `PermissionChanged` below.
  company.listen('.AreaEvent', (data: unknown) => heard.push(['private', data]))
  echo.channel('empresa.2').listen('.AreaEvent', () => heard.push(['public']))
  const own = echo.private('permissions.2')
  own.listen('PermissionChanged', (data: unknown) => heard.push(data))
  await Promise.all([joined(company), joined(own)])

  const { area } = (await admin.json('POST', '/areas', { nombre_area: 'Señal' })).data
  await server.control('emit', {
    channel: 'private-permissions.2',
    event: 'PermissionChanged',
    data: { a: 1 },
  })
  broadcast('empresa.2', '.AreaEvent', {}, { on: 'public' })
  await vi.waitFor(() => expect(heard).toHaveLength(3))
  // One connection carries all three messages in the order they were sent, so the exact list also
  // shows that neither form heard the other's event.
  expect(heard).toEqual([['private', { id: area.id, accion: 'stored' }], { a: 1 }, ['public']])
})

it('keeps people out of channels that are not theirs, whichever form they ask for', async () => {
  const technician = await connect(await server.signIn('tecnico'))
  for (const name of ['empresa.1', 'permissions.2', 'App.Models.User.2', 'chat.1']) {
    await expect(joined(technician.private(name)), name).rejects.toBeDefined()
    await expect(joined(technician.channel(name)), `public ${name}`).rejects.toBeDefined()
  }
  const stranger = await connect(server.visitor())
  await expect(joined(stranger.channel('empresa.2'))).rejects.toBeDefined()
  await expect(joined(technician.channel('permissions.5'))).rejects.toBeDefined()
})

it('reaches only those whom a message names, and nobody who has left', async () => {
  const clients = await Promise.all(['admin', 'agente', 'coordinador'].map(server.signIn))
  const heard: string[] = []
  for (const [index, client] of clients.entries()) {
    const channel = (await connect(client)).private('chat-empresa.2')
    channel.listen('.mensaje.enviado', (text: string) => heard.push(`${index} ${text}`))
    await joined(channel)
  }
  const tell = (text: string, only?: number[]) =>
    broadcast('chat-empresa.2', '.mensaje.enviado', text, { only })
  // Numbers 2 and 4 are the admin and the agent, at index 0 and 1 of `clients`.
  tell('para dos', [2, 4])
  await clients[1]!.send('POST', '/logout')
  // The agent's connection still holds the channel, but `mayHear` is asked again at each
  // broadcast, so the ended session is passed over though its number is named.
  tell('después', [2, 4])
  tell('todos')
  await vi.waitFor(() => expect(heard).toContain('2 todos'))
  // Sorted, because each client has its own connection and nothing orders arrivals between them.
  expect(heard.sort()).toEqual(['0 después', '0 para dos', '0 todos', '1 para dos', '2 todos'])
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
  // The server drops a whisper from a connection that isn't on the channel, hence the wait for
  // both above.
  mine.whisper('escribiendo', { user: 2 })
  await vi.waitFor(() => expect(heard).toEqual([{ user: 2 }]))
})

it('tells the customers of a portal from staff with the same number', () => {
  const customer: Guard<{ id: number }> = {
    who: ({ customers }) => (customers.soporte ? { id: customers.soporte } : undefined),
    entrance: 'soporte.cliente.login',
    tenant: () => 2,
    may: () => false,
    shared: () => ({}),
  }
  const gone = channel('borrado.{caso}', () => {
    throw notFound()
  })
  knowChannels([gone, channel('caso.{caso}', ({ user }) => user.id === 5, { guard: customer })])
  const session = sessionFor({}, '', '')
  renewSession(session, 5)
  // Staff user and customer share number 5 in one session, so only the guard and the entrance can
  // tell them apart.
  renewCustomer(session, 'soporte', 5)
  const listener = { session, entrance: customer.entrance }
  expect(mayHear(listener, 'private-caso.1', [{ guard: customer, id: 5 }])).toBe(true)
  expect(mayHear(listener, 'private-caso.1', [5])).toBe(false)
  expect(mayHear(listener, 'private-empresa.2')).toBe(false)
  expect(mayHear({ session, entrance: 'login' }, 'private-caso.1')).toBe(false)
  expect(mayHear({ session, entrance: 'login' }, 'private-borrado.1')).toBe(false)
  // Null ends the customer's login alone: staff user 5 stays in the same session.
  renewCustomer(session, 'soporte', null)
  expect([mayHear(listener, 'private-caso.1'), session.user]).toEqual([false, 5])
})
