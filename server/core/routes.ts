import type { Visit } from './context'
import { type Guard, staff } from './guards'
import type { StaffUser } from './staff'

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

export type RouteOptions<Person> = {
  /** Where the rule of `pathFor` doesn't fit: `/qpl/panel/{ticket}`, or `{ticket}` to follow the rule's path. */
  path?: string
  /** Needed to enter; one of several is enough. */
  permission?: string | string[]
  /** Who may enter: staff unless said otherwise. */
  guard?: Guard<Person>
  /** Switched off for callers that can't know the page's token, such as other systems. */
  csrf?: false
}

/** What a handler answers: a reply of `replies.ts`, a Response, or plain data that goes out as JSON. */
export type Handler<Person> = (visit: Visit<Person>) => unknown

export type Route = {
  kind: 'route'
  name: string
  methods: Method[]
  path: string
  permissions: string[]
  guard: Guard<unknown>
  csrf: boolean
  handle: Handler<unknown>
}

type Define = {
  (name: string, handle: Handler<StaffUser>): Route
  <Person = StaffUser>(name: string, options: RouteOptions<Person>, handle: Handler<Person>): Route
}

export const get = define('GET')
export const post = define('POST')
export const put = define('PUT', 'PATCH')
export const patch = define('PATCH')
export const del = define('DELETE')

function define(...methods: Method[]): Define {
  return <Person>(
    name: string,
    second: RouteOptions<Person> | Handler<StaffUser>,
    third?: Handler<Person>,
  ): Route => {
    const options = typeof second === 'function' ? {} : second
    const handle = typeof second === 'function' ? second : third
    return {
      kind: 'route',
      name,
      methods,
      path: pathOf(name, options.path),
      permissions: [options.permission ?? []].flat(),
      guard: options.guard ?? staff,
      csrf: options.csrf !== false,
      handle: handle as Handler<unknown>,
    }
  }
}

function pathOf(name: string, path: string | undefined): string {
  if (path?.startsWith('/')) return path
  return path ? `${pathFor(name)}/${path}` : pathFor(name)
}

/**
 * The address of a dotted name: `areas.index` is `/areas`, `areas.edit` is `/areas/{area}/edit`,
 * and any other last word stands as it is.
 */
function pathFor(name: string): string {
  const parts = name.split('.')
  const last = parts.pop()!
  const base = parts.map(part => `/${part}`).join('')
  const record = `${base}/{${singular(parts.at(-1) ?? '')}}`
  if (last === 'index' || last === 'store') return base
  if (last === 'show' || last === 'update' || last === 'destroy') return record
  if (last === 'edit') return `${record}/edit`
  return `${base}/${last}`
}

/** `areas` → `area`, `regiones` → `region`, `centros-costos` → `centros_costo`. */
export function singular(plural: string): string {
  const word = plural.replaceAll('-', '_')
  if (/(ones|dades|ores|ales|eles|iles|anes|enes|eses|ises)$/.test(word)) return word.slice(0, -2)
  return word.replace(/s$/, '')
}

/** The address of a named route, for redirects and links that the server writes. */
export function urlOf(name: string, params: Record<string, string | number> = {}): string {
  const path = paths.get(name)
  if (!path) throw new Error(`No route is named "${name}".`)
  const rest = new URLSearchParams()
  const used = new Set<string>()
  const url = path.replace(/\/?\{(\w+)(\??)\}/g, (whole, key: string, optional: string) => {
    used.add(key)
    const value = params[key]
    if (value === undefined && !optional) throw new Error(`The route "${name}" needs "${key}".`)
    if (value === undefined) return ''
    return `${whole.startsWith('/') ? '/' : ''}${encodeURIComponent(value)}`
  })
  for (const [key, value] of Object.entries(params)) if (!used.has(key)) rest.set(key, String(value))
  return `${url || '/'}${rest.size ? `?${rest}` : ''}`
}

const paths = new Map<string, string>()
let asking = new Map<string, string>()

/** Makes the routes known by name, most specific first, so that `/areas/create` never means the area "create". */
export function knowRoutes(routes: Route[]): Route[] {
  paths.clear()
  for (const { name, path } of routes) {
    const known = paths.get(name)
    if (known && known !== path) console.error(`Two routes are named "${name}": ${known} and ${path}.`)
    else paths.set(name, path)
  }
  // What takes one of several permissions says little about each.
  const plainest = [...routes].sort((a, b) => b.permissions.length - a.permissions.length)
  asking = new Map(
    plainest.flatMap(({ name, permissions }) => permissions.map(permission => [permission, name])),
  )
  return [...routes].sort((a, b) => looseness(a.path).localeCompare(looseness(b.path)))
}

export const routeExists = (name: string) => paths.has(name)

/** A route that needs the permission, for those who want to know what it is about. */
export const routeAsking = (permission: string) => asking.get(permission)

const looseness = (path: string) =>
  path
    .split('/')
    .map(part => (part.includes('{') ? (part.includes('?') ? '2' : '1') : '0'))
    .join('')
