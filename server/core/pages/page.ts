import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { nowIso } from '../clock'
import type { Visit } from '../context'
import { Deferred, type PageReply } from '../replies'
import { behavesForeign } from '../request/manners'
import { tokenOf } from '../sessions'
import { pagePolicy } from './policy'
import type { RouteScript } from './routeScript'
import { type Client, htmlShell } from './shell'

type Props = Record<string, unknown>

/** The answer to a visit: the page as data for the page router, inside the page shell for a first load. */
export async function pageResponse(
  reply: PageReply,
  shared: Props,
  visit: Visit<unknown>,
  client: Client,
  routes: RouteScript,
): Promise<Response> {
  const { headers, url, session } = visit
  demandScreen(reply.component)
  const object = {
    component: reply.component,
    props: {
      ...(await propsFor(reply, shared, headers)),
      // After a partial reload the rest of the page is as old as before.
      ...(!isPartial(reply.component, headers) &&
        !behavesForeign() && { madeAt: nowIso(), knowsRepeatedWrites: true }),
      ...takeNotes(visit),
    },
    url: url.pathname + url.search,
    version: client.assets.version,
    ...laterProps(reply, headers),
    ...(reply.isConfidential && { encryptHistory: true }),
  }
  // Browsers show a document that they hold on the way back without asking, also to whoever comes after a sign-out.
  const isDocument = !headers.has('X-Inertia')
  const caching = isDocument || reply.isConfidential ? 'no-store' : 'no-cache, private'
  const init = { status: reply.status, headers: { Vary: 'X-Inertia', 'Cache-Control': caching } }
  if (!isDocument) {
    return Response.json(object, { ...init, headers: { ...init.headers, 'X-Inertia': 'true' } })
  }
  const html = htmlShell(object, tokenOf(session), client.assets, routes)
  const response = new Response(html, {
    ...init,
    headers: { ...init.headers, 'Content-Type': 'text/html; charset=utf-8' },
  })
  // Hot reload writes scripts of its own into the document.
  if (!client.assets.sources)
    response.headers.set('Content-Security-Policy', pagePolicy(client.assets.importMap))
  return response
}

const SOURCES = fileURLToPath(new URL('../../../src/', import.meta.url))
const screens = new Set<string>()

/** The client would open an empty window and say nothing. */
function demandScreen(name: string) {
  if (screens.has(name)) return
  if (!existsSync(join(SOURCES, `${name}.screen.tsx`)))
    throw new Error(`There is no screen "${name}": src/${name}.screen.tsx is missing.`)
  screens.add(name)
}

/** A client that was built before the present one loads the page anew. */
export function isOutdated({ method, headers }: Visit<unknown>, version: string): boolean {
  const known = headers.get('X-Inertia-Version')
  return method === 'GET' && headers.has('X-Inertia') && known !== null && known !== version
}

export const outdatedResponse = ({ url }: Visit<unknown>, version: string) =>
  new Response(null, {
    status: 409,
    headers: { 'X-Inertia-Location': url.href, 'X-Inertia-Version': version },
  })

async function propsFor(reply: PageReply, shared: Props, headers: Headers): Promise<Props> {
  const props = Object.entries({ ...shared, ...reply.props })
  const wanted = props.filter(([name, value]) => isWanted(name, value, reply.component, headers))
  return Object.fromEntries(
    await Promise.all(wanted.map(async ([name, value]) => [name, await computed(value)])),
  )
}

function computed(value: unknown): unknown {
  if (value instanceof Deferred) return value.compute()
  return typeof value === 'function' ? value() : value
}

const isPartial = (component: string, headers: Headers) =>
  headers.get('X-Inertia-Partial-Component') === component

/** The names of the props that the client has to ask for, by their groups. */
function laterProps({ component, props }: PageReply, headers: Headers) {
  if (isPartial(component, headers)) return {}
  const deferredProps: Record<string, string[]> = {}
  for (const [name, value] of Object.entries(props)) {
    if (value instanceof Deferred) deferredProps[value.group] = [...(deferredProps[value.group] ?? []), name]
  }
  return Object.keys(deferredProps).length ? { deferredProps } : {}
}

function isWanted(name: string, value: unknown, component: string, headers: Headers): boolean {
  if (!isPartial(component, headers)) return !(value instanceof Deferred)
  const only = propNames(headers.get('X-Inertia-Partial-Data'))
  if (only.length && !only.includes(name)) return false
  return !propNames(headers.get('X-Inertia-Partial-Except')).includes(name)
}

const propNames = (list: string | null) => (list ? list.split(',').map(name => name.split('.')[0]) : [])

/** What the last write left for this page. Pages fetched ahead of a click leave it to the one that is shown. */
function takeNotes({ session, headers }: Visit<unknown>): Props {
  if (headers.get('Purpose') === 'prefetch') return { flash: {}, errors: {} }
  const { flash, errors, props } = session.next
  session.next = {}
  return {
    ...props,
    flash: flash ?? {},
    errors: errors ?? {},
  }
}
