/*
 * Sends real router visits to a fake server that holds each request until a test answers it, so
 * that answers can arrive in a chosen order. After the last expected answer, an empty held proves
 * that nothing was asked once too often.
 */
import { router } from '@inertiajs/react'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { renewOvertakenAnswers } from '@/app/overtakenAnswers'
import { sendThrough } from '@/lib/requestSteps'
import { currentPage, followPages } from '@/offline/queue/currentUser'
import { type Answer, FakeServer, openPage } from '@/offline/queue/fakeServer'

let server: FakeServer
let held: { url: string; answer: () => void }[]

beforeAll(() => {
  openPage()
  // Pages are followed before renewOvertakenAnswers is called, since that reads the current page
  // at once.
  followPages()
  server = new FakeServer()
  server.handle = ({ url, method }) =>
    new Promise<Answer>(resolve => {
      const { pathname, search } = new URL(url)
      const props = { filas: pathname + search }
      held.push({
        url: `${method} ${pathname}${search}`,
        answer: () => resolve({ url: pathname + search, props }),
      })
    })
  sendThrough(renewOvertakenAnswers())
})
beforeEach(async () => {
  held = []
  // The listener is in place before the answer goes out, and each test begins on /areas with its
  // visit finished.
  const opened = new Promise<void>(resolve => router.get('/areas', {}, { onFinish: () => resolve() }))
  await answerTo('get /areas')
  await opened
})

const settle = () => new Promise(resolve => setTimeout(resolve, 20))

/**
 * Waits until the request has reached the server, then takes the first one with that address out
 * of held, so that a second call answers a second request.
 */
async function answerTo(url: string) {
  await expect.poll(() => held.map(request => request.url)).toContain(url)
  const [request] = held.splice(
    held.findIndex(request => request.url === url),
    1,
  )
  request!.answer()
  await settle()
}

it.each([
  ['before', ['get /areas', 'get /areas?q=norte']],
  ['after', ['get /areas?q=norte', 'get /areas']],
])(
  'keeps a filter that was chosen while the page was brought up to date, answered %s it',
  async (_, order) => {
    // The reload asks for /areas and the filter for /areas?q=norte. In either order the reload's
    // answer is held back until the filter has finished; the address then differs from the one it
    // began with while the path is the same, so it asks again.
    router.reload({ only: ['filas'] })
    router.get('/areas', { q: 'norte' }, { preserveState: true, only: ['filas'] })
    for (const url of order) await answerTo(url)
    expect(currentPage().url).toBe('/areas?q=norte')
    // This is the reload asking anew, now with the filter in its address.
    await answerTo('get /areas?q=norte')
    expect(currentPage()).toMatchObject({ url: '/areas?q=norte', props: { filas: '/areas?q=norte' } })
    expect(held).toEqual([])
  },
)

it('asks once for what a page needs as soon as it stands, also after a write', async () => {
  // The reload starts while the write is still ending. The page it started from is the one that
  // answered the write, so it isn't taken for overtaken.
  const stop = router.on('navigate', () => {
    stop()
    router.reload({ only: ['filas'] })
  })
  router.post('/areas/3')
  await answerTo('post /areas/3')
  await answerTo('get /areas/3')
  expect(held).toEqual([])
})

it('asks once where a visit that has ended is followed by a reload', async () => {
  router.get('/areas', { q: 'sur' }, { onSuccess: () => router.reload({ only: ['filas'] }) })
  await answerTo('get /areas?q=sur')
  // The second request is the reload's own; a third would be left in held.
  await answerTo('get /areas?q=sur')
  expect(held).toEqual([])
})
