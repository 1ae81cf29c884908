// @vitest-environment node
import { expect, it } from 'vitest'
import { get } from '../routes'
import { startTestServer } from '../testing'

/**
 * Replaced by the route below while it waits, so that a test decides when the second part may
 * leave.
 */
let goOn = () => {}
const server = await startTestServer({
  routes: [
    get('goteo', () => {
      // Made anew for each request, as `shift` uses the list up.
      const parts = ['uno\n', 'dos\n']
      const body = new ReadableStream({
        async pull(controller) {
          const part = parts.shift()
          if (!part) return controller.close()
          if (part === 'dos\n') await new Promise<void>(resolve => (goOn = resolve))
          controller.enqueue(new TextEncoder().encode(part))
        },
      })
      return new Response(body, { headers: { 'Content-Type': 'text/plain' } })
    }),
  ],
})
const admin = await server.signIn('admin')
/**
 * Headers given later win, so a test can override the accepted encodings. With both on offer the
 * server picks `br`.
 */
const ask = (path: string, headers: Record<string, string> = {}) =>
  admin.request('GET', path, { headers: { 'Accept-Encoding': 'gzip, br', ...headers } })

it('packs pages and data on their way, for whoever can read it', async () => {
  const page = await ask('/areas', { 'X-Inertia': 'true' })
  expect(page.headers.get('Content-Encoding')).toBe('br')
  // The packing adds its own entry to the one that the page already set.
  expect(page.headers.get('Vary')).toBe('X-Inertia, Accept-Encoding')
  expect((await page.json()).component).toBe('accounts/areas/AreaList')
  const plain = await ask('/areas', { 'Accept-Encoding': 'identity' })
  expect(plain.headers.has('Content-Encoding')).toBe(false)
  expect(await plain.text()).toContain('<!doctype html>')
})

it('holds nothing back of an answer that comes in parts', async () => {
  const response = await ask('/goteo')
  expect(response.headers.get('Content-Encoding')).toBe('br')
  const reader = response.body!.pipeThrough(new TextDecoderStream()).getReader()
  // The second part is still held at this point: if the packing waited for more input, this read
  // would never end.
  expect((await reader.read()).value).toBe('uno\n')
  goOn()
  expect((await reader.read()).value).toBe('dos\n')
  expect((await reader.read()).done).toBe(true)
})

it('packs files that change too, but for parts of them and photos, and knows them again', async () => {
  const kit = await ask('/sql-wasm.wasm')
  expect(kit.headers.get('Content-Encoding')).toBe('br')
  expect((await kit.arrayBuffer()).byteLength).toBeGreaterThan(600_000)
  // The tag of a packed answer is a weak one, starting with `W/`; sent back as it came, it must
  // still be recognised.
  const known = { 'If-None-Match': kit.headers.get('ETag')! }
  expect((await ask('/sql-wasm.wasm', known)).status).toBe(304)
  const part = await ask('/sql-wasm.wasm', { Range: 'bytes=0-3' })
  // Bytes 0 to 3 are those of the unpacked file, with which every wasm file begins.
  expect([part.status, await part.text()]).toEqual([206, '\0asm'])
  expect((await ask('/images/icons/icon-72x72.png')).headers.has('Content-Encoding')).toBe(false)
})
