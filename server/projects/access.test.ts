// @vitest-environment node
import { afterAll, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Assets } from '../core/pages/assets'
import { coreRoutes } from '../core/request/coreRoutes'
import { loadParts } from '../core/request/parts'
import { startTestServer, type TestClient } from '../core/testing'

const server = await startTestServer()
/**
 * Taken from the program's own route parts, so a new route named proyectos.* whose path has one of
 * the parameters below joins these checks without being listed here.
 */
const routes = (await loadParts(coreRoutes({} as Assets))).filter(({ name }) => name.startsWith('proyectos.'))

/** What belongs to the hotel's project. */
const HOTEL: Record<string, number> = {
  proyecto: 1,
  tarea: 2,
  hito: 1,
  subtarea: 1,
  dependencia: 1,
  comentario: 1,
  documento: 1,
  invitado: 1,
  automatizacion: 1,
  pizarron: 1,
  estimacion: 1,
}

/** The routes that answer somebody who calls them directly, with nothing in their bodies. */
async function reachedBy(client: TestClient, ids = HOTEL): Promise<string[]> {
  const reached: string[] = []
  for (const { name, path, methods } of routes) {
    if (!/\{(proyecto|pizarron|estimacion)\}/.test(path)) continue
    // With HOTEL, a path like /proyectos/{proyecto}/tareas/{tarea} becomes /proyectos/1/tareas/2.
    // A parameter that ids doesn't name becomes 1.
    const address = path.replace(/\{(\w+)\}/g, (_, param) => String(ids[param] ?? 1))
    const [method] = methods
    const body = method === 'GET' ? undefined : {}
    const response = await client.request(method!, address, { body, headers: { Accept: 'application/json' } })
    // Everything but these three counts as reached, a validation error for the empty body too: it
    // shows that the caller wasn't turned away.
    if (![401, 403, 404].includes(response.status)) reached.push(name)
  }
  return reached
}

const socket = new WebSocket(`${server.url.replace('http', 'ws')}/app/velora`)
/**
 * The listener is set right after the socket is made, so the first message can't slip by; it
 * carries the socket_id that each channel request needs.
 */
const greeting = await new Promise<string>(done => socket.once('message', raw => done(String(raw))))
/**
 * The message's data is itself a string of JSON, so it takes two parses.
 */
const { socket_id } = JSON.parse(JSON.parse(greeting).data)
afterAll(() => socket.close())

/**
 * Only asks whether the client may join the private channel and never joins it; 200 is the one
 * answer that counts as yes.
 */
async function hears(client: TestClient, channel: string): Promise<boolean> {
  const body = { socket_id, channel_name: `private-${channel}` }
  return (await client.json('POST', '/broadcasting/auth', body)).status === 200
}

it('a project is closed to whoever has no part in it, by every way', async () => {
  const customer = server.visitor()
  await customer.request('GET', '/login')
  await customer.request('POST', '/portal-soporte/login', {
    body: { email: 'cliente@velora.test', password: 'velora-demo' },
  })
  const [foreign, expired] = await Promise.all(['sur', 'bodega'].map(name => server.signIn(name)))
  for (const client of [foreign!, expired!, customer]) {
    expect(await reachedBy(client)).toEqual([])
    // The channel asks accessTo by itself, apart from the routes, so a closed route says nothing
    // about it.
    expect(await hears(client, 'proyecto.1')).toBe(false)
    expect(await hears(client, 'pizarron.1')).toBe(false)
  }
})

it('a guest reaches the sections of the invitation, and reads in them', async () => {
  const guest = await server.signIn('nuevo')
  const { proyectos, permissionRouteMap } = (await guest.visit('/proyectos')).props
  expect(proyectos.data.map(({ id }: { id: number }) => id)).toEqual([1])
  expect(permissionRouteMap).toHaveProperty('ver proyectos')
  // Level read passes here, while a route that asks for work or manage, or for a tab outside the
  // invitation's sections, answers 403.
  expect((await reachedBy(guest)).sort()).toEqual([
    'proyectos.kanban',
    'proyectos.show',
    'proyectos.tareas.show',
  ])
  expect(await hears(guest, 'proyecto.1')).toBe(true)
  expect(await hears(guest, 'pizarron.1')).toBe(false)
  const { hitos } = (await guest.visit('/proyectos/1')).props
  expect(hitos[0]).not.toHaveProperty('responsables_ids')
  // The invitation is for project 1, so the same routes give nothing with project 2 in the path.
  expect(await reachedBy(guest, { ...HOTEL, proyecto: 2 })).toEqual([])
})

it("what belongs to one project isn't found in another", async () => {
  const lead = await server.signIn('coordinador')
  const reached = await reachedBy(lead, { ...HOTEL, proyecto: 2 })
  // Keeps the routes with a further parameter after {proyecto}. Those ids still come from HOTEL
  // and belong to project 1 while the path says 2, so none of them may be reached; routes with the
  // project alone may be.
  const nested = routes.filter(({ path }) => /^\/proyectos\/\{proyecto\}\/.*\{/.test(path))
  expect(nested.map(({ name }) => name).filter(name => reached.includes(name))).toEqual([])
})

it('whoever closes a project to themselves is led away from it', async () => {
  const [lead, newcomer] = await Promise.all(['coordinador', 'nuevo'].map(name => server.signIn(name)))
  const team = '/proyectos/3/miembros'
  // User 7 is the newcomer. A lider has level manage, which lets them change the team and so take
  // themselves out below.
  await lead!.json('POST', team, { user_ids: [7], rol: 'lider' })
  await newcomer!.visit('/proyectos/3')
  // Going back would end on a page that now refuses them, so the answer has to lead elsewhere.
  expect((await newcomer!.send('DELETE', team, { user_id: 7 })).url).toBe('/dashboard')
})

it('whoever is removed from a project that is open reads so in the list; a stranger is refused', async () => {
  const [lead, newcomer] = await Promise.all(['coordinador', 'nuevo'].map(name => server.signIn(name)))
  const team = '/proyectos/3/miembros'
  await lead!.json('POST', team, { user_ids: [7], rol: 'miembro' })
  // Opens the page before the removal, so that the next visit comes from the project's own
  // address, as with somebody who has it open.
  await newcomer!.visit('/proyectos/3')
  await lead!.json('DELETE', team, { user_id: 7 })
  const { url, props } = await newcomer!.visit('/proyectos/3')
  expect([url, props.flash.warning]).toEqual(['/proyectos', expect.stringMatching(/^Ya no participas en/)])
  // The last page is now the list, not the project, so the same address is refused like a
  // stranger's.
  expect((await newcomer!.visit('/proyectos/3')).component).toBe('shell/errors/403')
})

it('whoever is to answer for a project hears of it and gets into it', async () => {
  const [lead, technician] = await Promise.all(['coordinador', 'tecnico2'].map(name => server.signIn(name)))
  const TECHNICIAN = 6
  const { tipos, categorias } = (await lead!.visit('/proyectos/create')).props
  // The team is sent empty, so the technician's way in has to come from being named in
  // responsable_id.
  await lead!.json('POST', '/proyectos', {
    nombre: 'Mudanza',
    codigo: 'MUD-01',
    estado: 'planificacion',
    prioridad: 'media',
    responsable_id: TECHNICIAN,
    catalogos: { tipo: tipos[0].slug, categoria: categorias[0].slug },
    miembros: [],
  })
  const { notificaciones } = (await technician!.json('GET', '/notificaciones/perdidas?desde=0')).data
  expect(notificaciones).toMatchObject([{ titulo: 'Te sumaron a un proyecto' }])
  expect((await technician!.visit(notificaciones[0].url_accion)).props).toMatchObject({ canEdit: true })
})

it('a task whose person was taken out of the project goes on naming them', async () => {
  const lead = await server.signIn('coordinador')
  const { tareas, miembros } = (await lead.visit('/proyectos/1')).props
  // Needs somebody who is in the team and has a task: without a task that still points to them,
  // there would be nobody to name after the removal.
  const person = miembros.find(({ user_id }: { user_id: number }) =>
    tareas.some(({ asignados_ids }: { asignados_ids?: number[] }) => asignados_ids?.includes(user_id)),
  )
  // Empty before the removal, which shows that the entry found afterwards comes from it.
  expect((await lead.visit('/proyectos/1')).props.anteriores).toEqual([])
  await lead.json('DELETE', '/proyectos/1/miembros', { user_id: person.user_id })
  expect((await lead.visit('/proyectos/1')).props.anteriores).toMatchObject([
    { user_id: person.user_id, usuario: { nombre: person.usuario.nombre, activo: false } },
  ])
})
