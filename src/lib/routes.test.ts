/*
 * Puts a small route table in place of the global `route`, wraps it with `forgiveUnknownRoutes`
 * and checks which failures are swallowed and which still throw.
 */
import { expect, test, vi } from 'vitest'
import { forgiveUnknownRoutes, routeIfKnown } from '@/lib/routes'

test('a route that the server lacks leads nowhere, and costs nothing else', () => {
  const table: Record<string, (id?: unknown) => string> = {
    'areas.edit': id => {
      if (id === undefined) throw new Error('"area" is missing')
      return `/areas/${id}/edit`
    },
  }
  const known = { has: (name: string) => name in table, current: () => 'areas.edit' }
  vi.stubGlobal('route', (name?: string, id?: unknown) => (name ? table[name]!(id) : known))
  const complain = vi.spyOn(console, 'error').mockReturnValue()
  forgiveUnknownRoutes()
  // Finds its own helper already in place and returns without wrapping it again.
  forgiveUnknownRoutes()

  expect(route('areas.edit', 3)).toBe('/areas/3/edit')
  expect(route().current()).toBe('areas.edit')
  expect([1, 2].map(() => route('areas.archive', 3))).toEqual(
    Array(2).fill('/ruta-desconocida/areas.archive'),
  )
  expect(complain).toHaveBeenCalledOnce()
  // `routeIfKnown` asks the table past the forgiving helper, so an unknown name gives undefined,
  // not the address that leads nowhere.
  expect([routeIfKnown('areas.archive'), routeIfKnown('areas.edit', 3 as never)]).toEqual([
    undefined,
    '/areas/3/edit',
  ])
  // A fault of the client's own isn't hidden.
  expect(() => route('areas.edit')).toThrow('missing')
})
