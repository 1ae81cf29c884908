/*
 * Plays the inbox's rules on assignment and state through one test server: customers write by
 * webhook, staff act through signed-in clients, and results are read from replies or straight from
 * the collections. The tests share that server, so the reset before each one keeps rules,
 * incidents and staff changed in one test out of the next. Direct access to records runs within
 * asTenant(2, …), the same company for which the webhook delivers its messages.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { users } from '../../core/staff'
import { startTestServer } from '../../core/testing'
import { incidents } from '../../servicedesk/incidents/records'
import { merchantContacts } from '../../servicedesk/merchants/records'
import { gatewayConversations } from '../gateway/records'
import { heirOf } from '../ownChats'
import { inboxAgents } from './assignment/agents'
import { conversationWith, sendMessage } from './messages'
import { inboxConversations, isOpenTo } from './records'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const PATH = '/whatsapp/chat-oficial'
const write = (telefono: string) =>
  server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono, mensaje: 'Hola' })
/**
 * Null means a conversation that nobody has, but also a phone without any conversation, so a null
 * alone doesn't prove that one was made.
 */
const agentOf = (telefono: string) =>
  asTenant(2, () => inboxConversations.first({ telefono })?.asignado_a ?? null)

it('hands a conversation on only to people who answer them', async () => {
  const agent = await server.signIn('agente')
  const assign = (agente_id: number | null) =>
    agent.json('POST', `${PATH}/conversacion/2/asignar-agente`, { agente_id, canal: 'whatsapp' })
  expect((await assign(5)).status).toBe(422)
  expect((await assign(95)).data.conversacion).toMatchObject({
    asignado_a: 95,
    asignado_a_relacion: { id: 95 },
  })
  // It is a colleague's now.
  expect((await assign(null)).status).toBe(403)
  // So is what the agent asked to be told of it; coordinators still see it.
  asTenant(2, () => expect([4, 3].map(asker => heirOf(asker, { asignado_a: 95 }, isOpenTo))).toEqual([95, 3]))
  // `perdida` isn't one of the four states the route accepts, so validation stops it before the
  // conversation is even looked up.
  const state = await agent.json('POST', `${PATH}/conversacion/1/cambiar-estado`, { estado: 'perdida' })
  expect(state.status).toBe(422)
})

it('gives new conversations to agents in turn once a rule says so', async () => {
  await write('56900000011')
  expect(agentOf('56900000011')).toBeNull()

  const admin = await server.signIn('admin')
  // A limit of 0 chats doesn't keep agents from getting any, as the assignments below show. The
  // reply has to echo exactly these fields, because toEqual compares the whole object.
  const rule = {
    contexto: 'general',
    estrategia: 'round_robin',
    rol_id: 4,
    solo_online: false,
    max_chats_por_agente: 0,
    activo: true,
    prioridad_qpl_creador: true,
  }
  const { data } = await admin.json('POST', `${PATH}/asignacion-config`, rule)
  expect(data).toEqual({ success: true, config: rule })
  // One after the other, not at once: whose turn it is depends on who got the conversation before.
  for (const phone of ['56900000012', '56900000013']) await write(phone)
  expect(agentOf('56900000012')).toBe(4)
  expect(agentOf('56900000013')).toBeGreaterThan(4)
  // The next in turn has left the company.
  const next = asTenant(2, () => {
    // Rebuilds the turn the rule should follow: the agents of the inbox, in their listed order,
    // kept to one role.
    const turn = inboxAgents().filter(({ roles }) => roles.includes('Agente'))
    const place = turn.findIndex(({ id }) => id === agentOf('56900000013'))
    // The remainder wraps round at the end: with three agents and the last one at place 2, (2 + 1)
    // % 3 is 0, the first again.
    return turn[(place + 1) % turn.length]!.id
  })
  asTenant(2, () => users.update(next, { estado_usuario: 'Inactivo' }))
  await write('56900000015')
  expect(agentOf('56900000015')).not.toBe(next)
  // Handing a conversation by hand to somebody inactive is refused as well, even when an admin
  // does it.
  const assigned = await admin.json('POST', `${PATH}/conversacion/2/asignar-agente`, { agente_id: next })
  expect(assigned.status).toBe(422)

  await admin.json('POST', `${PATH}/asignacion-config/reset`, { contexto: 'general' })
  // A reset takes the rule out of the list instead of leaving it there switched off.
  expect((await admin.json('GET', `${PATH}/asignacion-config`)).data.configs).toEqual({})
  const agent = await server.signIn('agente')
  expect((await agent.json('POST', `${PATH}/asignacion-config`, rule)).status).toBe(403)
})

it('gives a merchant to whoever works on his incident', async () => {
  asTenant(2, () => {
    // Relies on the demo data: without an open incident of agent 4, reading its codigo_comercio
    // below throws before anything is tested.
    const incident = incidents.first(({ estado, agente_id }) => estado === 'abierto' && agente_id === 4)!
    // The contact's number has a plus and spaces while the webhook sends 56900000014, so the
    // merchant is found only if spelling doesn't matter.
    merchantContacts.create({
      codigo_comercio: incident.codigo_comercio,
      contacto: 'Elena',
      whatsapp: '+56 9 0000 0014',
    })
  })
  // Somebody has asked him something from his incident, or a campaign did: his answer is his first message all the same.
  asTenant(2, () =>
    sendMessage(users.findOrFail(95), conversationWith({ telefono: '56900000014' }), { tipo: 'template' }),
  )
  await write('56900000014')
  // Agent 4 has the incident. User 95 wrote first, with the template, but doesn't get the
  // conversation for that.
  expect(agentOf('56900000014')).toBe(4)
})

it('gives a customer whose agent is gone to another one, and finds the chats of several agents', async () => {
  const { telefono } = asTenant(2, () => {
    // Written straight into the collections, since the route refuses to assign a conversation to
    // somebody inactive.
    users.update(95, { estado_usuario: 'Inactivo' })
    return inboxConversations.update(2, { asignado_a: 95 })
  })
  await write(telefono!)
  // Whoever works on the merchant's incident.
  expect(agentOf(telefono!)).toBe(4)

  const coordinator = await server.signIn('coordinador')
  // The filter takes ids separated by commas, and among them `sin_asignar` for conversations that
  // nobody has.
  const total = async (agentes_ids: string) =>
    (await coordinator.json('GET', `${PATH}/conversaciones?agentes_ids=${agentes_ids}`)).data.conversaciones
      .total
  // A conversation has one agent or none, so the two groups can't overlap and the joint total has
  // to be their exact sum.
  expect(await total('4,sin_asignar')).toBe((await total('4')) + (await total('sin_asignar')))
})

it('writes down that a customer’s message has opened his conversation again', async () => {
  const agent = await server.signIn('agente')
  const one = `${PATH}/conversacion/1`
  await agent.json('POST', `${one}/cambiar-estado`, { estado: 'cerrada' })
  // Writes from the conversation's own number, so that the message reaches the closed conversation
  // and not a new one.
  await write(asTenant(2, () => inboxConversations.findOrFail(1).telefono!))
  const { data } = await agent.json('GET', `${one}/actividades`)
  // The newest activity comes first, so place 0 is the reopening and not the closing before it.
  // Its user is null because a customer caused it, not a colleague.
  expect(data.actividades[0]).toMatchObject({
    tipo: 'estado',
    user: null,
    metadata: { estado_anterior: 'cerrada', estado_nuevo: 'abierta' },
  })
})

it('tells whoever closes an account which customers wait for that person', async () => {
  const admin = await server.signIn('admin')
  const work = async () => (await admin.json('GET', '/users/84/trabajo')).data.trabajo
  // Nothing may be counted beforehand, or the 2 at the end wouldn't come from the changes below.
  expect(await work()).not.toContainEqual(expect.stringContaining('conversaci'))
  asTenant(2, () => {
    inboxConversations.update(1, { asignado_a: 84 })
    // Counts for the person, since en_proceso is still live; the resuelta one below doesn't. With
    // the conversation of the official inbox that makes 2.
    gatewayConversations.update(1, { asignado_a: 84, estado: 'en_proceso' })
    gatewayConversations.update(2, { asignado_a: 84, estado: 'resuelta' })
  })
  expect(await work()).toContain('2 conversaciones abiertas')
})
