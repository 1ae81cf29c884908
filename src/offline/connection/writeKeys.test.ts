/*
 * Checks when a write repeats the key of the one before. A fake client notes the key of each
 * request that went through `withKey` and fails on demand; `send` returns the key noted last. The
 * steps share the unanswered write that `withKey` remembers, so their order matters.
 */
import { HttpNetworkError, type HttpRequestConfig } from '@inertiajs/core'
import { http } from '@inertiajs/react'
import { expect, test } from 'vitest'
import { sendThrough } from '@/lib/requestSteps'
import { withKey } from '@/offline/connection/writeKeys'

test('only a repetition carries the key of the write before', async () => {
  const keys: unknown[] = []
  let isLost = false
  http.setClient({
    request: async ({ url, headers }) => {
      keys.push(headers?.['Idempotency-Key'])
      // `withKey` remembers a write only after this class of error.
      if (isLost) throw new HttpNetworkError('Network error', url)
      return { status: 200, data: '', headers: {} }
    },
  })
  sendThrough(withKey)
  const send = async (config: Partial<HttpRequestConfig>, lost = false) => {
    isLost = lost
    await http
      .getClient()
      .request({ method: 'post', url: '/areas', ...config })
      .catch(() => undefined)
    return keys.at(-1)
  }
  const photo = (size: number) => {
    const form = new FormData()
    form.append('foto', new File(['x'.repeat(size)], 'foto.jpg', { lastModified: 1 }))
    return form
  }

  const lost = await send({ data: { nombre: 'Flota' } }, true)
  expect(await send({ data: { nombre: 'Flota' } })).toBe(lost)
  // The second sending was answered, which ended the repetition: the same content now counts as a
  // new write.
  const next = await send({ data: { nombre: 'Flota' } })
  expect(next).toBeTruthy()
  expect(next).not.toBe(lost)

  const lostPhoto = await send({ data: photo(1) }, true)
  // Name and time are equal; only the size, 1 against 2, makes the content differ.
  expect(await send({ data: photo(2) }, true)).not.toBe(lostPhoto)
  expect(await send({ method: 'get' })).toBeUndefined()
  expect(await send({ headers: { 'Idempotency-Key': 'req_1' } })).toBe('req_1')
})
