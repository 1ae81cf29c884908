/*
 * Pushes pages of different lengths and reads history.state to see when their rows arrive there.
 */
import { expect, it, vi } from 'vitest'
import { keepLargePagesLater } from '@/app/largePages'

const pageOf = (rows: number) => ({
  component: 'x',
  props: { filas: Array.from({ length: rows }, () => ({ id: 1 })) },
})
const kept = () => history.state.page?.props.filas.length

it('a page with thousands of rows goes into the history once it stands, into its own entry alone', async () => {
  keepLargePagesLater()
  history.pushState({ page: pageOf(20) }, '', '/areas')
  expect(kept()).toBe(20)
  history.pushState({ page: pageOf(5000) }, '', '/stock')
  // The address changes at once; the 5000 rows follow later.
  expect([location.pathname, kept()]).toEqual(['/stock', undefined])
  await vi.waitUntil(kept)
  expect(kept()).toBe(5000)

  history.pushState({ page: pageOf(3000) }, '', '/productos')
  history.pushState({ page: pageOf(2) }, '', '/productos/7')
  // Leaves time for the delayed write of /productos, which finds another address with a page of
  // its own and leaves those 2 rows alone.
  await new Promise(resolve => setTimeout(resolve, 400))
  expect(kept()).toBe(2)
})
