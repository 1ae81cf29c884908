/*
 * Checks who can open stored files under /storage, from upload to deletion. The tests go through
 * the real routes of one test server: they sign in by name, send a form, take the file's path from
 * the reply and then ask for that path as several people. `whoOpens` does the asking and gives
 * back the names that got in, so an expectation reads as a list of people. The server is shared by
 * the tests and reset before each, so none depends on what another left behind.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../core/testing'
import { fieldPortalPeople } from '../fieldservice/portal/customers'
import { servicePoints } from '../fieldservice/records'

const server = await startTestServer()
const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 1, 2, 3])
const photo = () => new File([JPEG], 'retiro.jpg', { type: 'image/jpeg' })

beforeEach(() => server.control('reset', {}))

/**
 * Uses `append`, so a value may be text or a File, and bracketed names such as
 * `series_retiradas[0][serie]` go out just as written.
 */
function form(fields: Record<string, string | File>): FormData {
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, value)
  return body
}

/**
 * Shared by the incident closing and the field service closing; each test adds its own photo
 * fields. The stated count of 1 goes with the single serial.
 */
const closing = {
  resultado_cierre: 'exitoso',
  cantidad_equipos_retirados: '1',
  nombre_entrega: 'Rosa Henríquez',
  contacto_entrega: '+56981234410',
  tipo_contacto: 'telefono',
  'series_retiradas[0][serie]': 'px1001',
  'series_retiradas[0][modelo]': '',
}

/**
 * Asks as everybody at once, yet the names come back in the order of `people`, because Promise.all
 * keeps it. "nadie" is a visitor without a session. Any status but 200 counts as not opened.
 */
async function whoOpens(path: string, people: string[]) {
  const opening = people.map(async name => {
    const client = name === 'nadie' ? server.visitor() : await server.signIn(name)
    const { status } = await client.request('GET', `/storage/${path}`)
    return status === 200 ? [name] : []
  })
  return (await Promise.all(opening)).flat()
}
/**
 * Expected lists below must keep this order, since toEqual compares arrays position by position.
 */
const EVERYBODY = ['tecnico', 'tecnico2', 'agente', 'coordinador', 'bodega', 'nuevo', 'sur', 'nadie']

it('opens photos and receipts of a visit to those who read its incident, and to nobody else', async () => {
  const technician = await server.signIn('tecnico')
  await technician.visit('/qpl/mi-panel/incidentes/103')
  const uploaded = (
    await technician.json('POST', '/qpl/mi-panel/upload-foto-cierre', form({ tipo: 'serie', foto: photo() }))
  ).data.path
  // The photo is uploaded but no visit holds it yet, so it opens just for the technician who sent
  // it.
  expect(await whoOpens(uploaded, EVERYBODY)).toEqual(['tecnico'])

  // One photo travels with the form and the other is named by the path of the earlier upload; the
  // visit must end up with both, hence the two expected below.
  const sent = form({ ...closing, 'fotos_retiro[]': photo(), 'fotos_retiro_paths[0]': uploaded })
  const { incidente } = (await technician.send('POST', '/qpl/mi-panel/cerrar/103', sent)).props
  const [visit] = incidente.historial_visitas.visitas
  expect(visit.fotos).toHaveLength(2)
  // The warehouse sees the terminal by its photos.
  for (const path of visit.fotos)
    expect(await whoOpens(path, EVERYBODY)).toEqual(['tecnico', 'agente', 'coordinador', 'bodega'])
  // The receipt does not stand in the warehouse's record of the terminal, so "bodega" is missing
  // here although it opened the photos.
  expect(await whoOpens(incidente.cues[0].pdf_path, EVERYBODY)).toEqual(['tecnico', 'agente', 'coordinador'])

  const reply = await technician.request('GET', `/storage/${visit.fotos[0]}`)
  // Its device shows it without a connection, too.
  expect(reply.headers.get('Cache-Control')).toBe('private, no-cache')
})

it('gives out an attachment under its name, and deletes it for good', async () => {
  const agent = await server.signIn('agente')
  const at = '/qpl/incidentes/113'
  await agent.visit(at)
  const file = new File(['Contrato'], 'contrato.txt', { type: 'text/plain' })
  const { props } = await agent.send('POST', `${at}/adjuntos`, form({ archivo: file }))
  const { id, path } = props.incidente.adjuntos[0]
  const reply = await agent.request('GET', `/storage/${path}`)
  expect([await reply.text(), reply.headers.get('Content-Disposition')]).toEqual([
    'Contrato',
    expect.stringContaining('contrato.txt'),
  ])
  // This incident is read by the other technician: "tecnico2" gets in and "tecnico" does not, the
  // reverse of incident 103.
  expect(await whoOpens(path, EVERYBODY)).toEqual(['tecnico2', 'agente', 'coordinador'])
  await agent.send('DELETE', `${at}/adjuntos/${id}`)
  // The same path is asked for again by those who could open it a moment ago, which shows that no
  // access outlives the attachment.
  expect(await whoOpens(path, EVERYBODY)).toEqual([])
})

it('shows field service’s photos to the technician and to the customer of the place', async () => {
  const technician = await server.signIn('tecnico')
  const list = '/fieldservice/2/mi-panel/tickets'
  type Listed = { id: number; estado: string; punto_servicio: { id: number } }
  const { tickets } = (await technician.visit(list)).props
  const PHARMACY = 3
  // The ticket must still be open to be closed below. The pattern tests how the state begins, so
  // longer states that start with either word are left out too.
  const { id } = tickets.data.find(
    ({ punto_servicio, estado }: Listed) =>
      punto_servicio.id === PHARMACY && !/^(resuelto|cerrado)/.test(estado),
  )
  const at = `${list}/${id}`
  await technician.visit(at)
  const sent = form({ ...closing, 'fotos_serie[0]': photo() })
  const { ticket } = (await technician.send('POST', `${at}/cerrar`, sent)).props
  // The visit just closed is the last in the history; earlier ones may have photos of their own.
  const [path] = ticket.historial_visitas.at(-1).fotos
  expect(await whoOpens(path, EVERYBODY)).toEqual(['tecnico', 'coordinador'])

  const customer = server.visitor()
  const opensIt = async () => (await customer.request('GET', `/storage/${path}`)).status === 200
  const portal = '/portal-fieldservice/login'
  await customer.visit(portal)
  // Opening the login page gives her a session but no access; that comes with the sign-in.
  expect(await opensIt()).toBe(false)
  await customer.send('POST', portal, { email: 'local@velora.test', password: 'velora-demo' })
  expect(await opensIt()).toBe(true)
  // The shop was sold, and she works for the new owner.
  const { cliente_id } = servicePoints.of(2).findOrFail(PHARMACY)
  // Hands the place to another customer, 2 if it was 1 and otherwise 1, while her session goes on.
  // Access has to follow the current owner and not the moment of signing in.
  servicePoints.of(2).update(PHARMACY, { cliente_id: cliente_id === 1 ? 2 : 1 })
  expect(await opensIt()).toBe(false)
  // The owner is put back first, so that the next refusal can come just from her being tied to
  // place 1 instead of 3.
  servicePoints.of(2).update(PHARMACY, { cliente_id })
  fieldPortalPeople.of(2).update(1, { punto_servicio_id: 1 })
  expect(await opensIt()).toBe(false)

  // The receipt's link opens without a session.
  const texts: string[] = (await server.control('outbox')).map(({ text }: { text: string }) => text)
  // Takes from each message its first link that has a query, cuts off the server's own address to
  // leave a path, and keeps the last one found.
  const [link = ''] = texts
    .flatMap(text => /https?:\S+\?\S+/.exec(text)?.[0].replace(server.url, '') ?? [])
    .slice(-1)
  const outsider: TestClient = server.visitor()
  expect(await (await outsider.request('GET', link)).text()).toMatch(/^%PDF/)
  // The same path without its query is refused, so it is the query that opens the receipt.
  expect((await outsider.request('GET', link.split('?')[0]!)).status).toBe(404)
})
