/*
 * Runs the technician's pages against a real test server, signed in as different people. Every
 * test starts from the same demo data, so the ids in the expectations are those of the demo: the
 * day holds 2, 5 and 10 at first, and 10 is finished. Changing the demo tickets or the day's
 * entries means changing the numbers here.
 */
import { beforeEach, expect, it } from 'vitest'
import { destinationOf } from '@/fieldservice/model/place'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import type { FieldServiceJornadaItem } from '@/fieldservice/technician/jornadaItem'
import { startTestServer, type TestClient } from '../../core/testing'
import { clients, fieldTickets } from '../records'

/**
 * One server serves all tests, which is why the data has to be reset between them.
 */
const server = await startTestServer()
const PANEL = '/fieldservice/2/mi-panel'
const DAY = `${PANEL}/mi-jornada`
let technician: TestClient

// The sign-in follows the reset and is repeated for every test.
beforeEach(async () => {
  await server.control('reset', {})
  technician = await server.signIn('tecnico')
})

/**
 * The default client is read at the call, so it is the one signed in for the current test.
 */
const dayOf = async (client = technician) =>
  ((await client.visit(DAY)).props.items as FieldServiceJornadaItem[]).map(({ jornada_id, data }) => ({
    entry: jornada_id,
    ticket: data!.id,
    isClosed: data!.cerrado,
  }))
const ticketsOf = (props: Record<string, unknown>) =>
  (props.tickets as { data: FieldServiceTicketRecord[] }).data.map(({ id }) => id)

it('takes own open tickets into the day once, keeps its order, and clears what is closed', async () => {
  // Ticket 6 is a colleague's, 13 is closed.
  await technician.send('POST', `${DAY}/agregar`, { tickets: [3, 1, 2, 6, 13, 3] })
  // The demo's three come first, then 3 and 1 as chosen. 2 was there already, and the second 3
  // adds nothing.
  const before = await dayOf()
  expect(before.map(({ ticket }) => ticket)).toEqual([2, 5, 10, 3, 1])

  // Reversed, the tickets stand as 1, 3, 10, 5, 2.
  const wanted = before.map(({ entry }) => entry).reverse()
  await technician.json('POST', `${DAY}/reordenar`, { orden: wanted })
  expect((await dayOf()).map(({ entry }) => entry)).toEqual(wanted)

  const colleague = await server.signIn('tecnico2')
  // The colleague's request raises no error but must leave all five entries in place.
  await colleague.send('DELETE', `${DAY}/${wanted[0]}`)
  expect(await dayOf()).toHaveLength(5)
  await technician.send('DELETE', `${DAY}/${wanted[0]}`)
  await technician.send('POST', `${DAY}/limpiar`)
  // The owner removed 1, the first of the reversed order, and clearing took the finished 10.
  expect((await dayOf()).map(({ ticket }) => ticket)).toEqual([3, 5, 2])
})

it('shows a technician nobody else’s tickets, and no other company’s', async () => {
  const { props } = await technician.visit(`${PANEL}/tickets`)
  // sort() without a comparison orders as text, which equals the order of numbers for these ids; a
  // 10 among them would come right after 1.
  expect(ticketsOf(props).sort()).toEqual([1, 2, 3, 4, 5])
  expect(ticketsOf((await technician.visit(`${PANEL}/tickets?filtro=manana`)).props)).toEqual([4])
  expect(ticketsOf((await technician.visit(`${PANEL}/historial`)).props).sort()).toEqual([10, 13])
  expect(ticketsOf((await technician.visit(`${PANEL}/historial?filtro=exitoso`)).props)).toEqual([10])
  // A colleague's ticket is refused, whereas the other company's panel is not found at all.
  expect((await technician.json('GET', `${PANEL}/tickets/6`)).status).toBe(403)
  expect((await technician.json('GET', '/fieldservice/1/mi-panel/tickets')).status).toBe(404)
})

it('copies a technician’s own tickets to their phone, with the clients that they visit', async () => {
  type Row = { id: number; cliente_id: number }
  // A client without tickets, so that the coordinator surely has one more than the technician
  // visits.
  clients.of(2).create({ nombre: 'Notaría Prat', activo: true })
  const pull = async (name: string): Promise<Record<'fs_tickets' | 'fs_clientes', Row[]>> =>
    (await (await server.signIn(name)).json('GET', '/api/offline-sync/fieldservice/initial')).data
  const { fs_tickets: tickets, fs_clientes: visited } = await pull('tecnico')
  expect(tickets.map(({ id }) => id)).toEqual([1, 2, 3, 4, 5, 10, 13])
  // Compared as sets, since several tickets may belong to one client.
  expect(new Set(visited.map(({ id }) => id))).toEqual(new Set(tickets.map(({ cliente_id }) => cliente_id)))
  const all = await pull('coordinador')
  expect(all.fs_tickets.length).toBeGreaterThan(tickets.length)
  expect(all.fs_clientes.length).toBeGreaterThan(visited.length)
})

it('sends a technician to the client itself where no site was chosen', async () => {
  const { id, direccion } = clients.of(2).update(1, { direccion: 'Bandera 140', telefono: '+56222222222' })
  // Without a site, the address and the phone number have to come from the client.
  fieldTickets.of(2).update(1, { cliente_id: id, punto_servicio_id: null })
  const { ticket, contactos } = (await technician.visit(`${PANEL}/tickets/1`)).props
  expect(destinationOf(ticket)).toBe(direccion)
  expect(contactos).toMatchObject([{ datos: [{ tipo: 'telefono', valor: '+56222222222' }] }])
})

it('gives the route an address only where somebody entered one', async () => {
  await technician.send('POST', `${DAY}/agregar`, { tickets: [1] })
  const { props } = await technician.visit(`${PANEL}/optimizar-rutas`)
  // The array must match in length as well, so this also proves that the finished ticket 10 is not
  // offered.
  expect(props.tickets).toMatchObject([
    { id: 2, direccion_completa: expect.stringContaining('Av. Pajaritos 3120, Maipú') },
    { id: 5, direccion_completa: expect.stringContaining('Alameda 1340') },
    { id: 1, latitud: -33.4243 },
  ])
})
