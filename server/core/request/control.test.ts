/*
 * Drives one shared test server through its control calls, which reset the demo company, break or
 * delay answers, move the clock and list the writes that took effect. With these the tests stage
 * lost answers, repeated and simultaneous writes, and resets in the middle of a request. Most then
 * compare the stored areas or the listed effects with what a single write would leave.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { localDay } from '../days'
import { startTestServer } from '../testing'

const server = await startTestServer()
// The promise is returned, so each test waits until the reset is done.
beforeEach(() => server.control('reset', {}))

const effects = async () =>
  (await server.control('effects')).map(
    ({ method, path }: { method: string; path: string }) => `${method} ${path}`,
  )

it('answers a repeated write with the first answer and does nothing twice', async () => {
  const admin = await server.signIn('admin')
  const key = { 'Idempotency-Key': 'a-1' }
  // `drop` loses the answer but not the write: the send rejects, yet the area exists.
  await server.control('fault', { method: 'post', path: '/areas', drop: true })
  await expect(admin.send('POST', '/areas', { nombre_area: 'Postventa' }, key)).rejects.toThrow()

  const again = await admin.request('POST', '/areas', { body: { nombre_area: 'Postventa' }, headers: key })
  expect([again.status, again.headers.get('Idempotent-Replayed')]).toEqual([303, 'true'])
  const list = await admin.visit('/areas?search=postventa')
  expect(list.props.areas.data).toHaveLength(1)
  expect(list.props.flash).toMatchObject({ success: 'Área creada exitosamente.', escritura: 'a-1' })
  expect(await effects()).toEqual(['POST /areas'])

  // The same key from another user is no replay: the write is judged on its own and refused.
  const other = await server.signIn('coordinador')
  const taken = await other.json('POST', '/areas', { nombre_area: 'Postventa' }, key)
  expect([taken.status, taken.headers.has('Idempotent-Replayed')]).toEqual([422, false])
})

it('makes one record of a form that was corrected after its answer got lost, and says where it is', async () => {
  const admin = await server.signIn('admin')
  // The key changes with the name while `X-Filling` stays, so a corrected name counts as a new
  // write from the same form.
  const send = (nombre_area: string, filling: string) => {
    const headers = { 'Idempotency-Key': `${filling}_${nombre_area}`, 'X-Filling': filling }
    return admin.send('POST', '/areas', { nombre_area }, headers)
  }
  // A refused write leaves the filling open: the next send with f-1 succeeds.
  expect((await send('', 'f-1')).props.errors.nombre_area).toBeDefined()
  expect((await send('Postventa', 'f-1')).props.flash.success).toBe('Área creada exitosamente.')
  const corrected = await send('Posventa', 'f-1')
  expect(corrected.props.errors.ya_registrado).toContain('Ya se registró')
  // Both spellings contain "venta", so a single hit proves that the corrected one wasn't stored as
  // well.
  const { data } = (await admin.visit('/areas?search=venta')).props.areas
  expect(data).toHaveLength(1)
  expect(corrected.props.errors.registrado_en).toBe(`/areas/${data[0].id}/edit`)

  // A side call gets what the first answer said.
  const call = (nombre_area: string) =>
    admin.json('POST', '/areas', { nombre_area }, { 'Idempotency-Key': nombre_area, 'X-Filling': 'f-2' })
  const [first, second] = await Promise.all([call('Bodega'), call('Bodegas')])
  expect(second).toMatchObject({ status: 422, data: { respuesta_anterior: { area: first.data.area } } })
  // A new filling may store the name that was refused under f-1.
  expect((await send('Posventa', 'f-3')).props.errors).toEqual({})
})

it('lets two copies of a write that arrive together take effect once, and a failed one be tried again', async () => {
  const admin = await server.signIn('admin')
  const key = { 'Idempotency-Key': 'a-2' }
  // If this 422 were kept under the key, both sends below would get it back instead of an area.
  expect((await admin.json('POST', '/areas', {}, key)).status).toBe(422)
  const create = () => admin.json('POST', '/areas', { nombre_area: 'Garantías' }, key)
  const [first, second] = await Promise.all([create(), create()])
  expect(first.data.area).toEqual(second.data.area)
  expect(await effects()).toEqual(['POST /areas'])
})

it('breaks the answers that a test asks for, as often as it says', async () => {
  const admin = await server.signIn('admin')
  // The pattern covers `/areas`, and the fault is used up after two requests, so the third gets
  // 200.
  await server.control('fault', { path: '/ar*', status: 500, times: 2, delay: 20 })
  const statuses = []
  for (let count = 0; count < 3; count++) statuses.push((await admin.json('GET', '/areas')).status)
  expect(statuses).toEqual([500, 500, 200])
})

it('moves the clock, and brings the demo company back', async () => {
  const admin = await server.signIn('admin')
  await server.control('clock', { offset: 86_400_000 })
  const { area } = (await admin.json('POST', '/areas', { nombre_area: 'Mañana' })).data
  // The offset is a day, 86,400,000 ms; the lower bound leaves room for the time that the requests
  // take.
  expect(Date.parse(area.created_at) - Date.now()).toBeGreaterThan(80_000_000)
  await admin.json('DELETE', '/areas/1')
  await server.control('reset', {})
  // Signing in again is needed because a reset ends earlier sessions. With 50 to a page, all 12
  // areas come at once, so area 1 can't hide on a later page.
  const { data, meta } = (await (await server.signIn('admin')).json('GET', '/areas?per_page=50')).data
  expect(meta.total).toBe(12)
  expect(data.some(({ id }: { id: number }) => id === 1)).toBe(true)
  expect(await effects()).toEqual([])
})

it('lets nothing of a page from before reach the demo company that was brought back', async () => {
  const admin = await server.signIn('admin')
  // The delay holds this delete until after the reset, when its session is gone: hence the 401.
  await server.control('fault', { path: '/areas/1', delay: 300 })
  const late = admin.json('DELETE', '/areas/1')
  const underWay = admin.json('DELETE', '/areas/2')
  await server.control('reset', {})
  // Its status isn't checked; what counts is that no effect remains after the reset.
  await underWay
  expect((await late).status).toBe(401)
  expect(await effects()).toEqual([])
})

it('is closed unless the server was told to open it', async () => {
  await server.restart({ control: false })
  const visitor = server.visitor()
  expect((await visitor.json('GET', '/__control/effects')).status).toBe(404)
  // The next test's beforeEach needs the control calls open again.
  await server.restart()
})

it('begins the demo company anew with the dates of the day, also for a run that goes on after midnight', async () => {
  const tomorrow = Date.now() + 86_400_000
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => tomorrow)
  try {
    // beforeEach has already filled the company with today's dates, so this second reset has to
    // come after the clock is mocked.
    await server.control('reset', {})
    const technician = await server.signIn('tecnico')
    const { props } = await technician.visit('/qpl/mi-panel/incidentes/101')
    // The visit was agreed for today.
    expect(props.incidente.fecha_agendamiento_2).toBe(localDay(tomorrow))
  } finally {
    clock.mockRestore()
  }
})
