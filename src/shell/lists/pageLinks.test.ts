/*
 * Pins down which pages get a link and how their addresses are written, with `meta` as a
 * paginator's answer on `/users`.
 */
import { describe, expect, it } from 'vitest'
import { pageLinks, pageSizeUrl, pageUrl } from '@/shell/lists/pageLinks'

const meta = (current_page: number, last_page: number, query_params: Record<string, unknown> = {}) => ({
  current_page,
  last_page,
  from: 1,
  to: 15,
  total: 150,
  path: '/users',
  query_params,
})

describe('page links', () => {
  // Brackets mark the active page. Near either end the window shifts and still holds five pages,
  // and a gap appears only where at least one page is left out.
  it.each([
    [1, 10, 'Previous [1] 2 3 4 5 ... 10 Next'],
    [6, 10, 'Previous 1 ... 4 5 [6] 7 8 ... 10 Next'],
    [9, 10, 'Previous 1 ... 6 7 8 [9] 10 Next'],
    [1, 6, 'Previous [1] 2 3 4 5 6 Next'],
    [2, 2, 'Previous 1 [2] Next'],
  ])('page %i of %i', (current, last, expected) => {
    const shown = pageLinks(meta(current, last)).map(({ label, active }) => (active ? `[${label}]` : label))
    expect(shown.join(' ')).toBe(expected)
  })

  it('gives no address to what cannot be followed', () => {
    // On page 1 "Previous" would lead to page 0, so it keeps its place in the row without an
    // address.
    const links = pageLinks(meta(1, 10))
    expect(links[0]?.url).toBeUndefined()
    expect(links.find(link => link.label === '...')).toEqual({ label: '...', active: false, disabled: true })
  })

  it('keeps the filters, and leaves out what is the default', () => {
    const filtered = meta(3, 10, { search: 'área', per_page: '50', page: '3' })
    expect(pageUrl(filtered, 1)).toBe('/users?search=%C3%A1rea&per_page=50')
    expect(pageUrl(filtered, 4)).toBe('/users?search=%C3%A1rea&per_page=50&page=4')
    expect(pageSizeUrl(filtered, 15)).toBe('/users?search=%C3%A1rea')
    expect(pageSizeUrl(filtered, 25)).toBe('/users?search=%C3%A1rea&per_page=25')
    // Arrays become indexed names and null disappears; decoding makes the escaped brackets
    // readable.
    const several = meta(1, 10, { estado: ['nuevo', 'abierto'], search: null })
    expect(decodeURIComponent(pageUrl(several, 2))).toBe('/users?estado[0]=nuevo&estado[1]=abierto&page=2')
  })
})
