import { stringify } from './browserQuery'

type Routes = Record<string, { uri: string; methods: string[] }>
type Params = Record<string, unknown>

const PLACES = /\{(\w+)(\??)\}/g

/**
 * The address of a named route, as the kit for it writes them: parameters by name or in their order, records by their
 * id, and whatever the route has no place for in the query. The kit itself weighs more than all addresses together.
 */
export function addressOf(routes: Routes, name: string, given: unknown, origin: string): string {
  const route = routes[name]
  if (!route) throw new Error(`The route "${name}" is not in the list.`)
  const places = [...route.uri.matchAll(PLACES)].map(([, place]) => place!)
  const params = byName(given, places)
  const path = route.uri.replace(PLACES, (_, place: string, optional: string) => {
    const value = params[place]
    if (!optional && (value === null || value === undefined))
      throw new Error(`The route "${name}" needs "${place}".`)
    return encodeURI(String(value ?? ''))
      .replace(/%7C/g, '|')
      .replace(/%25/g, '%')
      .replace(/\$/g, '%24')
  })
  const { _query, ...others } = params
  const query = Object.entries(others).filter(([key]) => !places.includes(key))
  const address = `${origin}/${path}`.replace(/\/+$/, '') || '/'
  return address + stringify({ ...Object.fromEntries(query), ...(_query as object) })
}

function byName(given: unknown, places: string[]): Params {
  const list = typeof given === 'string' || typeof given === 'number' ? [given] : given
  if (Array.isArray(list))
    return idsOf(Object.assign({}, ...list.map((value, index) => inPlace(value, places[index]))), places)
  const params = (list ?? {}) as Params
  const [only] = places
  const isRecord = places.length === 1 && !(only! in params) && 'id' in params
  return idsOf(isRecord ? { [only!]: params } : params, places)
}

const inPlace = (value: unknown, place: string | undefined) =>
  place ? { [place]: value } : typeof value === 'object' ? value : { [String(value)]: '' }

const idsOf = (params: Params, places: string[]): Params =>
  Object.fromEntries(
    Object.entries(params).map(([key, value]) => {
      const isRecord = places.includes(key) && typeof value === 'object' && value && 'id' in value
      return [key, isRecord ? value.id : value]
    }),
  )

/** The name under which a page was asked for. */
export function nameOf(routes: Routes, pathname: string): string | undefined {
  const first = pathname.split('/')[1]
  const pages = Object.entries(routes).filter(
    // An expression is made for every route that is tried, so only those with the address's first part are.
    ([, { uri, methods }]) => methods.includes('GET') && (uri[0] === '{' || uri.split('/')[0] === first),
  )
  const path = decodeURI(pathname)
  return pages.find(([, { uri }]) => patternOf(uri).test(path))?.[0]
}

function patternOf(uri: string): RegExp {
  const path = `/${uri}`
    .replace(/\/+$/, '')
    .replace(/[.*+$()[\]]/g, '\\$&')
    .replace(/(\/?)\{\w+(\??)\}/g, (_, slash: string, optional: string) => `(${slash}[^/]+)${optional}`)
  return new RegExp(`^${path}/?$`)
}
