/*
 * Runs the field boards and ticket pages end to end: a test server is started once, a coordinator
 * signs in, and the tests send requests and read the page props or JSON that come back. They cover
 * lists, filters and order, waiting times, exports, and corrections to serials and photos. Server
 * and demo data are shared, so what one test changes is there for the next; tests stay apart by
 * working on different incidents or by removing what they added.
 */
import { beforeAll, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const AT = '/qpl/terreno/tickets'
const server = await startTestServer()
let coordinator: TestClient

beforeAll(async () => {
  coordinator = await server.signIn('coordinador')
})

type Row = {
  id: number
  estado_tecnico: string
  tecnico_qpl_id: number | null
  fecha_asignacion_tecnico: string | null
  created_at: string
}
/**
 * The kanban view gives all rows at once, where the table gives a page of them, so checks on the
 * whole result go through here.
 */
const rowsOf = async (query: string): Promise<Row[]> =>
  (await coordinator.visit(`${AT}?view_mode=kanban&${query}`)).props.tickets.data
const visitsOf = ({ props }: Awaited<ReturnType<TestClient['visit']>>) =>
  props.incidente.historial_visitas.visitas

it('shows incidents in the field by pages, or all at once, to those who follow them', async () => {
  const table = await coordinator.visit(AT)
  expect(table.component).toBe('servicedesk/terreno/TicketsIndex')
  // A full first page has 15 rows; the total in its meta must equal the number of rows that the
  // kanban view returns.
  expect(table.props.tickets.data).toHaveLength(15)
  expect((await rowsOf('')).length).toBe(table.props.tickets.meta.total)
  const agent = await server.signIn('agente')
  expect((await agent.request('GET', AT)).status).toBe(403)
})

it.each([
  ['estado_tecnico=en_sitio&search=17000', (row: Row) => row.estado_tecnico.startsWith('en_sitio')],
  ['tecnico_id=6', (row: Row) => row.tecnico_qpl_id === 6],
  ['sort_by=nada', () => true],
])('finds by %s', async (query, isMeant) => {
  // With sort_by=nada the list falls back to the usual order, so that case only asks that rows
  // still come back.
  const rows = await rowsOf(query)
  expect(rows.every(isMeant)).toBe(true)
})

it('begins with whoever has waited longest', async () => {
  const rows: Row[] = await rowsOf('sort_by=asignacion&sort_order=desc')
  const isOver = ({ estado_tecnico }: Row) => ['finalizado', 'cancelado'].includes(estado_tecnico)
  // Rows of finished or cancelled work have a negative wait and so sort behind the open ones. The
  // demo data must hold at least one: without it findIndex gives -1 and the next check fails on
  // the last open row.
  const firstOver = rows.findIndex(isOver)
  expect(rows.slice(firstOver).every(isOver)).toBe(true)
  // Longest wait first means oldest start first. ISO times of one format sort as text in the order
  // of time, so comparing with a sorted copy is enough.
  const since = rows.slice(0, firstOver).map(row => row.fecha_asignacion_tecnico ?? row.created_at)
  expect(since).toEqual(since.toSorted())
})

it('finds by place, merchant, ticket and the days of its visits', async () => {
  const [first] = (await coordinator.visit(`${AT}?view_mode=kanban&buscar_ticket=QPL-22500`)).props.tickets
    .data
  expect(first.id).toBe(5500)
  const { regiones } = (await coordinator.visit(AT)).props
  const region = regiones.find(({ nombre }: { nombre: string }) => nombre === first.region_display)
  // Takes the region's id from the filter choices the page offers, because region_id is compared
  // through the region's name and not stored as an id in the row.
  const found = await rowsOf(`region_id=${region.id}&buscar_comercio=${first.codigo_comercio}`)
  expect(found.map(({ id }) => id)).toContain(5500)
  // Days are compared as text, and no visit or assignment reaches 2099, so the span leaves
  // nothing.
  expect(await rowsOf('fecha_desde=2099-01-01')).toEqual([])
})

it('the waiting time begins with each new technician', async () => {
  const before = (await rowsOf('buscar_ticket=QPL-22502'))[0]
  await coordinator.send('POST', '/qpl/incidentes/5502/asignar-tecnico', {
    tecnico_qpl_id: 5,
    estado_tecnico: 'asignado',
  })
  // Giving the incident to another technician must set a fresh fecha_asignacion_tecnico; a minute
  // of leeway covers the time the requests take.
  const [after] = (await coordinator.visit(`${AT}?buscar_ticket=QPL-22502`)).props.tickets.data
  expect(after.tecnico_qpl_id).toBe(5)
  expect(Date.now() - Date.parse(after.fecha_asignacion_tecnico)).toBeLessThan(60_000)
  // The technician before has to be a different one, since saving the same one again does not
  // restart the wait.
  expect(before?.tecnico_qpl_id).toBe(6)
  // It stays for somebody to give it away again.
  await coordinator.send('POST', '/qpl/incidentes/5502/desasignar-tecnico')
  // Without a technician the incident is still in the field through its assignment time, and
  // sin_asignar is the filter value for a missing tecnico_qpl_id.
  expect((await rowsOf('buscar_ticket=QPL-22502&tecnico_id=sin_asignar')).map(({ id }) => id)).toEqual([5502])
})

it('exports what the filters leave, and says so when that is nothing', async () => {
  const ordered = await coordinator.json('POST', `${AT}/exportar`, { estado_tecnico: 'en_ruta' })
  expect(ordered.data).toMatchObject({ success: true })
  const nothing = await coordinator.json('POST', `${AT}/exportar`, { search: 'no existe' })
  expect(nothing.data).toMatchObject({ success: false })
})

it('corrects the serials of a visit, and the terminals follow', async () => {
  const path = (action: string) => `${AT}/${action}-serie-historial/5510`
  // Asks the validation address what it thinks of a serial at this incident's merchant, which
  // shows whether the terminal records followed the correction.
  const verdict = async (serie: string) => {
    const { codigo_comercio } = (await coordinator.visit(`${AT}/5510`)).props.incidente
    return (
      await coordinator.json(
        'GET',
        `/qpl/terreno/api/validar-serie?serie=${serie}&codigo_comercio=${codigo_comercio}`,
      )
    ).data
  }
  const visit = { numero_visita: 1 }
  // The corrections answer with back(), and the checks below read the visits from the props of
  // this page.
  await coordinator.visit(`${AT}/5510`)
  // Spaces and small letters are there on purpose: ' ab-1 ' must be stored as AB-1, with its model
  // found again through the terminal record.
  const wrong = await coordinator.send('POST', path('agregar'), { ...visit, serie: ' ab-1 ', modelo: 'P400' })
  expect(visitsOf(wrong)).toMatchObject([
    { series: [{ serie: 'MX55101' }, { serie: 'AB-1', modelo: 'P400' }] },
  ])
  // Adding a serial to a visit also marks its terminal as taken back. After the correction to
  // AB-2, the mistyped AB-1 must no longer exist.
  expect(await verdict('AB-1')).toMatchObject({ estado: 'valida', retirada: true })

  const fixed = await coordinator.send('PUT', path('actualizar'), {
    ...visit,
    serie_anterior: 'AB-1',
    serie_nueva: 'ab-2',
  })
  expect(visitsOf(fixed)).toMatchObject([
    { series: [{ serie: 'MX55101' }, { serie: 'AB-2', modelo: 'P400' }] },
  ])
  expect(await verdict('AB-1')).toMatchObject({ estado: 'no_existe' })

  // AB-1 has already become AB-2, so a page that still shows the old list gets a refusal and the
  // visit stays as it was.
  const stale = await coordinator.send('DELETE', path('eliminar'), { ...visit, serie: 'AB-1' })
  expect(stale.props.flash.error).toMatch('ya no está en esta visita')
  const done = await coordinator.send('DELETE', path('eliminar'), { ...visit, serie: 'AB-2' })
  expect(visitsOf(done)).toMatchObject([{ series: [{ serie: 'MX55101' }] }])
})

it('keeps the list of what the merchant has to hand over', async () => {
  const serialsOf = (page: { props: { seriesARetirar?: { id: number; serie: string }[] } }) =>
    page.props.seriesARetirar!.map(({ serie }) => serie)
  const start = await coordinator.visit(`${AT}/5500`)
  expect(serialsOf(start)).toEqual(['MX55001', 'MX55002'])
  const added = await coordinator.send('POST', `${AT}/agregar-serie/5500`, { serie: 'zz9', modelo: '' })
  // New entries come last, so the id of ZZ9 is taken from the end for the steps that follow.
  const { id } = added.props.seriesARetirar.at(-1)
  // The entry belongs to 5500; naming 5501 must give a 404 and change nothing.
  const wrongIncident = { serie: 'ZZ8', incidente_id: 5501 }
  expect(
    (await coordinator.request('PUT', `${AT}/actualizar-serie/${id}`, { body: wrongIncident })).status,
  ).toBe(404)
  // In its stored form mx55001 is MX55001, which the list already holds, so the correction is
  // turned down with a field error.
  const twice = await coordinator.send('PUT', `${AT}/actualizar-serie/${id}`, {
    serie: 'mx55001',
    incidente_id: 5500,
  })
  expect(twice.props.errors.serie).toMatch('ya está en la lista')
  const changed = await coordinator.send('PUT', `${AT}/actualizar-serie/${id}`, {
    serie: 'ZZ8',
    incidente_id: 5500,
  })
  expect(serialsOf(changed)).toEqual(['MX55001', 'MX55002', 'ZZ8'])
  // ZZ8 has to take the place of ZZ9 in the incident's text too, not join it.
  expect(changed.props.incidente.series_validadas).toBe('MX55001,MX55002,ZZ8')
  expect(serialsOf(await coordinator.send('DELETE', `${AT}/eliminar-serie/${id}`))).toHaveLength(2)
})

it('takes photos of a visit, and deletes only those', async () => {
  const form = new FormData()
  form.append('foto', new File([new Uint8Array([0xff, 0xd8, 0xff, 0])], 'local.jpg', { type: 'image/jpeg' }))
  form.append('numero_visita', '1')
  await coordinator.visit(`${AT}/5510`)
  const added = await coordinator.send('POST', `${AT}/agregar-foto-historial/5510`, form)
  const [visit] = visitsOf(added) as { fotos: string[] }[]
  const foto_path = visit!.fotos.at(-1)!
  const remove = (path: string) =>
    coordinator.send('DELETE', `${AT}/eliminar-foto-historial/5510`, { foto_path: path, numero_visita: 1 })
  // A path that the visit does not list is refused before any file is touched, and the uploaded
  // photo can still be fetched afterwards.
  expect((await remove('../velora.db')).props.flash.error).toMatch('ya no está')
  expect((await coordinator.request('GET', `/storage/${foto_path}`)).status).toBe(200)
  // One photo was there before the upload and must survive. The removed one leaves both the visit
  // and the storage, hence the 404 below.
  expect(visitsOf(await remove(foto_path))[0].fotos).toHaveLength(1)
  expect((await coordinator.request('GET', `/storage/${foto_path}`)).status).toBe(404)
  // The permission is checked before the handler runs, so the answer is 403 although this photo is
  // already gone.
  const technician = await server.signIn('tecnico')
  const refused = await technician.json('DELETE', `${AT}/eliminar-foto-historial/5510`, {
    foto_path,
    numero_visita: 1,
  })
  expect(refused.status).toBe(403)
})
