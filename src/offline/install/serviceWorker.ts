import { Store, useStore } from '@/lib/store'
import { pageAtRest } from '@/offline/queue/pageAtRest'
import { isNewestBuild, keepWhole } from '@/offline/worker/build'
import { toast } from '@/ui/toast'

const SCRIPT = '/build/service-worker.js'
const CHECK_EVERY_MS = 3_600_000

type WorkerState = {
  /** A newer worker waits to take over. */
  needRefresh: boolean
  /** The first worker has just been installed. */
  offlineReady: boolean
}

const state = new Store<WorkerState>({ needRefresh: false, offlineReady: false })
const change = (news: Partial<WorkerState>): void => state.set({ ...state.get(), ...news })

export const useWorkerState = (): WorkerState => useStore(state)

let started = false
let registration: ServiceWorkerRegistration | undefined

/** Once for each page load. Without a worker the client is a plain web page. */
export async function startServiceWorker(): Promise<void> {
  // Sources change with every save: a worker would only be in the way.
  if (started || import.meta.env.DEV || !('serviceWorker' in navigator)) return
  started = true
  import('@/offline/worker/visitedPages').then(
    ({ followVisitedPages }) => followVisitedPages(),
    () => undefined,
  )
  reloadWithNewerWorker()
  checkForUpdates()
  setTimeout(keepRest, REST_AFTER_MS)
  await install()
}

const REST_AFTER_MS = 60_000

/** Screens that this device has never shown come once the page is at rest, on a line that costs nobody anything. */
function keepRest(): void {
  const { connection } = navigator as { connection?: { type?: string; saveData?: boolean } }
  if (connection?.saveData || connection?.type === 'cellular') return
  const keep = () => void keepWhole().catch(() => undefined)
  if ('requestIdleCallback' in window) requestIdleCallback(keep)
  else keep()
}

/** The browser forgets a first worker whose installation failed: it is registered anew. */
async function install(): Promise<void> {
  const found = await navigator.serviceWorker
    .register(SCRIPT, { scope: '/', updateViaCache: 'none' })
    .catch(() => undefined)
  if (!found) return installLater()
  const isNew = found !== registration
  registration = found
  if (isNew) followInstallations(found)
}

const FIRST_PAUSE_MS = 30_000
let pause = FIRST_PAUSE_MS

/** With the connection, or after a while. What the failed installation has fetched is here already. */
function installLater(): void {
  const again = () => {
    clearTimeout(timer)
    window.removeEventListener('online', again)
    if (registration?.active) void registration.update().catch(() => undefined)
    else void install()
  }
  const timer = setTimeout(again, pause)
  window.addEventListener('online', again)
  pause = Math.min(pause * 2, CHECK_EVERY_MS)
}

export async function updateServiceWorker(): Promise<void> {
  registration?.waiting?.postMessage('take over')
}

function followInstallations(registration: ServiceWorkerRegistration): void {
  let followed: ServiceWorker | null = null
  const follow = () => {
    const { installing, active } = registration
    // The browser may announce an installation that was already under way.
    if (installing === followed) return
    followed = installing
    let isInstalled = false
    installing?.addEventListener('statechange', () => {
      if (installing.state === 'redundant' && !isInstalled) installLater()
      isInstalled = true
      if (installing.state === 'installed' && active) void noteWaiting()
      if (installing.state === 'activated' && !active) noteFirst()
      if (installing.state === 'activated') change({ needRefresh: false })
    })
  }
  follow()
  registration.addEventListener('updatefound', follow)
  if (registration.waiting) void noteWaiting()
}

function noteFirst(): void {
  change({ offlineReady: true })
  toast.success('App lista para funcionar sin conexión')
}

/** A page that came with the new worker needs no reload. An older one leaves that to the next page load. */
async function noteWaiting(): Promise<void> {
  change({ needRefresh: true })
  if (await isCurrentPage()) await updateServiceWorker()
}

/** A page without a worker gets its first one in passing. */
function reloadWithNewerWorker(): void {
  let hadWorker = navigator.serviceWorker.controller !== null
  let reloading = false
  navigator.serviceWorker.addEventListener('controllerchange', async () => {
    const isFirst = !hadWorker
    hadWorker = true
    if (isFirst || reloading || (await isCurrentPage())) return
    reloading = true
    await pageAtRest()
    window.location.reload()
  })
}

async function isCurrentPage(): Promise<boolean> {
  const scripts = document.querySelectorAll('script[type="module"], script[type="importmap"]')
  return isNewestBuild([...scripts].map(script => script.outerHTML).join(' ')).catch(() => false)
}

function checkForUpdates(): void {
  const check = () => void registration?.update().catch(() => undefined)
  setInterval(check, CHECK_EVERY_MS)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') check()
  })
}
