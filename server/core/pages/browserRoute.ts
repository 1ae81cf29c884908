import { addressOf, nameOf } from './namedRoute'
import { unpackRoutes } from './routeTable'

/** Bundled into the script that every page loads first. */
declare const ROUTES: string

const routes = unpackRoutes(ROUTES)

let known: { address: string; name: string | undefined } | undefined

/** The table is searched once for each address: menus ask for it with every entry they draw. */
function currentName(): string | undefined {
  const { pathname } = location
  if (known?.address !== pathname) known = { address: pathname, name: nameOf(routes, pathname) }
  return known.name
}

const CURRENT = {
  current: (pattern?: string) => {
    const name = currentName()
    if (pattern === undefined) return name
    return new RegExp(`^${pattern.replaceAll('.', '\\.').replaceAll('*', '.*')}$`).test(name ?? '')
  },
  has: (name: string) => Object.hasOwn(routes, name),
}

const route = (name?: string, params?: unknown, absolute = true) =>
  name ? addressOf(routes, name, params, absolute ? location.origin : '') : CURRENT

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
  fetchAllRoutes: ALL_ROUTES ? fetchAllRoutes : undefined,
})
