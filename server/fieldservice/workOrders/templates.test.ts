/*
 * Exercises the template routes and the printed work order over HTTP, as a coordinator who may use
 * them and a technician who may not. The tests share one server and its records, so the template
 * created by the first is still there for those after it.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const technician = await server.signIn('tecnico')

const LIST = '/fieldservice/2/servicios/1/plantillas-ot'
const TEMPLATE = {
  nombre: 'Corta',
  configuracion: { bloques: [{ id: 'a', tipo: 'header', zoom: 1 }], papel: {} },
}

it('keeps a template as it was designed, and one default for each service', async () => {
  // Service 1 already has a template, which is why the new one must not come back as the default.
  const { data } = await coordinator.json('POST', LIST, TEMPLATE)
  expect(data.plantilla).toMatchObject({ ...TEMPLATE, es_default: false, activo: true })
  await coordinator.json('PATCH', `${LIST}/${data.plantilla.id}/estado`, { campo: 'es_default' })
  const { plantillas } = (await coordinator.json('GET', LIST)).data
  // Exactly one: choosing the new default has to clear the old one.
  expect(plantillas.filter((one: { es_default: boolean }) => one.es_default)).toHaveLength(1)
  expect((await coordinator.visit(`${LIST}/${data.plantilla.id}/edit`)).props.plantilla.nombre).toBe('Corta')
})

it('refuses templates without blocks, of another service or company, and people without the right', async () => {
  const send = async (path: string, body: object = TEMPLATE, who = coordinator) =>
    (await who.json('POST', path, body)).status
  // The configuration is a record but has no bloques, so it gets past the field rules and fails on
  // the list check.
  expect(await send(LIST, { nombre: 'x', configuracion: { papel: {} } })).toBe(422)
  expect(await send('/fieldservice/3/servicios/1/plantillas-ot')).toBe(404)
  expect(await send(LIST, TEMPLATE, technician)).toBe(403)
  // Template 1 exists but belongs to service 1; asked for under service 2 it must look absent.
  expect(
    (await coordinator.json('PUT', '/fieldservice/2/servicios/2/plantillas-ot/1', TEMPLATE)).status,
  ).toBe(404)
})

it('prints a ticket by the template of its service, on a page that runs nothing', async () => {
  // Naming template 1 keeps the result independent of templates that other tests add.
  const print = (who: typeof coordinator, company = 2) =>
    who.request('GET', `/fieldservice/${company}/coordinador/tickets/10/orden-trabajo?plantilla=1`)
  const paper = await print(coordinator)
  const html = await paper.text()
  expect(paper.headers.get('Content-Security-Policy')).toMatch(/^default-src 'none'/)
  expect(html).toContain('KVR-10')
  expect(html).toContain('data:image/svg+xml')
  // Neither stand-ins nor unfilled variables.
  expect(html).not.toMatch(/>LOGO<|✍|📷|\{\{/)
  expect((await print(technician)).status).toBe(403)
  expect((await print(coordinator, 3)).status).toBe(404)
})
