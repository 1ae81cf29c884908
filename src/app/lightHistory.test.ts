import { beforeAll, expect, it, vi } from 'vitest'
import { lightenHistory } from '@/app/lightHistory'

const pageAt = (url: string) => ({ component: 'x', url, props: { filas: [url] } })
let whenIdle: () => void

beforeAll(() => {
  vi.stubGlobal('requestIdleCallback', (work: () => void) => {
    whenIdle = work
  })
  lightenHistory()
})

async function back() {
  const moved = new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  history.back()
  await moved
}

/** What would still be there after a reload. */
const stored = () => Object.getOwnPropertyDescriptor(History.prototype, 'state')!.get!.call(history)

it('keeps a page in memory until there is time to write it', () => {
  const page = pageAt('/areas')
  history.pushState({ page }, '', '/areas')
  expect(location.pathname).toBe('/areas')
  expect(history.state.page).toBe(page)
  expect(stored().page).toBeUndefined()
  whenIdle()
  expect(stored().page).toEqual(page)

  history.replaceState({ page: history.state.page, documentScrollPosition: { top: 80, left: 0 } }, '')
  expect(stored().page).toEqual(page)
  expect(history.state.documentScrollPosition.top).toBe(80)
  whenIdle()
  expect(stored().documentScrollPosition.top).toBe(80)
})

it('finds what was left before it was written', async () => {
  const [first, second] = [pageAt('/areas'), pageAt('/cargos')]
  history.pushState({ page: first }, '', '/areas')
  history.pushState({ page: second }, '', '/cargos')
  await back()
  expect(history.state.page).toBe(first)
  whenIdle()
  expect(stored().page).toEqual(first)
})

it('writes nothing that the browser can not copy, and goes on with it', async () => {
  const page = { ...pageAt('/areas'), props: { act: () => {} } }
  history.pushState({ page }, '', '/areas')
  whenIdle()
  history.pushState({ page: pageAt('/cargos') }, '', '/cargos')
  await back()
  expect(history.state.page).toBe(page)
})

it("shows nobody another person's pages", async () => {
  const page = pageAt('/areas')
  history.pushState({ page: { ...page, props: { auth: { user: { id: 7 } } } } }, '', '/areas')
  whenIdle()
  history.pushState({ page: pageAt('/login') }, '', '/login')
  await back()
  expect(history.state.page).toBeUndefined()
})
