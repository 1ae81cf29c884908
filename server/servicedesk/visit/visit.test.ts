/*
 * Drives the visit routes over HTTP against one test server, from taking an incident to its
 * receipt, its statement and the trips made for it. Most tests reset the data first, sign in the
 * people they need and open a page before they send a step. The header `X-Queued-At` plays a phone
 * that kept a step and sent it later. Where no route shows a result, the tests read or change the
 * records of tenant 2 directly. Server, data and clock are shared, so a test without a reset works
 * on what the one before it left.
 */
import { expect, it } from 'vitest'
import { broadcastThrough } from '../../core/broadcast'
import { asTenant } from '../../core/context'
import { today } from '../../core/days'
import { startTestServer, type TestClient } from '../../core/testing'
import { askedMonth, visitsOf } from '../../hr/billing/records'
import { casesOf } from '../dashboards/cases'
import { monthOf } from '../dashboards/period'
import { incidents } from '../incidents/records'

const server = await startTestServer()
const JPEG = new Uint8Array([0xff, 0xd8, 0xff])
/**
 * `size` counts the filler after the three leading bytes, so the default photo has 1003 bytes.
 */
const photo = (size = 1000) => new File([JPEG, new Uint8Array(size)], 'retiro.jpg', { type: 'image/jpeg' })
const SHOW = '/qpl/mi-panel/incidentes'

/**
 * A complete form of a successful visit with one device, which passes as it stands. `changes`
 * replaces or adds fields by name, so a test spells out just what it is about. The serial has
 * blanks around it and small letters to show that the blanks go and the letters stay.
 */
function closing(changes: Record<string, string | File | null> = {}): FormData {
  const form = new FormData()
  const fields = {
    resultado_cierre: 'exitoso',
    cantidad_equipos_retirados: '1',
    direccion_retiro: '',
    nombre_entrega: 'Rosa Henríquez',
    contacto_entrega: '+56981234410',
    tipo_contacto: 'telefono',
    observaciones_asignacion: '',
    'series_retiradas[0][serie]': ' px1001 ',
    'series_retiradas[0][modelo]': '',
    'fotos_retiro[]': photo(),
    ...changes,
  }
  // A field set to null is left out of the form, which is not the same as sending it empty.
  for (const [name, value] of Object.entries(fields)) if (value !== null) form.append(name, value)
  return form
}

/**
 * The steps answer with `back()`, so a page has to be open for them to return to. That is why the
 * tests can read `incidente`, `errors` and `flash` from the reply to a POST.
 */
async function openAt(client: TestClient, id: number) {
  const { props } = await client.visit(`${SHOW}/${id}`)
  return props
}

it('leads an incident from the take to its receipt', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  await openAt(technician, 101)
  // Arrival before the take: the stage is neither `tomar_ticket` nor `en_sitio`, so the route
  // refuses.
  const early = await technician.send('POST', '/qpl/mi-panel/en-sitio/101')
  expect(early.props.flash.error).toMatch('primero toma')

  const at = new Date(Date.now() - 3_600_000).toISOString()
  await technician.send('POST', '/qpl/mi-panel/tomar-ticket/101', {}, { 'X-Queued-At': at })
  // The same take again, now without the header. The single change with the time `at` shows that
  // the repetition neither added an entry nor moved the first one to the present.
  const taken = await technician.send('POST', '/qpl/mi-panel/tomar-ticket/101')
  expect(taken.props.cambios).toMatchObject([{ tipo_cambio: 'tomar_ticket', created_at: at }])
  await technician.send('POST', '/qpl/mi-panel/en-sitio/101', { latitud: -33.4, longitud: -70.6 })

  // An empty `errors` rules out a complaint about the form before the state of the incident is
  // compared.
  const { props } = await technician.send('POST', '/qpl/mi-panel/cerrar/101', closing())
  expect(props.errors).toEqual({})
  expect(props.incidente).toMatchObject({
    estado: 'cerrado',
    resultado_cierre: 'exitoso',
    estado_tecnico: 'finalizado',
    historial_visitas: { visitas: [{ numero_visita: 1, resultado: 'exitoso', series: ['px1001'] }] },
  })
  // The receipt is fetched as a file, because a path on the incident alone would not prove that a
  // document was stored.
  const receipt = await technician.request('GET', `/storage/${props.incidente.cues[0].pdf_path}`)
  expect(await receipt.text()).toMatch(/^%PDF/)

  // The first closing moved the technician on from the site, so a second one is refused and the
  // history keeps its single visit.
  const again = await technician.send('POST', '/qpl/mi-panel/cerrar/101', closing())
  expect(again.props.flash.error).toMatch('no está en sitio')
  expect(again.props.incidente.historial_visitas.visitas).toHaveLength(1)
})

it('takes in the visit of a technician whom the office gave another role meanwhile', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const admin = await server.signIn('admin')
  // Taken before the role changes; the steps sent with it below count as made while she still had
  // her old role.
  const before = { 'X-Queued-At': new Date().toISOString() }
  const { user } = (await admin.visit('/users/5/edit')).props
  await admin.send('PUT', '/users/5', { ...user, roles: ['Agente'] })
  // Proves that the new role really shut her out; without this the accepted steps below would show
  // nothing.
  expect((await technician.json('GET', '/qpl/mi-panel/mis-incidentes')).status).toBe(403)

  await openAt(technician, 101)
  // The whole visit is sent after the change of role, and what lets it in is the time in the
  // header.
  await technician.send('POST', '/qpl/mi-panel/tomar-ticket/101', {}, before)
  await technician.send('POST', '/qpl/mi-panel/en-sitio/101', {}, before)
  const { props } = await technician.send('POST', '/qpl/mi-panel/cerrar/101', closing(), before)
  expect(props.incidente).toMatchObject({ estado: 'cerrado', resultado_cierre: 'exitoso' })

  // Of others she does no more than before.
  const agent = await server.signIn('proyectos')
  // The exception belongs to the former technician: another person without the permission is
  // turned away as usual.
  expect((await agent.json('POST', '/qpl/mi-panel/cerrar/102')).status).toBe(403)

  // Nor does she go on reading what was hers once no phone can hold a part of it any more.
  await admin.send('PUT', '/users/5', { ...user, roles: [] })
  const read = async () => (await technician.request('GET', `${SHOW}/101`)).status
  expect(await read()).toBe(200)
  // Moves the server 15 days ahead, 15 × 86,400,000 milliseconds, past the time for which a former
  // technician may still read. The answer goes from 200 to 403 with no other change in between.
  await server.control('clock', { offset: 15 * 86_400_000 })
  expect(await read()).toBe(403)
  // The clock belongs to the shared server, so it is put back for the tests that follow.
  await server.control('clock', { offset: 0 })
})

it('hears of a closed account only the end of a visit that was under way, and shows it nothing', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const admin = await server.signIn('admin')
  await openAt(technician, 101)
  // Puts the visit under way before the account is closed. The closing notes which visits those
  // are, and 101 has to be among them.
  await technician.send('POST', '/qpl/mi-panel/tomar-ticket/101')
  // Must lie before the moment of closing: `whoHadLeft` turns away a step whose time equals that
  // moment or comes after it.
  const before = { 'X-Queued-At': new Date().toISOString() }
  const estado = (estado_usuario: string) => admin.json('PATCH', '/users/5/estado', { estado_usuario })
  // Saving the account as no longer `Activo` is what makes the server write down the visits under
  // way.
  await estado('Inactivo')

  // Reads where the server sends the request instead of following it, so that being sent to the
  // login can be told from any other answer.
  const ask = async (method: string, path: string, body?: object, headers = before) =>
    (await technician.request(method, path, { body, headers })).headers.get('Location')
  const panel = '/qpl/mi-panel'
  // Six requests that have to end at the login: three pages, a take, an arrival at an incident
  // that was not under way, and an arrival at the right one without the header. The last shows
  // that the time is needed as well as the visit.
  expect([
    await ask('GET', `${SHOW}/101`),
    await ask('GET', `${SHOW}/101/cerrar`),
    await ask('GET', `${panel}/mis-tareas/103`),
    await ask('POST', `${panel}/tomar-ticket/105`, {}),
    await ask('POST', `${panel}/en-sitio/105`, {}),
    await ask('POST', `${panel}/en-sitio/101`, {}, {} as typeof before),
  ]).toEqual(Array(6).fill('/login'))

  // What her phone had kept; it reads whose it was, and that it arrived.
  const early = await technician.send('POST', `${panel}/cerrar/101`, closing(), before)
  // Closing before arrival is refused here too. The message reaches her as a flash on the page for
  // closed accounts, because `answered` turns a refusal into a redirect there.
  expect(early.props.flash.error).toMatch('no está en sitio')
  await technician.send('POST', `${panel}/en-sitio/101`, {}, before)
  // The same form succeeds once the arrival is in, and the reply is the plain confirmation, not
  // the incident.
  const { component, props } = await technician.send('POST', `${panel}/cerrar/101`, closing(), before)
  expect(component).toBe('accounts/guest/AccountClosed')
  expect(props).toMatchObject({ auth: { user: { id: 5, permissions: [] } }, errors: {}, flash: {} })
  // The guard's own `shared` decides what the page learns about the session, and it hands over the
  // user without roles or permissions.
  expect(props).not.toHaveProperty('permissionRouteMap')
  // The confirmation says nothing of the incident, so the result is read through the
  // administrator. `readonly=1` is given at once to spare the redirect that others get.
  const { incidente } = (await admin.visit(`${SHOW}/101?readonly=1`)).props
  expect(incidente).toMatchObject({ estado: 'cerrado', resultado_cierre: 'exitoso' })
  await estado('Activo')
})

it('a task in other hands says whose it is, and takes in what was done for it before', async () => {
  await server.control('reset', {})
  const [former, admin] = [await server.signIn('tecnico'), await server.signIn('admin')]
  const address = '/qpl/mi-panel/mis-tareas/103'
  await former.visit(address)
  const before = { 'X-Queued-At': new Date().toISOString() }
  // One minute ahead, so that the change of hands below is clearly later than `before`.
  await server.control('clock', { offset: 60_000 })
  const { fieldTasks } = await import('../tasks/fieldTasks')
  const next = { tecnico_id: 6, nombre_tecnico: 'Javiera Pizarro', estado: 'asignado' }
  // Written straight into the records, in place of a dispatcher who gives the task to somebody
  // else.
  fieldTasks.of(2).update(103, next)
  // The former technician can still open the page, which by now names the new one.
  expect((await former.visit(address)).props.tarea).toMatchObject(next)

  const task = async () => (await admin.visit('/qpl/terreno/tickets/103?tareas=1')).props.tarea
  // Without the header the step counts as made now, so it is refused, and the message says who has
  // the task.
  expect((await former.send('POST', `${address}/iniciar-ruta`)).props.flash.error).toMatch('Javiera')
  // With the earlier time the arrival raises no complaint, yet the task stays `asignado`: the step
  // of a former technician must not move the work of the present one.
  const step = await former.send('POST', `${address}/registrar-llegada`, {}, before)
  expect(step.props.flash).toEqual({})
  expect((await task()).estado).toBe('asignado')
  // The end of the visit does count. It finishes the task and puts it back under technician 5, who
  // did the work.
  const { props } = await former.send('POST', `${address}/cerrar`, closing(), before)
  expect(props.errors).toEqual({})
  expect(await task()).toMatchObject({ estado: 'finalizado', tecnico_id: 5 })
})

it('certifies what a supervisor corrected, to whoever handed over at that visit', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const supervisor = await server.signIn('coordinador')
  await openAt(technician, 104)
  // Task 1 of the incident ends after its visit 1, and with somebody else.
  await technician.send('POST', '/qpl/mi-panel/cerrar/104', closing())
  // Another serial and another contact, so that the two certificates and their recipients can be
  // told apart below.
  const task = closing({ 'series_retiradas[0][serie]': 'px2001', contacto_entrega: '+56911112222' })
  await technician.send('POST', '/qpl/mi-panel/mis-tareas/103/cerrar', task)
  // Reads the newest message in the outbox, so it has to be asked right after the sending it is
  // about.
  const sentTo = async () => (await server.control('outbox')).at(-1).to
  expect(await sentTo()).toBe('+56911112222')
  // Whoever handed over has no session here.
  const link = new URL(/http\S+/.exec((await server.control('outbox')).at(-1).text)![0])
  // Opened without a session; path and query of the link from the message have to be enough to get
  // the document.
  const opened = await server.visitor().request('GET', link.pathname + link.search)
  expect(await opened.text()).toMatch(/^%PDF/)

  const at = '/qpl/terreno/tickets'
  await supervisor.visit(`${at}/104`)
  // `numero_visita` says which visit is corrected. The task's certificate must keep its own
  // serial.
  const change = { serie_anterior: 'px1001', serie_nueva: 'PX1009', numero_visita: 1 }
  const { props } = await supervisor.send('PUT', `${at}/actualizar-serie-historial/104`, change)
  // The newest certificate comes first: that of the task at index 0, the corrected one of visit 1
  // at index 1.
  expect(props.incidente.cues).toMatchObject([{ series: ['px2001'], tarea_id: 103 }, { series: ['PX1009'] }])
  // Without a number, the certificate of visit 1 itself is sent, though the task's is newer. It
  // goes to the contact of that visit.
  await supervisor.send('POST', '/qpl/mi-panel/reenviar-cue/104/1')
  expect(await sentTo()).toBe('+56981234410')
  const { numero_cue } = props.incidente.cues[0]
  // With `numero_cue` the same address sends the named certificate, here that of the task, to
  // whoever handed over there.
  await supervisor.send('POST', '/qpl/mi-panel/reenviar-cue/104/1', { numero_cue })
  expect(await sentTo()).toBe('+56911112222')
})

it('takes the terminals back from the merchant and learns unknown serials', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  // Asks what the server knows of a serial from one merchant's point of view. Run before and after
  // the closing, it shows what the closing changed.
  const check = async (serie: string, codigo_comercio: string) => {
    const query = new URLSearchParams({ serie, codigo_comercio })
    return (await technician.json('GET', `/qpl/incidentes/api/validar-serie?${query}`)).data
  }
  // The three starting points: a terminal of this merchant, one that stands with another merchant,
  // and a serial nobody has seen.
  expect(await check('PX1001', 'C-1001')).toEqual({ estado: 'valida', ddll: 'DDLL-88120', retirada: false })
  expect(await check('PX2001', 'C-1001')).toEqual({ estado: 'otro_comercio', comercio_actual: 'C-2002' })
  expect(await check('NEW7', 'C-1001')).toEqual({ estado: 'no_existe' })

  // Three devices in one form: `px1001` from the default, a new serial, and `sin_serie`.
  const form = closing({ 'series_retiradas[1][serie]': 'new7', 'series_retiradas[2][serie]': 'sin_serie' })
  await technician.send('POST', '/qpl/mi-panel/cerrar/103', form)
  // The form said `px1001` and the question says `PX1001`, so the terminal is found whatever the
  // case of its letters.
  expect(await check('PX1001', 'C-1001')).toMatchObject({ estado: 'valida', retirada: true })
  // Formerly `no_existe`: the closing added this serial under the merchant of the incident and
  // marked it as taken back.
  expect(await check('NEW7', 'C-1001')).toMatchObject({ estado: 'valida', retirada: true })
  // `sin_serie` is accepted in the form but does not become a terminal, unlike `new7` beside it.
  expect(await check('SIN_SERIE', 'C-1001')).toEqual({ estado: 'no_existe' })
})

// Each row spoils one thing in a form that would otherwise pass, and names the field that must
// complain. The large photo has 4097 × 1024 bytes of filler against a limit of 4096 × 1024. The
// last row has neither reason nor remark, so its notes are empty; the missing photo is no matter
// for a wait.
it.each([
  ['a photo above the limit', { 'fotos_retiro[]': photo(4097 * 1024) }, { fotos_retiro: /4096/ }],
  ['a device without its serial', { 'series_retiradas[0][serie]': ' ' }, { series_retiradas: /serie/ }],
  ['nobody who hands over', { nombre_entrega: '' }, { nombre_entrega: /quién/ }],
  ['no way to reach that person', { contacto_entrega: '' }, { contacto_entrega: /teléfono/ }],
  ['a wait without its reason', { resultado_cierre: 'en_espera' }, { observaciones_asignacion: /motivo/ }],
])('refuses to close with %s', async (_, changes, errors) => {
  // There is no reset here. The rows can share incident 104 because a refused closing leaves it as
  // it was.
  const technician = await server.signIn('tecnico')
  await openAt(technician, 104)
  const { props } = await technician.send('POST', '/qpl/mi-panel/cerrar/104', closing(changes))
  for (const [field, text] of Object.entries(errors)) expect(props.errors[field]).toMatch(text)
  // The incident is still on site, so the complaint came before anything was stored.
  expect(props.incidente.estado_tecnico).toBe('en_sitio [reparacion]')
})

it('keeps an incident open that has to be visited again', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  await openAt(technician, 103)
  // The photo of the default form comes under `fotos_retiro`, which is not read for a wait, and no
  // other is needed.
  const form = closing({ resultado_cierre: 'en_espera', observaciones_asignacion: 'Local cerrado' })
  const { props } = await technician.send('POST', '/qpl/mi-panel/cerrar/103', form)
  // A wait ends the visit and not the incident: it stays `coordinado`, and no certificate is made.
  expect(props.incidente).toMatchObject({ estado: 'coordinado', estado_tecnico: 'en_espera', cues: [] })
  expect(props.cambios.at(-1)).toMatchObject({ tipo_cambio: 'visita_espera', motivo: 'Local cerrado' })
  const agent = await server.signIn('agente')
  const { incidente } = (await agent.visit('/qpl/incidentes/103')).props
  // The office reads the same remark in the activities, with the number of the visit.
  expect(incidente.actividades[0].descripcion).toBe('Visita 1 en espera: Local cerrado')
  const list = await technician.visit('/qpl/mi-panel/mis-incidentes')
  // The technician has to go there again, so the incident must not drop out of the list.
  expect(list.props.registros.map((row: { id: number }) => row.id)).toContain(103)
})

it('takes a visit that ended before the incident changed hands, and once', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const agent = await server.signIn('agente')
  // One minute back, hence before the changes of hands that follow.
  const at = new Date(Date.now() - 60_000).toISOString()
  await openAt(technician, 102)
  // Given away, back, and away again: each time a visit might have been under way.
  for (const tecnico_qpl_id of [6, 5, 6])
    await agent.send('POST', '/qpl/incidentes/102/asignar-tecnico', { tecnico_qpl_id })
  // The phone had kept these two.
  const early = { 'X-Queued-At': at }
  // The arrival raises no error although the incident now belongs to somebody else: `isOver`
  // answers it before ownership is checked.
  expect(
    (await technician.send('POST', '/qpl/mi-panel/en-sitio/102', {}, early)).props.flash.error,
  ).toBeUndefined()
  const close = (headers = {}) => technician.send('POST', '/qpl/mi-panel/cerrar/102', closing(), headers)
  // The same form without the header is a closing made now, and that is refused.
  expect((await close()).props.flash.error).toMatch('otro técnico: Javiera Pizarro Lagos')
  const { props } = await close(early)
  // The visit is dated by the phone and credited to user 5, while the incident stays assigned to
  // 6.
  expect(props.incidente).toMatchObject({
    estado: 'cerrado',
    tecnico_qpl_id: 6,
    historial_visitas: { visitas: [{ fecha_cierre: at, cerrado_por_id: 5 }] },
  })
  // Sent once more with the same time, it is refused, so a phone that repeats itself adds no
  // second visit.
  expect((await close(early)).props.flash.error).toMatch('otro técnico')
})

it('tells nobody of a closed incident when a late visit came to nothing', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const agent = await server.signIn('agente')
  const early = { 'X-Queued-At': new Date(Date.now() - 60_000).toISOString() }
  await openAt(technician, 103)
  await agent.send('POST', '/qpl/incidentes/103/asignar-tecnico', { tecnico_qpl_id: 6 })
  const told: unknown[] = []
  // Collects the ticket events that the server sends out from here on. It is set up after the
  // reassignment, so that one is not among them.
  broadcastThrough(({ event, data }) => event.startsWith('.ticket.') && told.push({ event, data }))
  // A failure needs a note and a photo under its own field name; the photo of the default form
  // would not count.
  const failed = closing({
    resultado_cierre: 'sin_exito',
    observaciones_asignacion: 'Local cerrado',
    'fotos_sin_exito[]': photo(),
  })
  const { incidente } = (await technician.send('POST', '/qpl/mi-panel/cerrar/103', failed, early)).props
  // The late failure leaves the incident open and with its new technician.
  expect(incidente).toMatchObject({ tecnico_qpl_id: 6, estado: 'coordinado' })
  // Comparing arrays this way also checks their length: one update went out, and no event about a
  // closing.
  expect(told).toMatchObject([
    { event: '.ticket.actualizado', data: { mensaje: expect.stringContaining('sin éxito: Local cerrado') } },
  ])
})

it('pays for a success, and for no failure, whichever of two technicians’ phones was heard first', async () => {
  const failure = () =>
    closing({
      resultado_cierre: 'sin_exito',
      observaciones_asignacion: 'Local cerrado',
      'fotos_sin_exito[]': photo(),
    })
  // `late` is the result of the first technician, whose phone is heard last; `prompt` is that of
  // the second, who reports at once. Both orders run, since the outcome must not depend on which
  // report came in first.
  for (const [late, prompt] of [
    ['sin_exito', 'exitoso'],
    ['exitoso', 'sin_exito'],
  ]) {
    await server.control('reset', {})
    const agent = await server.signIn('agente')
    const [first, second] = [await server.signIn('tecnico'), await server.signIn('tecnico2')]
    await openAt(first, 102)
    // Made before the incident is given to technician 6, so the first technician's visit belongs
    // to the time before.
    const early = { 'X-Queued-At': new Date(Date.now() - 60_000).toISOString() }
    await agent.send('POST', '/qpl/incidentes/102/asignar-tecnico', { tecnico_qpl_id: 6 })
    await openAt(second, 102)
    for (const step of ['tomar-ticket', 'en-sitio']) await second.send('POST', `/qpl/mi-panel/${step}/102`)
    const end = (result?: string) => (result === 'exitoso' ? closing() : failure())
    // The order of these two lines is the point: the later visit is stored first, and the earlier
    // one comes in when the incident already has a result.
    await second.send('POST', '/qpl/mi-panel/cerrar/102', end(prompt))
    await first.send('POST', '/qpl/mi-panel/cerrar/102', end(late), early)

    // Reads the month's statements from the records, within the tenant to which these people
    // belong.
    const statements = asTenant(2, () => visitsOf(askedMonth({})))
    // Gives undefined when the person has no such visit, so a missing statement fails the
    // comparison below.
    const resultFor = (person: number) =>
      statements
        .get(person)
        ?.find(({ incidente_numero }) => incidente_numero === incidents.of(2).find(102)?.incidente)?.resultado
    // Both keep the result of their own visit, so neither report overwrote the other.
    expect([resultFor(5), resultFor(6)]).toEqual([late, prompt])
    const one = asTenant(2, () => casesOf(monthOf(today().slice(0, 7)))).find(
      ({ incident }) => incident.id === 102,
    )
    // The dashboard shows one case for the incident. The success wins and is credited to whoever
    // had it: 5 when the late report was the success, 6 otherwise.
    expect(one).toMatchObject({ result: 'exitoso', technician: late === 'exitoso' ? 5 : 6 })
    expect(one?.incident.resultado_cierre).toBe('exitoso')
  }
})

it('dates no visit before its incident', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  await openAt(technician, 103)
  // A phone with a badly wrong clock: the time lies long before the incident was created.
  const long = { 'X-Queued-At': '2020-01-01T00:00:00Z' }
  const { incidente } = (await technician.send('POST', '/qpl/mi-panel/cerrar/103', closing(), long)).props
  // The time is raised to the creation of the incident; taken as sent, the visit would have ended
  // before there was anything to visit.
  expect(incidente.fecha_cierre).toBe(incidente.created_at)
})

it('lets others look at a technician’s incident, and only look', async () => {
  const agent = await server.signIn('agente')
  // For someone from the office the technician's address leads to the office's own page of the
  // incident.
  const { url } = await agent.visit('/qpl/mi-panel/ver-ticket/103')
  expect(url).toBe('/qpl/incidentes/103')
  // `showIncident` adds `readonly=1` for anybody but the technician who has it.
  expect((await agent.visit(`${SHOW}/103`)).url).toBe(`${SHOW}/103?readonly=1`)
  const colleague = await server.signIn('tecnico2')
  const list = await colleague.visit('/qpl/mi-panel/mis-incidentes')
  const own = list.props.registros.map((row: { id: number }) => row.id)
  expect(own).toContain(113)
  // The list holds a colleague's own work, not what belongs to another technician.
  expect(own).not.toContain(103)
  // Reading is open to others, but a step goes through `ownIncident` and is refused.
  const refused = await colleague.send('POST', '/qpl/mi-panel/tomar-ticket/101')
  expect(refused.props.flash.error).toMatch('otro técnico')
})

it('values a trip, and a report is judged once', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const supervisor = await server.signIn('coordinador')
  // Numbers come as text, as a form sends them. The toll of 1240 and the 10.5 kilometres make up
  // the value checked below.
  const trip = {
    qpl_incidente_id: 106,
    numero_visita: 1,
    tipo_rendicion: 'atencion',
    tipo_transporte: 'auto',
    tiene_peaje: '1',
    monto_peaje: '1240',
    kilometros_google: '10.5',
  }
  const colleague = await server.signIn('tecnico2')
  // The colleague didn't make this visit, so she can't file a trip for it.
  expect((await colleague.json('POST', '/qpl/rendiciones', trip)).data.success).toBeFalsy()
  // Having the incident by now doesn't make the visit hers.
  incidents.of(2).update(106, { tecnico_qpl_id: 6 })
  expect((await colleague.json('POST', '/qpl/rendiciones', trip)).data.success).toBeFalsy()
  const filed = await technician.json('POST', '/qpl/rendiciones', trip)
  // 2815 less the toll of 1240 leaves 1575 for 10.5 kilometres, which is 150 a kilometre.
  expect(filed.data.data).toMatchObject({ valor_total: 2815, estado: 'pendiente', kilometros: 10.5 })
  const { id } = filed.data.data

  // Filing a report gives no right to approve it.
  expect((await technician.json('POST', '/qpl/rendiciones/aprobar-masivo', { ids: [id] })).status).toBe(403)
  // One of them was taken back meanwhile.
  const approved = await supervisor.json('POST', '/qpl/rendiciones/aprobar-masivo', { ids: [id, 99_999] })
  // The id that doesn't exist is passed over: the message counts the one report that was approved,
  // and the request as a whole succeeds.
  expect(approved.data).toMatchObject({ success: true, message: '1 rendición aprobada' })
  // The report is approved by now, so a rejection that comes later must not overturn it.
  const late = await supervisor.json('POST', `/qpl/rendiciones/${id}/rechazar`, { motivo_rechazo: 'No' })
  expect(late.data).toEqual({ success: false, message: 'Esta rendición ya fue revisada.' })
  // Nor can its author take it back once it was judged.
  expect((await technician.json('DELETE', `/qpl/rendiciones/${id}`)).data.success).toBe(false)

  const { data } = await supervisor.json(
    'GET',
    '/qpl/rendiciones?estado=pendiente,aprobado&pagado=false&per_page=100',
  )
  // Reduces the reports to their distinct pairs of state and payment. The comparison thus asks
  // that both states of the filter occur and that nothing else slips in.
  const states = new Set(
    data.data.data.map(({ estado, pagado }: { estado: string; pagado: boolean }) => `${estado} ${pagado}`),
  )
  expect(states).toEqual(new Set(['pendiente false', 'aprobado false']))
})

it('names the incident of a trip that was made for one of its tasks, or for a provider’s ticket', async () => {
  await server.control('reset', {})
  const technician = await server.signIn('tecnico')
  const trip = { numero_visita: 1, tipo_rendicion: 'atencion', tipo_transporte: 'bus', monto_viaje: '900' }
  // One trip for a task and one for a provider's ticket; neither names an incident, so the server
  // has to derive it.
  for (const place of [{ qpl_tarea_id: 5301 }, { qpl_ticket_proveedor_id: 5005 }])
    await technician.json('POST', '/qpl/rendiciones', { ...trip, ...place })
  const supervisor = await server.signIn('coordinador')
  const { data } = (await supervisor.json('GET', '/qpl/rendiciones')).data
  // The newest comes first, so the provider's ticket is at index 0 and the task at index 1. The
  // name hides the imported collection for the rest of this test.
  const incidents = data.data.slice(0, 2).map(({ incidente }: { incidente?: object }) => incidente)
  expect(incidents).toMatchObject([{ id: 5805 }, { id: 5301 }])
  // For the task, the incident is also written on the report itself.
  expect(data.data[1].qpl_incidente_id).toBe(5301)
})

it('judges field service’s trips on a board of their own', async () => {
  await server.control('reset', {})
  const supervisor = await server.signIn('coordinador')
  // Gives just the ids, so that the two boards can be compared by what they list.
  const listed = async (address: string) => {
    const { data } = await supervisor.json('GET', `${address}?per_page=100`)
    return data.data.data.map(({ id }: { id: number }) => id)
  }
  expect((await listed('/fieldservice/2/rendiciones')).sort()).toEqual([101, 102])
  expect(await listed('/qpl/rendiciones')).not.toContain(101)
  const approve = (address: string) => supervisor.json('POST', `${address}/aprobar-masivo`, { ids: [101] })
  // Tried on the wrong board first: the report must stay unjudged there, or the approval on its
  // own board would fail afterwards.
  expect((await approve('/qpl/rendiciones')).data.success).toBe(false)
  expect((await approve('/fieldservice/2/rendiciones')).data.success).toBe(true)
  // The number in the address matters too: under 3 there is no such board for this supervisor.
  expect((await supervisor.json('GET', '/fieldservice/3/rendiciones')).status).toBe(404)
  // The link of a report leads to its board.
  expect((await supervisor.visit('/qpl/rendiciones?highlight=102')).props.destacada.id).toBe(102)
})
