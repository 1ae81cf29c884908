/*
 * Runs the gateway inbox from outside, through a test server, with an agent and a coordinator
 * signed in and merchants' messages arriving by webhook. The tests check who may see a
 * conversation, whom a change is announced to, which incident and CRM contact it is tied to, and
 * what becomes of quick replies and planned messages. States that are awkward to reach by request
 * are written straight into the records, inside asTenant for company 2. Broadcasts are caught by a
 * listener that keeps just the event under test.
 */
import { beforeEach, expect, it } from 'vitest'
import { broadcastThrough } from '../../core/broadcast'
import { asTenant } from '../../core/context'
import { users } from '../../core/staff'
import { startTestServer } from '../../core/testing'
import { contacts } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { gatewayConversations } from './records'

/**
 * One server serves the whole file, and the tests keep changing the same conversations 1 and 2, so
 * each of them needs the reset below.
 */
const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const PATH = '/textmebot/conversaciones'

it('lists an agent’s own and free conversations by page and filter, a coordinator’s everybody’s', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  // The answer's conversaciones is itself a page, with its rows in data and the page count beside
  // them.
  const list = async (client: typeof agent, query = '') =>
    (await client.json('GET', `${PATH}?${query}`)).data.conversaciones
  const first = await list(agent)
  expect([first.data.length, first.last_page, first.data[0].incidente.incidente]).toEqual([
    30,
    2,
    'QPL-20402',
  ])
  expect((await list(coordinator)).last_page).toBe(3)
  expect((await list(agent, 'buscar=QPL-20415')).data.map(({ id }: { id: number }) => id)).toEqual([1])
  // A raw plus sign in a query would be read as a space, hence the encoding. The search has to
  // find the number although it is pasted with a prefix and spaces.
  const copied = await list(agent, `buscar=${encodeURIComponent('+56 9 3012 7744')}`)
  expect(copied.data.map(({ id }: { id: number }) => id)).toEqual([1])
  expect((await list(agent, 'no_leidos=1')).data).toHaveLength(2)
  // Filtered to the coordinator's own chats, the first row is one that the agent may neither read
  // nor write to.
  const colleagues = (await list(coordinator, 'mis_chats=1')).data[0]
  expect((await agent.json('GET', `${PATH}/${colleagues.id}/mensajes`)).status).toBe(403)
  expect((await agent.json('POST', `${PATH}/${colleagues.id}/enviar`, { mensaje: 'Hola' })).status).toBe(403)
})

it('tells both agents when a conversation passes from one to the other', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  const told: unknown[] = []
  // The only of a broadcast is the list of user ids it is meant for.
  broadcastThrough(({ event, only }) => event === '.textmebot.conversacion.actualizada' && told.push(only))
  await coordinator.json('POST', `${PATH}/1/asignar`, { asignado_a: 95 })
  // One event goes to both: 4 loses the conversation and 95 receives it.
  expect(told).toEqual([expect.arrayContaining([4, 95])])
  // The refusal still carries the new agent, so the page can say who attends the conversation now.
  const { status, data } = await agent.json('GET', `${PATH}/1/mensajes`)
  expect([status, data.conversacion.agente_asignado.id]).toEqual([403, 95])

  // Once the new one has left the company, it waits for everybody.
  asTenant(2, () => users.update(95, { estado_usuario: 'Inactivo' }))
  // The number is that of conversation 1, whose agent has just been made inactive.
  const message = { empresa_id: 2, telefono: '56930127744', mensaje: '¿Vienen hoy?' }
  await server.webhook('/textmebot/webhook/mensaje', message)
  // The incoming message frees the conversation, and that is the second announcement.
  expect(told).toHaveLength(2)
  expect((await agent.json('GET', `${PATH}/1/mensajes`)).status).toBe(200)
  // Or belongs to whoever writes first.
  asTenant(2, () => gatewayConversations.update(1, { asignado_a: 95 }))
  // Agent 95 is inactive, so writing first to the same number takes the conversation over instead
  // of being refused.
  const begun = await agent.json('POST', `${PATH}/iniciar`, { telefono: message.telefono, mensaje: 'Vamos' })
  expect(begun.data.conversacion.asignado_a).toBe(4)
})

it('tells open pages that a merchant’s message has opened his closed conversation again', async () => {
  const agent = await server.signIn('agente')
  await agent.json('POST', `${PATH}/1/cambiar-estado`, { estado: 'cerrada' })
  // Listening starts after the closing, so the closing itself is not counted.
  const told: unknown[] = []
  broadcastThrough(({ event, data }) => event === '.textmebot.conversacion.actualizada' && told.push(data))
  const message = { empresa_id: 2, telefono: '56930127744', mensaje: 'Sigue igual' }
  // Only the first message changes the state. The second finds the conversation open, so there is
  // nothing more to announce.
  for (const _ of [1, 2]) await server.webhook('/textmebot/webhook/mensaje', message)
  expect(told).toMatchObject([{ conversacion: { id: 1, estado: 'abierta' } }])
})

it('begins a conversation once for a number, however it is written', async () => {
  const agent = await server.signIn('agente')
  const begin = async (telefono: string) =>
    (await agent.json('POST', `${PATH}/iniciar`, { telefono, mensaje: 'Buenas' })).data
  const { conversacion, mensaje } = await begin('987650001')
  expect(mensaje.mensaje).toBe('Buenas')
  // The same number with and without the country code leads to the same conversation.
  expect((await begin('56987650001')).conversacion.id).toBe(conversacion.id)
  expect(conversacion.nombre_contacto).toBeNull()
  // The conversation has no name yet, so the one that comes with the webhook is kept. The message
  // is an image without text.
  const { data: answer } = await server.webhook('/textmebot/webhook/mensaje', {
    empresa_id: 2,
    telefono: '56987650001',
    nombre: 'Bazar Nuevo',
    tipo: 'image',
    metadata: { media_url: '/storage/x.png' },
  })
  expect([answer.conversacion_id, answer.tipo]).toEqual([conversacion.id, 'image'])
  expect((await begin('987650001')).conversacion.nombre_contacto).toBe('Bazar Nuevo')
})

it('fills in quick replies, or says which data are missing', async () => {
  const agent = await server.signIn('agente')
  const apply = async (conversation: number, respuesta_id: number) =>
    (await agent.json('POST', `${PATH}/${conversation}/procesar-respuesta-rapida`, { respuesta_id })).data
  // Conversation 2 has an incident with a visit date; conversation 1 has none, so the same reply
  // fails there and names the missing value.
  expect((await apply(2, 2)).mensaje).toMatch(/QPL-20402 quedó para el \d\d-\d\d-\d{4}/)
  expect(await apply(1, 2)).toMatchObject({ success: false, variables_faltantes: ['fecha_visita'] })
  // Reply 3 has no placeholders, so being inactive is the one reason left to refuse it.
  expect((await apply(1, 3)).success).toBe(false)
})

it('speaks of the incident that the merchant has now, not of the one with which the conversation began', async () => {
  const agent = await server.signIn('agente')
  // Collects the incident's number from four places that must agree: the filled reply, the
  // conversation, the first related incident and the result of a search by that number.
  const ask = async () => {
    const filled = await agent.json('POST', `${PATH}/2/procesar-respuesta-rapida`, { respuesta_id: 2 })
    const { conversacion, incidentes_relacionados } = (await agent.json('GET', `${PATH}/2/mensajes`)).data
    const found = (await agent.json('GET', `${PATH}?buscar=${conversacion.incidente.incidente}`)).data
    return [
      /incidente (\S+)/.exec(filled.data.mensaje)?.[1],
      conversacion.incidente.incidente,
      incidentes_relacionados[0].incidente,
      found.conversaciones.data[0].incidente.incidente,
    ]
  }
  const all = (number: string) => Array(4).fill(number)
  expect(await ask()).toEqual(all('QPL-20402'))

  // The copy leaves out id and created_at so that the new incident does not share them with the
  // former one.
  const { id, created_at: _, ...former } = asTenant(2, () => incidents.first({ incidente: 'QPL-20402' })!)
  const next = asTenant(2, () => incidents.create({ ...former, incidente: 'QPL-30001' }))
  // A second open incident of the same merchant does not displace the first while that one is
  // still open.
  expect(await ask()).toEqual(all('QPL-20402'))
  asTenant(2, () => incidents.update(id, { estado: 'cerrado' }))
  expect(await ask()).toEqual(all('QPL-30001'))

  // What was written about it last stays with it.
  await agent.json('POST', `${PATH}/2/enviar`, { mensaje: 'Quedó resuelto.' })
  // Now both incidents are closed, so no open one can decide, and the answer must stay with the
  // one that was current at the last message.
  asTenant(2, () => incidents.update(next.id, { estado: 'cerrado' }))
  expect(await ask()).toEqual(all('QPL-30001'))
})

it('knows whom the CRM knows, so that nobody enters a customer twice', async () => {
  const agent = await server.signIn('agente')
  const ask = async () => (await agent.json('GET', `${PATH}/2/mensajes`)).data
  expect((await ask()).crm_contexto).toBeNull()
  // The contact is linked to nothing by hand; its number, written with spaces, has to be enough to
  // find it.
  const { id } = asTenant(2, () =>
    contacts.create({ nombre: 'Carolina', apellido: 'Meza', whatsapp: '+56 9 5881 3306' } as never),
  )
  const { conversacion, crm_contexto } = await ask()
  expect([conversacion.crm_contacto, crm_contexto.contacto.id]).toEqual([{ id, nombre: 'Carolina Meza' }, id])
})

it('sends planned messages at their time, and cancels them by the address of both inboxes', async () => {
  const agent = await server.signIn('agente')
  const plan = async (body: string, hours = 1) =>
    (
      await agent.json('POST', `${PATH}/1/programar-mensaje`, {
        tipo_mensaje: 'text',
        contenido: { body },
        programado_para: new Date(Date.now() + hours * 3_600_000).toISOString(),
      })
    ).data.mensaje_programado
  await plan('Vamos en camino')
  const { id } = await plan('No hace falta')
  expect((await agent.json('DELETE', `/whatsapp/mensaje-programado/${id}`)).data.success).toBe(true)
  // The offset is one hour and 100 seconds, just past the time of the messages planned an hour
  // ahead.
  await server.control('clock', { offset: 3_700_000 })
  const { mensajes } = (await agent.json('GET', `${PATH}/1/mensajes`)).data
  expect(mensajes.at(-1).mensaje).toBe('Vamos en camino')
  // Nothing was sent for two days.
  await plan('Mañana vamos', 2)
  // This jumps far beyond the two hours of the last plan. A message so late is marked as failed
  // instead of being sent.
  await server.control('clock', { offset: 48 * 3_600_000 })
  const { data } = await agent.json('GET', `${PATH}/1/mensajes-programados`)
  // The states are sorted because their order is not what is tested.
  expect(data.mensajes_programados.map(({ estado }: { estado: string }) => estado).sort()).toEqual([
    'cancelado',
    'enviado',
    'fallido',
  ])
  // The official inbox has a conversation of the same id.
  const official = await agent.json('GET', '/whatsapp/chat-oficial/conversacion/1/mensajes-programados')
  expect(official.data.mensajes).toEqual([])
})
