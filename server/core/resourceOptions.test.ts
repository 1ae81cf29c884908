/*
 * Exercises `resource` over HTTP on a test server with two collections: terminals with filters,
 * day ranges and uploads, and loans that belong to a terminal. The routes are set up once as the
 * module loads, while a reset and four new terminals come before each test. Requests go out as the
 * admin, and the tests read the JSON answer or the page's component and props.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from './context'
import { filtered, linked } from './lists'
import { collection } from './records'
import { resource } from './resource'
import { get } from './routes'
import { startTestServer } from './testing'
import { image, list, max, optional, required } from './validation'

type Terminal = {
  id: number
  serie: string
  prestado: string
  foto?: string | null
  anexos?: string[] | null
}
type Loan = { id: number; terminal_id: number; a_quien: string; por?: string }

const terminals = collection<Terminal>('prueba_terminales')
const loans = collection<Loan>('prueba_prestamos')
const LIST = '/terreno/2/terminales'

const server = await startTestServer({
  routes: [
    ...resource('terreno.terminales', {
      records: terminals,
      path: '/terreno/{empresa}/terminales',
      screens: { index: 'accounts/areas/AreaList', show: 'accounts/areas/AreaEdit' },
      param: 'id',
      also: ['show'],
      filters: ['serie'],
      days: { prestado: ['desde', 'hasta'] },
      pageSize: 2,
      rules: {
        serie: [required],
        prestado: [optional],
        foto: [required, image, max(1)],
        anexos: [list, max(2)],
        'anexos.*': [image],
      },
      files: { foto: 'terminales', anexos: 'terminales' },
    }),
    ...resource('terreno.terminales.prestamos', {
      records: loans,
      path: '/terminales/{terminal}/prestamos',
      below: { terminal: [terminals, 'terminal_id'] },
      rules: { a_quien: [required] },
      // Runs after validation, so `por` comes from the signed-in user and replaces whatever a
      // client sent under that name.
      saving: (values, _, { user }) => ({ ...values, por: user.nombre }),
    }),
    get('terreno.dos-listas', { path: '/dos-listas' }, () => ({
      unos: linked(terminals.all(), { key: 'pagina_unos', size: 1 }),
      otros: linked(filtered(terminals.all(), {}), { size: 2 }),
    })),
  ],
})

// The ids are fixed because the tests name them in paths, and the company is 2 to match the one in
// `LIST`.
beforeEach(async () => {
  await server.control('reset', {})
  asTenant(2, () => {
    terminals.create({ id: 1, serie: 'A', prestado: '2025-03-01' })
    terminals.create({ id: 2, serie: 'B', prestado: '2025-03-07' })
    // Late on the 7th in Chile.
    terminals.create({ id: 3, serie: 'C', prestado: '2025-03-08T02:30:00.000Z' })
    terminals.create({ id: 4, serie: 'D', prestado: '2025-03-09 00:10:00' })
  })
})

const PNG = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
const photo = (name: string, size = 10) => new File([PNG, new Uint8Array(size)], name)
function form(fields: Record<string, string | File>) {
  const data = new FormData()
  for (const [name, value] of Object.entries(fields)) data.append(name, value)
  return data
}

// Both ends of a range count: B, of the 7th, passes `desde=2025-03-07` and `hasta=2025-03-07`
// alike. C is the 8th in UTC but counts as the 7th, so `hasta` keeps it too. An empty `serie=`
// filters nothing.
it.each([
  ['serie[]=A&serie[]=C', 'AC'],
  ['serie=B,D', 'BD'],
  ['desde=2025-03-07', 'BCD'],
  ['hasta=2025-03-07', 'ABC'],
  ['desde=2025-03-02&hasta=2025-03-07&serie=', 'BC'],
])('filters by several values and by days: %s', async (query, series) => {
  const admin = await server.signIn('admin')
  // `per_page=9` overrides the page size of 2, which would cut off a third match.
  const { data, meta } = (await admin.json('GET', `${LIST}?per_page=9&${query}`)).data
  expect(data.map(({ serie }: Terminal) => serie).join('')).toBe(series)
  if (query.includes('[]')) expect(meta.query_params).toEqual({ per_page: '9', serie: ['A', 'C'] })
})

it('keeps uploaded files by their path, also when an edit form sends that back', async () => {
  const admin = await server.signIn('admin')
  const send = (path: string, fields: Record<string, string | File>) => admin.json('POST', path, form(fields))
  expect((await send(LIST, { serie: 'E' })).data.errors).toHaveProperty('foto')
  // The 18 bytes of a default photo pass `max(1)`, these 2008 don't.
  expect((await send(LIST, { serie: 'E', foto: photo('a.png', 2000) })).data.errors).toHaveProperty('foto')

  const created = await send(LIST, { serie: 'E', foto: photo('a.png'), 'anexos[]': photo('b.png') })
  const { id, foto, anexos } = created.data.terminal
  expect(foto).toMatch(/^terminales\/.+\.png$/)
  expect((await admin.request('GET', `/storage/${foto}`)).status).toBe(200)

  // `send` posts every form, so `_method` is what leads it to the update route.
  const put = { _method: 'PUT', serie: 'F' }
  const kept = await send(`${LIST}/${id}`, { ...put, foto: `/storage/${foto}` })
  expect(kept.data.terminal).toMatchObject({ serie: 'F', foto, anexos })
  // Indexed keys mix a kept path with a new file. `foto` is `required` but not sent here, and the
  // stored one stands.
  const more = { ...put, 'anexos[0]': anexos[0], 'anexos[1]': photo('c.png') }
  const { terminal } = (await send(`${LIST}/${id}`, more)).data
  expect(terminal).toMatchObject({ foto, anexos: [anexos[0], expect.stringMatching(/\.png$/)] })
  // A path that the record doesn't hold is refused.
  const strange = await send(`${LIST}/${id}`, { ...put, foto: 'firmas/otra.png' })
  expect(strange.data.errors).toHaveProperty('foto')
})

it('lists and writes below another record, and only there', async () => {
  const admin = await server.signIn('admin')
  // The body asks for terminal 2, but `store` spreads the fields from the path over the sent
  // values, so the loan belongs to terminal 1.
  const { data } = await admin.json('POST', '/terminales/1/prestamos', { a_quien: 'Rosa', terminal_id: 2 })
  expect(data.prestamo).toMatchObject({ terminal_id: 1, a_quien: 'Rosa', por: expect.any(String) })
  const loansOf = async (id: number) => (await admin.json('GET', `/terminales/${id}/prestamos`)).data.data
  expect([await loansOf(1), await loansOf(2)]).toMatchObject([[{ a_quien: 'Rosa' }], []])
  // The loan exists, yet its `terminal_id` is 1 and the path says 2, so `asked` throws `notFound`.
  const elsewhere = `/terminales/2/prestamos/${data.prestamo.id}`
  expect((await admin.json('DELETE', elsewhere)).status).toBe(404)
  expect((await admin.json('GET', '/terminales/99/prestamos')).status).toBe(404)
  // Puts company 1 into the path, which `held` compares with the current one.
  expect((await admin.json('GET', LIST.replace('2', '1'))).status).toBe(404)
})

it('keeps its own order when an address names one that it does not know', async () => {
  const admin = await server.signIn('admin')
  const order = async (query: string) =>
    (await admin.json('GET', LIST + query)).data.data.map(({ id }: { id: number }) => id)
  // An unknown `sort` must leave `direction` without effect as well.
  expect(await order('?sort=seri&direction=desc')).toEqual(await order(''))
})

it('gives two lists on one page a place of their own', async () => {
  const admin = await server.signIn('admin')
  const { unos, otros } = (await admin.json('GET', '/dos-listas?pagina_unos=3&page=2&per_page=3')).data
  // Four terminals at one a page make four pages of `unos`, and `per_page=3` doesn't touch them.
  // `otros` follows the plain `page`; its last page is 2 with two rows a page or three.
  expect([unos.current_page, unos.total, unos.last_page, otros.current_page, otros.last_page]).toEqual([
    3, 4, 4, 2, 2,
  ])
  expect(unos.next_page_url).toContain('pagina_unos=4&page=2')
})

it('uses the names it was given, and says which it does not know', async () => {
  const admin = await server.signIn('admin')
  const page = await admin.visit(LIST)
  expect([page.component, page.props.terminales.meta.per_page]).toEqual(['accounts/areas/AreaList', 2])
  // The prop is `terminal` because `singular` cuts `es` off `terminales`; `param: 'id'` only
  // renames the placeholder in the path.
  expect((await admin.visit(`${LIST}/3`)).props.terminal.serie).toBe('C')
  const complaint = async (path: string) =>
    (await admin.request('GET', path, { headers: { 'X-Inertia': 'true' } })).text()
  // Loans name no screens, so `screenNames('')` yields a bare `List`, which no screen matches.
  expect(await complaint('/terminales/1/prestamos')).toContain('There is no screen')
})
