/*
 * Sorts the server's pagination links into previous, next and page links and marks which pages a
 * phone hides. The order and number of links stay as they came, and no links give an empty list.
 */
import type { LinkedData } from '@/lib/page'

type ServerLink = NonNullable<LinkedData<unknown>['links']>[number]

export type PagerLink = ServerLink & {
  kind: 'previous' | 'next' | 'page'
  /** Phones have room for the ends and the neighbours of the present page only. */
  isHiddenOnPhone: boolean
  /** Phones show that pages are missing before this one. */
  hasGapOnPhone: boolean
}

/**
 * Compared with the raw label, entities included, so a label in other words isn't recognised.
 */
const PREVIOUS = ['pagination.previous', '&laquo; Previous', '&laquo; Anterior']
const NEXT = ['pagination.next', 'Next &raquo;', 'Siguiente &raquo;']

export function pagerLinks({
  links = [],
  current_page = 1,
  last_page = 1,
}: Pick<LinkedData<unknown>, 'links' | 'current_page' | 'last_page'>): PagerLink[] {
  return links.map((link, index) => {
    if (PREVIOUS.includes(link.label)) return plain(link, 'previous')
    if (NEXT.includes(link.label)) return plain(link, 'next')
    const page = pageOf(link)
    if (page === undefined) return plain(link, 'page')
    // On page 5 of 10 this keeps 1, 4, 5, 6 and 10.
    const isShown = page === 1 || page === last_page || Math.abs(page - current_page) <= 1
    const before = links
      .slice(0, index)
      .map(pageOf)
      .findLast(other => other !== undefined && other !== page)
    return {
      ...link,
      kind: 'page',
      isHiddenOnPhone: !isShown,
      hasGapOnPhone: isShown && before !== undefined && page - before > 1,
    }
  })
}

/**
 * Labels that aren't all digits, such as an ellipsis, have no page number and are never hidden.
 */
const pageOf = ({ label }: ServerLink) => (/^\d+$/.test(label) ? Number(label) : undefined)

const plain = (link: ServerLink, kind: PagerLink['kind']): PagerLink => ({
  ...link,
  kind,
  isHiddenOnPhone: false,
  hasGapOnPhone: false,
})
