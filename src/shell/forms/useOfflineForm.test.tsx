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

const open = () => renderHook(() => useOfflineForm('borrador', { nombre: '' }, { action: 'create' })).result

test('what was sent offline is promised while it waits, and given back once the server has refused it', async () => {
  setOnline(false)
  const form = open()
  act(() => form.current.change({ nombre: 'Flota' }))
  await act(() => form.current.send('POST', '/areas'))
  await waitFor(() => expect(form.current.kept).toBe('queued'))

  // It is on its way: a second copy would make a second area.
  const next = open()
  await waitFor(() => expect(next.current.kept).toBe('queued'))
  expect(next.current.draft).toBeUndefined()

  const [entry] = await getRequestQueue()
  await act(() => amend(entry!.id, { failure: { refused: true, errors: { nombre: 'Ya existe.' } } }))
  await waitFor(() => expect(next.current.draft).toBeDefined())
  act(() => next.current.draft?.restore())
  expect(next.current.fields).toEqual({ nombre: 'Flota' })
  expect(next.current.draft).toBeUndefined()
})
