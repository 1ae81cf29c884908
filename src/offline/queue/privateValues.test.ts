/*
 * Signs a person in and out through the router and looks at what `readOwn` still finds. The user
 * in each answer decides whose values are read, and only a completed visit to sign out deletes
 * any.
 */
import { router } from '@inertiajs/react'
import { beforeAll, expect, test } from 'vitest'
import { readOwn, writeOwn } from '@/lib/storage'
import { FakeServer, openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { installOfflineRouter } from '@/offline/queue/offlineStorage'

const server = new FakeServer()

beforeAll(() => {
  installOfflineRouter()
  openPage()
  setOnline(true)
})

const visit = (path: string, user: object | null) => {
  server.handle = () => ({ props: { auth: { user } } })
  return new Promise<void>(resolve => {
    const options = { onFinish: () => resolve() }
    if (path === '/logout') router.post(path, {}, options)
    else router.get(path, {}, options)
  })
}

test('what a person kept for himself goes with the sign-out, and not when the session merely ends', async () => {
  writeOwn('nota', 'Llamar a Rosa')
  writeOwn('columnas', 3, { outlivesSignOut: true })
  // No sign-out, only an answer without a user: the note is out of reach, but still stored.
  await visit('/login', null)
  expect(readOwn('nota')).toBeUndefined()
  await visit('/areas', technician)
  expect(readOwn('nota')).toBe('Llamar a Rosa')

  // Now `forgetPrivate` deletes the note, while `outlivesSignOut` spares the columns.
  await visit('/logout', null)
  await visit('/areas', technician)
  expect([readOwn('nota'), readOwn('columnas')]).toEqual([undefined, 3])
})
