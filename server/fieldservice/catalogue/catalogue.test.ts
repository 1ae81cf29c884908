/*
 * Exercises the catalogue pages of company 2 over a running test server, signed in as a
 * coordinator. One server and one session serve the whole run, so what a test stores is still
 * there for the tests after it. Several expectations lean on the records that the server starts
 * with, such as the three categories. Answers to send are read as the page where the request ends
 * up, with its address and props, while answers to json are judged by their status or errors.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const BASE = '/fieldservice/2'

it('keeps services and categories that others need, and no category below itself', async () => {
  await coordinator.visit(`${BASE}/categorias`)
  const kept = await coordinator.send('DELETE', `${BASE}/categorias/1`)
  expect(kept.props.categorias.data).toHaveLength(3)
  // Puts category 1 below category 3. That is refused because 3 already stands below 1, so the
  // tree would close into a loop.
  const body = { nombre: 'Medios de pago', orden: 1, activo: true, categoria_padre_id: 3 }
  const refused = await coordinator.send('PUT', `${BASE}/categorias/1`, body)
  expect(refused.props.flash.error).toContain('debajo de sí misma')
  expect((await coordinator.json('DELETE', `${BASE}/servicios/1`)).status).toBe(422)
})

it('takes the coverage of a service along with it: without one it would be for all', async () => {
  const service = { categoria_id: 1, nombre: 'Cableado', orden: 9, activo: true }
  await coordinator.json('POST', `${BASE}/servicios`, service)
  const { servicios } = (await coordinator.visit(`${BASE}/servicios?search=Cableado`)).props
  const { id: servicio_id } = servicios.data[0]
  const covered = async () => (await coordinator.visit(`${BASE}/cobertura-tecnicos`)).props.coberturas.data
  // Counted beforehand, so the test holds whatever coverage the server starts with.
  const before = (await covered()).length
  const place = { user_id: 5, servicio_id, id_region: 1, prioridad: 1, activo: true }
  await coordinator.json('POST', `${BASE}/cobertura-tecnicos`, place)
  expect(await covered()).toHaveLength(before + 1)
  await coordinator.json('DELETE', `${BASE}/servicios/${servicio_id}`)
  expect(await covered()).toHaveLength(before)
})

it('takes a field with a free name only, and forgets its values with it', async () => {
  const field = { tipo_ticket_id: 1, etiqueta: 'Zona', tipo: 'select', momento_uso: 'cierre', orden: 1 }
  // Gives back {} for a field that was accepted, so toEqual({}) below means stored without
  // complaint.
  const store = async (more: object) =>
    (await coordinator.json('POST', `${BASE}/campos-dinamicos`, { ...field, ...more })).data.errors ?? {}
  expect(await store({ nombre: 'prioridad', opciones: ['A'] })).toHaveProperty('nombre')
  // Upper case doesn't make a name new: type 1 already has a field that differs from this one in
  // case alone.
  expect(await store({ nombre: 'CAUSA', opciones: ['A'] })).toHaveProperty('nombre')
  expect(await store({ nombre: 'zona', opciones: [' ', ''] })).toHaveProperty('opciones')
  expect(await store({ nombre: 'zona', opciones: ['Norte', ''] })).toEqual({})
})

it('answers for the signed-in company alone', async () => {
  for (const path of ['categorias', 'configuracion', 'configuracion/1', 'campos-dinamicos'])
    expect((await coordinator.json('GET', `/fieldservice/1/${path}`)).status).toBe(404)
})

it('reads the zones of communes from a file, and names the lines that it can’t', async () => {
  await coordinator.visit(`${BASE}/zonas`)
  const send = async (text: string) => {
    const form = new FormData()
    form.set('archivo', new File([text], 'zonas.csv', { type: 'text/csv' }))
    form.set('crear_comunas', '0')
    return (await coordinator.send('POST', `${BASE}/zonas`, form)).props
  }
  const { flash, resumen } = await send(
    'Zona;Región;Comuna\nLejana;V;VALPARAISO\nmuy lejos;V;Quilpué\ncercana;V;Atlantis\ncercana;XIII;Ñuñoa',
  )
  expect(flash.success).toBe('2 comunas configuradas.')
  expect(flash.import_result.rechazadas).toMatchObject([
    { fila: 3, motivo: expect.stringContaining('muy lejos') },
    { fila: 4, motivo: expect.stringContaining('Atlantis') },
  ])
  expect(resumen.lejana).toBe(4)
  expect((await send('zona;comuna\nlejana;Quilpué')).errors.archivo).toContain('region')
})

it('leads from a ticket type’s forms and its deletion to the service', async () => {
  const types = '/fieldservice/2/servicios/1/tipos-tickets'
  const created = await coordinator.send('POST', types, { nombre: 'Traslado', prioridad: 'baja' })
  expect(created.url).toBe('/fieldservice/2/configuracion/1')
  const { id } = created.props.tiposTickets.at(-1)
  await coordinator.visit(`${types}/${id}`)
  // The page visited last is that of the type itself, which is gone after this, so the answer must
  // lead elsewhere.
  expect((await coordinator.send('DELETE', `${types}/${id}`)).url).toBe('/fieldservice/2/configuracion/1')
})
