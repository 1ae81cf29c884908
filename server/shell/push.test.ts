/*
 * Runs push subscriptions through a test server with only the sending itself replaced, so the
 * calls of `send` show who would be reached. The delivery tests sign users in, subscribe a made-up
 * browser and then cause a push, by an incoming message or by `pushTo` directly. They count calls
 * from zero, which is why the mock is cleared before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { WebPushError } from 'web-push'
import { asTenant } from '../core/context'
import { users } from '../core/staff'
import { startTestServer } from '../core/testing'
import { pushTo } from './webPush'

/**
 * `vi.mock` is lifted above the imports, so `send` has to come from `vi.hoisted` to exist by then.
 */
const { send } = vi.hoisted(() => ({ send: vi.fn(async (..._sent: unknown[]) => ({})) }))
// The rest of the library stays real, such as the `WebPushError` that a test below rejects with.
vi.mock('web-push', async original => ({ ...(await original<object>()), sendNotification: send }))

const server = await startTestServer()
beforeEach(async () => {
  await server.control('reset', {})
  send.mockClear()
})

const browser = (name: string) => ({
  endpoint: `https://push.test/${name}`,
  keys: { p256dh: 'p', auth: 'a' },
})
/** Rosa writes to the agent Felipe. */
const rosaWrites = () =>
  server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56981234410', mensaje: '¿Siguen ahí?' })

it('keeps its key over restarts, since subscriptions are bound to it', async () => {
  const key = async () =>
    (await (await server.signIn('agente')).json('GET', '/push/vapid-key')).data.public_key
  const first = await key()
  // An uncompressed P-256 public key: one leading byte and two coordinates of 32 bytes each.
  expect(Buffer.from(first, 'base64url')).toHaveLength(65)
  await server.restart()
  expect(await key()).toBe(first)
})

it('pushes to the browsers of the one concerned, until they give the subscription up', async () => {
  const agent = await server.signIn('agente')
  // The service worker renews without a token.
  const renewed = await agent.json('POST', '/push/subscribe', browser('1'), { 'X-CSRF-TOKEN': '' })
  expect(renewed.status).toBe(200)
  await rosaWrites()
  const [target, payload] = send.mock.calls[0] ?? []
  expect(target).toEqual(browser('1'))
  expect(JSON.parse(String(payload))).toMatchObject({
    body: '¿Siguen ahí?',
    url: '/whatsapp/chat-oficial?chat=1',
  })

  // Only the next send fails. Status 410 says that the subscription is gone for good, so it is
  // dropped and the count falls to 0.
  send.mockRejectedValueOnce(new WebPushError('Gone', 410, {}, '', browser('1').endpoint))
  await rosaWrites()
  expect((await agent.json('GET', '/push/status')).data.dispositivos_suscritos).toBe(0)
})

it('gives a browser to whoever signs in there last', async () => {
  const agent = await server.signIn('agente')
  const coordinator = await server.signIn('coordinador')
  await agent.json('POST', '/push/subscribe', browser('1'))
  await coordinator.json('POST', '/push/subscribe', browser('1'))
  await rosaWrites()
  // The message is for the agent, whose only browser now belongs to the coordinator.
  expect(send).not.toHaveBeenCalled()
})

it('tells former colleagues nothing, whose browsers still have their subscription', async () => {
  const agent = await server.signIn('agente')
  await agent.json('POST', '/push/subscribe', browser('1'))
  // `pushTo` is called outside a request here, so the tenant has to be set by hand.
  const tell = () => asTenant(2, () => pushTo([4], { title: 'Rosa', body: '¿Siguen ahí?' }))
  tell()
  expect(send).toHaveBeenCalledTimes(1)
  asTenant(2, () => users.update(4, { estado_usuario: 'Inactivo' }))
  tell()
  expect(send).toHaveBeenCalledTimes(1)
})

it('remembers which categories a user wants', async () => {
  const agent = await server.signIn('agente')
  const active = async () =>
    (await agent.json('GET', '/push/status')).data.categorias
      .filter((category: { push_activo: boolean }) => category.push_activo)
      .map(({ id }: { id: number }) => id)
  expect(await active()).toEqual([1, 2, 3, 4])
  await agent.json('PUT', '/push/preferences', { categorias_push: [2] })
  expect(await active()).toEqual([2])
  await agent.json('PUT', '/push/preferences', { categorias_push: [] })
  expect(await active()).toEqual([])
  // An empty list refuses all categories, while null takes the choice back and all count as wanted
  // again.
  await agent.json('PUT', '/push/preferences', { categorias_push: null })
  expect(await active()).toEqual([1, 2, 3, 4])
})
