import type { BrowserContext, CDPSession, Page, Worker } from '@playwright/test'
import { expect, test } from '../support/test'

type Delivery = (payload: unknown) => Promise<void>

/**
 * Runs the push handler as the page's worker and hands it messages through the browser's debugging protocol,
 * as the browser's push service would.
 */
async function startWorker(page: Page, context: BrowserContext, origin: string): Promise<[Worker, Delivery]> {
  await context.grantPermissions(['notifications'])
  const session: CDPSession = await context.newCDPSession(page)
  const registered = new Promise<string>(resolve =>
    session.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      const own = registrations.find(({ isDeleted }) => !isDeleted)
      if (own) resolve(own.registrationId)
    }),
  )
  await session.send('ServiceWorker.enable')
  const started = context.waitForEvent('serviceworker')
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/push-sw.js')
    await navigator.serviceWorker.ready
  })
  const registrationId = await registered
  const deliver: Delivery = async payload => {
    const data = typeof payload === 'string' ? payload : JSON.stringify(payload)
    await session.send('ServiceWorker.deliverPushMessage', { origin, registrationId, data })
  }
  return [await started, deliver]
}

const shown = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready
    const notifications = await registration.getNotifications()
    return notifications.map(notification => {
      const { title, body, tag, requireInteraction, data } = notification
      const { actions = [] } = notification as unknown as { actions?: { action: string; title: string }[] }
      return { title, body, tag, requireInteraction, data, actions: actions.map(({ title }) => title) }
    })
  })

test('messages become notifications, and calls ring until they are answered', async ({
  page,
  context,
  baseURL,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/dashboard')
  const [, deliver] = await startWorker(page, context, baseURL!)

  await deliver({ title: 'Rosa', body: 'Hola', tag: 'chat-1', url: '/notificaciones' })
  await deliver({ title: 'Rosa', body: '¿Siguen ahí?', tag: 'chat-1', url: '/notificaciones' })
  await deliver('Solo texto')
  await deliver({ tipo: 'chat_llamada', actions: [{ action: 'x', title: 'X' }] })
  await deliver({ title: 'Llamada', datos: { tipo_llamada: 'video', tipo: 'llamada' } })
  await expect.poll(async () => (await shown(page)).length).toBe(4)

  const notifications = await shown(page)
  const titled = (title: string) => notifications.find(notification => notification.title === title)
  expect(titled('Rosa')).toMatchObject({
    body: '¿Siguen ahí?',
    requireInteraction: false,
    data: { url: '/notificaciones', tipo: null },
  })
  expect(titled('Nueva notificación')).toMatchObject({ body: 'Solo texto', data: { url: '/' } })
  for (const call of [titled('Corvanta'), titled('Llamada')]) {
    expect(call?.tag).toMatch(/^incoming-call-\d+$/)
    expect(call).toMatchObject({ requireInteraction: true, actions: ['✅ Contestar', '❌ Rechazar'] })
  }
})

test('a click brings a window of the application to the target', async ({
  page,
  context,
  baseURL,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/dashboard')
  const [worker, deliver] = await startWorker(page, context, baseURL!)
  await deliver({ title: 'Historial', url: '/notificaciones' })
  await expect.poll(async () => (await shown(page)).length).toBe(1)

  // Only a person can click a notification, and only a click may open windows: the test notes the wish.
  const click = (action = '') =>
    worker.evaluate(async action => {
      const scope = self as unknown as {
        registration: ServiceWorkerRegistration
        clients: { openWindow: (url: string) => Promise<null> }
        opened: string[]
      }
      scope.opened = []
      scope.clients.openWindow = async url => {
        scope.opened.push(url)
        return null
      }
      const [notification] = await scope.registration.getNotifications()
      const NotificationEvent = (self as unknown as { NotificationEvent: typeof Event }).NotificationEvent
      let done: Promise<unknown> = Promise.resolve()
      const event = new NotificationEvent('notificationclick', { notification, action } as EventInit)
      Object.assign(event, { waitUntil: (work: Promise<unknown>) => (done = work) })
      self.dispatchEvent(event)
      await done
      return scope.opened
    }, action)

  // The page was there before the worker, so the browser refuses to move it: a new window opens.
  expect(await click()).toEqual(['/notificaciones'])
  await deliver({ tipo: 'chat_llamada' })
  await expect.poll(async () => (await shown(page)).length).toBe(1)
  expect(await click('reject')).toEqual(['/chat'])
  await page.reload()
  await deliver({ title: 'Historial', url: '/notificaciones' })
  await expect.poll(async () => (await shown(page)).length).toBe(1)
  await click()
  await expect(page).toHaveURL(/\/notificaciones$/)
})
