/*
 * Drives the version check with fake timers and a queue of prepared answers, one for each check.
 * The helper records after every answer whether the banner is on the screen, so each test compares
 * a list of answers with a list of booleans.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import VersionChecker from './VersionChecker.companion'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const json = (body: unknown, status = 200) => Response.json(body, { status })

/** Answers one check after the other and tells after which of them the banner stood. */
async function bannerAfter(...answers: (Response | Error)[]) {
  const fetch = vi.fn<typeof globalThis.fetch>()
  for (const answer of answers) {
    // Errors stand for a request that never got an answer, responses for whatever a server sent.
    if (answer instanceof Error) fetch.mockRejectedValueOnce(answer)
    else fetch.mockResolvedValueOnce(answer)
  }
  vi.stubGlobal('fetch', fetch)
  render(<VersionChecker />)
  const seen: boolean[] = []
  for (const _ of answers) {
    // The first check runs on mounting, so no time has to pass; each later one needs a full
    // interval of 60,000 ms.
    await act(() => vi.advanceTimersByTimeAsync(seen.length ? 60_000 : 0))
    seen.push(screen.queryByText(/Nueva versión disponible/) !== null)
  }
  return seen
}

test('offers a reload from the first different version on, whatever is served later', async () => {
  const versions = ['a', 'a', 'b', 'a'].map(version => json({ version }))
  // The first `a` becomes the page's own version. After `b` the banner stays, even though the
  // fourth answer is `a` again.
  expect(await bannerAfter(...versions)).toEqual([false, false, true, true])
  expect(screen.getByRole('button', { name: 'Recargar' })).toBeVisible()
})

test('takes neither failures nor strangers’ answers for a new version', async () => {
  const page = new Response('<html>', { headers: { 'Content-Type': 'text/html' } })
  // The empty object sets no version to compare with, so `a` becomes it. The `b` that follows
  // would differ, but comes with status 503 and doesn't count.
  const answers = [
    json({}),
    json({ version: 'a' }),
    new TypeError('offline'),
    json({ version: 'b' }, 503),
    page,
  ]
  expect(await bannerAfter(...answers)).toEqual([false, false, false, false, false])
})

test('a page that opened from the device’s copy hears at the first answer that it is old', async () => {
  // Must be in place before rendering, since the component reads the page's own version when it
  // mounts. With `a` known, the very first `b` already differs.
  document.body.innerHTML = '<script data-page="app" type="application/json">{"version":"a"}</script>'
  expect(await bannerAfter(json({ version: 'b' }))).toEqual([true])
  document.body.innerHTML = ''
})
