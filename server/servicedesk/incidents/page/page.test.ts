/*
 * Exercises the incident page through real requests to a test server, signed in as the roles that
 * use it. Most tests open an incident first, then write, and read the outcome from the props of
 * the page that comes back; the json calls stand for other screens and yield a status and data.
 * The tests share incidents such as 1001 and change them, so the data is reset and the agent
 * signed in anew before each one.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../../core/testing'

const server = await startTestServer()
const AT = '/qpl/incidentes'

let agent: TestClient
beforeEach(async () => {
  await server.control('reset', {})
  agent = await server.signIn('agente')
})

/** A new place to stand: writes answer with the page that they came from. */
const open = async (id: number, client = agent) => (await client.visit(`${AT}/${id}`)).props

describe('state change', () => {
  const change = (id: number, body: object, client = agent) =>
    client.send('POST', `${AT}/${id}/cambiar-estado`, body)

  it('coordinates an incident once somebody was reached and a day agreed', async () => {
    await open(1001)
    const coordinado = { estado: 'coordinado', medio_coordinacion: 'whatsapp' }
    // Each attempt meets the next missing piece: first a validated contact, then a date, then the
    // means of coordination. Supplying them one at a time shows that each is demanded by itself.
    expect((await change(1001, coordinado)).props.errors.estado).toMatch('al menos un dato de validación')
    const { props } = await agent.visit(`${AT}/1001`)
    await agent.send('POST', `${AT}/1001/contactos/${props.incidente.comercio.contactos[0].id}/validar`)
    expect((await change(1001, coordinado)).props.errors.estado).toMatch('al menos una fecha')
    await agent.send('POST', `${AT}/1001/fechas-agendamiento`, { numero_fecha: '1', dias_semana: ['lunes'] })
    expect((await change(1001, { estado: 'coordinado' })).props.errors.medio_coordinacion).toBeTruthy()
    expect((await change(1001, coordinado)).props.incidente).toMatchObject({
      estado: 'coordinado',
      medio_coordinacion: 'whatsapp',
      resultado_cierre: null,
    })
  })

  it('closes with a result, calls the technician off, and goes back only by reopening', async () => {
    await open(101)
    // A result is sent as the state; the incident stores cerrado as its state and the result in
    // resultado_cierre.
    const { incidente } = (await change(101, { estado: 'irrecuperable', motivo_baja: 'Se quemó' })).props
    expect(incidente).toMatchObject({
      estado: 'cerrado',
      resultado_cierre: 'irrecuperable',
      motivo_baja: 'Se quemó',
      estado_tecnico: 'cancelado',
    })
    // A closed incident refuses an open state here, yet accepts another result, as the next line
    // shows.
    expect((await change(101, { estado: 'abierto' })).props.errors.estado).toMatch('reábrelo')
    expect((await change(101, { estado: 'sin_exito' })).props.incidente.resultado_cierre).toBe('sin_exito')

    const reopening = { motivo_reapertura: 'Apareció el equipo', nuevo_estado: 'en_proceso' }
    const denied = await agent.json('POST', `${AT}/101/reabrir`, reopening)
    // The agent may edit incidents, so this refusal comes from the role check on reopening.
    expect(denied.status).toBe(403)
    const admin = await server.signIn('admin')
    // The admin is a separate client and needs a page of its own to come back to.
    await open(101, admin)
    const reopened = await admin.send('POST', `${AT}/101/reabrir`, reopening)
    expect(reopened.props.incidente).toMatchObject({ estado: 'en_proceso', resultado_cierre: null })
  })

  it('asks before one result takes the place of another that the agent has not seen', async () => {
    // Taken before the colleague closes the incident, so its madeAt is older than that change.
    const { props } = await agent.visit(`${AT}/1001`)
    const colleague = await server.signIn('admin')
    await open(1001, colleague)
    await colleague.send('POST', `${AT}/1001/cambiar-estado`, { estado: 'exitoso' })
    // The header tells the server which version of the page the agent was looking at when sending.
    const close = (madeAt: unknown) =>
      agent.send(
        'POST',
        `${AT}/1001/cambiar-estado`,
        { estado: 'irrecuperable', motivo_baja: 'Se quemó' },
        { 'X-Page-Made-At': String(madeAt) },
      )
    const asked = (await close(props.madeAt)).props
    expect(asked.errors.estado).toMatch(/alguien dejó QPL-21001 como «.*Exitoso/)
    expect(asked.incidente.resultado_cierre).toBe('exitoso')
    // The refusal brought a newer page that shows the colleague's result. Sending again with its
    // madeAt counts as having seen it, and the change goes through.
    expect((await close(asked.madeAt)).props.incidente.resultado_cierre).toBe('irrecuperable')
  })

  it('takes the state alone from other screens', async () => {
    // No motivo_baja is sent, and the result is still accepted.
    const answer = await agent.json('POST', `${AT}/1001/cambiar-estado`, { estado: 'irrecuperable' })
    expect(answer).toMatchObject({ status: 200, data: { success: true } })
    // The bare cerrado is turned down because it doesn't say how the incident ended.
    const wrong = await agent.json('POST', `${AT}/1002/cambiar-estado`, { estado: 'cerrado' })
    expect(wrong.status).toBe(422)
  })
})

it('brings a visit to its technician, and only then', async () => {
  await open(1001)
  const assign = (id: number, estado_tecnico: string) =>
    agent.send('POST', `${AT}/${id}/asignar-tecnico`, { tecnico_qpl_id: 5, estado_tecnico })
  // A visit can't be handed over as already finished.
  expect((await assign(1001, 'finalizado')).props.errors.estado_tecnico).toBeTruthy()
  await assign(1001, 'asignado')
  await open(1003)
  await assign(1003, 'asignado')
  const technician = await server.signIn('tecnico')
  const list = JSON.stringify((await technician.visit('/qpl/mi-panel/mis-incidentes')).props)
  expect(list).toContain('QPL-21001')
  // Closed: the technician is only written down.
  expect(list).not.toContain('QPL-21003')
})

it('keeps notes in the history and among the incident’s notes', async () => {
  const before = await open(1000)
  const note = { descripcion: 'Abre a las diez.\n\nPreguntar por Ana', tipo: 'comentario' }
  const added = (await agent.send('POST', `${AT}/1000/actividades`, note)).props.incidente
  expect(added.actividades_count).toBe(before.incidente.actividades_count + 1)
  // The blank line between the paragraphs is gone in comentarios, where the note follows a stamp
  // with date, time and author. The closing $ makes sure that it stands last.
  expect(added.comentarios).toMatch(
    /\[\d\d\/\d\d\/\d{4} \d\d:\d\d - .+\] Abre a las diez.\nPreguntar por Ana$/,
  )
  // The history comes newest first, so the note just added is at index 0.
  const one = `${AT}/1000/actividades/${added.actividades[0].id}`
  const edited = (await agent.send('PUT', one, { descripcion: 'Abre a las once.' })).props.incidente
  expect(edited.comentarios).toMatch(/\] Abre a las once.$/)
  const removed = (await agent.send('DELETE', one)).props.incidente
  // Removing the note has to restore the earlier text exactly, with no stamp or line left over.
  expect(removed.comentarios).toBe(before.incidente.comentarios)
  expect(removed.actividades_count).toBe(before.incidente.actividades_count)
})

it('takes serials once, and gives them up only while they are pending', async () => {
  await open(1001)
  const add = (serie: string) => agent.send('POST', `${AT}/1001/series`, { serie })
  // The incident keeps the serial as typed, while the inventory has it in capitals.
  expect((await add('vx900')).props.incidente).toMatchObject({
    series_validadas: 'vx900',
    inventario_series: [{ serie: 'VX900', estado: 'pendiente' }],
  })
  // Capitals alone don't make it a different serial.
  expect((await add('VX900')).props.errors.serie).toMatch('ya está')
  const coordinator = await server.signIn('coordinador')
  const { id } = (await open(1001, coordinator)).incidente.inventario_series[0]
  const state = { serie_ids: [id], nuevo_estado: 'verificada' }
  // Once verified, the serial is no longer pending, which is what blocks the removal below.
  await coordinator.send('POST', '/qpl/inventario/cambio-estado-masivo', state)
  expect(
    (await agent.send('DELETE', `${AT}/1001/series`, { serie: 'vx900' })).props.errors.serie,
  ).toBeTruthy()
  // The same request that the coordinator made is refused to the agent, who lacks the inventory
  // permission.
  expect((await agent.json('POST', '/qpl/inventario/cambio-estado-masivo', state)).status).toBe(403)
})

it('lets nobody without the permission change an incident', async () => {
  const technician = await server.signIn('tecnico')
  for (const path of ['cambiar-estado', 'asignar-tecnico', 'actividades', 'reabrir', 'validar-datos']) {
    // The empty body would fail validation, so a 403 shows that permission is checked first.
    expect((await technician.json('POST', `${AT}/1000/${path}`, {})).status).toBe(403)
  }
})

it('writes to merchants on both channels and finds it all in one history', async () => {
  const at = `${AT}/1000/whatsapp`
  const { data } = await agent.json('GET', `${at}/datos`)
  const ids = data.contactos.map(({ id }: { id: number }) => id)
  const text = { contactos: ids, mensaje: '¿Qué día les acomoda?', template_id: null }
  const sent = (await agent.json('POST', `${at}/enviar`, text)).data
  // Which contacts have a mobile number doesn't matter here: each one must end up either sent or
  // skipped, with none lost.
  expect(sent.encolados + sent.omitidos.length).toBe(ids.length)
  // Templates with variables are refused by this route, so one without them is needed.
  const template = data.templates.find(({ variables }: { variables: string[] }) => !variables.length)
  const stored = { contactos: [5001], mensaje: template.body, template_id: template.id }
  expect((await agent.json('POST', `${at}/enviar`, stored)).data).toEqual({ encolados: 1, omitidos: [] })

  // The answer arrives after both messages, which is why it is expected at the top of the history.
  await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56961234400', mensaje: 'El lunes' })
  const { envios, total_textmebot } = (await agent.json('GET', `${at}/historial`)).data
  expect(total_textmebot).toBe(sent.encolados)
  expect(envios[0]).toMatchObject({ direccion: 'entrante', mensaje: 'El lunes', tipo: 'oficial' })
  // A template is one message, although the inbox has it too.
  const twins = envios.filter(({ mensaje }: { mensaje: string }) => mensaje === template.body)
  expect(twins).toHaveLength(1)
  // Of the two copies, the one that stays is the merchant message, since it knows its template.
  expect(twins[0]).toMatchObject({ template: { nombre: template.name } })
})

it("neither a note nor an address takes back a colleague's correction unasked", async () => {
  const colleague = await server.signIn('agente')
  const note = { descripcion: 'Llamar antes', tipo: 'comentario' }
  await open(1001)
  await agent.send('POST', `${AT}/1001/actividades`, note)
  // Opened again to learn the note's id and to keep a madeAt from before the colleague's
  // corrections.
  const { incidente, madeAt } = await open(1001)
  const place = `${AT}/1001/actividades/${incidente.actividades[0].id}`
  const address = {
    region_validada: 'Metropolitana de Santiago',
    comuna_validada: 'Ñuñoa',
    direccion_validada: 'Simón Bolívar',
    numero_validado: '99',
  }
  await open(1001, colleague)
  await colleague.send('PUT', place, { ...note, descripcion: 'Llamar al 5' })
  await colleague.send('POST', `${AT}/1001/validar-datos`, address)

  const stale = { 'X-Page-Made-At': madeAt as string }
  // The refusal names the colleague's text, so the agent sees what would have been overwritten.
  const mine = await agent.send('PUT', place, { ...note, descripcion: 'Tocar el timbre' }, stale)
  expect(mine.props.errors.descripcion).toContain('a «Llamar al 5»')
  const moved = { ...address, direccion_validada: 'Irarrázaval' }
  // The technician's panel writes the same address and has to raise the same objection.
  for (const path of [`${AT}/1001/validar-datos`, '/qpl/mi-panel/actualizar-direccion/1001'])
    expect((await agent.send('POST', path, moved, stale)).props.errors.direccion_validada).toContain(
      'a «Simón Bolívar»',
    )
})
