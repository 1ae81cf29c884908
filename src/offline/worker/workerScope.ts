/** What this worker uses of its global scope; the compiler's own list would clash with that of pages. */
export type WorkerScope = {
  location: Location
  registration: ServiceWorkerRegistration
  clients: { claim: () => Promise<void> }
  skipWaiting: () => Promise<void>
  addEventListener: <Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void) => void
}

type Events = { install: InstallEvent; activate: ExtendableEvent; fetch: FetchEvent; message: MessageEvent }

type ExtendableEvent = Event & { waitUntil: (work: Promise<unknown>) => void }

export type InstallEvent = ExtendableEvent & { addRoutes?: (rules: RouterRule[]) => Promise<void> }

/** The first rule that fits a request says who answers it. */
export type RouterRule = {
  condition: { urlPattern: { pathname: string } } | { requestDestination: string }
  source: 'fetch-event' | 'network' | { cacheName: string }
}

export type FetchEvent = ExtendableEvent & {
  request: Request
  preloadResponse: Promise<Response | undefined>
  respondWith: (answer: Promise<Response>) => void
}
