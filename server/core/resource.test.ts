/*
 * Drives the screens for areas and cargos through a running test server, from request to stored
 * record and back. Each test signs in, sends forms or queries, and reads the page's props or the
 * JSON that returns. The server is shared by all tests, so the demo data is put back before each
 * one; the ids and names expected here rest on that data.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer } from './testing'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

it('keeps what a person saves, also after a restart, and tells what happened once', async () => {
  const admin = await server.signIn('admin')
  await admin.visit('/areas/create')
  // The name is to be trimmed, the empty description to become null, the unknown field to be
  // dropped, and the missing `estado` to become true.
  const list = await admin.send('POST', '/areas', {
    nombre_area: ' Ventas ',
    descripcion_area: '',
    otro: 'x',
  })
  expect(list).toMatchObject({ component: 'accounts/areas/AreaList', url: '/areas' })
  const { created, flash } = list.props
  expect(flash.success).toBe('Área creada exitosamente.')
  expect(created).toMatchObject({ nombre_area: 'Ventas', descripcion_area: null, estado: true })
  expect(created).not.toHaveProperty('otro')
  await server.restart()
  const { props } = await admin.visit(`/areas/${created.id}/edit`)
  expect(props.area).toEqual(created)
  // The message was already shown with the list above, so the next page must not repeat it.
  expect(props.flash).toEqual({})
})

it('changes and removes a record, and goes back to the list as it was filtered', async () => {
  const admin = await server.signIn('admin')
  await admin.visit('/cargos?search=desarrolladora')
  // All values are text, as a form sends them: '9' has to come back as the number 9 and '0' as
  // false.
  const form = { id_area: '9', nombre_cargo: 'Desarrolladora Senior', estado: '0', _method: 'PUT' }
  const { props, url } = await admin.send('POST', '/cargos/27', form)
  // The filter comes from the page visited before; the form itself doesn't mention it.
  expect(url).toBe('/cargos?search=desarrolladora')
  expect(props.cargos.data).toMatchObject([
    {
      id: 27,
      id_area: 9,
      nombre_cargo: 'Desarrolladora Senior',
      estado: false,
      area: { nombre_area: 'Tecnología' },
    },
  ])
  expect((await admin.send('DELETE', '/cargos/27')).props.cargos.data).toEqual([])
  expect((await admin.json('GET', '/cargos/27')).status).toBe(404)
})

it('tells each field what is wrong, in the form that the caller reads', async () => {
  const admin = await server.signIn('admin')
  await admin.visit('/cargos/create')
  // Each field fails in its own way: only blanks count as empty, area 101 belongs to another
  // company, and the last is no yes or no.
  const wrong = { nombre_cargo: '  ', id_area: 101, estado: 'quizás' }
  const errors = {
    nombre_cargo: 'El campo nombre es obligatorio.',
    id_area: 'El campo área no es válido.',
    estado: 'El campo estado no es válido.',
  }
  const back = await admin.send('POST', '/cargos', wrong)
  expect(back).toMatchObject({ url: '/cargos/create', props: { errors } })
  // Errors last for one page only; a second visit finds the form without them.
  expect((await admin.visit('/cargos/create')).props.errors).toEqual({})
  const inBag = await admin.send('POST', '/cargos', wrong, { 'X-Inertia-Error-Bag': 'nuevo' })
  expect(inBag.props.errors).toEqual({ nuevo: errors })
  // A caller of data gets status 422 and a list of messages for each field, where the page got a
  // single text.
  const call = await admin.json('POST', '/cargos', wrong)
  expect(call).toMatchObject({ status: 422, data: { errors: { nombre_cargo: [errors.nombre_cargo] } } })
})

it('shows a company nothing of the others', async () => {
  const owner = await server.signIn('superadmin')
  const names = async () =>
    (await owner.json('GET', '/areas')).data.data.map((area: { id: number }) => area.id)
  expect(await names()).toEqual([101])
  // Answered like a record that doesn't exist, not with a refusal, so the answer doesn't reveal
  // that the area is there.
  expect((await owner.json('PUT', '/areas/1', { nombre_area: 'Mía' })).status).toBe(404)
  expect((await owner.json('DELETE', '/areas/1')).status).toBe(404)
})

// The first two rows belong together: a title with only one of the words isn't enough, while case,
// accents and doubled blanks make no difference. In the last row, page 4 of 10 each starts at the
// 31st record, and two are left.
it.each([
  ['search=jefa analisis', []],
  ['search=JÉFA  proyect', ['Jefa de Proyectos']],
  [
    'id_area=2&search=tecnico&sort=nombre_cargo&direction=desc',
    ['Técnico en Terreno Valparaíso', 'Técnico en Terreno Santiago', 'Técnico en Terreno Biobío'],
  ],
  // Of two with the same area the later one comes first as well: the newest of a day stands on top.
  [
    'sort=id_area&direction=desc&search=tecnico',
    ['Técnico en Terreno Biobío', 'Técnico en Terreno Valparaíso', 'Técnico en Terreno Santiago'],
  ],
  ['estado=0', ['Instructor']],
  ['estado=todos&search=abogada', ['Abogada']],
  ['sort_by=area&sort_order=asc&per_page=2', ['Jefe de Bodega', 'Bodeguero']],
  ['per_page=10&page=4', ['Técnico en Terreno Valparaíso', 'Tesorero']],
])('lists what %s asks for', async (query, names) => {
  const admin = await server.signIn('admin')
  const { cargos, filters } = (await admin.visit(`/cargos?${query}`)).props
  expect(cargos.data.map((cargo: { nombre_cargo: string }) => cargo.nombre_cargo)).toEqual(names)
  // The page number is no filter, so it is taken out before comparing; the rest must come back
  // just as it was sent.
  const { page: _, ...sent } = Object.fromEntries(new URLSearchParams(query))
  expect(filters).toEqual(sent)
})

it('says where a page stands in its list', async () => {
  const admin = await server.signIn('admin')
  const { meta } = (await admin.visit('/cargos?estado=1&page=2')).props.cargos
  // With 15 to a page, the second runs from 16 to 30, and 31 records need a third page for the
  // last one.
  expect(meta).toMatchObject({ current_page: 2, last_page: 3, from: 16, to: 30, total: 31, per_page: 15 })
  expect(meta).toMatchObject({ path: `${server.url}/cargos`, query_params: { estado: '1', page: '2' } })
})
