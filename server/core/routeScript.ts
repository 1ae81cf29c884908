/*
 * Turns the routes into one browser script: a global `ROUTES` table followed by the bundled client
 * code. The hash in its URL covers both, so a changed route or client gives a new address.
 */
import { createHash } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import type { Route } from './routes'

export type RouteScript = { url: string; code: string }

/** The global `route()` of the client with the table of all named routes, as one script that browsers keep. */
export async function routeScript(routes: Route[]): Promise<RouteScript> {
  const table: Record<string, { uri: string; methods: string[] }> = {}
  for (const { name, path, methods } of routes) {
    // The root path `/` would become empty without its slash, so it stays `/`.
    const uri = path.replace(/^\//, '') || '/'
    // Routes that share a name pool their methods, while the last one's path wins.
    const known = table[name]?.methods ?? []
    const added = methods.flatMap(method => (method === 'GET' ? ['GET', 'HEAD'] : [method]))
    table[name] = { uri, methods: [...known, ...added] }
  }
  const bundle = await build({
    entryPoints: [fileURLToPath(new URL('./browserRoute.ts', import.meta.url))],
    bundle: true,
    minify: true,
    write: false,
    format: 'iife',
    target: 'es2022',
  })
  const code = `var ROUTES=${JSON.stringify(table)};${bundle.outputFiles[0]!.text}`
  const hash = createHash('sha256').update(code).digest('hex').slice(0, 12)
  return { url: `/build/routes-${hash}.js`, code }
}
