import type { LinkedData } from '@/lib/page'

type ServerLink = NonNullable<LinkedData<unknown>['links']>[number]

export type PagerLink = ServerLink & {
  kind: 'previous' | 'next' | 'page' | 'gap'
  /** Phones have room for the ends and the neighbours of the present page only. */
  isHiddenOnPhone: boolean
  /** Phones show that pages are missing before this one. */
  hasGapOnPhone: boolean
}

const PREVIOUS = /previous|anterior/i
const NEXT = /next|siguiente/i

/** The links that a server sends ready-made, and what of them a phone shows. */
export function pagerLinks({
  links = [],
  current_page = 1,
}: Pick<LinkedData<unknown>, 'links' | 'current_page'>): PagerLink[] {
  const pages = links.flatMap(({ label }) => pageOf(label) ?? [])
  const isShown = (page: number) =>
    page === pages[0] || page === pages.at(-1) || Math.abs(page - current_page) <= 1
  return links.map(link => {
    const page = pageOf(link.label)
    if (page === undefined) {
      const kind = PREVIOUS.test(link.label) ? 'previous' : NEXT.test(link.label) ? 'next' : 'gap'
      return { ...link, kind, isHiddenOnPhone: kind === 'gap', hasGapOnPhone: false }
    }
    const before = pages.findLast(other => other < page && isShown(other))
    return {
      ...link,
      kind: 'page',
      isHiddenOnPhone: !isShown(page),
      hasGapOnPhone: isShown(page) && before !== undefined && page - before > 1,
    }
  })
}

const pageOf = (label: string) => (/^\d+$/.test(label) ? Number(label) : undefined)
