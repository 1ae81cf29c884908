import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useCurrentModule } from './useCurrentModule'

/**
 * One shared object that Vitest lifts above the imports along with the mock. Changing its `url`
 * notifies nobody, hence the `rerender` after each later visit.
 */
const page = vi.hoisted(() => ({ url: '' }))
vi.mock('@inertiajs/react', () => ({ usePage: () => page }))

function visit(url: string, routeName?: string) {
  page.url = url
  vi.stubGlobal('route', () => ({ current: () => routeName }))
}

test('a chosen module stands until the next page, also when that is an earlier one', () => {
  visit('/areas', 'areas.index')
  const { result, rerender } = renderHook(() => useCurrentModule())
  act(() => result.current.setCurrentModule('crm'))
  expect(result.current).toMatchObject({ currentModule: 'crm', detectedModule: 'admin' })

  visit('/inventario', 'inventario.index')
  rerender()
  expect(result.current).toMatchObject({ currentModule: 'inventario', detectedModule: 'inventario' })
  // Back at the address where "crm" was chosen: comparing addresses alone would revive that
  // choice, so it must have been dropped on leaving.
  visit('/areas', 'areas.index')
  rerender()
  expect(result.current.currentModule).toBe('admin')
})

test('pages that belong nowhere count as the dashboard', () => {
  visit('/algo')
  expect(renderHook(() => useCurrentModule()).result.current.currentModule).toBe('dashboard')
  vi.stubGlobal('route', undefined)
  expect(renderHook(() => useCurrentModule()).result.current.currentModule).toBe('dashboard')
})
