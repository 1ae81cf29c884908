// @vitest-environment node
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { flatten, readBody } from './fields'
import { storeBytes } from './storage'
import { startTestServer } from './testing'

const server = await startTestServer()

it('reads the names that forms write, with files among the fields', async () => {
  const form = new FormData()
  form.append('titulo', 'Retiro')
  form.append('series[]', 'A1')
  form.append('series[]', 'A2')
  form.append('visita[contactos][0][nombre]', 'Ana')
  form.append('fotos[0]', new File(['x'], 'frente.jpg', { type: 'image/jpeg' }))
  form.append('__proto__[admin]', '1')
  const fields = await readBody(new Request('http://velora.test', { method: 'POST', body: form }))
  expect(fields).toMatchObject({
    titulo: 'Retiro',
    series: ['A1', 'A2'],
    visita: { contactos: [{ nombre: 'Ana' }] },
    fotos: [expect.objectContaining({ name: 'frente.jpg', type: 'image/jpeg' })],
  })
  expect(Object.prototype).not.toHaveProperty('admin')
  expect(flatten({ estado: ['a', 'b'], page: 2 })).toEqual({ 'estado[0]': 'a', 'estado[1]': 'b', page: '2' })
})

it('serves stored files, in parts for players, and nothing beside them', async () => {
  const visitor = server.visitor()
  const path = storeBytes('0123456789', 'audios', '.MP3')
  const whole = await visitor.request('GET', `/storage/${path}`)
  expect([whole.headers.get('Content-Type'), await whole.text()]).toEqual(['audio/mpeg', '0123456789'])
  const part = await visitor.request('GET', `/storage/${path}`, { headers: { Range: 'bytes=7-' } })
  expect([part.status, part.headers.get('Content-Range'), await part.text()]).toEqual([
    206,
    'bytes 7-9/10',
    '789',
  ])
  const upload = storeBytes('<script>', 'documentos', '.html')
  expect((await visitor.request('GET', `/storage/${upload}`)).headers.get('Content-Security-Policy')).toBe(
    'sandbox',
  )
  for (const outside of ['..%2fvelora.sqlite', '%2e%2e/velora.sqlite', '..%5cvelora.sqlite']) {
    expect((await visitor.request('GET', `/storage/${outside}`)).status, outside).toBe(404)
  }
  expect((await visitor.request('GET', '/storage/%zz')).status).toBe(400)
})

it('sends the build packed and for good, and follows a new one', async () => {
  const visitor = server.visitor()
  const build = join(server.dataDir, 'build')
  mkdirSync(join(build, 'assets'), { recursive: true })
  const publish = (name: string) => {
    writeFileSync(join(build, 'assets', `${name}.js`), `/* ${name} */`.repeat(50))
    const manifest = {
      'src/app/main.tsx': { file: `assets/${name}.js`, css: ['assets/look.css'], imports: ['_kit.js'] },
      'src/accounts/guest/Login.screen.tsx': { file: 'assets/login.js', imports: ['_kit.js'] },
      'src/shell/StaffFrame.tsx': { file: 'assets/frame.js' },
      '_kit.js': { file: 'assets/kit.js' },
    }
    writeFileSync(join(build, 'manifest.json'), JSON.stringify(manifest))
  }
  publish('one')
  const html = await (await visitor.request('GET', '/login')).text()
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
  expect(script.headers.get('Cache-Control')).toContain('immutable')
  expect(await script.text()).toContain('/* one */')

  const version = async () => (await visitor.json('GET', '/api/app-version')).data.version
  const before = await version()
  publish('two')
  expect(await version()).not.toBe(before)
  expect((await visitor.request('GET', '/login')).status).toBe(200)
})
