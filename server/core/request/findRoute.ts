import { TrieRouter } from 'hono/router/trie-router'
import type { Route } from '../routes'

export type FindRoute = (
  method: string,
  path: string,
) => { route: Route; params: Record<string, string> } | undefined

/** Finds the first of the routes that answers a request. */
export function finder(routes: Route[]): FindRoute {
  const router = new TrieRouter<Route>()
  for (const route of routes) {
    const path = route.path.replace(/\{(\w+)(\??)\}/g, ':$1$2')
    for (const method of route.methods) router.add(method, path, route)
  }
  return (method, path) => {
    // Links that people keep may end in a slash.
    const [first] = router.match(method, path.replace(/(?<=.)\/$/, ''))[0]
    if (!first) return undefined
    const [route, params] = first as [Route, Record<string, string>]
    const decoded = Object.entries(params).map(([key, value]) => [key, decodeURIComponent(value)])
    return { route, params: Object.fromEntries(decoded) }
  }
}
