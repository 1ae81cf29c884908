import { createHash } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import { type Guard, staff } from '../guards'
import type { Route } from '../routes'
import { visitorSession } from '../sessions'
import { packRoutes } from './routeTable'

export type RouteScript = { url: string; code: string }

/** The global `route()` of the client with its table of named routes, as scripts that browsers keep. */
export type RouteScripts = {
  /** Staff get all routes, the customers of a portal and people who aren't signed in those that they can use. */
  scriptFor(guard: Pick<Guard<never>, 'entrance'>, person: unknown): RouteScript
  /** The script that is served at this address. */
  at(url: string): RouteScript | undefined
}

export async function routeScripts(routes: Route[]): Promise<RouteScripts> {
  const code = await helperCode()
  const visitor = visitorSession()
  const letsAnybodyIn = ({ guard }: Route) => guard.who(visitor) === null
  /** Where guards send people is where their pages lead. */
  const entrances = new Set(routes.map(({ guard }) => guard.entrance))
  const usableAt = (entrance?: string) =>
    routes.filter(
      route => letsAnybodyIn(route) || entrances.has(route.name) || route.guard.entrance === entrance,
    )

  const all = scriptOf(routes, `var ALL_ROUTES;${code}`)
  const forVisitors = scriptOf(usableAt(), `var ALL_ROUTES="${all.url}";${code}`)
  const customers = routes.filter(route => !letsAnybodyIn(route) && route.guard.entrance !== staff.entrance)
  const forPortals = new Map(
    [...new Set(customers.map(({ guard }) => guard.entrance))].map(entrance => [
      entrance,
      scriptOf(usableAt(entrance), `var ALL_ROUTES;${code}`),
    ]),
  )
  const byUrl = new Map([all, forVisitors, ...forPortals.values()].map(script => [script.url, script]))
  return {
    scriptFor: ({ entrance }, person) => (person === null ? forVisitors : (forPortals.get(entrance) ?? all)),
    at: url => byUrl.get(url),
  }
}

function scriptOf(routes: Route[], helper: string): RouteScript {
  const table: Record<string, { uri: string; methods: string[] }> = {}
  for (const { name, path, methods } of routes) {
    const uri = path.replace(/^\//, '') || '/'
    const known = table[name]?.methods ?? []
    const added = methods.flatMap(method => (method === 'GET' ? ['GET', 'HEAD'] : [method]))
    table[name] = { uri, methods: [...known, ...added] }
  }
  const code = `var ROUTES=${JSON.stringify(packRoutes(table))};${helper}`
  const hash = createHash('sha256').update(code).digest('hex').slice(0, 12)
  return { url: `/build/routes-${hash}.js`, code }
}

async function helperCode(): Promise<string> {
  const bundle = await build({
    entryPoints: [fileURLToPath(new URL('./browserRoute.ts', import.meta.url))],
    bundle: true,
    minify: true,
    write: false,
    format: 'iife',
    target: 'es2022',
  })
  return bundle.outputFiles[0]!.text
}
