/*
 * Tests the chat from outside, through the requests that browsers send, as staff, support
 * customers and customers of service points. Conversations, people and numbers come from the
 * server's starting data, which the expectations rely on. A few steps reach into the records
 * directly, within company 2, to open or move a ticket or to retire a colleague. Most tests let
 * one person act and then look at the same conversation through the eyes of another.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { users } from '../../core/staff'
import { startTestServer, type TestClient } from '../../core/testing'
import { fieldTickets, openFieldTicket } from '../../fieldservice/records'

const server = await startTestServer()
// Tests send messages and change unread counts, so each one needs the starting data back: fixed
// ids and totals would otherwise depend on the order of the tests.
beforeEach(() => server.control('reset', {}))

const STAFF = '/chat/api'
const SUPPORT = '/portal-soporte/chat/api'
const FIELD = '/portal-fieldservice/mi-chat/api'

/**
 * Signs in through the login of the given portal, with a visitor of its own, so several people can
 * be signed in side by side.
 */
async function customer(name: string, portal = '/portal-soporte') {
  const client = server.visitor()
  await client.request('GET', '/login')
  const body = { email: `${name}@velora.test`, password: 'velora-demo' }
  await client.request('POST', `${portal}/login`, { body, headers: { 'X-Inertia': 'true' } })
  return client
}
const rows = async (client: TestClient, base = STAFF) =>
  (await client.json('GET', `${base}/conversaciones`)).data.data
const messagesOf = async (client: TestClient, id: number, query = '', base = STAFF) =>
  (await client.json('GET', `${base}/conversaciones/${id}/mensajes${query}`)).data
/**
 * Serves for every POST on one conversation, not just messages: `operation` is the last part of
 * the path.
 */
const say = (client: TestClient, id: number, body: object, operation = 'enviar-mensaje', base = STAFF) =>
  client.json('POST', `${base}/conversaciones/${id}/${operation}`, body)

it('gives each person the conversations that are his, newest first', async () => {
  const [agent, paula, macarena] = await Promise.all([
    server.signIn('agente'),
    customer('paula'),
    customer('local', '/portal-fieldservice'),
  ])
  const ids = async (client: TestClient, base?: string) =>
    (await rows(client, base)).map(({ id }: { id: number }) => id)
  // The order follows the latest activity, not the ids: 6 stands before 3.
  expect(await ids(agent)).toEqual([1, 2, 6, 3, 4, 5])
  expect(await ids(paula, SUPPORT)).toEqual([6])
  expect(await ids(macarena, FIELD)).toEqual([7])
  // A conversation of others looks like one that doesn't exist, on either side.
  expect((await agent.json('GET', `${STAFF}/conversaciones/7/mensajes`)).status).toBe(404)
  expect((await paula.json('GET', `${SUPPORT}/conversaciones/1/mensajes`)).status).toBe(404)
  // A staff session doesn't open the customers' entrance.
  expect((await agent.json('GET', `${SUPPORT}/conversaciones`)).status).not.toBe(200)
})

it('keeps its place in older pages while new messages arrive', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  // The messages are numbered from 1 to 130 and come newest first, so page one holds 130 down to
  // 81, and 130 by 50 makes three pages.
  const first = await messagesOf(agent, 3, '?page=1&per_page=50')
  expect([first.data.length, first.last_page, first.data[0].contenido]).toEqual([
    50,
    3,
    expect.stringMatching(/^130\. /),
  ])
  await say(coordinator, 3, { contenido: 'Llegó otra cosa' })
  const oldest = first.data.at(-1)
  // The new message pushes everything down by one: page two now starts with 81, which was already
  // shown. Paging by number would repeat it.
  expect((await messagesOf(agent, 3, '?page=2')).data[0].id).toBe(oldest.id)
  // Counting from the oldest message shown isn't affected by the arrival: 80 remain before it,
  // which makes two pages.
  const older = await messagesOf(agent, 3, `?antes_de=${oldest.id}`)
  expect([older.data.length, older.data[0].contenido, older.last_page]).toEqual([
    50,
    expect.stringMatching(/^80\. /),
    2,
  ])
})

it('counts what is unread and tells who has received and read it', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  const unread = async (client: TestClient) => (await client.json('GET', `${STAFF}/no-leidos`)).data.total
  expect([await unread(agent), await unread(coordinator)]).toEqual([3, 2])
  const { mensaje } = (await say(agent, 1, { contenido: '  Le aviso.  ' })).data
  // Writing in a conversation also reads it for the author, from 3 to 2, while the other person
  // goes from 2 to 3. The text comes back without its outer spaces.
  expect([mensaje.contenido, await unread(agent), await unread(coordinator)]).toEqual(['Le aviso.', 2, 3])

  const status = async () =>
    (await say(agent, 1, { mensaje_ids: [mensaje.id] }, 'status-mensajes')).data.statuses[mensaje.id]
  // The author counts at once as having received and read the message.
  expect(await status()).toEqual({ leido_por: ['interno_4'], entregado_por: ['interno_4'] })
  // Confirms receipt only; `leido_por` changes no sooner than the conversation is marked as read.
  await coordinator.json('POST', `${STAFF}/acusar-recibo-global`)
  expect((await status()).entregado_por).toEqual(['interno_3', 'interno_4'])
  await say(coordinator, 1, {}, 'marcar-leido')
  expect((await status()).leido_por).toEqual(['interno_3', 'interno_4'])
  expect(await unread(coordinator)).toBe(2)
})

it('shows a customer nothing that colleagues note down for each other', async () => {
  const [agent, paula] = await Promise.all([server.signIn('agente'), customer('paula')])
  const note = (await say(agent, 6, { contenido: 'Es morosa' }, 'nota-interna')).data.mensaje
  // A visible answer to a hidden note: the quoted text must not reach the customer by this way
  // either.
  await say(agent, 6, { contenido: 'Buenos días', respuesta_a_id: note.id })
  const seen = JSON.stringify([await rows(paula, SUPPORT), await messagesOf(paula, 6, '', SUPPORT)])
  expect(seen).toContain('Buenos días')
  expect(seen).not.toMatch(/morosa|garantía/)
  // The colleague sent two messages, but the note doesn't count as unread for the customer.
  expect((await paula.json('GET', `${SUPPORT}/no-leidos`)).data.total).toBe(1)
  // Answering the note would show that it exists, so even its right id is refused.
  expect(
    (await say(paula, 6, { contenido: 'Sí', respuesta_a_id: note.id }, 'enviar-mensaje', SUPPORT)).status,
  ).toBe(422)
})

it('refuses what isn’t sent by the rules of the conversation', async () => {
  const [agent, admin] = await Promise.all([server.signIn('agente'), server.signIn('admin')])
  const text = { contenido: 'Hola' }
  const place = { latitud: -33.4, longitud: -70.6 }
  // The agent sees conversations 4 and 5 but may not write there, whichever operation is tried.
  // That gives 422, unlike the 404 for a conversation that isn't one's own.
  for (const [operation, body] of [
    ['enviar-mensaje', text],
    ['nota-interna', text],
    ['enviar-ubicacion', place],
  ] as const)
    for (const id of [4, 5]) expect((await say(agent, id, body, operation)).status).toBe(422)
  expect((await say(admin, 4, text)).status).toBe(200)
  expect((await say(admin, 5, text)).status).toBe(404)
  // Nothing is left after trimming, so it counts as empty.
  expect((await say(agent, 1, { contenido: '   ' })).status).toBe(422)
})

it('gives files to those of the conversation only', async () => {
  const [agent, coordinator, paula] = await Promise.all([
    server.signIn('agente'),
    server.signIn('coordinador'),
    customer('paula'),
  ])
  const body = new FormData()
  body.append('archivos[]', new File(['Informe'], 'informe.txt', { type: 'text/plain' }))
  const sent = await agent.request('POST', `${STAFF}/conversaciones/6/enviar-adjunto`, { body })
  const { mensaje } = await sent.json()
  expect(mensaje).toMatchObject({ tipo_mensaje: 'archivo', adjuntos: [{ nombre_original: 'informe.txt' }] })
  // One address serves everybody: the staff member and the customer of conversation 6 get the
  // file, a colleague outside it and a visitor who isn't signed in get 404.
  const statuses = [agent, paula, coordinator, server.visitor()].map(
    async client => (await client.request('GET', mensaje.adjuntos[0].url)).status,
  )
  expect(await Promise.all(statuses)).toEqual([200, 200, 404, 404])
})

it('opens a conversation with the people of a service point for each of its new tickets', async () => {
  const [coordinator, macarena] = await Promise.all([
    server.signIn('coordinador'),
    customer('local', '/portal-fieldservice'),
  ])
  // Opens the ticket directly in the records as user 3, who is also its coordinator; only the
  // service point varies.
  const open = (punto_servicio_id: number) =>
    asTenant(2, () =>
      openFieldTicket(users.findOrFail(3), {
        titulo: 'Caja sin luz',
        punto_servicio_id,
        coordinador_id: 3,
        servicio_id: 1,
        cliente_id: 2,
      } as Parameters<typeof openFieldTicket>[1]),
    )
  open(1)
  const { id, numero_ticket } = open(3)
  // Two tickets were opened, but only the one for point 3 appears beside the conversation that was
  // there before. The ticket for point 1 belongs to other people.
  const [row, ...others] = await rows(macarena, FIELD)
  expect([row.tipo, row.ticket.numero_ticket, others.length]).toEqual(['ticket', numero_ticket, 1])
  await say(macarena, row.id, { contenido: 'Gracias' }, 'enviar-mensaje', FIELD)
  expect((await rows(coordinator))[0]).toMatchObject({ id: row.id, ultimo_mensaje: { contenido: 'Gracias' } })

  // It was the other site's: its people read on from there, those of the former one no more.
  asTenant(2, () => fieldTickets.update(id, { punto_servicio_id: 1 }))
  await say(coordinator, row.id, { contenido: 'Vamos mañana' })
  const beatriz = await customer('local3', '/portal-fieldservice')
  expect((await rows(macarena, FIELD)).map(({ id }: { id: number }) => id)).not.toContain(row.id)
  const { data } = await messagesOf(beatriz, row.id, '', FIELD)
  // The thanks written before the move stay hidden from the new site's customer.
  expect(data.map(({ contenido }: { contenido: string }) => contenido)).toEqual(['Vamos mañana'])

  // Her coordinator works here no more.
  asTenant(2, () => users.update(3, { estado_usuario: 'Inactivo' }))
  const admin = await server.signIn('admin')
  expect((await rows(admin)).map(({ id }: { id: number }) => id)).not.toContain(row.id)
  // With the coordinator inactive, the customer's message brings the conversation to the admin,
  // who didn't have it a moment ago.
  await say(beatriz, row.id, { contenido: '¿A qué hora?' }, 'enviar-mensaje', FIELD)
  const [{ participantes, ...newest }] = await rows(admin)
  expect(newest.id).toBe(row.id)
  // Just the new message is unread for one who joins; the earlier ones don't count.
  expect(participantes).toContainEqual(expect.objectContaining({ mensajes_no_leidos: 1 }))
})

it('finds in a text whom a customer mentions, and the page it leads to', async () => {
  const [agent, paula] = await Promise.all([server.signIn('agente'), customer('paula')])
  // The name has several words and ends at a comma, and the address holds an underscore and ends
  // before a question mark, so both limits are tested.
  const contenido = 'Hola @Felipe Contreras Vidal, ¿sirve https://roble.cl/guia_1?'
  const { mensaje } = (await say(paula, 6, { contenido }, 'enviar-mensaje', SUPPORT)).data
  expect(mensaje.menciones).toMatchObject([{ nombre: 'Felipe Contreras Vidal' }])
  expect((await messagesOf(agent, 6)).data[0].link_preview).toMatchObject({
    url: 'https://roble.cl/guia_1',
    sitio_nombre: 'roble.cl',
  })
})
