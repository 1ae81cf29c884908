/*
 * Tests GPS tracking, its settings and the two maps through a running test server, as a
 * coordinator and a technician. The tests share this server and its data, so what one changes is
 * there for the next, and a changed clock has to be set back.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const technician = await server.signIn('tecnico')

const HOUR = 3_600_000
/**
 * Asks anew at each call, because the answer depends on the server's clock and settings at that
 * moment.
 */
const isTracked = async () => (await technician.visit('/dashboard')).props.gpsTracking

it('follows a role only while the company does, on its days and in its hours', async () => {
  // A Wednesday at noon in Chile, wherever the test runs.
  const noon = Date.parse('2031-07-16T16:00:00Z')
  // The offset is added to real time, hence the subtraction of Date.now().
  await server.control('clock', { offset: noon - Date.now() })
  expect(await isTracked()).toBe(false)
  const { data } = await coordinator.json('POST', '/fieldservice/2/gps/empresa')
  expect(data).toMatchObject({ success: true, enabled: true })
  expect(await isTracked()).toBe(true)
  // Nine hours later it is 21:00 on the same working day, so the hour alone can be the reason.
  await server.control('clock', { offset: noon + 9 * HOUR - Date.now() })
  expect(await isTracked()).toBe(false)
  // Three days on it is Saturday noon: the hour would do, but the day doesn't.
  await server.control('clock', { offset: noon + 72 * HOUR - Date.now() })
  expect(await isTracked()).toBe(false)
  // Later tests need the real time again, as the newest positions are sought within the last day.
  await server.control('clock', { offset: 0 })
})

it('keeps one setting for each role', async () => {
  const { configuraciones } = (await coordinator.visit('/fieldservice/2/gps/configuracion')).props
  const { role: _role, ...first } = configuraciones[0]
  // Sends a copy of an existing setting: its role is taken already and an interval of 0 is too
  // short, so both fields must be reported together.
  const again = await coordinator.send('POST', '/fieldservice/2/gps/config', {
    ...first,
    interval_minutes: 0,
  })
  expect(Object.keys(again.props.errors)).toEqual(['role_id', 'interval_minutes'])
  // Saving a setting under its own role must not count as taking that role twice.
  await coordinator.send('PUT', `/fieldservice/2/gps/config/${first.id}`, { ...first, enabled: false })
  const after = (await coordinator.visit('/fieldservice/2/gps/configuracion')).props
  expect(after.configuraciones[0].enabled).toBe(false)
})

it('shows people and tickets on the map, and the trails of chosen days and people', async () => {
  const { ubicaciones, sinCoordenadas } = (await coordinator.visit('/fieldservice/2/mapa')).props
  expect(sinCoordenadas).toContainEqual(expect.objectContaining({ nombre: 'Farmacia Alameda', tickets: 2 }))
  expect(new Set(ubicaciones.map((one: { tipo_ubicacion: string }) => one.tipo_ubicacion))).toEqual(
    new Set(['usuario', 'ticket']),
  )
  // The early first day takes in the whole demo week, and without hasta the span runs to today.
  // User 5 has points in it too, so the filter has something to leave out.
  const path = '/fieldservice/2/gps/recorridos?usuario=6&desde=2000-01-01'
  const trails = (await coordinator.visit(path)).props
  expect(new Set(trails.ubicaciones.map((one: { user_id: number }) => one.user_id))).toEqual(new Set([6]))
  expect((await technician.json('GET', path)).status).toBe(403)
  expect((await coordinator.json('GET', '/fieldservice/3/mapa')).status).toBe(404)
})
