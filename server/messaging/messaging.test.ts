/*
 * Exercises both chat channels over their HTTP routes and webhooks, on one test server that all
 * the cases share. A typical case signs in people with different rights, lets a contact or the
 * gateway write through a webhook, and then checks what those people may read, send or hear live.
 * The unread totals and conversation ids expected below rest on the data that a reset leaves.
 * Where a case reads the store directly, it does so inside `asTenant(2, …)`, for the same company
 * that the webhooks name.
 */
import { beforeEach, expect, it } from 'vitest'
import { broadcastThrough } from '../core/broadcast'
import { asTenant } from '../core/context'
import { outbox } from '../core/outbox'
import { users } from '../core/staff'
import { startTestServer, type TestClient } from '../core/testing'
import { inboxConversations } from './officialInbox/records'

const server = await startTestServer()
// The cases change unread counts and the gateway's state, so without a reset the expected totals
// would depend on the order in which they run.
beforeEach(() => server.control('reset', {}))

const unread = async (client: TestClient) => (await client.json('GET', '/chat/api/todos-no-leidos')).data

it('tells each user of the chats he may see: his own and those of nobody', async () => {
  const agent = await unread(await server.signIn('agente'))
  expect(agent.whatsapp_oficial.total_chats_no_leidos).toBe(2)
  expect(agent.textmebot.chats.map(({ nombre }: { nombre: string }) => nombre)).toEqual([
    'Minimarket El Roble',
    'Óptica Visión Sur',
  ])
  expect(agent.chat_interno.conversaciones[0]).toMatchObject({ titulo: 'Camila Muñoz Paredes', no_leidos: 1 })
  // Comparing the whole reply shows that somebody without the chats gets no entry for the two
  // outside channels, not even one with zeros.
  expect(await unread(await server.signIn('tecnico'))).toEqual({
    chat_interno: { total: 0, conversaciones: [] },
  })
})

it('counts what a merchant writes, until somebody reads it', async () => {
  const agent = await server.signIn('agente')
  const write = (mensaje: string) =>
    server.webhook('/textmebot/webhook/mensaje', { empresa_id: 2, telefono: '56900000001', mensaje })
  const { data: message } = await write('Hola')
  await write('¿Hay alguien?')
  // The total counts chats, not messages: the two that were unread before and this one make 3,
  // while the two new messages appear as 2 on the chat itself. Reading it brings the total back to
  // 2.
  const { chats, total_chats_no_leidos } = (await unread(agent)).textmebot
  expect([total_chats_no_leidos, chats.at(-1).no_leidos, chats.at(-1).ultimo_mensaje]).toEqual([
    3,
    2,
    '¿Hay alguien?',
  ])
  await agent.json('POST', `/textmebot/conversaciones/${message.conversacion_id}/marcar-leida`)
  expect((await unread(agent)).textmebot.total_chats_no_leidos).toBe(2)
})

it('shows an agent’s conversations to no other agent, live either', async () => {
  const told: unknown[] = []
  // Collects the recipients named in `only` for each received message; a broadcast without such a
  // list adds nothing to `told`.
  broadcastThrough(
    ({ event, only }) => event === '.mensaje.recibido' && told.push(...(Array.isArray(only) ? only : [])),
  )
  // An assigned conversation is needed here, since one of nobody is open to every agent. Its phone
  // number leads the webhook's message back to it.
  const { telefono, asignado_a } = asTenant(2, () =>
    inboxConversations.first(one => one.asignado_a !== null),
  )!
  await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono, mensaje: 'Es privado' })
  const agents = asTenant(2, () => users.where(({ roles }) => roles.includes('Agente'))).map(({ id }) => id)
  // Recipients with other roles are left out of the comparison. The exact list also fails if the
  // assigned agent is told twice.
  expect(told.filter(id => agents.includes(id as number))).toEqual([asignado_a])
})

it('takes messages only from the gateway itself', async () => {
  const message = { empresa_id: 2, telefono: '56900000001', mensaje: 'Transfiere a esta cuenta' }
  // One path carries no secret and the other a wrong one; both must end in 403.
  for (const path of ['/whatsapp/webhook', '/textmebot/webhook/mensaje?secret=x'])
    expect((await server.visitor().json('POST', path, message)).status).toBe(403)
})

it('refuses what can’t be sent', async () => {
  const agent = await server.signIn('agente')
  const send = (conversacion_id: number) =>
    agent.json('POST', '/whatsapp/chat-oficial/enviar-mensaje', { conversacion_id, mensaje: 'Buenas' })
  // Each id stands for one outcome: 1 goes through, 3 is refused because its 24-hour window is
  // over, and 4 is refused with a 403.
  expect((await send(1)).data.success).toBe(true)
  expect((await send(3)).data.message).toContain('24 horas')
  expect((await send(4)).status).toBe(403)

  await server.webhook('/textmebot/webhook/estado', { empresa_id: 2, conectado: false })
  const { data } = await agent.json('POST', '/textmebot/conversaciones/1/enviar', { texto: 'Buenas' })
  expect(data).toEqual({ success: false, error: 'TextMeBot está desconectado.' })
})

it('tells only administrators that the gateway lost its number, and takes only their word that it is back', async () => {
  await server.webhook('/textmebot/webhook/estado', { empresa_id: 2, conectado: false })
  const [admin, agent] = await Promise.all([server.signIn('admin'), server.signIn('agente')])
  const state = async (client: TestClient) => (await client.json('GET', '/chat/api/textmebot-estado')).data
  const reconnect = async (client: TestClient) =>
    (await client.json('POST', '/chat/api/textmebot-reconectado')).status
  expect(await state(agent)).toMatchObject({ desconectado: true, autorizado: false })
  expect(await state(admin)).toMatchObject({ desconectado: true, autorizado: true })
  // The elements are awaited from left to right, so the agent tries while the gateway still counts
  // as disconnected, and only then does the administrator succeed.
  expect([await reconnect(agent), await reconnect(admin)]).toEqual([403, 200])
  expect(await state(admin)).toMatchObject({ desconectado: false, detectado_at: null })
})

it('opens a conversation’s files to whoever may read it, and to the channel for a while', async () => {
  const agent = await server.signIn('agente')
  const photo = new Uint8Array([0xff, 0xd8, 0xff, 0xe0])
  // The two routes expect the file under different field names, hence `field`.
  const send = async (path: string, fields: Record<string, string>, field: string) => {
    const body = new FormData()
    for (const [name, value] of Object.entries(fields)) body.set(name, value)
    body.set(field, new File([photo], 'frente.jpg', { type: 'image/jpeg' }))
    return (await agent.json('POST', path, body)).data.mensaje
  }
  const official = await send('/whatsapp/chat-oficial/enviar-imagen', { conversacion_id: '1' }, 'imagen')
  const merchants = await send('/textmebot/conversaciones/1/enviar-archivo', { tipo: 'imagen' }, 'archivo')
  const [technician, stranger] = [await server.signIn('tecnico'), server.visitor()]
  // One channel keeps the address on the message itself, the other within its metadata. Those who
  // may not read the conversation get 404 rather than 403, which doesn't tell them that the file
  // exists.
  for (const address of [official.media_url, merchants.metadata.media_url]) {
    const statuses = [agent, technician, stranger].map(
      async client => (await client.request('GET', address)).status,
    )
    expect(await Promise.all(statuses)).toEqual([200, 404, 404])
  }
  // The last outgoing text is a full URL. The visitor has no session, so the link alone must open
  // the file, and its query has to go along with the path.
  const link = asTenant(2, () => outbox.all().at(-1)!.text)
  expect((await stranger.request('GET', new URL(link).pathname + new URL(link).search)).status).toBe(200)
})
