import { createServer as createHttpServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import { TrieRouter } from 'hono/router/trie-router'
import { builtAssets, liveAssets } from './assets'
import { closeDatabase, dataPath, openDatabase } from './database'
import { prepareDemo } from './demo'
import { routeFiles } from './discover'
import { answer, type FindRoute } from './handle'
import { loadMenus } from './menu'
import { routeScript } from './routeScript'
import { knowRoutes, type Route } from './routes'
import { knowPermissions } from './staff'
import { builtFile, fileResponse, pack, packedResponse } from './staticFiles'

export type ServerOptions = {
  /** 0 takes any free port. */
  port?: number
  dataDir?: string
  buildDir?: string
  /** Serves the client's sources with hot reload instead of its build. */
  dev?: boolean
}

export type RunningServer = { url: string; port: number; close(): Promise<void> }

export async function createServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 8000, dataDir = '.data', buildDir = 'dist', dev = false } = options
  const routes = knowRoutes((await routeFiles()).flatMap(file => (file.default ?? []) as Route | Route[]))
  knowPermissions([...(await loadMenus()), ...routes.flatMap(route => route.permissions)])
  openDatabase(resolve(dataDir))
  await prepareDemo()

  const http = createHttpServer((request, response) => listener(request, response))
  const assets = dev ? await liveAssets(http) : builtAssets(resolve(buildDir))
  const script = await routeScript(routes)
  const packedScript = await pack(script.code)
  const find = finder(routes)

  const respond = async (request: Request, ip: string): Promise<Response> => {
    const { pathname } = new URL(request.url)
    if (pathname === script.url)
      return packedResponse(packedScript, 'text/javascript; charset=utf-8', request)
    const file = await staticFile(pathname, request, resolve(buildDir))
    return file ?? answer(request, ip, find, { assets, routes: script })
  }

  const routesListener = getRequestListener((request, env) =>
    respond(request, ('incoming' in env && env.incoming.socket.remoteAddress) || ''),
  )
  const listener = (request: IncomingMessage, response: ServerResponse) => {
    if (assets.serve && request.url?.startsWith('/build/') && !request.url.startsWith('/build/routes-')) {
      assets.serve(request, response, () => void routesListener(request, response))
    } else void routesListener(request, response)
  }

  await new Promise<void>((done, fail) => {
    http.once('error', fail)
    http.listen(port, '127.0.0.1', done)
  })
  const taken = (http.address() as AddressInfo).port
  return {
    url: `http://localhost:${taken}`,
    port: taken,
    async close() {
      await assets.close()
      http.closeAllConnections()
      await new Promise(done => http.close(done))
      closeDatabase()
    },
  }
}

async function staticFile(path: string, request: Request, buildDir: string): Promise<Response | undefined> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return undefined
  if (path.startsWith('/build/')) return builtFile(buildDir, path.slice('/build/'.length), request)
  if (path.startsWith('/storage/'))
    return fileResponse(dataPath('storage'), path.slice('/storage/'.length), request)
  return path === '/' ? undefined : fileResponse(resolve('public'), path, request)
}

function finder(routes: Route[]): FindRoute {
  const router = new TrieRouter<Route>()
  for (const route of routes) {
    const path = route.path.replace(/\{(\w+)(\??)\}/g, ':$1$2')
    for (const method of route.methods) router.add(method, path, route)
  }
  return (method, path) => {
    const [match] = router.match(method, path)[0]
    if (!match) return undefined
    const [route, params] = match as [Route, Record<string, string>]
    const named = Object.entries(params).map(([key, value]) => [key, decodeURIComponent(value)])
    return { route, params: Object.fromEntries(named) }
  }
}
