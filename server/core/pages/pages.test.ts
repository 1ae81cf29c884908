/*
 * Asks a running server for pages, as a browser, the page router and JSON callers do, and checks
 * what each gets back. The tests share the server started at the top, and each makes its own
 * visitors or signs users in, so cookies and waiting messages belong to one client while stored
 * areas and open sessions are common. The helpers at the end run the script of named routes
 * outside a browser, against a made-up location.
 */
import { describe, expect, it } from 'vitest'
import { deferred, page } from '../replies'
import { get } from '../routes'
import { openSessions } from '../sessions'
import { startTestServer, type TestClient } from '../testing'

/**
 * The component is borrowed from a real screen, because `pageResponse` throws for a name without a
 * screen file. `mapa` names a group of its own, `cifras` falls into `default`.
 */
const server = await startTestServer({
  routes: [
    get('espera', () =>
      page('accounts/areas/AreaList', {
        titulo: 'Hoy',
        cifras: deferred(() => [1, 2]),
        mapa: deferred(() => 'm', 'lento'),
      }),
    ),
  ],
})

describe('a first load', () => {
  it('brings the page object, the token in both places, and the named routes before the client', async () => {
    const visitor = server.visitor()
    const html = await (await visitor.request('GET', '/login')).text()
    // The page object stands in an attribute, so its quotes are escaped and have to be restored
    // before it is parsed.
    const page = JSON.parse(unescapeHtml(html.match(/data-page="([^"]*)"/)![1]!))
    expect(page).toMatchObject({
      component: 'accounts/guest/Login',
      url: '/login',
      props: { auth: { user: null } },
    })
    const token = html.match(/name="csrf-token" content="([^"]+)"/)![1]
    expect(token).toBe(visitor.cookies.get('XSRF-TOKEN'))

    // Without a signed-in person the table holds only routes that let visitors in and the
    // entrances to which guards send people. `dashboard` is among them, `areas.edit` is not.
    const ofVisitors = await routesOf(visitor, '/login', '/login')
    expect(ofVisitors().has('password.request')).toBe(true)
    expect(String(ofVisitors('dashboard'))).toBe('http://velora.test/dashboard')
    expect(ofVisitors().has('areas.edit')).toBe(false)

    const route = await routesOf(await server.signIn('admin'), '/areas', '/areas/3/edit')
    expect(String(route('areas.edit', 7))).toBe('http://velora.test/areas/7/edit')
    // Each value takes another way through `stringify`: null is left out, true becomes 1, and
    // lists and records put their keys in brackets, which stay unencoded while the values are
    // encoded.
    const filters = { search: 'ñandú & co', estado: ['a', 'b'], activo: true, desde: null, orden: { dir: 1 } }
    expect(String(route('areas.index', filters))).toBe(
      'http://velora.test/areas?search=%C3%B1and%C3%BA%20%26%20co&estado[0]=a&estado[1]=b&activo=1&orden[dir]=1',
    )
    // The path `/areas/3/edit` given to `routesOf` decides this, not the page from which the
    // script was taken.
    expect(route().current()).toBe('areas.edit')
    expect(route().current('areas.*')).toBe(true)
    expect(route().has('areas.index')).toBe(true)
    expect(route().has('nothing')).toBe(false)
  })

  it('can not be broken by a text in the props', async () => {
    const admin = await server.signIn('admin')
    // The name would close the attribute and open a script if it reached the document unescaped.
    // The search below is for a word in it, so that the list brings it.
    await admin.json('POST', '/areas', { nombre_area: `"><script>alert('1')</script>` })
    const html = await (await admin.request('GET', '/areas?search=script')).text()
    expect(html).not.toContain('<script>alert')
  })
})

describe('a visit of the page router', () => {
  it('gets only the props it asks for, and always the messages', async () => {
    const admin = await server.signIn('admin')
    const partial = { 'X-Inertia-Partial-Component': 'accounts/positions/PositionList' }
    const only = await admin.visit('/cargos', { ...partial, 'X-Inertia-Partial-Data': 'filters,auth' })
    // `flash` and `errors` were not asked for: `takeNotes` adds them after the props are filtered.
    // `madeAt` stays out, as it comes with whole pages only.
    expect(Object.keys(only.props).sort()).toEqual(['auth', 'errors', 'filters', 'flash'])
    const except = await admin.visit('/cargos', { ...partial, 'X-Inertia-Partial-Except': 'cargos' })
    expect(except.props).toHaveProperty('filters')
    expect(except.props).not.toHaveProperty('cargos')
    // The header names the screen of `/cargos`, but `/areas` answers with another component, so
    // the request counts as a full visit and the list of wanted props is ignored.
    const elsewhere = await admin.visit('/areas', { ...partial, 'X-Inertia-Partial-Data': 'filters' })
    expect(elsewhere.props).toHaveProperty('areas')
  })

  it('leaves props that take long for a second question', async () => {
    const admin = await server.signIn('admin')
    const first = await admin.visit('/espera')
    expect(first.props).toMatchObject({ titulo: 'Hoy' })
    expect(first.props).not.toHaveProperty('cifras')
    // A full visit sends only the names of deferred props, by group. The partial one below
    // computes `cifras` alone and doesn't repeat the names.
    expect(first).toHaveProperty('deferredProps', { default: ['cifras'], lento: ['mapa'] })
    const rest = await admin.visit('/espera', {
      'X-Inertia-Partial-Component': 'accounts/areas/AreaList',
      'X-Inertia-Partial-Data': 'cifras',
    })
    expect(rest.props).toMatchObject({ cifras: [1, 2] })
    expect(rest.props).not.toHaveProperty('mapa')
    expect(rest).not.toHaveProperty('deferredProps')
  })

  it('loads the page anew when the client is older than the build, and keeps the message for it', async () => {
    const admin = await server.signIn('admin')
    const old = { 'X-Inertia': 'true', 'X-Inertia-Version': 'old' }
    // Only GET is refused for an old version, so this write goes through and leaves its message in
    // the session.
    await admin.request('POST', '/areas', { body: { nombre_area: 'Innovación' }, headers: old })
    const refused = await admin.request('GET', '/areas?page=1', { headers: old })
    expect(refused.status).toBe(409)
    expect(refused.headers.get('X-Inertia-Location')).toBe(`${server.url}/areas?page=1`)
    // The 409 was answered without taking the notes, so the message is still there. This visit
    // takes it and empties `session.next`, which is why the next one finds nothing.
    expect((await admin.visit('/areas')).props.flash.success).toBe('Área creada exitosamente.')
    expect((await admin.visit('/areas')).props.flash).toEqual({})
  })
})

describe('who may do what', () => {
  it('keeps no session for other systems and for visitors who only look, and takes their forms all the same', async () => {
    const count = () => openSessions().length
    // Other tests sign in on the same server, so the number is compared with itself and not with
    // zero.
    const before = count()
    await server.webhook('/whatsapp/webhook', {})
    await server.visitor().json('GET', '/csrf-token')
    const visitor = server.visitor()
    await visitor.visit('/login')
    const id = visitor.cookies.get('velora_session')
    await visitor.visit('/login')
    expect([count(), visitor.cookies.get('velora_session')]).toEqual([before, id])
    const { props } = await visitor.send('POST', '/login', { email: 'x@velora.test', password: 'x' })
    expect(props.errors.email).toMatch(/no coinciden/)
    expect(count()).toBe(before)
  })

  it('leads visitors to the sign-in page and from there to the address they asked for', async () => {
    const visitor = server.visitor()
    expect((await visitor.visit('/areas?estado=1')).component).toBe('accounts/guest/Login')
    // A JSON caller gets the status instead of being led to the sign-in page.
    expect((await visitor.json('GET', '/areas')).status).toBe(401)
    const credentials = { email: 'Admin@velora.test', password: 'velora-demo' }
    expect((await visitor.send('POST', '/login', credentials)).url).toBe('/areas?estado=1')
  })

  it('refuses in the form that the caller can read', async () => {
    const newcomer = await server.signIn('nuevo')
    const visit = await newcomer.request('GET', '/areas', { headers: { 'X-Inertia': 'true' } })
    expect(visit.status).toBe(403)
    expect(await visit.json()).toMatchObject({ component: 'shell/errors/403', url: '/areas' })
    // A refused write comes without the `X-Inertia` header, so the page router doesn't take it for
    // a page; the refused GET above is a page object of its own.
    const write = await newcomer.request('POST', '/areas', { body: {}, headers: { 'X-Inertia': 'true' } })
    expect([write.status, write.headers.has('X-Inertia')]).toEqual([403, false])
    const call = await newcomer.json('GET', '/areas')
    expect([call.status, call.data.success]).toEqual([403, false])
  })

  it('sends each user the menu entries of his permissions', async () => {
    const mapOf = async (name: string) =>
      (await (await server.signIn(name)).visit('/dashboard')).props.permissionRouteMap
    // `routePattern` is in the form that `route().current()` reads: `areas.*` also fits
    // `areas.edit`.
    expect((await mapOf('coordinador'))['ver areas']).toEqual({
      group: 'admin',
      route: 'areas.index',
      routePattern: 'areas.*',
    })
    // A guest of one project, and no more.
    expect(Object.keys(await mapOf('nuevo'))).toEqual(['ver proyectos'])
  })
})

describe('the token', () => {
  it('is asked for with every write, and a refresh leaves the one before valid for other tabs', async () => {
    const admin = await server.signIn('admin')
    const before = admin.cookies.get('XSRF-TOKEN')!
    const wrong = await admin.request('POST', '/areas', {
      headers: { 'X-XSRF-TOKEN': 'x', 'X-Inertia': 'true' },
    })
    expect([wrong.status, wrong.headers.has('X-Inertia')]).toEqual([419, false])
    const { token } = (await admin.json('GET', '/csrf-token')).data
    expect(token).toBe(admin.cookies.get('XSRF-TOKEN'))
    expect(token).not.toBe(before)
    for (const valid of [token, before]) {
      // The empty header leaves `X-CSRF-TOKEN` to decide. 422 shows that the token was accepted
      // and only the empty form was refused; a wrong token gives 419, as above.
      const reply = await admin.json('POST', '/areas', {}, { 'X-XSRF-TOKEN': '', 'X-CSRF-TOKEN': valid })
      expect(reply.status).toBe(422)
    }
  })
})

/**
 * `&amp;` comes last: done first, a text `&amp;lt;` would turn into `<` instead of `&lt;`.
 */
const unescapeHtml = (text: string) =>
  text.replaceAll('&lt;', '<').replaceAll('&gt;', '>').replaceAll('&quot;', '"').replaceAll('&amp;', '&')

/** The helper that a page brings, as it answers at this path. */
async function routesOf(client: TestClient, address: string, path: string) {
  const html = await (await client.request('GET', address)).text()
  // The address contains a hash of the code, so a changed table gets a new address and browsers
  // may keep the old script for good.
  const script = await client.request('GET', html.match(/src="(\/build\/routes-[^"]+)"/)![1]!)
  expect(script.headers.get('Cache-Control')).toContain('immutable')
  return runRouteScript(await script.text(), path)
}

// biome-ignore lint/suspicious/noExplicitAny: the global function has many forms
function runRouteScript(code: string, path: string): any {
  const location = { origin: 'http://velora.test', host: 'velora.test', pathname: path, search: '' }
  const page = { location, window: { location } }
  // The parameters hide the real globals: the script puts `route` on `page`, and its `var` tables
  // stay inside the function. `addEventListener` does nothing, so the visitors' script never
  // starts to fetch the other routes, which would need a document.
  return new Function(
    'globalThis',
    'window',
    'location',
    'addEventListener',
    `${code};return globalThis.route`,
  )(page, page.window, location, () => undefined)
}
