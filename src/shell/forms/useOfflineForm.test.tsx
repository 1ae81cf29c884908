/*
 * Sends a form without a connection and opens it three times: to send, while the request waits,
 * and after its refusal. The refusal is written straight into the queue entry by `amend`, so no
 * server has to answer. The steps build on one queue entry and have to run in this order.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { getRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import { amend } from '@/offline/queue/requestQueue'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'

const shown = { url: '/areas', props: { auth: { user: technician } } }
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => shown }))

beforeAll(() => {
  installOfflineRouter()
  openPage()
})

const open = () => {
  const { result, unmount } = renderHook(() => useOfflineForm({ nombre: '' }))
  return { form: result, leave: unmount }
}

test('what was sent offline is promised while it waits, and stands there again once the server has refused it', async () => {
  setOnline(false)
  const first = open()
  act(() => first.form.current.change({ nombre: 'Flota' }))
  await act(() => first.form.current.send('POST', '/areas'))
  await waitFor(() => expect(first.form.current.kept).toBe('queued'))
  first.leave()

  // It is on its way: a second copy would make a second area.
  const second = open()
  await waitFor(() => expect(second.form.current.kept).toBe('queued'))
  expect(second.form.current.fields).toEqual({ nombre: '' })
  second.leave()

  const [entry] = await getRequestQueue()
  // With `refused` set, the next form to look finds the kept fields by the entry's id and takes
  // them up for correction.
  await act(() => amend(entry!.id, { failure: { refused: true, errors: { nombre: 'Ya existe.' } } }))
  const third = open()
  await waitFor(() => expect(third.form.current.fields).toEqual({ nombre: 'Flota' }))
  act(() => third.form.current.change({ nombre: 'Flota Sur' }))
  await act(() => third.form.current.send('POST', '/areas'))
  // The corrected write is a request of its own. The refused one is removed without being awaited
  // once that is sent or queued, so its id may linger for a moment.
  await waitFor(async () => expect((await getRequestQueue()).map(({ id }) => id)).not.toContain(entry!.id))
})
