/*
 * Checks which way `openTarget` sends an address: to the router, to a new tab or nowhere. Both
 * ways out are spies that do nothing, so a test can also show that the other one wasn't taken.
 */
import { router } from '@inertiajs/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { openTarget } from './openTarget'

const visit = vi.spyOn(router, 'visit').mockReturnValue(undefined)
const open = vi.spyOn(window, 'open').mockReturnValue(null)

beforeEach(() => vi.clearAllMocks())

it.each([
  ['/areas?estado=1#lista', '/areas?estado=1#lista'],
  [`${location.origin}/chat`, '/chat'],
])('visits our own page %s', (address, page) => {
  expect(openTarget(address)).toBe(true)
  expect(visit).toHaveBeenCalledExactlyOnceWith(page, expect.anything())
  expect(open).not.toHaveBeenCalled()
})

// The first begins like a path and the second like a local address; only the parsed origin tells
// that both are foreign.
it.each(['//otro.example/areas', 'http://localhost.otro.example/', 'http://otro.example/'])(
  'opens the foreign page %s in a tab of its own',
  address => {
    expect(openTarget(address)).toBe(true)
    expect(open).toHaveBeenCalledExactlyOnceWith(expect.any(String), '_blank', 'noopener,noreferrer')
    expect(visit).not.toHaveBeenCalled()
  },
)

it.each(['javascript:alert(1)', 'data:text/html,x', 'http://'])('ignores %s', address => {
  expect(openTarget(address)).toBe(false)
  expect([...visit.mock.calls, ...open.mock.calls]).toEqual([])
})
