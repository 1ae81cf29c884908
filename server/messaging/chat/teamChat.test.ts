/*
 * Runs the team chat, and at the end the support portal's, through requests to a test server and
 * checks the answers. Each test signs in several people, acts as them in turn and often reads the
 * result as somebody else. The steps build on one another, so an expectation may hold just because
 * of the requests before it. Calls inside an array literal are awaited from left to right, which
 * makes their order part of the test.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { roles, users } from '../../core/staff'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
// The tests share one server, so its data is put back before each of them; fixed ids such as
// conversation 1 or user 3 rely on that.
beforeEach(() => server.control('reset', {}))

const API = '/chat/api'
const inChat = (id: number) => `${API}/conversaciones/${id}`
/**
 * The tests take these clients by position, so the order of the names must stay.
 */
const people = async () =>
  Promise.all(['agente', 'coordinador', 'admin', 'tecnico'].map(name => server.signIn(name)))
const say = async (client: TestClient, id: number, contenido: string) =>
  (await client.json('POST', `${inChat(id)}/enviar-mensaje`, { contenido })).data.mensaje
/**
 * Entry 0 is the newest: this list comes newest first, unlike `seenBy`.
 */
const last = async (client: TestClient, id: number) =>
  (await client.json('GET', `${inChat(id)}/mensajes`)).data.data[0]

it('leaves a group’s people to its creator and administrators, and lets everybody leave', async () => {
  const [agent, coordinator, admin, technician] = await people()
  const made = await agent!.json('POST', `${API}/crear-grupo`, {
    titulo: 'Turno noche',
    participantes: [3, 5],
    descripcion: null,
  })
  const { id, participantes } = made.data.conversacion
  // The creator, user 4, sits first although the request names just 3 and 5. The indexes used
  // below depend on this order.
  expect(participantes.map(({ usuario_id }: { usuario_id: number }) => usuario_id)).toEqual([4, 3, 5])
  const add = async (client: TestClient, usuario_id: number, tipo?: string) =>
    (await client.json('POST', `${inChat(id)}/agregar-participante`, { usuario_id, tipo })).status
  // Being in the group is not enough to add somebody, and adding user 6 a second time is refused.
  expect([await add(coordinator!, 6), await add(agent!, 6), await add(agent!, 6)]).toEqual([403, 200, 422])
  // The administrator's same request fails before user 2 is in the group and passes afterwards.
  expect([await add(admin!, 95), await add(agent!, 2), await add(admin!, 95)]).toEqual([404, 200, 200])

  const remove = async (client: TestClient, participante_id: number) =>
    (await client.json('POST', `${inChat(id)}/remover-participante`, { participante_id })).status
  expect(await remove(technician!, participantes[0].id)).toBe(403)
  // Entry 2 is the technician's own, so this is leaving; entry 0 above was the creator's.
  expect(await remove(technician!, participantes[2].id)).toBe(200)
  expect((await last(agent!, id)).contenido).toBe('Matías Araya Huenchullán salió del grupo')
  expect((await technician!.json('GET', `${inChat(id)}/mensajes`)).status).toBe(404)

  // Whoever still reads the former list takes out nobody who came since.
  const present = async () => (await agent!.json('GET', `${inChat(id)}/participantes`)).data.participantes
  const { id: former } = (await present()).at(-1)
  // User 96 joins after the last one was taken out. If he got the freed id, the stale request that
  // follows would remove him instead of ending in 404.
  expect([await remove(agent!, former), await add(agent!, 96)]).toEqual([200, 200])
  expect(await remove(agent!, former)).toBe(404)
})

it('lets people change only their own messages, and forwards to all conversations or none', async () => {
  const [agent, coordinator] = await people()
  const { id } = await say(agent!, 1, 'Voy a las tres')
  const edit = (client: TestClient) =>
    client.json('PUT', `${inChat(1)}/mensajes/${id}/editar-mensaje`, { contenido: 'Voy a las cuatro' })
  expect((await edit(coordinator!)).status).toBe(403)
  expect((await edit(agent!)).data.mensaje).toMatchObject({ contenido: 'Voy a las cuatro', editado: true })

  const forward = (conversacion_ids: number[]) =>
    agent!.json('POST', `${inChat(1)}/mensajes/${id}/reenviar-mensaje`, { conversacion_ids })
  // The request as a whole is refused, so conversation 2 must get nothing either.
  expect((await forward([2, 5])).status).toBe(422)
  expect((await last(agent!, 2)).contenido).not.toBe('Voy a las cuatro')
  const unread = async () => (await agent!.json('GET', `${API}/no-leidos`)).data.total
  const before = await unread()
  // `say` normally moves the author's read mark to his new message; for a forwarded one it leaves
  // the mark where older messages still wait.
  expect((await forward([2, 3])).data.mensajes).toHaveLength(2)
  // What waited there still does.
  expect(await unread()).toBe(before)

  const found = async () => (await agent!.json('GET', `${API}/buscar-global?q=LAS%20CUATRO`)).data.mensajes
  // The original and its two copies, found although the search is in capitals.
  expect((await found()).map((one: { conversacion_titulo: string }) => one.conversacion_titulo)).toEqual([
    'Mesa de Ayuda',
    'Terreno Santiago',
    'Camila Muñoz Paredes',
  ])
  await agent!.json('DELETE', `${inChat(1)}/mensajes/${id}/eliminar-mensaje`)
  expect(await last(coordinator!, 1)).toMatchObject({
    eliminado: true,
    contenido: 'Este mensaje fue eliminado',
  })
  // Deleting the original leaves the copies alone, and its former text is no longer found.
  expect(await found()).toHaveLength(2)
})

it('counts one vote for each person, or several where the poll allows it, until its author closes it', async () => {
  const [agent, coordinator] = await people()
  const poll = async (opcion_multiple: boolean) => {
    const body = { pregunta: '¿Pizza?', opciones: ['Sí', 'No'], opcion_multiple, anonima: false }
    const { data } = await agent!.json('POST', `${inChat(1)}/crear-encuesta`, body)
    const path = `${inChat(1)}/mensajes/${data.mensaje.id}`
    return {
      // Gives the votes per option, or undefined when the answer carries no poll, as after
      // closing.
      vote: async (client: TestClient, opcion_id: number, votada?: boolean) => {
        const { data } = await client.json('POST', `${path}/votar-encuesta`, { opcion_id, votada })
        return data.encuesta?.resultados.map(({ votos }: { votos: number }) => votos)
      },
      close: async (client: TestClient) => (await client.json('POST', `${path}/cerrar-encuesta`)).status,
    }
  }
  const one = await poll(false)
  // The agent's second vote moves his first: 2 and 0 become 1 and 1.
  expect([await one.vote(agent!, 1), await one.vote(coordinator!, 1), await one.vote(agent!, 2)]).toEqual([
    [1, 0],
    [2, 0],
    [1, 1],
  ])
  // The same option again without `votada` takes the vote back; with it the wanted state is named,
  // and repeating changes nothing.
  expect(await one.vote(agent!, 2)).toEqual([1, 0])
  // Two presses before the first answer are one vote.
  expect([await one.vote(agent!, 2, true), await one.vote(agent!, 2, true)]).toEqual([
    [1, 1],
    [1, 1],
  ])
  expect(await one.vote(agent!, 2, false)).toEqual([1, 0])
  const several = await poll(true)
  expect([await several.vote(agent!, 1), await several.vote(agent!, 2)]).toEqual([
    [1, 0],
    [1, 1],
  ])
  expect([await one.close(coordinator!), await one.close(agent!)]).toEqual([403, 200])
  expect(await one.vote(coordinator!, 2)).toBeUndefined()
})

it('brings back an archived conversation with the next message, and keeps a silenced one out of the bubble', async () => {
  const [agent, coordinator] = await people()
  const ids = async (path: string, key: string) =>
    (await agent!.json('GET', `${API}/${path}`)).data[key].map(({ id }: { id: number }) => id)
  // Archiving is kept per participant, and `say` clears it for all of them.
  await agent!.json('POST', `${inChat(1)}/archivar`)
  expect(await ids('conversaciones', 'data')).not.toContain(1)
  await say(coordinator!, 1, '¿Sigues ahí?')
  expect(await ids('conversaciones', 'data')).toContain(1)

  const waiting = async () =>
    (await agent!.json('GET', `${API}/todos-no-leidos`)).data.chat_interno.conversaciones.length
  // Conversation 1 is one of these two, as silencing it leaves one.
  expect(await waiting()).toBe(2)
  await agent!.json('POST', `${inChat(1)}/toggle-silenciado`)
  expect(await waiting()).toBe(1)
})

it('keeps a message pinned that two people pin, and turns it over for whoever names no state', async () => {
  const [agent, coordinator] = await people()
  const { id } = await say(agent!, 1, 'Clave del portón: la de siempre')
  const pin = async (client: TestClient, body?: object) =>
    (await client.json('POST', `${inChat(1)}/mensajes/${id}/toggle-fijado`, body)).data.fijado_at
  const first = await pin(agent!, { fijado: true })
  expect(first).toBeTruthy()
  // With the state named, a second press keeps the time of the first. Without a body the request
  // turns the state over, here to unpinned.
  expect(await pin(coordinator!, { fijado: true })).toBe(first)
  expect(await pin(coordinator!)).toBeNull()
})

it('shows the customers of the portal whom the administrators chose, and closes their chat with one switch', async () => {
  const [agent, , admin] = await people()
  const paula = server.visitor()
  await paula.request('GET', '/login')
  await paula.request('POST', '/portal-soporte/login', {
    body: { email: 'paula@velora.test', password: 'velora-demo' },
  })
  const contacts = () => paula.json('GET', '/portal-soporte/chat/api/contactos')
  // Just users 3 and 4 are looked for, so other contacts in the test data do not matter.
  const found = async () => {
    const ids = (await contacts()).data.contactos.map(({ id }: { id: number }) => id)
    return [3, 4].filter(id => ids.includes(id))
  }
  const choose = (client: TestClient, body: object) => client.json('PUT', `${API}/soporte-config`, body)
  expect((await choose(agent!, { roles_visibles: [], chat_habilitado: false })).status).toBe(403)
  expect(await found()).toEqual([3, 4])
  await choose(admin!, { roles_visibles: ['Coordinador'], chat_habilitado: true })
  expect(await found()).toEqual([3])
  // The same people under another name.
  const { id, permissions } = asTenant(2, () => roles.first({ name: 'Coordinador' })!)
  expect((await admin!.json('PUT', `/roles/${id}`, { name: 'Coordinación', permissions })).status).toBe(200)
  // Renaming the role must not undo the choice, though it was made by name.
  expect(await found()).toEqual([3])
  const write = (usuario_id: number) =>
    paula.json('POST', '/portal-soporte/chat/api/crear-directa', { usuario_id, tipo: 'interno' })
  const written = await write(3)
  expect([(await write(95)).status, written.status]).toEqual([404, 200])
  // Names and pictures, and nothing else that colleagues know of each other.
  const told = JSON.stringify([written.data, (await contacts()).data])
  expect(told).toContain('Camila')
  expect(told).not.toMatch(/coordinador@|"roles"/)
  // Nobody would read what is written to somebody who has left.
  const { id: chat } = written.data.conversacion
  const say = async () =>
    (
      await paula.json('POST', `/portal-soporte/chat/api/conversaciones/${chat}/enviar-mensaje`, {
        contenido: 'Hola',
      })
    ).status
  expect(await say()).toBe(200)
  asTenant(2, () => users.update(3, { estado_usuario: 'Inactivo' }))
  // `mustBeRead` refuses: the conversation is direct and its one other person can no longer chat.
  expect(await say()).toBe(422)
  await choose(admin!, { roles_visibles: [], chat_habilitado: false })
  expect((await contacts()).status).toBe(403)
})
