/*
 * Answers GET and HEAD requests from contents that need no named route. The address is tried as a
 * route's script, then by its prefix as build or upload, and last as a file in `public/`. When
 * undefined comes back, the listener goes on to the named routes.
 */
import { resolve } from 'node:path'
import { fileBelow, fileResponse } from '../files'
import type { RouteScripts } from '../pages/routeScript'
import { storedFile } from '../uploads'
import { packedFile, packedResponse } from './packed'

/** The client's build, the files of `public/`, and what users stored; nothing for any other address. */
export async function staticResponse(
  request: Request,
  buildDir: string,
  routes: RouteScripts,
): Promise<Response | undefined> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return undefined
  const { pathname } = new URL(request.url)
  const script = routes.at(pathname)
  if (script) return packedResponse(script.url, async () => script.code, request)
  if (pathname.startsWith('/build/'))
    return built(fileBelow(buildDir, pathname.slice('/build/'.length)), request)
  if (pathname.startsWith('/storage/')) return storedFile(pathname.slice('/storage/'.length), request)
  return pathname === '/' ? undefined : fileResponse(fileBelow(resolve('public'), pathname), request)
}

async function built(file: string | undefined, request: Request): Promise<Response | undefined> {
  // These go out as never changing, cached for a year, so a new content needs a new name. Other
  // build files take the ordinary way below.
  if (file && /[\\/]assets[\\/].+\.(js|css|svg|json|wasm)$/.test(file)) {
    return packedFile(file, request).catch(() => undefined)
  }
  const response = await fileResponse(file, request)
  // The service worker lives here and looks after all pages.
  response?.headers.set('Service-Worker-Allowed', '/')
  return response
}
