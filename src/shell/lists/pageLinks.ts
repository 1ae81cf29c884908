/*
 * Works out a paginator's links and addresses from its `meta` alone, without touching the router.
 * Every address goes through `pageUrl`, which carries the list's filters along, so changing page
 * or size loses none of them. Defaults stay out of the address: page 1 and 15 rows are written as
 * nothing.
 */
import type { PaginatedData } from '@/lib/page'

export type PageLink = { url?: string; label: string; active: boolean; disabled?: boolean }
type Meta = PaginatedData<unknown>['meta']

export const PAGE_SIZES = [10, 15, 25, 50, 100]
const DEFAULT_SIZE = 15
const WINDOW = 5

/** The address of a page of the list, with its filters. Page 1 goes without a number. */
export function pageUrl({ path, query_params = {} }: Meta, page: number): string {
  // The filters may still hold the present page's number, which is overwritten or removed below.
  const query = new URLSearchParams(namedValues(query_params))
  if (page > 1) query.set('page', String(page))
  else query.delete('page')
  return query.size ? `${path}?${query}` : path
}

/** Several values as servers read them again: `estado[0]=a&estado[1]=b`. */
function namedValues(params: object, within?: string): [string, string][] {
  return Object.entries(params).flatMap(([key, value]: [string, unknown]): [string, string][] => {
    const name = within ? `${within}[${key}]` : key
    if (value === null || value === undefined) return []
    return typeof value === 'object' ? namedValues(value, name) : [[name, String(value)]]
  })
}

/** The list's first page in another size. */
export function pageSizeUrl(meta: Meta, size: number): string {
  // The old size is taken out first, so that going back to 15 leaves no `per_page` behind.
  const { per_page: _, ...query_params } = meta.query_params ?? {}
  const sized = size === DEFAULT_SIZE ? query_params : { ...query_params, per_page: String(size) }
  return pageUrl({ ...meta, query_params: sized }, 1)
}

export function pageSize({ per_page = DEFAULT_SIZE }: Meta): number {
  return per_page
}

/** Previous, a window of five pages with both ends of the list, next. */
export function pageLinks(meta: Meta): PageLink[] {
  const { current_page: current, last_page: last } = meta
  // The end is fixed first and the start counted back from it, which keeps the window full near
  // the last page: page 9 of 10 gives end 10 and start 6, page 1 gives 1 to 5.
  const end = Math.min(last, Math.max(1, current - 2) + WINDOW - 1)
  const start = Math.max(1, end - WINDOW + 1)

  const toPage = (page: number): PageLink => ({
    url: pageUrl(meta, page),
    label: String(page),
    active: page === current,
  })
  const gap: PageLink = { label: '...', active: false, disabled: true }
  const step = (label: string, page: number): PageLink => ({
    url: page >= 1 && page <= last ? pageUrl(meta, page) : undefined,
    label,
    active: false,
  })

  const links = [step('Previous', current - 1)]
  if (start > 1) links.push(toPage(1))
  // With start 2 the window follows page 1 directly and needs no gap; from 3 on, page 2 at least
  // is missing.
  if (start > 2) links.push(gap)
  for (let page = start; page <= end; page++) links.push(toPage(page))
  if (end < last - 1) links.push(gap)
  if (end < last) links.push(toPage(last))
  links.push(step('Next', current + 1))
  return links
}
