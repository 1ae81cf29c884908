/*
 * Checks which menu sections a role's list lets through and which item an address marks as
 * current.
 */
import { expect, test } from 'vitest'
import { isCurrent, type PortalMenuGroup, visibleGroups } from '@/shell/portal/portalMenu'

/**
 * The functions under test don't read the icon, so a null forced into the type is enough.
 */
const item = (key: string) => ({ label: key, href: '', match: '', icon: null as never, item: key })
const GROUPS: PortalMenuGroup[] = [
  { items: [item('dashboard')] },
  { label: 'Soporte', items: [item('tickets'), item('chat')] },
  { label: 'Documentos', items: [item('mis-facturas')] },
]

test.each([
  [undefined, ['dashboard', 'tickets', 'chat', 'mis-facturas']],
  [null, ['dashboard', 'tickets', 'chat', 'mis-facturas']],
  [[], []],
  [
    ['chat', 'mis-facturas'],
    ['chat', 'mis-facturas'],
  ],
])('a role that lists %j sees %j', (allowed, expected) => {
  const groups = visibleGroups(GROUPS, allowed)
  expect(groups.flatMap(({ items }) => items.map(({ item }) => item))).toEqual(expected)
  // Groups that lose all their items must go as well, or their headings would stand over nothing.
  expect(groups.every(({ items }) => items.length > 0)).toBe(true)
})

test.each([
  ['/portal-soporte/', true, false],
  ['/portal-soporte', true, false],
  ['/portal-soporte/tickets/12', false, true],
])('on %s the home is current: %s, the tickets: %s', (url, home, tickets) => {
  // On "/portal-soporte/tickets/12" the exact home isn't current although the address begins with
  // its path.
  expect(isCurrent({ match: '/portal-soporte', exact: true }, url)).toBe(home)
  expect(isCurrent({ match: '/portal-soporte/tickets' }, url)).toBe(tickets)
})
