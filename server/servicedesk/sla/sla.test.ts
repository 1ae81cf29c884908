/*
 * Plays the SLA rules and clocks through a test server, as coordinator and as admin, and moves the
 * server's clock instead of waiting. The rule is saved before the incident, since the clock copies
 * its limits when the incident is saved.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const HOUR = 3_600_000
const server = await startTestServer()
let desk: TestClient
beforeEach(async () => {
  await server.control('reset', {})
  desk = await server.signIn('coordinador')
})

const rule = {
  categoria: 'otros',
  prioridad: 'critica',
  minutos_respuesta: 30,
  minutos_resolucion: 120,
  estados_pausa: ['pendiente_cliente'],
  activo: true,
}

it('measures new incidents against the rule that is in force', async () => {
  await desk.visit('/qpl/sla')
  await desk.send('POST', '/qpl/sla', rule)
  const admin = await server.signIn('admin')
  await admin.visit('/qpl/incidentes/create')
  const opening = { codigo_comercio: 'C-1001', prioridad: 'critica', agente_id: 4, incidente: 'TK-SLA' }
  const opened = await admin.send('POST', '/qpl/incidentes', opening)
  const { id, sla } = opened.props.incidente
  expect(sla).toMatchObject({ respuesta: { limite: 30, terminado: false }, resolucion: { limite: 120 } })

  const at = `/qpl/incidentes/${id}`
  const state = async () => (await admin.visit(at)).props.incidente.sla
  const late = async () =>
    (await desk.visit('/qpl/sla')).props.vencidos.find((one: { id: number }) => one.id === id)
  // Sixty minutes against a limit of 30 make the answer 30 late, while the resolution still has
  // time until 120.
  await server.control('clock', { offset: HOUR })
  expect(await late()).toMatchObject({ plazo: 'respuesta', atraso: 30 })

  await admin.send('POST', `${at}/actividades`, { descripcion: 'No contesta' })
  // The activity fixes the answering time at 60 minutes: finished, and so no longer on the late
  // list.
  expect((await state()).respuesta).toMatchObject({ minutos: 60, terminado: true })
  expect(await late()).toBeUndefined()

  // The merchant's own time doesn't count.
  await admin.send('POST', `${at}/cambiar-estado`, { estado: 'pendiente_cliente' })
  // Offsets count from the start, not from the previous one. The pause has lasted 29 hours here,
  // yet the resolution stays at 60 minutes.
  await server.control('clock', { offset: 30 * HOUR })
  expect(await state()).toMatchObject({ en_pausa: true, resolucion: { minutos: 60, vence: null } })
  await admin.send('POST', `${at}/cambiar-estado`, { estado: 'en_proceso' })
  // Two hours after the pause ended at 30, the clock shows 60 + 120 = 180 minutes, 60 above the
  // limit.
  await server.control('clock', { offset: 32 * HOUR })
  expect(await late()).toMatchObject({ plazo: 'resolucion', atraso: 60 })

  await admin.send('POST', `${at}/cambiar-estado`, { estado: 'incomunicable' })
  expect((await state()).resolucion).toMatchObject({ minutos: 180, terminado: true })
  expect(await late()).toBeUndefined()
})

it('leaves incidents alone whose rule is inactive', async () => {
  await desk.visit('/qpl/sla')
  await desk.send('POST', '/qpl/sla', { ...rule, activo: false })
  const admin = await server.signIn('admin')
  await admin.visit('/qpl/incidentes/create')
  const opening = { codigo_comercio: 'C-1001', prioridad: 'critica', agente_id: 4, incidente: 'TK-SLA' }
  // ruleFor passes over inactive rules, so no clock is made and slaOf gives null.
  expect((await admin.send('POST', '/qpl/incidentes', opening)).props.incidente.sla).toBeNull()
})
