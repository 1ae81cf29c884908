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
  try {
    return route(name, params)
  } catch {
    return undefined
  }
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
