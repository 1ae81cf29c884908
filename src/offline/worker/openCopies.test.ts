/*
 * Sends visits through `orKeptPage` over a client that fails each request with a network error, so
 * any answer must come from a kept page.
 */
import { HttpNetworkError, type Page } from '@inertiajs/core'
import { http } from '@inertiajs/react'
import { expect, test, vi } from 'vitest'
import { sendThrough } from '@/lib/requestSteps'
import { openPage, technician } from '@/offline/queue/fakeServer'
import { FakeCaches } from '@/offline/worker/fakeCaches'
import { keepPage } from '@/offline/worker/keptPages'
import { orKeptPage } from '@/offline/worker/openCopies'

test('without an answer a visit opens the copy, before the frame has told anybody to keep pages', async () => {
  vi.stubGlobal('caches', new FakeCaches())
  openPage()
  const keep = (url: string, user: object) =>
    keepPage({ component: 'areas/List', url, props: { auth: { user } } } as unknown as Page, 'staff/7/2')
  await keep('/areas', technician)
  // Kept under the same owner, so `findPage` does find it; only the user inside the page, 8, makes
  // `copyFor` turn it down.
  await keep('/tareas', { ...technician, id: 8 })
  http.setClient({
    request: async ({ url }) => {
      throw new HttpNetworkError('Network error', url)
    },
  })
  sendThrough(orKeptPage)
  const visit = (url: string, headers = {}) => http.getClient().request({ method: 'get', url, headers })
  expect(JSON.parse((await visit('/areas')).data)).toMatchObject({ component: 'areas/List' })
  // With no copy, `orCopy` falls back to the network's own promise, and the caller gets the
  // original error.
  await expect(visit('/cargos')).rejects.toThrow(HttpNetworkError)
  // Of whoever was signed in here before.
  await expect(visit('/tareas')).rejects.toThrow(HttpNetworkError)
  // `/areas` has a copy, but this header marks a partial request, which passes through without a
  // look at the copies.
  await expect(visit('/areas', { 'X-Inertia-Partial-Component': 'areas/List' })).rejects.toThrow()
})
