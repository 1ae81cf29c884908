import { HttpNetworkError, type Page } from '@inertiajs/core'
import { http } from '@inertiajs/react'
import { expect, test, vi } from 'vitest'
import { FakeCaches } from '@/offline/worker/fakeCaches'
import { keepPage } from '@/offline/worker/keptPages'
import { openCopies } from '@/offline/worker/openCopies'

test('without an answer a visit opens the copy, before the frame has told anybody to keep pages', async () => {
  vi.stubGlobal('caches', new FakeCaches())
  await keepPage({ component: 'areas/List', url: '/areas', props: {} } as unknown as Page, 'staff/7/2')
  http.setClient({
    request: async ({ url }) => {
      throw new HttpNetworkError('Network error', url)
    },
  })
  openCopies()
  const visit = (url: string, headers = {}) => http.getClient().request({ method: 'get', url, headers })
  expect(JSON.parse((await visit('/areas')).data)).toMatchObject({ component: 'areas/List' })
  await expect(visit('/cargos')).rejects.toThrow(HttpNetworkError)
  await expect(visit('/areas', { 'X-Inertia-Partial-Component': 'areas/List' })).rejects.toThrow()
})
