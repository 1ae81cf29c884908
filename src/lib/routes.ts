import type { RouteParams } from 'ziggy-js'

type CurrentRoute = {
  current(): string | undefined
  current(pattern: string): boolean
  has(name: string): boolean
}

declare global {
  /** The server's table of named routes, put on the page by its shell. */
  function route(): CurrentRoute
  /** Pages of people who aren't signed in come with few routes. There it brings the others. */
  var fetchAllRoutes: (() => Promise<void>) | undefined
  function route(name: string, params?: RouteParams<string> | string | number): string
}

/** The address of a named route, or nothing where this server doesn't know it. */
export function routeIfKnown(name: string, params?: RouteParams<string>): string | undefined {
  const { route: helper } = globalThis
  try {
    return (helper === forgiving?.helper ? forgiving.own : helper)(name, params)
  } catch {
    return undefined
  }
}

const NOWHERE = '/ruta-desconocida/'

/** Whether an address stands for a route that the page doesn't know. */
export const leadsNowhere = (address: string): boolean =>
  new URL(address, window.location.href).pathname.startsWith(NOWHERE)

let forgiving: { helper: typeof route; own: typeof route } | undefined

/**
 * A route that the server lacks costs what stands behind it, not the page around it: its address leads nowhere. Called
 * again once the server's table may have been replaced.
 */
export function forgiveUnknownRoutes(): void {
  const { route: own } = globalThis
  if (own === forgiving?.helper) return
  const isUnknown = (name: string) => {
    try {
      return !own().has(name)
    } catch {
      return false
    }
  }
  const told = new Set<string>()
  const helper = ((name?: string, ...rest: [RouteParams<string>?]) => {
    if (name === undefined) return own()
    try {
      return own(name, ...rest)
    } catch (error) {
      if (!isUnknown(name)) throw error
      if (!told.has(name)) console.error(`The server has no route "${name}".`)
      told.add(name)
      return NOWHERE + name
    }
  }) as typeof route
  globalThis.route = helper
  forgiving = { helper, own }
}

let known: { helper: unknown; address: string; name: string | undefined } | undefined

/** The helper tries an address against every route there is, so its answer is kept while the address stands. */
export function currentRouteName(): string | undefined {
  const { route: helper } = globalThis
  const address = location.href
  if (!known || known.helper !== helper || known.address !== address)
    known = { helper, address, name: lookUp() }
  return known.name
}

function lookUp(): string | undefined {
  try {
    return route().current()
  } catch {
    return undefined
  }
}

/**
 * Patterns may hold stars, and name alternatives with a bar: `chat.*|textmebot.chat`. Pages that share an address are
 * told apart by a value of its query: `tickets.*?tareas=1`, or by having none: `tickets.*?tareas=`.
 */
export function isCurrentRoute(pattern: string): boolean {
  const current = currentRouteName()
  if (!current) return false
  return pattern.split('|').some(alternative => {
    const [name = '', value] = alternative.split('?')
    const expression = name.replaceAll('.', '\\.').replaceAll('*', '.*')
    return new RegExp(`^${expression}$`).test(current) && (value === undefined || isInQuery(value))
  })
}

function isInQuery(pair: string): boolean {
  const [key = '', value = ''] = pair.split('=')
  return (new URLSearchParams(location.search).get(key) ?? '') === value
}
