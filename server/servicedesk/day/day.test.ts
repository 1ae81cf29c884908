/*
 * Tests a technician's working day through the requests that the pages make: the queue, the route,
 * the history, agreed visits, addresses and contacts. One server serves the whole file and is
 * reset before each test, so tests can change records without disturbing one another. The expected
 * ids are those of the demo data, and changes there can break tests here.
 */
import { beforeEach, expect, it } from 'vitest'
import type { WorkQueueItem } from '@/servicedesk/technician/day/workQueueItem'
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
const DAY = '/qpl/mi-panel/mi-jornada'
let technician: TestClient

// The sign-in comes after the reset, so each test has a new session on fresh records.
beforeEach(async () => {
  await server.control('reset', {})
  technician = await server.signIn('tecnico')
})

/**
 * The id of the entry in the day is kept beside the fields of the record it points to; reordering
 * and removing go by the former.
 */
async function queue(client = technician) {
  const { props } = await client.visit(DAY)
  return (props.items as WorkQueueItem[]).map(({ jornada_id, data }) => ({ jornada_id, ...data! }))
}

it('keeps the day in the order of its technician, and new work at the end', async () => {
  const [first, second, third, ...rest] = (await queue()).map(({ jornada_id }) => jornada_id)
  // Moving the third entry to the front gives an order that neither the ids nor the time of adding
  // would produce by themselves.
  const wanted = [third, first, second, ...rest]
  await technician.json('POST', `${DAY}/reordenar`, { orden: wanted })
  await technician.send('POST', `${DAY}/agregar`, { registros: [{ tipo: 'tarea', id: 202 }] })
  const now = await queue()
  // The last entry is left out, as it is the task just added; the rest must still stand in the
  // wanted order.
  expect(now.map(({ jornada_id }) => jornada_id).slice(0, -1)).toEqual(wanted)
  expect(now.at(-1)).toMatchObject({
    _tipo: 'tarea',
    id: 202,
    cerrado: false,
    nombre_fantasia: 'Librería Andina',
  })
})

it('takes only what is the technician’s own, and says what it left out', async () => {
  const add = (...ids: number[]) =>
    technician.send('POST', `${DAY}/agregar`, { registros: ids.map(id => ({ tipo: 'incidente', id })) })
  const before = (await queue()).length
  // 104 is in the day already and isn't counted as left out, so the 1 in the message is 1000.
  expect((await add(104, 1000)).props.flash.success).toBe(
    'Agregado a Mi Jornada, salvo 1 que ya está cerrado o es de otro técnico.',
  )
  await add(1000)
  // The same length shows both things: 104 got no second entry, and 1000 wasn't taken, neither
  // along with another nor alone.
  expect(await queue()).toHaveLength(before)
})

it('clears what is closed, and leaves the days of others alone', async () => {
  const before = await queue()
  const other = await server.signIn('tecnico2')
  // The colleague uses ids from the first technician's day. The replies aren't looked at; what
  // counts is that the day stays as it was.
  await other.send('DELETE', `${DAY}/quitar/${before[0]!.jornada_id}`)
  await other.json('POST', `${DAY}/reordenar`, {
    orden: before.map(({ jornada_id }) => jornada_id).reverse(),
  })
  expect(await queue()).toEqual(before)

  await technician.send('POST', `${DAY}/limpiar`)
  expect(await queue()).toEqual(before.filter(({ cerrado }) => !cerrado))
  // Without a closed entry at the start, the check above would hold even if clearing did nothing.
  expect(before.some(({ cerrado }) => cerrado)).toBe(true)
})

it('offers the open incidents for the route, those of the day first, and orders them', async () => {
  const { props } = await technician.visit('/qpl/mi-panel/optimizar-rutas')
  expect(props.enJornada).toEqual([104, 102, 111, 112])
  expect(props.incidentes.slice(0, 4).map(({ id }: { id: number }) => id)).toEqual([104, 102, 111, 112])
  // Four ways to name a place: an address, one that can't be found, coordinates as text, and
  // coordinates as numbers. The last has no address, so the map below writes its coordinates
  // there.
  const destinos = [
    { id: 1, direccion: 'Av. Concha y Toro 26, Puente Alto' },
    { id: 2, direccion: 'Calle que no existe 5' },
    { id: 3, direccion: '-33.45,-70.6' },
    { id: 4, direccion: '', latitud: -33.52, longitud: -70.59 },
  ].map(destino => ({ ...destino, direccion: destino.direccion || '-33.52,-70.59' }))
  const { data: route } = await technician.json('POST', '/qpl/mi-panel/optimizar-rutas/calcular', {
    origen: { lat: -33.44, lng: -70.6 },
    destinos,
    modo: 'driving',
  })
  expect(route.success).toBe(true)
  // The places that can be located come in the order of the trip, and the one that can't, 2, goes
  // to the end.
  expect(route.ruta_optimizada.map(({ id }: { id: number }) => id)).toEqual([3, 4, 1, 2])
  // One leg to each of the three located places; the fourth has none.
  expect(route.legs).toHaveLength(3)
})

// Each row is a query and what must hold for the rows it brings; the empty query has to bring
// tasks along with the rest.
it.each([
  ['', (rows: HistoryRow[]) => rows.some(({ _tipo }) => _tipo === 'tarea')],
  ['filtro=solo_tareas', (rows: HistoryRow[]) => rows.every(({ _tipo }) => _tipo === 'tarea')],
  ['filtro=cerrado_sin_exito&search=bustamante', (rows: HistoryRow[]) => rows.length === 2],
  ['sin_rendicion=1', (rows: HistoryRow[]) => rows.every(({ tiene_rendicion }) => !tiene_rendicion)],
])('lists finished work, the latest first: "%s"', async (query, fits) => {
  const { props } = await technician.visit(`/qpl/mi-panel/historial?${query}`)
  const rows: HistoryRow[] = props.incidentes.data
  const dates = rows.map(({ fecha_cierre }) => fecha_cierre ?? '')
  // An empty list would pass the checks made with every, so there must be rows.
  expect(rows.length).toBeGreaterThan(0)
  // Sorted as a copy, since sort changes the list it is called on. A missing date became an empty
  // text, which belongs at the end.
  expect(dates).toEqual([...dates].sort().reverse())
  expect(fits(rows)).toBe(true)
})

it('keeps a visit with whoever made it, and its trip to be reported, though a colleague goes next', async () => {
  const history = async (client: TestClient): Promise<HistoryRow[]> =>
    (await client.visit('/qpl/mi-panel/historial?per_page=100')).props.incidentes.data
  const isReportable = ({ _tipo, tiene_rendicion, resultado_ultima_visita: result }: HistoryRow) =>
    _tipo === 'incidente' && !tiene_rendicion && result === 'sin_exito'
  // If the demo data had no such visit, reading its id below would fail the test rather than let
  // it pass unnoticed.
  const row = (await history(technician)).find(isReportable)!
  const administrator = await server.signIn('admin')
  const at = `/qpl/incidentes/${row.id}`
  await administrator.visit(at)
  await administrator.send('POST', `${at}/reabrir`, { motivo_reapertura: 'x', nuevo_estado: 'en_proceso' })
  // Reopened and given to another technician, the incident is no longer closed nor the first
  // one's, and still the visit made has to stay in his history.
  await administrator.send('POST', `${at}/asignar-tecnico`, { tecnico_qpl_id: '6' })
  const colleague = await server.signIn('tecnico2')
  expect((await history(colleague)).map(({ id }) => id)).not.toContain(row.id)
  // Looked up by kind and id together, because the history mixes incidents with tasks.
  const kept = (await history(technician)).find(({ _tipo, id }) => _tipo === 'incidente' && id === row.id)
  expect(kept).toMatchObject({ resultado_ultima_visita: 'sin_exito', tiene_rendicion: false })
  expect(kept?.fecha_cierre).toBeTruthy()
})

const agreement = { numero_fecha: '1', fecha: '2027-03-05', hora_inicio: '10:00', hora_fin: '12:00' }

it('puts an agreed visit where it takes no other one, unless that is wanted', async () => {
  const agree = (incident: number, changes: object = {}) =>
    technician.send('POST', `/qpl/mi-panel/agregar-agendamiento/${incident}`, { ...agreement, ...changes })
  const at = async (incident: number) =>
    (await technician.visit(`/qpl/mi-panel/incidentes/${incident}`)).props.incidente
  const before = await at(102)
  // Asks for the first date, which is taken: it must stay, and the new one goes to the second
  // place.
  await agree(102)
  expect(await at(102)).toMatchObject({
    fecha_agendamiento_1: before.fecha_agendamiento_1,
    fecha_agendamiento_2: '2027-03-05',
  })
  const weekly = { fecha: null, dias_semana: ['viernes', 'lunes'] }
  // Names the date it replaces, so it takes that place instead of a new one. The weekdays are sent
  // as Friday and Monday and come back in the order of the week, with the hours of the agreement.
  await agree(102, { numero_fecha: '2', reemplaza: '2027-03-05', ...weekly })
  expect(await at(102)).toMatchObject({ fecha_agendamiento_2: 'lunes,viernes', hora_inicio_2: '10:00' })

  // All four dates of this incident are taken, so without a replacement there is no room.
  expect((await agree(105, { numero_fecha: '4' })).props.flash.error).toMatch('cuatro fechas')
  // Lists and calendars go by the last one, also where it replaces the first, which is over.
  const four = await at(105)
  // Replacing the first moves the others up by one: the second becomes the first, the fourth the
  // third, and the new one ends up last.
  await agree(105, { reemplaza: four.fecha_agendamiento_1, ...weekly })
  expect(await at(105)).toMatchObject({
    fecha_agendamiento_1: four.fecha_agendamiento_2,
    fecha_agendamiento_3: four.fecha_agendamiento_4,
    fecha_agendamiento_4: 'lunes,viernes',
    hora_inicio_4: '10:00',
  })
  // The end at 09:00 comes before the start at 10:00.
  expect((await agree(102, { hora_fin: '09:00' })).props.errors.hora_fin).toMatch('posterior')
  expect((await agree(113)).props.flash.error).toMatch('otro técnico')
})

it('lets supervisors correct an address, and other technicians not', async () => {
  const address = {
    region_validada: 'Metropolitana de Santiago',
    comuna_validada: 'Ñuñoa',
    direccion_validada: 'Simón Bolívar',
    numero_validado: '99',
  }
  const correct = async (name: string, incident: number) => {
    const client = await server.signIn(name)
    await client.visit('/dashboard')
    return client.send('POST', `/qpl/mi-panel/actualizar-direccion/${incident}`, address)
  }
  // The same incident for both: the technician is turned away because it is another's, and the
  // supervisor isn't.
  expect((await correct('tecnico', 113)).props.flash.error).toMatch('otro técnico')
  expect((await correct('coordinador', 113)).props.flash.error).toBeUndefined()
  const supervisor = await server.signIn('coordinador')
  const { props } = await supervisor.visit('/qpl/mi-panel/incidentes/113?readonly=1')
  // The map would still lead to the former address.
  expect(props.incidente).toMatchObject({ ...address, latitud: null, longitud: null })

  // The agents' page checks addresses too.
  await supervisor.send('POST', '/qpl/incidentes/104/validar-datos', address)
  const checked = (await supervisor.visit('/qpl/mi-panel/incidentes/104?readonly=1')).props.incidente
  expect(checked).toMatchObject({ ...address, latitud: null, longitud: null })
})

it('knows a contact by the telephone', async () => {
  const add = (telefono: string) =>
    technician.send('POST', '/qpl/mi-panel/agregar-contacto/102', { contacto: 'Ana Soto', telefono })
  await technician.visit('/qpl/mi-panel/incidentes/102')
  const { props } = await add('9 1111 2222')
  expect(props.contactosComercio.at(-1)).toMatchObject({ contacto: 'Ana Soto', validacion: 'validado' })
  // The same number as before, now with the country code and without spaces. It must be
  // recognised, and the error names the contact that has it.
  expect((await add('+56911112222')).props.errors.telefono).toMatch('Ana Soto')
})
