import {
  type BuildList,
  dropOldBuilds,
  fromBuild,
  keepBuild,
  noteOpened,
  pathOf,
} from '@/offline/worker/build'
import { ANSWERS, BUILD, FONTS, IMAGES, trim } from '@/offline/worker/caches'
import { keptScreens } from '@/offline/worker/keptPages'
import { copyOfPage, pageWithoutCopy } from '@/offline/worker/offlinePage'
import { orCopy } from '@/offline/worker/orCopy'
import { isPage, keepShell, shellFiles } from '@/offline/worker/pageShell'
import type { FetchEvent, InstallEvent, RouterRule, WorkerScope } from '@/offline/worker/workerScope'

declare const BUILD_LIST: BuildList
/** The build writes the whole list wherever its name stands. */
const build = BUILD_LIST
const worker = self as unknown as WorkerScope

importScripts('/push-sw.js')

worker.addEventListener('install', event => {
  passBy(event)
  event.waitUntil(install())
})

async function install(): Promise<void> {
  // Clients of before made copies without a note of their screens.
  await noteOpened(await keptScreens())
  await keepBuild(build)
  await keepFirstShell()
}

/**
 * Requests that needn't wait until the browser has woken this worker: files of the build come straight from the
 * cache, and the page router's visits straight from the network. Not all browsers can.
 */
function passBy(event: InstallEvent): void {
  const ours = ['/api/*', '/build/*', ...build.lasting]
  const rules: RouterRule[] = [
    { condition: { urlPattern: { pathname: '/build/assets/*' } }, source: { cacheName: BUILD } },
    ...ours.map(pathname => ({ condition: { urlPattern: { pathname } }, source: 'fetch-event' as const })),
    { condition: { requestDestination: '' }, source: 'network' },
  ]
  event.addRoutes?.(rules).catch(() => undefined)
}

/** Until a page is loaded through this worker. The server keeps its messages for pages that are shown. */
async function keepFirstShell(): Promise<void> {
  await keepShell(await fetch('/', { headers: { Purpose: 'prefetch' } }), build)
}

worker.addEventListener('activate', event => {
  const start = async () => {
    await worker.registration.navigationPreload?.enable()
    await worker.clients.claim()
    await dropOldBuilds(await shellFiles())
  }
  event.waitUntil(start())
})

/** A page says when nothing on it would suffer. */
worker.addEventListener('message', ({ data }) => {
  if (data === 'take over') void worker.skipWaiting()
})

worker.addEventListener('fetch', event => {
  const answer = answerTo(event)
  if (answer) event.respondWith(answer)
})

/** Nothing for what the browser does best alone: writes, live data, and all that nobody needs without a connection. */
function answerTo(event: FetchEvent): Promise<Response> | undefined {
  const { request } = event
  if (request.method !== 'GET' || request.headers.has('Range')) return undefined
  if (request.mode === 'navigate') return pageFor(event)

  const { origin, pathname } = new URL(request.url)
  const isImage = request.destination === 'image'
  if (origin !== worker.location.origin) {
    const isFont = request.destination === 'style' || request.destination === 'font'
    return isFont ? keptOnce(event) : undefined
  }
  if (pathname.startsWith('/build/') || build.lasting.includes(pathname)) return buildFile(request)
  if (isImage) return image(event)
  // What the server's own pages ask for besides the build.
  if (request.destination === 'script' || request.destination === 'style')
    return orCopy(fetch(request), () => fromBuild(pathOf(new URL(request.url))))
  // The local database has to know whether an answer is fresh, and the version check asks about now.
  if (pathname.startsWith('/api/offline-sync/') || pathname === '/api/app-version') return undefined
  return pathname.startsWith('/api/') ? latestAnswer(event) : undefined
}

async function pageFor(event: FetchEvent): Promise<Response> {
  const { url } = event.request
  try {
    return await orCopy(loadPage(event), () => copyOfPage(url))
  } catch (error) {
    const page = await pageWithoutCopy(url)
    if (!page) throw error
    return page
  }
}

async function loadPage(event: FetchEvent): Promise<Response> {
  const ahead = await event.preloadResponse
  // Firefox gives a failure as an answer.
  if (ahead?.type === 'error') throw new TypeError('The page did not load.')
  const first = ahead ?? (await fetch(event.request))
  // What a visit got at this address lies in the browser's own cache, and some take it for the document.
  const response = isVisit(first) ? await fetch(new Request(event.request, { cache: 'reload' })) : first
  // In its offline mode Firefox takes it all the same.
  if (isVisit(response)) throw new TypeError('The page did not load.')
  if (!hasNewShell && isPage(response)) event.waitUntil(renewShell(response.clone()))
  return response
}

const isVisit = ({ headers }: Response) => headers.has('X-Inertia')

let hasNewShell = false

/** Once for each time that this worker is awake, and not while the page fetches its files. */
async function renewShell(page: Response): Promise<void> {
  hasNewShell = true
  await new Promise(resolve => setTimeout(resolve, 3000))
  await keepShell(page, build).catch(() => undefined)
}

async function buildFile(request: Request): Promise<Response> {
  return (await fromBuild(new URL(request.url).pathname)) ?? fetch(request)
}

async function keptOnce(event: FetchEvent): Promise<Response> {
  return (await caches.match(event.request, { cacheName: FONTS })) ?? fetchAndKeep(event, FONTS, 30)
}

/** The copy at once, and a fresh one for the next time. */
async function image(event: FetchEvent): Promise<Response> {
  const copy = await caches.match(event.request, { cacheName: IMAGES })
  const network = fetchAndKeep(event, IMAGES, 200)
  if (!copy) return network
  event.waitUntil(network.catch(() => undefined))
  return copy
}

async function latestAnswer(event: FetchEvent): Promise<Response> {
  return orCopy(fetchAndKeep(event, ANSWERS, 200), () => caches.match(event.request, { cacheName: ANSWERS }))
}

/** Deleted, or no longer for this person. */
const isGone = ({ status }: Response) => [403, 404, 410].includes(status)

const dropCopy = async (request: Request, cacheName: string) =>
  void (await (await caches.open(cacheName)).delete(request))

async function fetchAndKeep(event: FetchEvent, cacheName: string, most: number): Promise<Response> {
  const response = await fetch(event.request)
  // Files from elsewhere don't say how they went.
  if (response.status !== 200 && response.type !== 'opaque') {
    if (isGone(response)) event.waitUntil(dropCopy(event.request, cacheName))
    return response
  }
  if (/no-store/.test(response.headers.get('Cache-Control') ?? '')) return response
  const copy = response.clone()
  const keep = async () => {
    const cache = await caches.open(cacheName)
    await cache.put(event.request, copy)
    await trim(cache, most)
  }
  event.waitUntil(keep().catch(() => undefined))
  return response
}
