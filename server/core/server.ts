/*
 * Builds one running server out of its parts and hands back its address and the means to end it.
 * Assets, routes and permission names are gathered first; then the database opens, because
 * dropping old sessions reads from it. The server starts to listen only after the websocket and
 * the request listener are attached. The port actually taken decides the URL, which is made known
 * before timekeeping begins.
 */
import { createServer as createHttpServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import { knowAddress } from './address'
import { closeDatabase, openDatabase } from './data/database'
import { prepareDemo } from './demo'
import { keepTime } from './due'
import { closeGuardedFolders } from './guardedFiles'
import { account } from './guards'
import { loadMenus } from './menu'
import { builtAssets, liveAssets } from './pages/assets'
import { routeScripts } from './pages/routeScript'
import type { Client } from './pages/shell'
import { createControl } from './request/control'
import { coreRoutes } from './request/coreRoutes'
import { permissionFiles } from './request/discover'
import { finder } from './request/findRoute'
import { listener } from './request/listener'
import { loadParts } from './request/parts'
import type { Route } from './routes'
import { dropOldSessions } from './sessions'
import { knowPermissions } from './staff'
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
  /** Further routes, for tests of what routes can do. */
  routes?: Route[]
}

const HOUR = 3_600_000

export type RunningServer = { url: string; port: number; close(): Promise<void> }

export async function createServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 8000, dataDir = '.data', buildDir = 'dist', dev = false } = options
  const http = createHttpServer()
  const assets = dev ? await liveAssets(http) : builtAssets(resolve(buildDir))
  const routes = await loadParts([...coreRoutes(assets), ...(options.routes ?? [])])
  // Those of portals name sections that customers open.
  const ofStaff = routes.filter(({ guard }) => guard.entrance === account.entrance)
  const ofAreas = (await permissionFiles()).flatMap(({ MAY }) => Object.values(MAY ?? {}))
  // Repeated names do no harm, since `knowPermissions` puts them through a set.
  knowPermissions([...(await loadMenus()), ...ofAreas, ...ofStaff.flatMap(route => route.permissions)])
  await openDatabase(resolve(dataDir))
  closeGuardedFolders()
  dropOldSessions()
  await prepareDemo({ isToReturn: options.control })
  // Through `unref`, the hourly timer does not by itself keep the process alive.
  const tidying = setInterval(dropOldSessions, HOUR).unref()

  const closeWebsocket = serveWebsocket(http)
  const client: Client = { assets, routes: await routeScripts(routes) }
  const control = options.control ? createControl() : undefined
  http.on('request', listener(finder(routes), client, resolve(buildDir), control))
  // A port that is already taken fails here: the timer stops and the database closes before the
  // caller gets the error.
  try {
    await listen(http, port)
  } catch (error) {
    clearInterval(tidying)
    await closeDatabase()
    throw error
  }
  // With `port` 0 the system picks the number, so it can be read only once listening has begun.
  const taken = (http.address() as AddressInfo).port
  const url = `http://localhost:${taken}`
  knowAddress(url)
  // What came due while no server ran may send links to this one.
  const endTime = keepTime()
  return {
    url,
    port: taken,
    async close() {
      endTime()
      clearInterval(tidying)
      closeWebsocket()
      await assets.close()
      // Connections still open would hold back the callback of `http.close`, so they are cut
      // first. The database closes last.
      http.closeAllConnections()
      await new Promise(done => http.close(done))
      await closeDatabase()
    },
  }
}

function listen(http: Server, port: number): Promise<void> {
  return new Promise((done, fail) => {
    // A failed `listen` arrives as an event; without this handler it would be thrown past the
    // promise.
    http.once('error', fail)
    http.listen(port, '127.0.0.1', done)
  })
}
