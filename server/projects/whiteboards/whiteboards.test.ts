// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'
import { drawings, whiteboards } from '../records'

const server = await startTestServer()
const [lead, agent] = await Promise.all(['coordinador', 'agente'].map(name => server.signIn(name)))
const BOARD = '/proyectos/pizarron/1'
/**
 * Reads through the route and not from the store, so the checks see the drawing as a visitor's
 * page would receive it.
 */
const drawn = async (at = BOARD) => (await lead!.json('GET', `${at}/dibujo`)).data

const box = { id: 'a', version: 1, versionNonce: 1, type: 'rectangle', x: 0, y: 0, width: 9, height: 9 }
const picture = (dataURL: string) => ({ id: 'p', mimeType: 'image/png', dataURL })

it('keeps what every viewer can open, and heals boards that hold anything else', async () => {
  const before = (await drawn()).elementos.length
  // Four elements that must not be kept: a line and a text without the fields they need, an
  // embedded page, and a box without any size.
  const bad = [
    { ...box, id: 'line', type: 'line' },
    { ...box, id: 'text', type: 'text' },
    { ...box, id: 'page', type: 'embeddable', link: 'https://evil.test' },
    { ...box, id: 'dot', width: 0, height: 0 },
  ]
  const archivos = { near: picture('data:image/png;base64,iVBORw0'), far: picture('http://evil.test/x.png') }
  await agent!.json('PUT', `${BOARD}/dibujo`, { elementos: [box, ...bad], archivos })
  // Only the good box is added. Of the two pictures, the one carrying its data stays and the one
  // pointing to an address elsewhere is dropped.
  expect((await drawn()).elementos).toHaveLength(before + 1)
  expect(Object.keys((await drawn()).archivos)).toEqual(['near'])

  const stored = drawings.of(2).find(1)!
  // Written past the route, so the bad elements really are in the store. The count below holds
  // only if reading sorts them out too.
  drawings.of(2).update(1, { elementos: [...stored.elementos, ...bad] })
  expect((await drawn()).elementos).toHaveLength(before + 1)
  // Somebody shrank it to nothing: it goes for all.
  await agent!.json('PUT', `${BOARD}/dibujo`, {
    elementos: [{ ...box, version: 2, width: 0, height: 0, isDeleted: true }],
  })
  // A removed element may stay in the list marked as deleted, so only the others are counted. The
  // higher version lets the removal win over the stored box.
  expect((await drawn()).elementos.filter((one: { isDeleted?: boolean }) => !one.isDeleted)).toHaveLength(
    before,
  )
})

it('begins a board with a template', async () => {
  await lead!.json('PUT', BOARD, { es_plantilla: true })
  const { data: templates } = await lead!.json('GET', '/proyectos/pizarron/plantillas')
  expect(templates).toEqual([{ id: 1, nombre: 'Recorrido de la señal' }])
  await lead!.json('POST', '/proyectos/pizarron', { nombre: 'Otro hotel', plantilla_id: 1 })
  const { id } = whiteboards.of(2).first({ nombre: 'Otro hotel' })!
  // Both drawings are read the same way, so the new board must show exactly what its template
  // shows.
  expect((await drawn(`/proyectos/pizarron/${id}`)).elementos).toEqual((await drawn()).elementos)
})

it('leads whoever is invited to the boards that are theirs', async () => {
  const guest = await server.signIn('bodega')
  const boards = async () => (await guest.visit('/proyectos/pizarron')).props
  // Without an invitation the list still opens, but it is empty.
  expect((await boards()).pizarrones.data).toEqual([])
  await lead!.json('PUT', BOARD, { invitados_ids: [83] })
  const { pizarrones, canCreate, permissionRouteMap } = await boards()
  expect(pizarrones.data).toMatchObject([{ id: 1, canManage: false }])
  // The invited person may not create boards, yet gets the way to them in the menu.
  expect([canCreate, 'ver pizarrones' in permissionRouteMap]).toEqual([false, true])
})
