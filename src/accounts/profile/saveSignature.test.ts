/*
 * Checks what saveSignature posts, with Inertia's router and the global route helper replaced so
 * that nothing leaves the test.
 */
import { router } from '@inertiajs/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { saveSignature } from '@/accounts/profile/saveSignature'

const post = vi.spyOn(router, 'post').mockImplementation(() => undefined)
// Turns a route's name into a path, which lets the test tell the address from the name.
beforeEach(() => vi.stubGlobal('route', (name: string) => `/${name}`))
afterEach(() => {
  post.mockClear()
  vi.unstubAllGlobals()
})

it('sends the picture of the pad as a file', async () => {
  saveSignature(`data:image/jpeg;base64,${btoa('trazo')}`)
  const [address, body] = post.mock.calls[0]!
  expect(address).toBe('/users.update-signature')
  const file = (body as FormData).get('firma_usuario') as File
  // The 5 is the byte length of "trazo" after decoding.
  expect([file.name, file.type, file.size]).toEqual(['signature.png', 'image/png', 5])
})

it('sends nothing without a picture', () => {
  saveSignature(null)
  // This address has no comma, so there is no encoded part and it throws before posting.
  expect(() => saveSignature('https://velora.test/firma.png')).toThrow('Formato de firma inválido')
  expect(post).not.toHaveBeenCalled()
})
