// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * Hoisted because `vi.mock` is lifted above the imports. Tests set `isPage` to decide whether the
 * page passes for the newest build.
 */
const newest = vi.hoisted(() => ({ isPage: true }))
vi.mock('@/offline/worker/build', () => ({ isNewestBuild: async () => newest.isPage }))
vi.mock('@/offline/worker/visitedPages', () => ({ followVisitedPages: () => undefined }))

class FakeWorker extends EventTarget {
  state = 'installing'
  messages: unknown[] = []
  postMessage = (message: unknown) => this.messages.push(message)
  /**
   * The state is set before the event, because the listener in the module reads `installing.state`
   * when it fires.
   */
  become(state: string) {
    this.state = state
    this.dispatchEvent(new Event('statechange'))
  }
}

class FakeRegistration extends EventTarget {
  installing: FakeWorker | null = null
  waiting: FakeWorker | null = null
  active: FakeWorker | null = null
  update = vi.fn(async () => undefined)
  /**
   * `followInstallations` takes the worker from the registration and not from the event, so it has
   * to be there first.
   */
  find(worker: FakeWorker) {
    this.installing = worker
    this.dispatchEvent(new Event('updatefound'))
  }
}

const reload = vi.fn()
const announce = vi.fn(() => 0)
let container: EventTarget & { controller: FakeWorker | null; register: () => Promise<FakeRegistration> }
let registration: FakeRegistration

beforeEach(async () => {
  // Each test is a page load of its own.
  vi.resetModules()
  // In development `startServiceWorker` returns at once.
  vi.stubEnv('DEV', false)
  // Imported after the reset, so that the spy sits on the same `toast` that the module under test
  // will load.
  const { toast } = await import('@/ui/toast')
  vi.spyOn(toast, 'success').mockImplementation(announce)
  announce.mockClear()
  reload.mockClear()
  newest.isPage = true
  registration = new FakeRegistration()
  // `register` reads the variable at each call, which lets a test swap in another registration
  // later.
  container = Object.assign(new EventTarget(), { controller: null, register: async () => registration })
  vi.stubGlobal('navigator', { serviceWorker: container, onLine: true, userAgent: '' })
  vi.stubGlobal('location', { reload, href: 'http://localhost/' })
})

const start = async () => (await import('@/offline/install/serviceWorker')).startServiceWorker()
/**
 * The event handlers hand out no promise to wait for; a few milliseconds let their awaits finish.
 */
const settle = () => new Promise(resolve => setTimeout(resolve, 5))
const controllerChanges = async () => {
  container.dispatchEvent(new Event('controllerchange'))
  await settle()
}

test('the first worker comes without a reload, and says once that all is ready', async () => {
  const first = new FakeWorker()
  // Under way when the page asks, and announced all the same.
  registration.installing = first
  await start()
  // The same worker again: `follow` has to recognise it, or a second listener would announce it
  // twice.
  registration.find(first)
  first.become('installed')
  // The page started without a controller, so this change counts as its first and leads to no
  // reload.
  await controllerChanges()
  first.become('activated')
  expect(announce).toHaveBeenCalledExactlyOnceWith('App lista para funcionar sin conexión')
  expect(reload).not.toHaveBeenCalled()
})

test('an installation that a lost connection ended begins anew with the next one', async () => {
  const register = vi.spyOn(container, 'register')
  const first = new FakeWorker()
  registration.installing = first
  await start()
  // Redundant without having been installed means a failed installation, which is tried again on
  // `online` or after a pause.
  first.become('redundant')
  expect(register).toHaveBeenCalledOnce()
  // The browser has forgotten the first one by then.
  registration = new FakeRegistration()
  const second = new FakeWorker()
  registration.installing = second
  window.dispatchEvent(new Event('online'))
  // The first event removes its own listener, so the second one finds none and the count ends at
  // 2, not 3.
  window.dispatchEvent(new Event('online'))
  await settle()
  expect(register).toHaveBeenCalledTimes(2)
  for (const state of ['installed', 'activated']) second.become(state)
  expect(announce).toHaveBeenCalledOnce()
})

test('a newer worker reloads an older page once, and not before its form is done', async () => {
  // With a controller from the start, the next change of controller is not the first one and may
  // reload.
  container.controller = registration.active = new FakeWorker()
  newest.isPage = false
  await start()
  const { markUnsavedInput } = await import('@/offline/queue/unsavedInput')
  const done = markUnsavedInput()
  await controllerChanges()
  // The first change is already waiting for the form; this one meets `reloading` and adds no
  // second reload.
  await controllerChanges()
  expect(reload).not.toHaveBeenCalled()
  done()
  await settle()
  expect(reload).toHaveBeenCalledOnce()
  expect(announce).not.toHaveBeenCalled()
})

test.each([
  ['a page that came with it lets it take over, without a reload', true, ['take over']],
  ['an older page leaves that to the next page load', false, []],
])('a waiting worker: %s', async (_case, isPage, messages) => {
  container.controller = registration.active = new FakeWorker()
  newest.isPage = isPage
  await start()
  const next = new FakeWorker()
  registration.find(next)
  // A browser moves an installed worker from `installing` to `waiting`. The fake leaves that to
  // the test, and `updateServiceWorker` posts to `waiting`.
  registration.waiting = next
  next.become('installed')
  await settle()
  expect(next.messages).toEqual(messages)
  // Only the worker that was told to take over becomes the controller.
  if (isPage) await controllerChanges()
  expect(reload).not.toHaveBeenCalled()
})

test('a page that comes back into sight looks for a newer worker', async () => {
  await start()
  document.dispatchEvent(new Event('visibilitychange'))
  expect(registration.update).toHaveBeenCalledOnce()
})
