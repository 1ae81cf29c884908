import {
  createServer as createHttpServer,
  type IncomingMessage,
  type Server,
  type ServerResponse,
} from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import { resolve } from 'node:path'
import { getRequestListener, type HttpBindings } from '@hono/node-server'
import { TrieRouter } from 'hono/router/trie-router'
import { builtAssets, liveAssets } from './assets'
import { type Control, createControl } from './control'
import { coreRoutes } from './coreRoutes'
import { closeDatabase, openDatabase } from './database'
import { prepareDemo } from './demo'
import { type FindRoute, handle } from './handle'
import { loadMenus } from './menu'
import { loadParts } from './parts'
import { routeScript } from './routeScript'
import type { Route } from './routes'
import type { Client } from './shell'
import { knowPermissions } from './staff'
import { staticResponse } from './staticFiles'
import { serveWebsocket } from './websocket'

export type ServerOptions = {
  /** 0 takes any free port. */
  port?: number
  dataDir?: string
  buildDir?: string
  /** Serves the client's sources with hot reload instead of its build. */
  dev?: boolean
  /** Opens `/__control` to tests. */
  control?: boolean
}

export type RunningServer = { url: string; port: number; close(): Promise<void> }

export async function createServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 8000, dataDir = '.data', buildDir = 'dist', dev = false } = options
  const http = createHttpServer()
  const assets = dev ? await liveAssets(http) : builtAssets(resolve(buildDir))
  const routes = await loadParts(coreRoutes(assets))
  knowPermissions([...(await loadMenus()), ...routes.flatMap(route => route.permissions)])
  openDatabase(resolve(dataDir))
  await prepareDemo()

  const closeWebsocket = serveWebsocket(http)
  const client: Client = { assets, routes: await routeScript(routes) }
  http.on(
    'request',
    listener(finder(routes), client, resolve(buildDir), options.control ? createControl() : undefined),
  )
  try {
    await listen(http, port)
  } catch (error) {
    closeDatabase()
    throw error
  }
  const taken = (http.address() as AddressInfo).port
  return {
    url: `http://localhost:${taken}`,
    port: taken,
    async close() {
      closeWebsocket()
      await assets.close()
      http.closeAllConnections()
      await new Promise(done => http.close(done))
      closeDatabase()
    },
  }
}

type Listener = (request: IncomingMessage, response: ServerResponse) => void

function listener(find: FindRoute, client: Client, buildDir: string, control?: Control): Listener {
  const respond = async (request: Request, socket: Socket) => {
    const serve = async () =>
      (await staticResponse(request, buildDir, client.routes)) ??
      handle(request, socket.remoteAddress ?? '', find, client)
    if (!control) return serve()
    return (await control.answer(request)) ?? control.meddle(request, serve, () => socket.destroy())
  }
  const respondOrComplain = (request: Request, socket: Socket) =>
    respond(request, socket).catch((error: unknown) => {
      // An address or a body that can't be read at all.
      const isCallersFault = error instanceof URIError || error instanceof SyntaxError
      if (!isCallersFault) console.error(error)
      return new Response(null, { status: isCallersFault ? 400 : 500 })
    })
  const pages = getRequestListener(
    (request, env) => respondOrComplain(request, (env as HttpBindings).incoming.socket),
    // Handlers return the platform's own responses, which must stay recognisable.
    { overrideGlobalObjects: false },
  )
  const { sources } = client.assets
  return (request, response) => {
    const isSource = request.url?.startsWith('/build/') && request.url !== client.routes.url
    if (sources && isSource) sources(request, response, () => void pages(request, response))
    else void pages(request, response)
  }
}

function listen(http: Server, port: number): Promise<void> {
  return new Promise((done, fail) => {
    http.once('error', fail)
    http.listen(port, '127.0.0.1', done)
  })
}

function finder(routes: Route[]): FindRoute {
  const router = new TrieRouter<Route>()
  for (const route of routes) {
    const path = route.path.replace(/\{(\w+)(\??)\}/g, ':$1$2')
    for (const method of route.methods) router.add(method, path, route)
  }
  return (method, path) => {
    const [first] = router.match(method, path)[0]
    if (!first) return undefined
    const [route, params] = first as [Route, Record<string, string>]
    const decoded = Object.entries(params).map(([key, value]) => [key, decodeURIComponent(value)])
    return { route, params: Object.fromEntries(decoded) }
  }
}
