/*
 * Follows pages through pushes, replacements and steps back, comparing what history.state shows at
 * once with what the browser's own entry holds later. The tests share one history, whose handlers
 * are installed once before them.
 */
import { beforeAll, expect, it } from 'vitest'
import { lightenHistory } from '@/app/lightHistory'

const pageAt = (url: string) => ({ component: 'x', url, props: { filas: [url] } })
/**
 * Outlasts the 300 ms after which a write is due, with some room for the idle callback.
 */
const hasTime = () => new Promise(resolve => setTimeout(resolve, 400))

beforeAll(lightenHistory)

async function back() {
  const moved = new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  history.back()
  await moved
}

/** What would still be there after a reload. */
function stored() {
  // lightenHistory defines its own state on the history object; the prototype's getter still reads
  // the browser's entry.
  const { text = '{}' } = Object.getOwnPropertyDescriptor(History.prototype, 'state')!.get!.call(history)
  return JSON.parse(text)
}

it('keeps a page in memory until there is time to write it', async () => {
  const page = pageAt('/areas')
  history.pushState({ page }, '', '/areas')
  expect(location.pathname).toBe('/areas')
  expect(history.state.page).toBe(page)
  expect(stored().page).toBeUndefined()
  await hasTime()
  expect(stored().page).toEqual(page)

  // The page is the same object, so the browser isn't written to yet: top is 80 in memory at once,
  // and in the entry after the delay.
  history.replaceState({ page: history.state.page, documentScrollPosition: { top: 80, left: 0 } }, '')
  expect(stored().page).toEqual(page)
  expect(history.state.documentScrollPosition.top).toBe(80)
  await hasTime()
  expect(stored().documentScrollPosition.top).toBe(80)
})

it('finds what was left before it was written', async () => {
  const [first, second] = [pageAt('/areas'), pageAt('/cargos')]
  history.pushState({ page: first }, '', '/areas')
  history.pushState({ page: second }, '', '/cargos')
  await back()
  // The same object can only come from memory, since parsed text would give a copy.
  expect(history.state.page).toBe(first)
  await hasTime()
  expect(stored().page).toEqual(first)
})

it('goes on with a page that can not be written', async () => {
  // JSON.stringify throws on a BigInt, so this page is never written and has to be found in
  // memory.
  const page = { ...pageAt('/areas'), props: { total: 1n } }
  history.pushState({ page }, '', '/areas')
  await hasTime()
  history.pushState({ page: pageAt('/cargos') }, '', '/cargos')
  await back()
  expect(history.state.page).toBe(page)
})

it("shows nobody another person's pages", async () => {
  const page = pageAt('/areas')
  history.pushState({ page: { ...page, props: { auth: { user: { id: 7 } } } } }, '', '/areas')
  await hasTime()
  history.pushState({ page: pageAt('/login') }, '', '/login')
  await back()
  // The page was written in full, but its owner, 7, isn't the present user: only its key is left
  // of it on the way back.
  expect(history.state.page).toBeUndefined()
})
