/*
 * Follows files from the form that sends them to the response that gives them out. Most tests
 * store something directly, ask the shared test server for its path and compare status and
 * headers, which decide whether a browser shows, saves or keeps it. Private files are reached in
 * three ways: through a route's own code, as a signed-in user, and by a signed address. The last
 * test writes a small build into the server's data folder and checks the page and the version made
 * from it.
 */
import { createHash } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { runVisit, type Visit } from './context'
import { readBody } from './fields'
import { guardedFiles, signedAddress } from './guardedFiles'
import { storeBytes, storeFile, storePrivate } from './storage'
import { startTestServer } from './testing'
import { privateFile } from './uploads'

/**
 * Any signed-in user may open what is in 'guardados'; for a visitor `user` is missing and the
 * guard gives nothing.
 */
const server = await startTestServer({ routes: [guardedFiles('guardados', ({ user }) => user && {})] })
/**
 * The first three bytes are enough for `extensionOf` to find `.jpg`; there is no picture behind
 * them.
 */
const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 0xe0])

it('reads the names that forms write, with files among the fields', async () => {
  const form = new FormData()
  form.append('titulo', 'Retiro')
  // An empty pair of brackets takes the number of entries so far as its key: A1 gets 0 and A2 gets
  // 1, which `nest` then turns into a list.
  form.append('series[]', 'A1')
  form.append('series[]', 'A2')
  form.append('visita[contactos][0][nombre]', 'Ana')
  form.append('fotos[0]', new File([JPEG], 'frente'))
  // `place` gives up at the first part of this name, so nothing reaches the prototype that all
  // objects share.
  form.append('__proto__[admin]', '1')
  const fields = await readBody(new Request('http://velora.test', { method: 'POST', body: form }))
  expect(fields).toMatchObject({
    titulo: 'Retiro',
    series: ['A1', 'A2'],
    visita: { contactos: [{ nombre: 'Ana' }] },
    fotos: [expect.objectContaining({ name: 'frente.jpg', type: 'image/jpeg' })],
  })
  expect(Object.prototype).not.toHaveProperty('admin')
})

it('serves stored files, in parts for players, and nothing beside them', async () => {
  const visitor = server.visitor()
  const path = storeBytes('0123456789', 'audios', '.MP3')
  const whole = await visitor.request('GET', `/storage/${path}`)
  expect([whole.headers.get('Content-Type'), await whole.text()]).toEqual(['audio/mpeg', '0123456789'])
  // Of ten bytes, those from index 7 on are 7, 8 and 9; the header names the last index and then
  // the total.
  const part = await visitor.request('GET', `/storage/${path}`, { headers: { Range: 'bytes=7-' } })
  expect([part.status, part.headers.get('Content-Range'), await part.text()]).toEqual([
    206,
    'bytes 7-9/10',
    '789',
  ])
  // `%2f` and `%5c` are a slash and a backslash that stay encoded in the address, so they arrive
  // as part of the file's name.
  for (const outside of ['..%2fvelora.sqlite', '%2e%2e/velora.sqlite', '..%5cvelora.sqlite']) {
    expect((await visitor.request('GET', `/storage/${outside}`)).status, outside).toBe(404)
  }
  // This can't be decoded at all, so it is a bad request and not a missing file.
  expect((await visitor.request('GET', '/storage/%zz')).status).toBe(400)
})

const PAGE = '<!doctype html><script>alert(1)</script>'
const VOICE = new Uint8Array([0x1a, 0x45, 0xdf, 0xa3])
// Contents decide first, and the name chooses only among kinds that begin alike. The page named
// `foto.png` becomes `.txt` and is shown as plain text, while `oferta.html` keeps its ending and
// is only offered for saving. Nine zero bytes are neither text nor a known beginning, so the claim
// `.jpg` is false and the file ends as `.bin`.
it.each([
  ['a photo without a kind', [JPEG], 'IMG_2041', 'image/jpeg', 'inline'],
  ['a web page named as a picture', [PAGE], 'foto.png', 'text/plain; charset=utf-8', 'inline'],
  ['a web page', [PAGE], 'oferta.html', 'application/octet-stream', 'attachment'],
  ['a drawing', ['<svg/>'], 'logo.svg', 'image/svg+xml', 'attachment'],
  ['a script', ['alert(1)'], 'x.js', 'application/octet-stream', 'attachment'],
  ['a voice note', [VOICE], 'nota.webm', 'video/webm', 'inline'],
  ['a workbook', ['PK\x03\x04'], 'lista.xlsx', 'application/octet-stream', 'attachment'],
  ['no picture at all', [new Uint8Array(9)], 'foto.jpg', 'application/octet-stream', 'attachment'],
])('gives out %s as what it is', async (_, content, name, type, shown) => {
  // Each file claims to be `image/png`, and no row expects that type back.
  const path = await storeFile(new File(content, name, { type: 'image/png' }), 'documentos')
  const { headers } = await server.visitor().request('GET', `/storage/${path}`)
  expect(headers.get('Content-Type')).toBe(type)
  expect(headers.get('Content-Disposition')).toMatch(shown)
  expect(headers.get('X-Content-Type-Options')).toBe('nosniff')
})

it('keeps private files to the routes that give them out', async () => {
  const path = await storePrivate(new File([JPEG], 'carnet.jpg'), 'contratos')
  expect((await server.visitor().request('GET', `/storage/${path}`)).status).toBe(404)
  // A visit with nothing but headers is enough here; the range in them leads to the 206.
  const visit = { headers: new Headers({ Range: 'bytes=0-1' }) } as Visit<unknown>
  const { status, headers } = await runVisit(visit, 2, () => privateFile(path, 'Carnet de Ana.jpg'))
  expect([status, headers.get('Cache-Control')]).toEqual([206, 'no-store'])
  expect(headers.get('Content-Disposition')).toMatch(/^inline; filename="Carnet de Ana.jpg"/)
})

it('opens a record’s files to those who may see it, and by a signed address until it ends', async () => {
  const path = await storePrivate(new File([JPEG], 'frente.jpg'), 'guardados')
  const [agent, visitor] = [await server.signIn('agente'), server.visitor()]
  const status = async (client: typeof agent, address: string) =>
    (await client.request('GET', address)).status
  const address = `/storage/${path}`
  expect([await status(agent, address), await status(visitor, address)]).toEqual([200, 404])

  // The signed address is a full one, while the test's client takes paths.
  const signed = signedAddress(address, 2).replace(server.url, '')
  expect(await status(visitor, signed)).toBe(200)
  const other = `/storage/${await storePrivate(new File([JPEG], 'otra.jpg'), 'guardados')}`
  // The signature holds for one path and one end: neither another file nor a later `hasta` passes
  // with it.
  expect(await status(visitor, signed.replace(address, other))).toBe(404)
  expect(await status(visitor, signed.replace(/hasta=\d/, 'hasta=9'))).toBe(404)
  await server.control('clock', { offset: 3 * 3_600_000 })
  expect(await status(visitor, signed)).toBe(404)
  // The next test uses the same server, so its clock is put back.
  await server.control('clock', { offset: 0 })
})

const IMPORT_MAP = '{"imports":{"dialogs":"/kit.js"}}'

it('sends the build packed and for good, and follows a new one', async () => {
  const visitor = server.visitor()
  const build = join(server.dataDir, 'build')
  mkdirSync(join(build, 'assets'), { recursive: true })
  const publish = (name: string) => {
    // Of the files that the manifest names, only this script is written to disk; the others appear
    // just as addresses in the page.
    writeFileSync(join(build, 'assets', `${name}.js`), `/* ${name} */`.repeat(50))
    const manifest = {
      'src/app/main.tsx': { file: `assets/${name}.js`, css: ['assets/look.css'], imports: ['_kit.js'] },
      'src/accounts/guest/Login.screen.tsx': { file: 'assets/login.js', imports: ['_kit.js'] },
      'src/shell/StaffFrame.tsx': { file: 'assets/frame.js' },
      '_kit.js': { file: 'assets/kit.js' },
    }
    writeFileSync(join(build, 'manifest.json'), JSON.stringify(manifest))
    writeFileSync(join(build, 'importmap.json'), IMPORT_MAP)
  }
  publish('one')
  const entrance = await visitor.request('GET', '/login')
  const html = await entrance.text()
  // The browser looks into the map before it loads the first module, and the policy lets it.
  expect(html.indexOf(`<script type="importmap">${IMPORT_MAP}</script>`)).toBeLessThan(
    html.indexOf('module"'),
  )
  // The policy allows an inline script by the hash of its exact text, so the page has to carry the
  // map unchanged to the last character.
  const hash = createHash('sha256').update(IMPORT_MAP).digest('base64')
  expect(entrance.headers.get('Content-Security-Policy')).toContain(`'sha256-${hash}'`)
  // `kit.js` is listed once though two entries import it, and `frame.js` is left out because the
  // login page doesn't use it.
  expect(html.match(/\/build\/assets\/[\w.]+/g)).toEqual([
    '/build/assets/look.css',
    '/build/assets/one.js',
    '/build/assets/kit.js',
    '/build/assets/login.js',
  ])
  const script = await visitor.request('GET', '/build/assets/one.js', {
    headers: { 'Accept-Encoding': 'br' },
  })
  expect(script.headers.get('Content-Encoding')).toBe('br')
  // A browser won't ask again for an immutable file, so changed contents need a new name, as 'two'
  // has below.
  expect(script.headers.get('Cache-Control')).toContain('immutable')
  expect(await script.text()).toContain('/* one */')

  const version = async () => (await visitor.json('GET', '/api/app-version')).data.version
  const before = await version()
  // Replaces the manifest while the server runs; the version has to change without a restart.
  publish('two')
  expect(await version()).not.toBe(before)
  expect((await visitor.request('GET', '/login')).status).toBe(200)
})
