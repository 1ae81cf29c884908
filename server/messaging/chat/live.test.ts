/*
 * Tests the chat's live side against a running server: who may join which channel, which events
 * arrive there, how calls ring and end, and what presence others see. Signed-in clients act over
 * HTTP while `listen` collects the events of a WebSocket in an array that keeps growing after it
 * returns. The tests share one server, which is reset before each, and rely on its demo people and
 * conversation numbers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))
const sockets: WebSocket[] = []
// splice(0) empties the shared list while closing, so the next test doesn't close the same sockets
// again.
afterEach(() => {
  for (const socket of sockets.splice(0)) socket.close()
})

/**
 * The portal's path decides which kind of customer signs in. The returned client keeps the session
 * for the requests that follow.
 */
async function customer(name: string, portal: string) {
  const client = server.visitor()
  await client.request('GET', '/login')
  await client.request('POST', `${portal}/login`, {
    body: { email: `${name}@velora.test`, password: 'velora-demo' },
  })
  return client
}

type Heard = { event: string; data: Record<string, unknown> }

/** Joins a channel as a page does. Null where the server refuses it. */
async function listen(client: TestClient, access: string, channel: string): Promise<Heard[] | null> {
  // Only the first "http" is replaced, so http becomes ws and https would become wss.
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/app/velora`)
  sockets.push(socket)
  const heard: Heard[] = []
  // The handler is attached before anything is awaited, so the greeting can't slip by. The
  // greeting's socket_id is needed to ask for access; whatever else arrives goes to `heard`.
  // `data` may come as JSON within JSON, hence the second parse.
  const greeting = new Promise<string>(done => {
    socket.on('message', raw => {
      const { event, data } = JSON.parse(String(raw))
      if (event === 'pusher:connection_established') done(JSON.parse(data).socket_id)
      else heard.push({ event, data: typeof data === 'string' ? JSON.parse(data) : data })
    })
  })
  const name = `private-${channel}`
  const { status, data } = await client.json('POST', access, {
    socket_id: await greeting,
    channel_name: name,
  })
  if (status !== 200) return null
  socket.send(JSON.stringify({ event: 'pusher:subscribe', data: { channel: name, auth: data.auth } }))
  // Waits for the one event that confirms the subscription and takes it out, so `heard` starts
  // empty and what a test finds there came later.
  await vi.waitFor(() => expect(heard.splice(0)).toHaveLength(1))
  return heard
}
const STAFF = '/broadcasting/auth'
const SUPPORT = '/portal-soporte/canales'
const FIELD = '/portal-fieldservice/canales'

it('brings messages to those of the conversation, and notes to colleagues only', async () => {
  const [agent, coordinator, paula, macarena] = await Promise.all([
    server.signIn('agente'),
    server.signIn('coordinador'),
    customer('paula', '/portal-soporte'),
    customer('local', '/portal-fieldservice'),
  ])
  // The order matters below: 0 is the agent, 1 the coordinator, 2 and 3 are Paula on the company's
  // channel and on conversation 6, and 4 is Macarena.
  const heard = await Promise.all([
    listen(agent, STAFF, 'chat-empresa.2'),
    listen(coordinator, STAFF, 'chat-empresa.2'),
    listen(paula, SUPPORT, 'chat-empresa.2'),
    listen(paula, SUPPORT, 'chat.6'),
    listen(macarena, FIELD, 'chat-empresa.2'),
  ])
  // Agent 4 and customer 4 are two people.
  expect(await listen(paula, SUPPORT, 'chat.1')).toBeNull()
  expect(await listen(paula, SUPPORT, 'chat-empresa.3')).toBeNull()
  // Being a colleague isn't enough: the coordinator takes no part in conversation 6.
  expect(await listen(coordinator, STAFF, 'chat.6')).toBeNull()
  expect(await listen(macarena, FIELD, 'chat.6')).toBeNull()
  // Somebody without the chat is kept out of both ways in, the channel and the HTTP requests.
  const newcomer = await server.signIn('nuevo')
  expect(await listen(newcomer, STAFF, 'chat-empresa.2')).toBeNull()
  expect((await newcomer.json('GET', '/chat/api/conversaciones')).status).toBe(403)

  const say = (operation: string, contenido: string) =>
    agent.json('POST', `/chat/api/conversaciones/6/${operation}`, { contenido })
  // The note goes first. Had it been sent to Paula too, it would be among her events by the time
  // the message arrives.
  await say('nota-interna', 'Es morosa')
  await say('enviar-mensaje', 'Buenos días')
  await vi.waitFor(() => expect(heard[3]).toHaveLength(1))
  const texts = heard.map(events =>
    events!
      .filter(({ event }) => event === 'mensaje.enviado')
      .map(({ data }) => (data.mensaje as { contenido: string }).contenido),
  )
  // The agent hears both, Paula the message alone on each of her two channels. The coordinator and
  // Macarena share the company's channel and still hear nothing, so delivery there depends on the
  // person.
  expect(texts).toEqual([['Es morosa', 'Buenos días'], [], ['Buenos días'], ['Buenos días'], []])
  expect(heard[2]![0]!.data.conversacion).toMatchObject({ id: 6, titulo_mostrar: 'Felipe Contreras Vidal' })
})

it('lets a call ring until somebody takes it, everybody declines, or nobody answers', async () => {
  const [agent, coordinator, technician] = await Promise.all(
    ['agente', 'coordinador', 'tecnico'].map(name => server.signIn(name)),
  )
  const heard = (await listen(agent!, STAFF, 'chat-empresa.2'))!
  const call = async (client: TestClient, id: number) =>
    (await client.json('POST', `/chat/api/conversaciones/${id}/llamar`, { tipo: 'audio' })).data.llamada
  const answer = async (client: TestClient, id: number, respuesta: string) =>
    (await client.json('POST', `/chat/api/llamadas/${id}/responder`, { respuesta })).status
  const ringing = async (client: TestClient) =>
    (await client.json('GET', '/chat/api/llamada-entrante')).data.llamada?.id
  // Waits for news on the agent's channel, empties it and keeps the last event: its motivo if it
  // has one, otherwise its name. Emptying makes the next call wait for something new.
  const outcome = async () => {
    await vi.waitFor(() => expect(heard.length).toBeGreaterThan(0))
    const { event, data } = heard.splice(0).at(-1)!
    return data.motivo ?? event
  }

  const direct = await call(agent!, 1)
  expect(await ringing(coordinator!)).toBe(direct.id)
  // Who calls back at the same moment gets the call that rings already.
  expect((await call(coordinator!, 1)).id).toBe(direct.id)
  expect(await answer(technician!, direct.id, 'aceptada')).toBe(404)
  // In a direct chat one refusal ends the call, as nobody else is left to answer. In the group
  // below it goes on ringing for the technician.
  await answer(coordinator!, direct.id, 'rechazada')
  expect([await outcome(), await ringing(coordinator!)]).toEqual(['rechazada', undefined])

  const group = await call(agent!, 2)
  await answer(coordinator!, group.id, 'rechazada')
  expect([await ringing(coordinator!), await ringing(technician!)]).toEqual([undefined, group.id])
  // Whoever declined by mistake calls back, and can take it.
  expect([(await call(coordinator!, 2)).id, await ringing(coordinator!)]).toEqual([group.id, group.id])
  expect(await answer(technician!, group.id, 'aceptada')).toBe(200)
  expect(await outcome()).toBe('llamada.aceptada')

  // Announcements ring for nobody, nor does a call to a portal without calls.
  expect([await call(agent!, 4), await call(coordinator!, 7)]).toEqual([undefined, undefined])

  // Nobody answers this one. Moving the clock 46 seconds ahead spares the test the real wait; the
  // call ends as unanswered, and accepting it afterwards is refused.
  const last = await call(agent!, 1)
  await server.control('clock', { offset: 46_000 })
  expect(await outcome()).toBe('sin_respuesta')
  expect(await answer(coordinator!, last.id, 'aceptada')).toBe(422)
  await server.control('clock', { offset: 0 })
})

it('tells others that somebody unseen is away', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  const seen = async () => (await coordinator.json('GET', '/chat/api/estados?ids[]=4')).data.estados[4].estado
  const choose = (estado: string) => agent.json('PUT', '/chat/api/mi-estado', { estado })
  // Choosing a state isn't enough to be shown with it: others see the agent as away until he has
  // joined a channel.
  await choose('en_reunion')
  expect(await seen()).toBe('desconectado')
  await listen(agent, STAFF, 'chat-empresa.2')
  expect(await seen()).toBe('en_reunion')
  // Invisible looks like away to others, though the agent is still connected, while his own
  // request returns the state he chose.
  await choose('invisible')
  expect(await seen()).toBe('desconectado')
  expect((await agent.json('GET', '/chat/api/mi-estado')).data.estado).toBe('invisible')
})
