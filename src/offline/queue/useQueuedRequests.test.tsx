/*
 * Checks that the queue hooks follow writes made in this tab and in another one, and that
 * identityOf keeps people with equal numbers apart. The first test renders a small component over
 * the real queue and reads its counts as text. The second calls identityOf directly with bare
 * pages.
 */
import type { Page } from '@inertiajs/core'
import { render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { identityOf } from '@/offline/queue/currentUser'
import { openPage, technician } from '@/offline/queue/fakeServer'
import { addToRequestQueue, clearRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import { useQueuedRequests, useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'

/**
 * The component is rendered outside an Inertia app, so usePage is replaced; the rest of the module
 * stays real.
 */
const shown = { url: '/areas', props: { auth: { user: technician } } }
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => shown }))

beforeEach(clearRequestQueue)

function Waiting() {
  const all = useQueuedRequests()
  const ofThree = useQueuedRequestsTo('/areas/3')
  return <output>{`${all.length} waiting, ${ofThree.length} of area 3`}</output>
}

test('screens follow what waits, in this tab and in others', async () => {
  installOfflineRouter()
  openPage()
  render(<Waiting />)
  await addToRequestQueue({ url: 'http://localhost:3000/areas/3', method: 'PUT', data: {} })
  await waitFor(() => expect(screen.getByRole('status')).toHaveTextContent('1 waiting, 1 of area 3'))

  // A freshly loaded module has its own listeners and its own BroadcastChannel, so its news can
  // reach the mounted hooks only over the channel, as from another tab. Area 33 counts among all
  // but not for area 3, because whole paths are compared.
  vi.resetModules()
  const otherTab = await import('@/offline/queue/requestQueue')
  await otherTab.append({ url: 'http://localhost:3000/areas/33', method: 'PUT', data: {} })
  await waitFor(() => expect(screen.getByRole('status')).toHaveTextContent('2 waiting, 1 of area 3'))
})

test.each<[string, object, string | null, number | null]>([
  ['/areas', { auth: { user: technician } }, 'staff/7', 2],
  ['/portal-soporte/tickets', { usuario: { id: 7, id_empresa: 2 } }, 'portal-soporte/7', 2],
  ['/portal-fieldservice', { usuario: { id: 7, id_empresa: 2 } }, 'portal-fieldservice/7', 2],
  ['/login', { auth: { user: null } }, null, null],
])('on %s the same number means someone else', (url, props, user, tenant) => {
  expect(identityOf({ url, props } as unknown as Page)).toEqual({ user, tenant })
})
