/*
 * Checks what a phone shows of ready-made server links, by writing the visible ones out as words.
 */
import { expect, test } from 'vitest'
import { pagerLinks } from './pagerLinks'

const sent = (...labels: (string | number)[]) =>
  ['&laquo; Anterior', ...labels, 'Siguiente &raquo;'].map(label => ({
    url: '/lista',
    label: String(label),
    active: false,
  }))

test.each([
  ['every page, while they are few', 2, sent(1, 2, 3), 'previous 1 2 3 next'],
  ['the neighbours and both ends', 5, sent(1, 2, 3, 4, 5, 6, 7, 8, 9), 'previous 1 … 4 5 6 … 9 next'],
  [
    "one gap where the server's own is",
    15,
    sent(1, 2, '...', 14, 15, 16, '...', 22),
    'previous 1 … 14 15 16 … 22 next',
  ],
])('phones show %s', (_, current_page, links, shown) => {
  // On page 15 the server's gap is hidden, and 14 brings its own "…" because the visible page
  // before it is 1.
  const words = pagerLinks({ links, current_page }).flatMap(link => {
    if (link.isHiddenOnPhone) return []
    const word = link.kind === 'page' ? link.label : link.kind
    return link.hasGapOnPhone ? ['…', word] : [word]
  })
  expect(words.join(' ')).toBe(shown)
})
