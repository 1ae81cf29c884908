/*
 * Walks back through entries of nobody, of user 7 and of nobody again, and checks whether the
 * server is asked or the event reaches a later listener.
 */
import { expect, it, vi } from 'vitest'
import { askForOthersPages } from '@/app/othersPages'

/**
 * vi.mock is lifted above the imports, so the function it uses has to be lifted too.
 */
const visit = vi.hoisted(() => vi.fn())
vi.mock('@inertiajs/react', () => ({ router: { visit, on: vi.fn() } }))

const pageOf = (id: number | null) => ({
  component: 'x',
  url: '/areas',
  props: { auth: { user: id === null ? null : { id } } },
})

async function back() {
  // Going back takes effect later; a new state object shows that it has happened.
  const left = history.state
  history.back()
  await vi.waitUntil(() => history.state !== left, { timeout: 10_000 })
}

it("asks the server where another person's page would come back, and only there", async () => {
  const router = vi.fn()
  askForOthersPages()
  // Added after askForOthersPages, so it stands where the router would and hears only what is let
  // through.
  window.addEventListener('popstate', router)
  history.pushState({ page: pageOf(null) }, '', '/ayuda')
  history.pushState({ page: pageOf(7) }, '', '/areas')
  history.pushState({ page: pageOf(null) }, '', '/login')
  await back()
  expect(visit).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('/areas'), { replace: true })
  expect(router).not.toHaveBeenCalled()
  await back()
  expect(visit).toHaveBeenCalledOnce()
  expect(router).toHaveBeenCalledOnce()
})
