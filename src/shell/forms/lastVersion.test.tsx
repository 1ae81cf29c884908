/*
 * Writes drafts and a queued request straight into IndexedDB in the shape an earlier version left
 * them, then reads them back through today's `readDraft`, `useWriteForm`, `readQueue` and
 * `readBody`. The fixtures have to be in the database before the first of these reads. A change to
 * key layout, place names or the stored form of a body therefore fails here, before it loses what
 * people have typed.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/offline/queue/fakeServer'
import { readBody, readQueue } from '@/offline/queue/requestQueue'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { readDraft } from '@/shell/visits/keptDraft'

const photo = new File(['frente'], 'frente.jpg', { type: 'image/jpeg' })

/** What versions of January 2027 have left on a phone: written out here, never by the code that reads it. */
const KEPT: [key: string[], value: unknown][] = [
  [['visita', 'cierre/103/0'], { form: { resultado: 'exitoso', fotos: [photo] }, key: 'paso-1' }],
  [['visita', 'cierre/104'], { form: { resultado: 'en_espera', fotos: [] }, key: 'paso-2' }],
  [['formulario', '/areas tarea 5/12 motivo'], { fields: { motivo: 'No contesta' }, base: { motivo: '' } }],
  [['formulario', '/areas tarea%206%2F12 motivo'], { fields: { motivo: 'Duplicada' }, base: { motivo: '' } }],
]

/**
 * The file's bytes aren't in the entry: `foto` only names the key under which the same store holds
 * them.
 */
const QUEUE = [
  {
    id: 'req_1767312000000_abc',
    url: 'http://localhost/qpl/mi-panel/cerrar/103',
    method: 'POST',
    data: {
      __fd: [
        ['resultado_cierre', 'exitoso'],
        ['foto', { name: 'frente.jpg', type: 'image/jpeg', key: 'req_1767312000000_abc/0' }],
      ],
    },
    timestamp: 1767312000000,
    user: 'staff/7',
    tenant: 2,
  },
]

const done = <Result,>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

beforeEach(async () => {
  openPage()
  const opening = indexedDB.open('velora-app', 1)
  // Set in the same task as `open`, so the upgrade can't be missed. The stores have no key path,
  // hence the explicit key at each `put`.
  opening.onupgradeneeded = () => {
    for (const name of ['offline_data', 'request_queue', 'media_cache', 'locations'])
      opening.result.createObjectStore(name)
  }
  const database = await done(opening)
  const put = (store: string, value: unknown, key: IDBValidKey) =>
    done(database.transaction(store, 'readwrite').objectStore(store).put(value, key))
  // The first place ends in `/0` and the second doesn't, yet both are read without it; likewise
  // one form's place is percent-encoded and the other's isn't.
  for (const [place, value] of KEPT)
    await put(
      'offline_data',
      { value, filling: 'a1', typedAt: Date.now() - 60_000, isWaiting: false, page: 'gone' },
      ['typed', 'staff/7', '2', ...place, 'copy'],
    )
  await put('request_queue', QUEUE, 'queue')
  await put('request_queue', photo, 'req_1767312000000_abc/0')
  database.close()
})

test('what an earlier version left half filled, or waiting, is found by this one', async () => {
  const closing = await readDraft<{ form: { resultado: string; fotos: File[] }; key: string }>('cierre/103')
  expect(closing).toMatchObject({ form: { resultado: 'exitoso' }, key: 'paso-1' })
  // Reading the text shows that the content of the photo survived, not just its name.
  expect(await closing?.form.fotos[0]?.text()).toBe('frente')
  expect(await readDraft('cierre/104')).toMatchObject({ form: { resultado: 'en_espera' } })

  for (const [of, motivo] of [
    ['tarea 5/12', 'No contesta'],
    ['tarea 6/12', 'Duplicada'],
  ] as const) {
    const form = renderHook(() => useWriteForm({ motivo: '' }, { of }))
    // The form may begin empty and take up the kept text later, so this waits.
    await waitFor(() => expect(form.result.current.fields).toEqual({ motivo }))
  }

  const [waiting] = await readQueue()
  const body = (await readBody(waiting!.id)) as FormData
  expect([waiting!.method, body.get('resultado_cierre')]).toEqual(['POST', 'exitoso'])
  expect(await (body.get('foto') as File).text()).toBe('frente')
})
