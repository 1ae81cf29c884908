/*
 * Drives the field task pages through a test server, as a supervisor and, where rights or the work
 * itself matter, as technicians or an agent. Each test begins with reset data and a new supervisor
 * session, so fixed ids such as 5301 and their serials can be relied on. Most tests send a change
 * and then read the task again from its page, checking what was saved as well as what the reply
 * said.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

/**
 * One server is shared by all the tests here; the reset before each is what keeps them
 * independent.
 */
const server = await startTestServer()
const LIST = '/qpl/terreno/tickets'
/**
 * Four bytes are enough for the upload to be accepted as an image, so no real picture is needed.
 */
const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 0])

let supervisor: TestClient
beforeEach(async () => {
  await server.control('reset', {})
  supervisor = await server.signIn('coordinador')
})

/**
 * Loads the detail page anew, so expectations rest on stored data. Incidents and tasks share this
 * address, and tareas=1 asks for the task.
 */
const task = async (id: number) => (await supervisor.visit(`${LIST}/${id}?tareas=1`)).props.tarea
const serials = (register: ({ serie: string } | string)[]) =>
  register.map(entry => (typeof entry === 'string' ? entry : entry.serie))

it('leads a task from the escalation to its technician, and no further once it is called off', async () => {
  const { props } = await supervisor.send('POST', LIST, {
    qpl_incidente_id: 5301,
    tecnico_id: null,
    subtipo: 'instalacion',
    descripcion: null,
    fecha_programada: '2027-03-04',
    hora_inicio: '10:00',
    hora_fin: '09:00',
  })
  // The end at 09:00 lies before the start at 10:00.
  expect(props.errors.hora_fin).toMatch('posterior')

  await supervisor.send('POST', LIST, { qpl_incidente_id: 5301, subtipo: 'instalacion' })
  const { data } = (await supervisor.visit(`${LIST}?tareas=1&estado=pendiente&subtipo=instalacion`)).props
    .tareas
  // Exactly one row shows that the refused attempt saved nothing. It is number 3 because the
  // incident already has tasks 5301 and 5302.
  expect(data).toMatchObject([{ estado: 'pendiente', numero_tarea: 3, asignado_por: { nombre: 'Camila' } }])
  const { id } = data[0]

  // Person 4 is refused for not working in the field. Person 6 is accepted, and after that the
  // state alone is enough to refuse another assignment.
  const wrong = await supervisor.send('POST', `${LIST}/${id}/asignar`, { tecnico_id: '4' })
  expect(wrong.props.errors.tecnico_id).toMatch('no trabaja en terreno')
  await supervisor.send('POST', `${LIST}/${id}/asignar`, { tecnico_id: '6' })
  expect(await task(id)).toMatchObject({ estado: 'asignado', nombre_tecnico: 'Javiera Pizarro Lagos' })
  const late = await supervisor.send('POST', `${LIST}/${id}/asignar`, { tecnico_id: '5' })
  expect(late.props.flash.error).toMatch('ya no está pendiente')

  await supervisor.send('POST', `${LIST}/${id}/cancelar`, { motivo: 'Cancelado por supervisor' })
  expect(await task(id)).toMatchObject({
    estado: 'cancelado',
    motivo_cancelacion: 'Cancelado por supervisor',
    cancelado_por: { nombre: 'Camila' },
  })
  const technician = await server.signIn('tecnico2')
  const trip = { qpl_tarea_id: id, numero_visita: 1, tipo_rendicion: 'atencion', tipo_transporte: 'bus' }
  // Nobody had set out when the task was called off, so there is no trip to claim. The next test
  // has the opposite case, a task already under way.
  expect((await technician.json('POST', '/qpl/rendiciones', trip)).data.message).toMatch('Solo quien hizo')
  // The phone had been there already, in a basement.
  const phone = await server.signIn('tecnico2')
  // Dates the closing one minute back, before the cancellation made in this test.
  const early = { 'X-Queued-At': new Date(Date.now() - 60_000).toISOString() }
  const visit = { resultado_cierre: 'en_espera', observaciones_asignacion: 'Local cerrado' }
  await phone.visit('/qpl/mi-panel/mis-incidentes')
  // Without the header the closing counts as made now, after the cancellation, and is refused.
  const tooLate = await phone.send('POST', `/qpl/mi-panel/mis-tareas/${id}/cerrar`, visit)
  expect(tooLate.props.flash.error).toMatch('fue cancelada antes de tu visita: Cancelado por supervisor')
  expect((await task(id)).estado).toBe('cancelado')
  // The same closing with its earlier time wins over the cancellation and moves the task on to
  // en_espera.
  await phone.send('POST', `/qpl/mi-panel/mis-tareas/${id}/cerrar`, visit, early)
  expect(await task(id)).toMatchObject({ estado: 'en_espera', observaciones_cierre: 'Local cerrado' })
  const gone = await supervisor.send('POST', `${LIST}/5304/cancelar`, { motivo: 'Cancelado por supervisor' })
  expect(gone.props.flash.error).toMatch('ya salió')
})

it('sends nobody out for an incident that the desk has closed', async () => {
  // A second task beside 5303 for the same incident, so that one closing has to call off both.
  const waiting = { qpl_incidente_id: 5302, tecnico_id: '6', subtipo: 'instalacion' }
  await supervisor.send('POST', LIST, waiting)
  const technician = await server.signIn('tecnico2')
  // The panel lists more than tasks, hence the check of _tipo; the number 21302 then picks the
  // tasks of this incident.
  const tasks = async () =>
    (await technician.visit('/qpl/mi-panel/mis-incidentes')).props.registros
      .filter(
        (row: { _tipo: string; incidente: string }) => row._tipo === 'tarea' && /21302/.test(row.incidente),
      )
      .map(({ estado }: { estado: string }) => estado)
  expect((await tasks()).sort()).toEqual(['asignado', 'asignado'])
  const agent = await server.signIn('agente')
  await agent.visit('/qpl/incidentes/5302')
  await agent.send('POST', '/qpl/incidentes/5302/cambiar-estado', {
    estado: 'irrecuperable',
    motivo_baja: 'Perdido',
  })
  // Both are gone from the technician's panel, yet 5303 is still stored, cancelled and with the
  // incident's closing as its reason.
  expect(await tasks()).toEqual([])
  expect(await task(5303)).toMatchObject({
    estado: 'cancelado',
    motivo_cancelacion: 'Incidente QPL-21302 cerrado: Irrecuperable',
  })
  // Who is on the way turns round, and reports the trip.
  await agent.send('POST', '/qpl/incidentes/102/cambiar-estado', { estado: 'sin_exito' })
  // This task was under way, so it ends as sin_exito with a closing date instead of being
  // cancelled, and its trip can still be claimed below.
  expect(await task(203)).toMatchObject({ estado: 'sin_exito', fecha_cierre: expect.any(String) })
  const trip = { qpl_tarea_id: 203, numero_visita: 1, tipo_rendicion: 'atencion', tipo_transporte: 'bus' }
  const traveller = await server.signIn('tecnico')
  expect((await traveller.json('POST', '/qpl/rendiciones', trip)).data.success).toBe(true)
  // In a basement the news had not arrived.
  const at = '/qpl/mi-panel/mis-tareas/5303'
  const visit = { resultado_cierre: 'en_espera', observaciones_asignacion: 'Local cerrado' }
  // The technician starts and closes a task that the desk has already cancelled, and neither step
  // may be refused.
  expect((await technician.send('POST', `${at}/iniciar-ruta`)).props.flash.error).toBeUndefined()
  expect((await technician.send('POST', `${at}/cerrar`, visit)).props.flash.error).toBeUndefined()
  // The visit asked for en_espera, but with the incident closed nobody will return, so the task
  // ends as sin_exito and loses its reason for cancelling.
  expect(await task(5303)).toMatchObject({ estado: 'sin_exito', motivo_cancelacion: null })
})

it('changes only the serial that its sender saw', async () => {
  const address = `${LIST}/5301/series`
  const first = serials((await task(5301)).series_registradas)
  // Places count from 0, and the entry with an empty serial takes one as well.
  expect(first).toEqual(['PX5300', '', 'PX5301', 'PX5302', 'PX5304'])

  await supervisor.send('DELETE', `${address}/0`, { serie_actual: 'PX5300' })
  // The first removal moved everything up: PX5301 now stands at 1 and PX5302 at 2. Place 2 with
  // PX5301 therefore names two different serials, and both the removal and the edit are refused.
  const second = await supervisor.send('DELETE', `${address}/2`, { serie_actual: 'PX5301' })
  expect(second.props.flash.error).toMatch('cambió entretanto')
  const edit = { serie: ' px5399 ', modelo: '', estado: 'Dañada', serie_actual: 'PX5301' }
  const late = await supervisor.send('PUT', `${address}/2`, edit)
  expect(late.props.flash.error).toMatch('cambió entretanto')

  // The same edit passes with the right place. The serial is saved trimmed and in capitals, as
  // PX5399.
  await supervisor.send('PUT', `${address}/1`, edit)
  await supervisor.send('POST', address, { serie: 'px5400', modelo: '', estado: '' })
  const { series_registradas } = await task(5301)
  expect(serials(series_registradas)).toEqual(['', 'PX5399', 'PX5302', 'PX5304', 'PX5400'])
  // The edit sent no photo, so the one the entry had must still be there.
  expect(series_registradas[1]).toMatchObject({ estado: 'Dañada', foto_path: expect.any(String) })
  // The empty state sent with PX5400 became the usual one.
  expect(series_registradas[4]).toMatchObject({ estado: 'Registrada' })
})

it('a corrected terminal is corrected wherever its pick-up left a trace', async () => {
  // Place 3 holds PX5302 in the reset data, and an edit leaves its entry in place, so each
  // correction aims at the same place with the serial it expects there.
  const correct = (serie: string, serie_actual: string) =>
    supervisor.send('PUT', `${LIST}/5301/series/3`, { serie, modelo: '', estado: 'Retirada', serie_actual })
  const technician = await server.signIn('tecnico')
  const ownSerials = async () =>
    (await technician.visit('/qpl/mi-panel/mis-series')).props.series.map(
      ({ serie }: { serie: string }) => serie,
    )

  await supervisor.visit(`${LIST}/5301?tareas=1`)
  const { props } = await correct('px5377', 'PX5302')
  expect(props.flash.success).toMatch('falta reenviarlo')
  const { datos_retiro, incidente } = props.tarea
  // The pick-up entry was replaced, not added to, and kept its photo.
  expect(datos_retiro.series).toMatchObject([{ serie: 'PX5377', foto_path: expect.any(String) }])
  expect(incidente.cues).toMatchObject([{ series: ['PX5377'], tarea_id: 5301 }])
  // The receipt now names another serial, so it no longer counts as sent.
  expect(incidente.cues[0].enviado_whatsapp_at).toBeUndefined()
  expect(await ownSerials()).toContain('PX5377')

  // A second correction must take the earlier serial off the technician's list, not just add the
  // new one.
  await correct('PX5378', 'PX5377')
  expect(await ownSerials()).toContain('PX5378')
  expect(await ownSerials()).not.toContain('PX5377')
  // Removing the entry clears the pick-up data and the technician's list as well.
  await supervisor.send('DELETE', `${LIST}/5301/series/3`, { serie_actual: 'PX5378' })
  expect((await task(5301)).datos_retiro.series).toEqual([])
  expect(await ownSerials()).not.toContain('PX5378')
})

it('adds photos to what the closing recorded, and deletes them by their path', async () => {
  const form = new FormData()
  form.append('foto', new File([JPEG], 'equipo.jpg', { type: 'image/jpeg' }))
  await supervisor.send('POST', `${LIST}/5301/fotos`, form)
  const { datos_retiro } = await task(5301)
  // Two photos were there already and the upload makes three.
  expect(datos_retiro.fotos).toHaveLength(3)
  const [taken] = datos_retiro.fotos

  // The route reads only foto_path; the other two fields have no say in which photo goes.
  await supervisor.send('DELETE', `${LIST}/5301/fotos`, {
    foto_path: taken,
    origen: 'series',
    serie_index: 0,
  })
  const after = await task(5301)
  expect(after.datos_retiro.fotos).toHaveLength(2)
  // Searching the whole task as text finds the path wherever it might remain, be it with a serial
  // or among the loose photos.
  expect(JSON.stringify(after)).not.toContain(taken)
  expect(serials(after.series_registradas)).toContain('PX5302')
})

it('is for those who follow tasks, and corrections for fewer', async () => {
  const agent = await server.signIn('agente')
  // The agent can change an incident's state, as another test shows, but may not create, list or
  // correct tasks. The json calls expose the status of each reply.
  const create = await agent.json('POST', LIST, { qpl_incidente_id: 5301 })
  const see = await agent.json('GET', `${LIST}?tareas=1`)
  const remove = await agent.json('DELETE', `${LIST}/5301/series/0`)
  expect([create.status, see.status, remove.status]).toEqual([403, 403, 403])
})

it('finds tasks by what their incident, day and deadline say, and exports the same', async () => {
  // Leaves out tasks with lower ids, such as 203, so the expected lists stay short. Sorting
  // without a comparator goes by text, which suits ids of equal length.
  const ids = async (query: string) =>
    (await supervisor.visit(`${LIST}?tareas=1&per_page=100&${query}`)).props.tareas.data
      .map(({ id }: { id: number }) => id)
      .filter((id: number) => id > 5300)
      .sort()
  expect(await ids('search=QPL-21301')).toEqual([5301, 5302])
  // Several states may come as repeated estado[] fields, as here, or joined by commas, as in the
  // next query.
  expect(await ids('sla=vencida&estado[]=sin_exito&estado[]=finalizado')).toEqual([5304])
  expect(await ids('tecnico_id=6&estado=en_espera,asignado')).toEqual([5303, 5305])
  const { regiones } = (await supervisor.visit(`${LIST}?tareas=1`)).props
  const total = async (...regions: string[]) =>
    (await supervisor.visit(`${LIST}?tareas=1&region=${encodeURIComponent(regions.join(','))}`)).props.tareas
      .meta.total
  // Needs tasks in at least two regions: all names joined by commas must find more than the first
  // one alone.
  expect(await total(...regiones)).toBeGreaterThan(await total(regiones[0]))
  const file = await supervisor.request('GET', `${LIST}/exportar-excel?search=QPL-21301`)
  expect(file.headers.get('Content-Disposition')).toMatch('tareas_terreno')
})
