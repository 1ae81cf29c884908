/*
 * Exercises the inbox over HTTP and webhooks against one server that is started for the whole
 * module, with a reset before each test. The tests lean on seeded records of tenant 2, such as
 * conversations 1 and 5 and the agent with id 4, so changing the seed can break them. Where a test
 * reads or writes a collection directly, it wraps the call in asTenant, because no request sets
 * the tenant there.
 */
import { beforeEach, expect, it } from 'vitest'
import { broadcastThrough } from '../../core/broadcast'
import { asTenant } from '../../core/context'
import { startTestServer, type TestClient } from '../../core/testing'
import { gatewayConversations } from '../gateway/records'
import { inboxMessages } from './records'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const ask = async (client: TestClient, path: string) =>
  (await client.json('GET', `/whatsapp/chat-oficial/${path}`)).data

it('lists what an agent may see, page by page, and searches inside the messages', async () => {
  const agent = await server.signIn('agente')
  const { conversaciones, total_no_leidos } = await ask(agent, 'conversaciones?canal=whatsapp')
  expect([conversaciones.data.length, total_no_leidos]).toEqual([30, 2])
  const second = await ask(agent, 'conversaciones?canal=whatsapp&page=2')
  const all = [...conversaciones.data, ...second.conversaciones.data]
  // No id comes twice and none is missing across the two pages. This holds while the agent sees at
  // most sixty conversations, two pages of thirty.
  expect(new Set(all.map(({ id }) => id)).size).toBe(conversaciones.total)
  // The agent who signs in here has id 4: he gets his own conversations and the unassigned ones.
  expect(all.every(({ asignado_a }) => asignado_a === null || asignado_a === 4)).toBe(true)

  const coordinator = await ask(await server.signIn('coordinador'), 'conversaciones?canal=whatsapp')
  expect(coordinator.conversaciones.total).toBeGreaterThan(conversaciones.total)

  const found = await ask(agent, 'conversaciones?canal=whatsapp&buscar=luces muestra')
  expect(found.conversaciones.data.map(({ id }: { id: number }) => id)).toEqual([1])
  const closed = await ask(agent, 'historial?canal=whatsapp')
  expect(new Set(closed.conversaciones.data.map(({ estado }: { estado: string }) => estado))).toEqual(
    new Set(['cerrada']),
  )
})

it('gives conversations only to people who answer them, and tells both sides', async () => {
  const coordinator = await server.signIn('coordinador')
  const assign = (agente_id: number | null, ids = [1, 2]) =>
    coordinator.json('POST', '/whatsapp/chat-oficial/reasignar-masivo', { conversacion_ids: ids, agente_id })
  // This refused attempt comes before the listener is attached, so told holds nothing but what the
  // accepted assignment broadcasts.
  expect((await assign(5)).status).toBe(422)
  const told: unknown[] = []
  broadcastThrough(({ event, only }) => event === '.conversacion.asignada' && told.push(only))
  expect((await assign(95)).data.message).toBe('2 conversaciones reasignadas')
  // Agent 4 could see the conversation until now and 95 receives it. If 4 weren't among the
  // recipients, his open page wouldn't learn of the change.
  expect(told[0]).toEqual(expect.arrayContaining([4, 95]))

  const agent = await server.signIn('agente')
  // Conversation 1 belongs to 95 by now, so agent 4 may neither read it nor take it back.
  expect((await agent.json('GET', '/whatsapp/chat-oficial/mensajes?conversacion_id=1')).status).toBe(403)
  const mine = { conversacion_ids: [1], agente_id: 4 }
  expect((await agent.json('POST', '/whatsapp/chat-oficial/reasignar-masivo', mine)).status).toBe(403)
  // A batch in which nothing can be moved is answered with 403, but a mixed one succeeds in part:
  // 5 is reassigned, and 1 comes back in sin_cambios with the reason.
  const some = { conversacion_ids: [1, 5], agente_id: 4 }
  const { data } = await agent.json('POST', '/whatsapp/chat-oficial/reasignar-masivo', some)
  expect(data).toMatchObject({
    message: '1 conversación reasignada',
    sin_cambios: [{ id: 1, motivo: expect.stringContaining('atiende ahora') }],
  })
})

it('leaves a message unread for its agent when a coordinator looks at it', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  const waiting = async () => {
    const { whatsapp_oficial, textmebot } = (await agent.json('GET', '/chat/api/todos-no-leidos')).data
    return [whatsapp_oficial.total_chats_no_leidos, textmebot.total_chats_no_leidos]
  }
  // Agent 4 has to hold the gateway conversation, so that his own look is the one that lowers its
  // counter.
  asTenant(2, () => gatewayConversations.update(1, { asignado_a: 4 }))
  const look = async (client: TestClient) => {
    await client.json('POST', '/whatsapp/chat-oficial/marcar-leido', { conversacion_id: 1 })
    await client.json('POST', '/textmebot/conversaciones/1/marcar-leida')
    return waiting()
  }
  const [official, gateway] = await waiting()
  // The coordinator has to look first: once the agent has read both conversations, an unchanged
  // count would prove nothing.
  expect(await look(coordinator)).toEqual([official, gateway])
  expect(await look(agent)).toEqual([official - 1, gateway - 1])
})

it('keeps one reaction of each party', async () => {
  const agent = await server.signIn('agente')
  // The endpoint refuses messages without a wamid, hence the search for one that has it.
  const message = asTenant(2, () =>
    inboxMessages.first(({ conversacion_id, wamid }) => conversacion_id === 5 && Boolean(wamid)),
  )!
  const react = (emoji: string) =>
    agent.json('POST', '/whatsapp/chat-oficial/enviar-reaccion', { mensaje_id: message.id, emoji })
  const kept = () =>
    asTenant(2, () => inboxMessages.findOrFail(message.id)).reactions?.map(one => one.reaction_emoji)
  await react('👍')
  await react('❤️')
  await server.webhook('/whatsapp/webhook', {
    empresa_id: 2,
    telefono: '56998870021',
    tipo: 'reaction',
    mensaje: '🙏',
    reaction_to_message_id: message.id,
  })
  // The heart replaced the thumb of the same agent, while the contact's reaction stands beside it.
  expect(kept()).toEqual(['❤️', '🙏'])
  await react('')
  expect(kept()).toEqual(['🙏'])
})

it('finds a phone in each form in which people write it, and keeps one conversation with it', async () => {
  const agent = await server.signIn('agente')
  const count = async (buscar: string) => {
    // URLSearchParams encodes the plus sign as %2B. Put raw into the query, it would be read as a
    // space.
    const query = new URLSearchParams({ canal: 'whatsapp', buscar })
    const { data } = await agent.json('GET', `/whatsapp/chat-oficial/conversaciones?${query}`)
    return data.conversaciones.data.filter(({ id }: { id: number }) => id === 1).length
  }
  const forms = [
    '56981234410',
    '+56981234410',
    '981234410',
    '+56 9 8123 4410',
    '9 8123 4410',
    '(56) 9-8123-4410',
  ]
  expect(await Promise.all(forms.map(count))).toEqual(forms.map(() => 1))
  // With or without the country code, the webhook has to end in conversation 1 instead of opening
  // a second one.
  for (const telefono of ['+56981234410', '981234410']) {
    const { data } = await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono, mensaje: 'Hola' })
    expect(data.conversacion_id).toBe(1)
  }
})
