/*
 * Renews copies against a `fetch` that answers with a visit already `en_sitio`, while the kept
 * ones say `en_ruta`. The state found afterwards tells which copies were fetched anew.
 */
import type { Page } from '@inertiajs/core'
import { expect, test, vi } from 'vitest'
import { openPage, technician } from '@/offline/queue/fakeServer'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { FakeCaches } from '@/offline/worker/fakeCaches'
import { renewCopies } from '@/offline/worker/fetchCopy'
import { findPage, keepPage } from '@/offline/worker/keptPages'

const visit = (url: string, estado: string) =>
  ({ component: 'visits/Show', url, props: { auth: { user: technician }, estado } }) as unknown as Page

test('the copy of a visit follows its steps, also when their technician has gone on to another one', async () => {
  vi.stubGlobal('caches', new FakeCaches())
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(visit(new URL(address, location.href).pathname, 'en_sitio'), {
      headers: { 'X-Inertia': 'true' },
    }),
  )
  openPage()
  // The owner has to match the user and tenant that `fetchCopy` reads from the open page: for a
  // new owner `keepPage` first clears the person's caches, visit 2 included.
  await keepPage(visit('/visitas/1', 'en_ruta'), 'staff/7/2')
  await keepPage(visit('/visitas/2', 'en_ruta'), 'staff/7/2')

  // Both fields lead to `/visitas/1`, which the set of pages reduces to one fetch.
  renewCopies({
    madeOn: '/visitas/1 a1',
    queuedAs: { title: 'Llegada', href: '/visitas/1' },
  } as QueuedRequest)
  renewCopies({ madeOn: '/visitas/3 a1' } as QueuedRequest)
  // `renewCopies` returns no promise to wait for.
  await vi.waitFor(async () =>
    expect(await findPage('/visitas/1')).toMatchObject({ props: { estado: 'en_sitio' } }),
  )
  expect(await findPage('/visitas/2')).toMatchObject({ props: { estado: 'en_ruta' } })
  expect(await findPage('/visitas/3')).toBeUndefined()
})
