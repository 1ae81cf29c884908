/*
 * Checks the notification history through a running test server: copies reported by open pages,
 * their expiry, ownership, and what the server keeps for absent users. Requests go through
 * signed-in sessions, while notify and announce are called directly inside a tenant. Each test
 * begins with a reset, so the exact counts don't depend on what ran before.
 */
import { beforeEach, expect, it } from 'vitest'
import type { StoredNotification } from '@/shell/notifications/storedNotification'
import { asTenant } from '../core/context'
import { startTestServer } from '../core/testing'
import { announce } from '../servicedesk/incidents/announce'
import { incidents } from '../servicedesk/incidents/records'
import { notify } from './notify'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const copy = {
  tipo: 'aprobacion',
  titulo: 'Solicitud aprobada',
  mensaje: 'Turno del lunes',
  datos: { url: '/x' },
}

it('keeps one copy of what several tabs of a user report, and one for each user', async () => {
  const agent = await server.signIn('agente')
  const coordinator = await server.signIn('coordinador')
  // Three posts leave two records: the agent's second is dropped as a repeat, while the
  // coordinator's same text counts separately.
  for (const tab of [agent, agent, coordinator]) await tab.json('POST', '/notificaciones', copy)
  const found = async (user: typeof agent) =>
    (await user.visit('/notificaciones?search=turno del lunes')).props.notificaciones.data
  expect(await found(agent)).toMatchObject([{ ...copy, leida: false }])
  expect(await found(coordinator)).toHaveLength(1)
})

it('tells of the same again later, and forgets it after some weeks', async () => {
  const agent = await server.signIn('agente')
  const found = async () =>
    (await agent.visit('/notificaciones?search=turno del lunes')).props.notificaciones.data.length
  const day = 86_400_000
  await agent.json('POST', '/notificaciones', copy)
  // Eleven seconds are enough for the same text to count as a new event. Both copies are still
  // there at 30 days and gone at 62.
  await server.control('clock', { offset: 11_000 })
  await agent.json('POST', '/notificaciones', copy)
  expect(await found()).toBe(2)
  await server.control('clock', { offset: 30 * day })
  expect(await found()).toBe(2)
  await server.control('clock', { offset: 62 * day })
  expect(await found()).toBe(0)
})

it('lets nobody touch another user’s history', async () => {
  const agent = await server.signIn('agente')
  const [first] = (await agent.visit('/notificaciones')).props.notificaciones.data
  const coordinator = await server.signIn('coordinador')
  await coordinator.json('DELETE', '/notificaciones/eliminar', { ids: [first.id] })
  await coordinator.json('POST', '/notificaciones/leer', { ids: [first.id] })
  // Comparing the whole record shows that the coordinator's calls neither deleted it nor changed
  // its read mark. The agent's own delete then works, so it was ownership that stopped the first
  // one.
  expect((await agent.visit('/notificaciones')).props.notificaciones.data[0]).toEqual(first)
  await agent.json('DELETE', '/notificaciones/eliminar', { ids: [first.id] })
  expect((await agent.visit('/notificaciones')).props.notificaciones.data[0].id).not.toBe(first.id)
})

it('keeps what came while nobody listened, once for each who may know, for the next page', async () => {
  const missed = async (name: string, from = 0) =>
    (await (await server.signIn(name)).json('GET', `/notificaciones/perdidas?desde=${from}`)).data
      .notificaciones
  const titles = async (name: string) =>
    (await missed(name)).map(({ titulo, datos }: StoredNotification) => [titulo, datos.url])
  const coordinator = await server.signIn('coordinador')
  const closed = { tipo: 'info', titulo: 'Tu turno', mensaje: 'Cambió', url: '/x', usuario_id: 4 }
  // Signing in opens no listening page, so the server has to keep this itself. It is meant for
  // user 4 alone, hence the coordinator's empty list.
  asTenant(2, () => notify(closed))
  expect(await titles('agente')).toEqual([['Tu turno', '/x']])
  expect(await titles('coordinador')).toEqual([])

  // Of an incident hears whoever may open it.
  asTenant(2, () => announce(incidents.findOrFail(1001), '.ticket.cerrado', { resultado: 'exitoso' }))
  expect(await titles('coordinador')).toMatchObject([['✅ Ticket Cerrado (Exitoso)', expect.any(String)]])
  expect(await titles('bodega')).toEqual([])

  const [first] = await missed('coordinador')
  // The id given as desde is itself left out, so a page can pass the last one it has seen.
  expect(await missed('coordinador', first.id)).toEqual([])
  await coordinator.json('POST', '/notificaciones/leer', { ids: [first.id] })
  // Each call to missed signs in anew, so the read mark holds for the user and not just for one
  // session.
  expect(await missed('coordinador')).toEqual([])
})
