import type { LinkedData, PaginatedData } from '@/lib/page'
import { currentVisit } from './context'
import { found } from './data/sorting'
import { dayOf } from './days'
import type { Fields } from './fields'
import { fold, foldedFields } from './text'

/** A field of the row, or a function for values that stand elsewhere, such as the name of the row's area. */
export type Key<Row> = (keyof Row & string) | ((row: Row) => unknown)

export type ListOptions<Row> = {
  /** Where the query's `search` looks; accents and case don't count. */
  search?: Key<Row>[]
  /**
   * Fields that the query may fix, or tests of its own by the query's key: `{ activo: (row, text) => … }`.
   * Of several values, `?estado[]=nuevo&estado[]=abierto` or `?estado=nuevo,abierto`, one is enough.
   */
  filters?: ((keyof Row & string) | Record<string, Match<Row>>)[]
  /** Spans of days, with the query's keys for the first and the last: `{ created_at: ['desde', 'hasta'] }`. */
  days?: { [Field in (keyof Row & string) | 'created_at' | 'updated_at']?: [from: string, until: string] }
  /** The order when the query names none: `nombre_area`, or `-created_at` for the last first. */
  sort?: string
  /** Sort keys that are no fields of the row. */
  sortable?: Record<string, (row: Row) => unknown>
  /** Fields that exist although perhaps no row has them yet. */
  fields?: string[]
}

/** The rows that the query asks for, in its order. */
export function filtered<Row extends object>(
  rows: readonly Row[],
  options: ListOptions<Row>,
  query: Fields = currentVisit().query,
): Row[] {
  // The search costs the most: it looks at what the others have left.
  const tests = [
    ...filterTests(options.filters ?? [], query),
    ...dayTests(options.days ?? {}, query),
    ...searchTest(options.search ?? [], query),
  ]
  return found(rows, options, query, row => tests.every(test => test(row)))
}

export type PageOptions = {
  /** Rows on a page when the query names no number: 15 unless said otherwise. */
  size?: number
  /** The query's key for the page: a second list on the same screen needs one of its own. */
  key?: string
}

/** One page of the rows with its `meta`. */
export function paginated<Row>(rows: readonly Row[], options?: PageOptions): PaginatedData<Row> {
  const { url, query } = currentVisit()
  const { data, ...place } = pageOf(rows, query, options)
  const sent = Object.entries(query).map(([key, value]) => [key, value === '' ? null : value])
  return { data, meta: { ...place, path: url.origin + url.pathname, query_params: Object.fromEntries(sent) } }
}

/** One page of the rows in the flat form, with ready-made links. */
export function linked<Row>(rows: readonly Row[], options: PageOptions = {}): LinkedData<Row> {
  const { url, query } = currentVisit()
  const page = pageOf(rows, query, options)
  const link = (number: number) => {
    if (number < 1 || number > page.last_page) return null
    const target = new URL(url)
    target.searchParams.set(options.key ?? 'page', String(number))
    return target.href
  }
  const previous = link(page.current_page - 1)
  const next = link(page.current_page + 1)
  return {
    ...page,
    prev_page_url: previous,
    next_page_url: next,
    links: [
      { url: previous, label: '&laquo; Anterior', active: false },
      ...shownPages(page.current_page, page.last_page).map(number => ({
        url: number ? link(number) : null,
        label: number ? String(number) : '...',
        active: number === page.current_page,
      })),
      { url: next, label: 'Siguiente &raquo;', active: false },
    ],
  }
}

/** The ends of a long list and the surroundings of the current page; 0 stands for a gap. */
function shownPages(current: number, last: number): number[] {
  const all = Array.from({ length: last }, (_, index) => index + 1)
  const shown = all.filter(page => page <= 2 || page > last - 2 || Math.abs(page - current) <= 3)
  return shown.flatMap((page, index) => (index && page - shown[index - 1]! > 1 ? [0, page] : [page]))
}

/** The query without its place in the list: what a screen's filter fields start from. */
export function sentFilters(): Fields {
  const { page: _, ...filters } = currentVisit().query
  return filters
}

function pageOf<Row>(rows: readonly Row[], query: Fields, { size: usual = 15, key }: PageOptions = {}) {
  // The screen's choice of a size is meant for its main list.
  const size = key ? usual : clamp(Number(query.per_page) || usual, 1, 1000)
  const last = Math.max(1, Math.ceil(rows.length / size))
  const current = clamp(Number(query[key ?? 'page']) || 1, 1, last)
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
  const read = foldedFields<Row>(keys.filter(key => typeof key === 'string'))
  const computed = keys.filter(key => typeof key === 'function')
  const textOf = (row: Row) => computed.reduce((text, value) => `${text}\n${fold(value(row))}`, read(row))
  const wanted = words.map(word => ({ word, digits: DOCUMENT.test(word) && bare(word) }))
  return [
    row => {
      const text = textOf(row)
      return wanted.every(
        ({ word, digits }) => text.includes(word) || (digits && bare(text).includes(digits)),
      )
    },
  ]
}

/** "1047514-7" finds "1.047.514-7": nobody types the points, or everybody others. */
const DOCUMENT = /^\d[\d.-]{3,}k?$/
const bare = (text: string) => text.replace(/[.-]/g, '')

const NEUTRAL = ['', 'all', 'todos', 'todas']

function filterTests<Row extends object>(
  filters: NonNullable<ListOptions<Row>['filters']>,
  query: Fields,
): Test<Row>[] {
  const wantedOf = (key: string) => {
    const values = [query[key] ?? []].flat().map(String)
    return values.some(value => NEUTRAL.includes(value)) ? [] : values
  }
  return filters.flatMap(filter => {
    const tests = typeof filter === 'string' ? { [filter]: sameAs<Row>(filter) } : byEach(filter)
    return Object.entries(tests).flatMap(([key, test]) => {
      const wanted = wantedOf(key)
      return wanted.length ? [test(wanted)] : []
    })
  })
}

function dayTests<Row extends object>(spans: object, query: Fields): Test<Row>[] {
  return (Object.entries(spans) as [keyof Row, [string, string]][]).flatMap(([field, [from, until]]) => {
    const first = String(query[from] ?? '')
    const last = String(query[until] ?? '')
    if (!first && !last) return []
    return (row: Row) => {
      const day = dayOf(row[field])
      return day !== '' && day >= first && (!last || day <= last)
    }
  })
}

/** One of several wanted values is enough. */
type TestFor<Row> = (wanted: string[]) => Test<Row>

const byEach = <Row>(matches: Record<string, Match<Row>>): Record<string, TestFor<Row>> =>
  Object.fromEntries(
    Object.entries(matches).map(([key, match]) => [
      key,
      wanted => row => wanted.some(value => match(row, value)),
    ]),
  )

const sameAs =
  <Row>(field: keyof Row): TestFor<Row> =>
  wanted => {
    const values = new Set(wanted.flatMap(text => [text, ...text.split(',')]).map(asText))
    return row => {
      const held = row[field]
      return Array.isArray(held) ? held.some(one => values.has(asText(one))) : values.has(asText(held))
    }
  }

/** Forms write flags as 1 and 0, records hold them as true and false. */
function asText(value: unknown): string {
  if (value === true || value === 'true') return '1'
  if (value === false || value === 'false') return '0'
  return String(value ?? '')
}
