/*
 * Hands push messages to the service worker of the installed client and checks the notifications
 * it makes of them and where a click on one leads. openWithWorker prepares the page and the worker
 * and returns a function for deliveries; that function resolves once the worker has shown one more
 * notification. The page then lists what is shown, while clicks are made up inside the worker.
 * Deliveries must follow one another, because each measures its success by a shared counter.
 */
import type { BrowserContext, CDPSession, Page, Worker } from '@playwright/test'
import { withFullBrowser } from '../support/fullBrowser'
import { expect, test } from '../support/test'

test.use({ serviceWorkers: 'allow', launchOptions: withFullBrowser })
// The whole client is installed into a fresh browser profile first.
test.setTimeout(180_000)
// Its browser is another one, so the file comes last: no worker should be alone with all of it.
test.describe.configure({ mode: 'parallel' })

type Delivery = (payload: unknown) => Promise<void>
type Counting = { notified: number }

/**
 * Opens a page with its worker, and the way to hand that worker messages through the browser's debugging protocol,
 * as the browser's push service would. A message is delivered once its notification stands there: Chromium forgets one
 * that is still coming when somebody asks for the list.
 */
async function openWithWorker(
  page: Page,
  context: BrowserContext,
  origin: string,
): Promise<[Worker, Delivery]> {
  // Without the permission showNotification is refused, and the counter below would never move.
  await context.grantPermissions(['notifications'])
  const session: CDPSession = await context.newCDPSession(page)
  // The listener is in place before the domain is enabled, so the first report can't slip by. Only
  // the first registration that isn't deleted counts, as a promise resolves once.
  const registered = new Promise<string>(resolve =>
    session.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      const own = registrations.find(({ isDeleted }) => !isDeleted)
      if (own) resolve(own.registrationId)
    }),
  )
  await session.send('ServiceWorker.enable')
  // The wait begins before the visit, since the worker may start while the page is still loading.
  const started = context.waitForEvent('serviceworker', { timeout: 120_000 })
  await page.goto('/dashboard')
  await page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 120_000 })
  const registrationId = await registered
  const worker = await started
  // The counter and the wrapped method live in the worker's global scope and would be lost if the
  // worker were started anew.
  await worker.evaluate(() => {
    const { prototype } = ServiceWorkerRegistration
    const show = prototype.showNotification
    Object.assign(self, { notified: 0 })
    prototype.showNotification = async function (...notification) {
      // Counting comes after the original call has resolved, so a notification that was refused
      // isn't counted. The plain function keeps the registration as its 'this'.
      await show.apply(this, notification)
      ;(self as unknown as Counting).notified++
    }
  })
  const notified = () => worker.evaluate(() => (self as unknown as Counting).notified)
  const deliver: Delivery = async payload => {
    // A string goes out as it is, which lets a test send something that isn't JSON.
    const data = typeof payload === 'string' ? payload : JSON.stringify(payload)
    // With two shown before, the delivery is done at three. Two deliveries at once would read the
    // same number and might both miss their mark.
    const before = await notified()
    await session.send('ServiceWorker.deliverPushMessage', { origin, registrationId, data })
    await expect.poll(notified).toBe(before + 1)
  }
  return [worker, deliver]
}

const shown = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready
    const notifications = await registration.getNotifications()
    return notifications.map(notification => {
      // A Notification can't be passed from the page to the test as it is, so its fields are
      // copied into a plain object.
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
  const [, deliver] = await openWithWorker(page, context, baseURL!)

  await deliver({ title: 'Rosa', body: 'Hola', tag: 'chat-1', url: '/notificaciones' })
  // The same tag as before: this message replaces the first one instead of standing beside it.
  await deliver({ title: 'Rosa', body: '¿Siguen ahí?', tag: 'chat-1', url: '/notificaciones' })
  expect((await shown(page)).map(({ body }) => body)).toEqual(['¿Siguen ahí?'])
  // Text that isn't JSON becomes the body, under a default title and with '/' as its target.
  await deliver('Solo texto')
  // A call is known by its type, here at the top level and in the next message inside 'datos'. The
  // button sent along gives way to the two for answering and rejecting.
  await deliver({ tipo: 'chat_llamada', actions: [{ action: 'x', title: 'X' }] })
  await deliver({ title: 'Llamada', datos: { tipo_llamada: 'video', tipo: 'llamada' } })

  const notifications = await shown(page)
  // Five messages, four notifications: the two with the tag 'chat-1' share one, while the two
  // calls have kept apart.
  expect(notifications).toHaveLength(4)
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
  const [worker, deliver] = await openWithWorker(page, context, baseURL!)

  /** Only a person can click a notification, and only a click may open windows: the test notes the wish. */
  const click = async (payload: object, action = '') => {
    await deliver(payload)
    return worker.evaluate(async action => {
      const scope = self as unknown as {
        registration: ServiceWorkerRegistration
        clients: { openWindow: (url: string) => Promise<null> }
        NotificationEvent: typeof Event
      }
      const opened: string[] = []
      scope.clients.openWindow = async url => {
        opened.push(url)
        return null
      }
      // Takes the first one listed, so an earlier notification that still stood there could be
      // clicked in place of the new one.
      const [notification] = await scope.registration.getNotifications()
      const event = new scope.NotificationEvent('notificationclick', { notification, action } as EventInit)
      let done: Promise<unknown> = Promise.resolve()
      // The browser's own waitUntil throws for an event made by a script. This one hides it and
      // keeps the promise, so the test can wait for the handler's work.
      Object.assign(event, {
        waitUntil: (work: Promise<unknown>) => {
          done = work
        },
      })
      // Listeners run before dispatchEvent returns, so 'done' already holds their promise on the
      // next line.
      self.dispatchEvent(event)
      await done
      return opened
    }, action)
  }

  // The window that is already open is expected to move to the address.
  await click({ title: 'Historial', url: '/notificaciones' })
  await expect(page).toHaveURL(/\/notificaciones$/)

  // Browsers let no worker move a window that it doesn't control.
  await worker.evaluate(() => {
    const { WindowClient } = self as unknown as { WindowClient: { prototype: object } }
    Object.assign(WindowClient.prototype, { navigate: () => Promise.reject(new TypeError('Not controlled')) })
  })
  // As the open window can't be moved, the worker has to ask for a new one. The message has no
  // address, and the call leads to the chat even when it is rejected.
  expect(await click({ tipo: 'chat_llamada' }, 'reject')).toEqual(['/chat'])
})
