import { type Config, route as ziggy } from 'ziggy-js'
import { unpackRoutes } from './routeTable'

/** Bundled into the script that every page loads first. */
declare const ROUTES: string

const routes = unpackRoutes(ROUTES) as Config['routes']
const table: Config = { url: location.origin, port: null, defaults: {}, routes }

let known: { address: string; router: ReturnType<typeof ziggy> } | undefined

/**
 * The whole table is searched for the current address once per address: menus ask for it with every entry they draw.
 */
function currentRoute() {
  const address = location.host + location.pathname
  if (known?.address === address) return known.router
  const name = ziggy(undefined, undefined, undefined, { ...table, routes: nearRoutes() }).current()
  const found = name ? { [name]: routes[name]! } : {}
  const router = ziggy(undefined, undefined, undefined, { ...table, routes: found })
  router.has = (name: string) => Object.hasOwn(routes, name)
  known = { address, router }
  return router
}

/** An expression is made for every route that is tried, so only those with the address's first part are. */
function nearRoutes(): Config['routes'] {
  const first = location.pathname.split('/')[1]
  const fits = (uri: string) => uri.startsWith('{') || uri.split('/')[0] === first
  return Object.fromEntries(Object.entries(routes).filter(([, { uri }]) => fits(uri)))
}

const route = (name?: string, params?: Parameters<typeof ziggy>[1], absolute?: boolean) =>
  name ? ziggy(name, params, absolute, table) : currentRoute()

/** Says where all routes are, on pages that come with a few. */
declare const ALL_ROUTES: string | undefined

let fetching: Promise<void> | undefined

/** The other routes, for whoever goes on to another page. They are fetched ahead once the first one stands. */
function fetchAllRoutes(): Promise<void> {
  fetching ??= new Promise<void>((done, fail) => {
    const script = document.createElement('script')
    script.src = ALL_ROUTES!
    script.onload = () => done()
    script.onerror = () => {
      fetching = undefined
      script.remove()
      fail(new Error('The named routes did not load.'))
    }
    document.head.append(script)
  })
  return fetching
}
if (ALL_ROUTES) {
  const ahead = () => setTimeout(() => fetchAllRoutes().catch(() => undefined), 2000)
  addEventListener('load', ahead, { once: true })
}

Object.assign(globalThis, {
  route,
  Ziggy: table,
  fetchAllRoutes: ALL_ROUTES ? fetchAllRoutes : undefined,
})
