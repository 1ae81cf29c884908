import type { LinkedData, PaginatedData } from '@/lib/page'
import { currentVisit } from './context'
import type { Fields } from './fields'
import { fold } from './text'

/** A field of the row, or a function for values that stand elsewhere, such as the name of the row's area. */
export type Key<Row> = (keyof Row & string) | ((row: Row) => unknown)

export type ListOptions<Row> = {
  /** Where the query's `search` looks; accents and case don't count. */
  search?: Key<Row>[]
  /** Fields that the query may fix, or tests of its own by the query's key: `{ desde: (row, text) => … }`. */
  filters?: ((keyof Row & string) | Record<string, Match<Row>>)[]
  /** The order when the query names none: `nombre_area`, or `-created_at` for the last first. */
  sort?: string
  /** Sort keys that are no fields of the row. */
  sortable?: Record<string, (row: Row) => unknown>
}

/** The rows that the query asks for, in its order. */
export function filtered<Row extends object>(
  rows: readonly Row[],
  options: ListOptions<Row>,
  query: Fields = currentVisit().query,
): Row[] {
  const tests = [...searchTest(options.search ?? [], query), ...filterTests(options.filters ?? [], query)]
  return sorted(rows, options, query).filter(row => tests.every(test => test(row)))
}

/** One page of the rows with its `meta`. */
export function paginated<Row>(rows: readonly Row[]): PaginatedData<Row> {
  const { url, query } = currentVisit()
  const { data, ...place } = pageOf(rows, query)
  const params = Object.entries(query).map(([key, value]) => [key, String(value)])
  return {
    data,
    meta: { ...place, path: url.origin + url.pathname, query_params: Object.fromEntries(params) },
  }
}

/** One page of the rows in the flat form, with ready-made links. */
export function linked<Row>(rows: readonly Row[]): LinkedData<Row> {
  const { url, query } = currentVisit()
  const page = pageOf(rows, query)
  const link = (number: number) => {
    if (number < 1 || number > page.last_page) return null
    const target = new URL(url)
    target.searchParams.set('page', String(number))
    return target.href
  }
  const previous = link(page.current_page - 1)
  const next = link(page.current_page + 1)
  const numbers = Array.from({ length: page.last_page }, (_, index) => index + 1)
  return {
    ...page,
    prev_page_url: previous,
    next_page_url: next,
    links: [
      { url: previous, label: '&laquo; Anterior', active: false },
      ...numbers.map(number => ({
        url: link(number),
        label: String(number),
        active: number === page.current_page,
      })),
      { url: next, label: 'Siguiente &raquo;', active: false },
    ],
  }
}

/** The query without its place in the list: what a screen's filter fields start from. */
export function sentFilters(): Fields {
  const { page: _, ...filters } = currentVisit().query
  return filters
}

function pageOf<Row>(rows: readonly Row[], query: Fields) {
  const size = clamp(Number(query.per_page) || 15, 1, 1000)
  const last = Math.max(1, Math.ceil(rows.length / size))
  const current = clamp(Number(query.page) || 1, 1, last)
  const start = (current - 1) * size
  const data = rows.slice(start, start + size)
  return {
    data,
    current_page: current,
    last_page: last,
    from: data.length ? start + 1 : null,
    to: data.length ? start + data.length : null,
    total: rows.length,
    per_page: size,
  }
}

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, Math.trunc(value)))

type Test<Row> = (row: Row) => boolean
type Match<Row> = (row: Row, value: string) => boolean

function searchTest<Row extends object>(keys: Key<Row>[], query: Fields): Test<Row>[] {
  const words = fold(query.search ?? '')
    .split(/\s+/)
    .filter(Boolean)
  if (!words.length || !keys.length) return []
  return [row => words.every(word => keys.some(key => textOf(row, key).includes(word)))]
}

const NEUTRAL = ['', 'all', 'todos', 'todas']

function filterTests<Row extends object>(
  filters: NonNullable<ListOptions<Row>['filters']>,
  query: Fields,
): Test<Row>[] {
  const rules = filters.map(filter =>
    typeof filter === 'string' ? { [filter]: sameAs<Row>(filter) } : filter,
  )
  return Object.entries(Object.assign({}, ...rules) as Record<string, Match<Row>>).flatMap(
    ([key, matches]) => {
      const wanted = [query[key] ?? []].flat().map(String)
      if (!wanted.length || wanted.some(value => NEUTRAL.includes(value))) return []
      return [(row: Row) => wanted.some(value => matches(row, value))]
    },
  )
}

const sameAs =
  <Row>(field: keyof Row) =>
  (row: Row, value: string) =>
    [row[field]].flat().some(held => asText(held) === asText(value))

/** Forms write flags as 1 and 0, records hold them as true and false. */
function asText(value: unknown): string {
  if (value === true || value === 'true') return '1'
  if (value === false || value === 'false') return '0'
  return String(value ?? '')
}

/** Sorting 20,000 rows takes longer than everything else together, so each order of an unchanged list is kept. */
const orders = new WeakMap<readonly object[], Map<string, readonly object[]>>()

function sorted<Row extends object>(
  rows: readonly Row[],
  options: ListOptions<Row>,
  query: Fields,
): readonly Row[] {
  const asked = String(query.sort ?? query.sort_by ?? '')
  const direction = String(query.direction ?? query.sort_direction ?? query.sort_order ?? 'asc')
  const order = asked ? `${direction.toLowerCase() === 'desc' ? '-' : ''}${asked}` : options.sort
  if (!order) return rows
  const name = order.replace(/^-+/, '')
  const computed = options.sortable?.[name]
  if (computed || !Object.isFrozen(rows))
    return inOrder(rows, computed ?? (name as keyof Row & string), order)
  const kept = orders.get(rows) ?? new Map<string, readonly object[]>()
  orders.set(rows, kept)
  const known = kept.get(order) ?? inOrder(rows, name as keyof Row & string, order)
  kept.set(order, known)
  return known as readonly Row[]
}

function inOrder<Row extends object>(rows: readonly Row[], key: Key<Row>, order: string): Row[] {
  const up = order.startsWith('-') ? -1 : 1
  return rows
    .map(row => ({ row, at: sortValue(row, key) }))
    .sort((a, b) => compare(a.at, b.at, up))
    .map(({ row }) => row)
}

function sortValue<Row extends object>(row: Row, key: Key<Row>): string | number {
  const value = typeof key === 'function' ? key(row) : row[key]
  if (typeof value === 'number' || typeof value === 'boolean') return Number(value)
  return textOf(row, key)
}

/** Empty values come last in both directions. */
function compare(a: string | number, b: string | number, up: number): number {
  if (a === b) return 0
  if (a === '') return 1
  if (b === '') return -1
  return a < b ? -up : up
}

const folded = new WeakMap<object, Map<string, string>>()

/** Records never change, so each field is folded once; what a function reads may stand in other records. */
function textOf<Row extends object>(row: Row, key: Key<Row>): string {
  if (typeof key === 'function') return fold(key(row))
  const texts = folded.get(row) ?? new Map<string, string>()
  folded.set(row, texts)
  const text = texts.get(key) ?? fold(row[key])
  texts.set(key, text)
  return text
}
