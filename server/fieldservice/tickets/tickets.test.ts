/*
 * Runs the ticket routes from outside, signed in as coordinator or technician, and checks the
 * props, notices and mails that come back. One server is shared by all tests and reset before
 * each, so ids such as ticket 1 or technician 5 refer to the same seeded records every time. A few
 * tests also reach into the records directly, to set up what no form here offers or to count
 * independently. Forms are mostly visited before they are sent, as a browser would do.
 */
import { beforeEach, expect, it } from 'vitest'
import { isFinished } from '@/fieldservice/model/tickets'
import { users } from '../../core/staff'
import { startTestServer } from '../../core/testing'
import { fieldTickets } from '../records'

const server = await startTestServer()
const DESK = '/fieldservice/2/coordinador/tickets'
const JPEG = Buffer.from([0xff, 0xd8, 0xff, 0xe0, 0, 16])
const photo = () => new File([JPEG], 'foto.jpg', { type: 'image/jpeg' })

// Tests change tickets, people and the outbox, so without this their order would matter.
beforeEach(() => server.control('reset', {}))

/**
 * Builds a closing form that passes as it stands: one device taken back, with one serial number
 * and one photo to match. `changes` is spread last, so a test can break a single field and leave
 * the others valid.
 */
function success(changes: Record<string, string | File> = {}): FormData {
  const form = new FormData()
  const fields = {
    resultado_cierre: 'exitoso',
    latitud: '-33.4',
    longitud: '-70.6',
    cantidad_equipos_retirados: '1',
    direccion_retiro: '',
    nombre_entrega: 'Rosa',
    contacto_entrega: 'rosa@cliente.cl',
    tipo_contacto: 'email',
    firma_entrega: `data:image/jpeg;base64,${JPEG.toString('base64')}`,
    'series_retiradas[0][serie]': 'FS9',
    'series_retiradas[0][modelo]': 'N86',
    'fotos_serie[0]': photo(),
    ...changes,
  }
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  return form
}

it('leads a ticket from its closing over a new receipt back to work', async () => {
  const coordinator = await server.signIn('coordinador')
  await coordinator.visit(`${DESK}/1/cerrar`)
  // Two devices are claimed, but the form still has one serial number and one photo, so both lists
  // are complained about.
  const bad = await coordinator.send('POST', `${DESK}/1/cerrar`, success({ cantidad_equipos_retirados: '2' }))
  expect(Object.keys(bad.props.errors)).toEqual(['series_retiradas', 'fotos_serie'])
  // The signature has to be image data; any other address in that field is refused.
  const fake = await coordinator.send('POST', `${DESK}/1/cerrar`, success({ firma_entrega: 'javascript:1' }))
  expect(Object.keys(fake.props.errors)).toEqual(['firma_entrega'])

  // One hour ago. The header says when a closing was queued on the device, and the ticket must
  // carry that time as `fecha_cierre`, not the time it arrived.
  const at = new Date(Date.now() - 3_600_000).toISOString()
  const closed = await coordinator.send('POST', `${DESK}/1/cerrar`, success(), { 'X-Queued-At': at })
  const { ticket } = closed.props
  expect(closed.component).toBe('fieldservice/tickets/CoordinadorTicketShow')
  expect(ticket).toMatchObject({
    estado: 'resuelto_exitoso',
    fecha_cierre: at,
    historial_visitas: [{ numero_visita: 1, latitud: -33.4, series: [{ serie: 'FS9', modelo: 'N86' }] }],
  })
  // The same form once more, now without the header: a closed ticket takes no second closing.
  const again = await coordinator.send('POST', `${DESK}/1/cerrar`, success())
  expect(again.props.flash.error).toMatch('ya está cerrado')

  // The renewed receipt must have another number than the one from the closing, which is why
  // `ticket` was kept from that response.
  const renewed = await coordinator.send('POST', `${DESK}/1/cue`)
  expect(renewed.props.ticket.cue.numero_cue).not.toBe(ticket.cue.numero_cue)
  await coordinator.send('POST', `${DESK}/1/cue/1`)
  const mails = (await server.control('outbox')).filter(({ to }: { to: string }) => to === 'rosa@cliente.cl')
  // One mail each for closing, renewing and sending again.
  expect(mails).toHaveLength(3)
  const reopened = await coordinator.send('POST', `${DESK}/1/reabrir`)
  // Back to 'asignado' and not 'pendiente', because the technician still works there.
  expect(reopened.props.ticket).toMatchObject({ estado: 'asignado', fecha_cierre: null })
})

it('keeps answers to the questions of the chosen type alone', async () => {
  const coordinator = await server.signIn('coordinador')
  // Form values go out as text, the way a browser sends them. Question 6 belongs to another type,
  // and the answer to question 2 is no option of it.
  const ticket = {
    titulo: 'Sin señal',
    prioridad: 'alta',
    servicio_id: '1',
    tipo_ticket_id: '1',
    cliente_id: '1',
    punto_servicio_id: '3',
    campos_dinamicos: { 1: 'E-41', 2: ['No existe'], 6: '4' },
  }
  await coordinator.visit(`${DESK}/create`)
  const wrong = await coordinator.send('POST', DESK, ticket)
  // Both complaints come in one response, and question 6 causes none, since only questions of the
  // chosen type are looked at.
  expect(Object.keys(wrong.props.errors)).toEqual(['punto_servicio_id', 'campos_dinamicos.2'])

  const right = {
    ...ticket,
    punto_servicio_id: '1',
    campos_dinamicos: { 1: 'E-41', 2: ['No imprime'], 6: '4' },
  }
  const created = (await coordinator.send('POST', DESK, right)).props.ticket
  expect(created).toMatchObject({ numero_ticket: 'KVR-14', estado: 'pendiente' })
  // The answer to question 6 was sent but is not stored.
  expect(created.campos_dinamicos).toEqual({ 1: 'E-41', 2: ['No imprime'] })

  // Service and type change together, as a type must belong to its service. Now question 6
  // applies, and the answers to 1 and 2 fall away although they are sent again.
  const other = { ...right, servicio_id: '3', tipo_ticket_id: '4', tecnico_id: '5' }
  await coordinator.visit(`${DESK}/${created.id}/edit`)
  const changed = await coordinator.send('PUT', `${DESK}/${created.id}`, other)
  expect(changed.props.ticket).toMatchObject({ estado: 'asignado', campos_dinamicos: { 6: '4' } })
  // The technician comes first in the history text, then the labels of the changed fields.
  expect(changed.props.ticket.historial.at(-1).descripcion).toMatch(/^Asignado a Matías.*tipo de ticket/)
})

it('shows the answers to whoever goes there and on paper, and keeps them when their options change', async () => {
  const coordinator = await server.signIn('coordinador')
  const technician = await server.signIn('tecnico')
  const { ticket } = (await coordinator.visit(`${DESK}/1/edit`)).props
  // Each save sends the whole ticket as first loaded, with type and service set to those that
  // questions 1 and 2 belong to.
  const save = (campos_dinamicos: object) =>
    coordinator.send('PUT', `${DESK}/1`, { ...ticket, tipo_ticket_id: 1, servicio_id: 1, campos_dinamicos })
  await save({ 1: 'E-41', 2: ['No imprime'] })
  const shown = [{ etiqueta: 'Código de error', valor: 'E-41' }, { valor: ['No imprime'] }]
  // Coordinator and technician have pages of their own, and both must show the same answers with
  // their labels.
  for (const [who, page] of [
    [coordinator, `${DESK}/1`],
    [technician, '/fieldservice/2/mi-panel/tickets/1'],
  ] as const)
    expect((await who.visit(page)).props.respuestas).toMatchObject(shown)
  const paper = await (await coordinator.request('GET', `${DESK}/1/orden-trabajo`)).text()
  expect(paper).toContain('E-41')
  expect(paper).toMatch(/RUT<\/div><div[^>]*>\d/)

  // The only option left is a new one, so the answer that ticket 1 holds is no longer among them.
  const { campo } = (await coordinator.visit('/fieldservice/2/campos-dinamicos/2/edit')).props
  await coordinator.json('PUT', '/fieldservice/2/campos-dinamicos/2', { ...campo, opciones: ['No enciende'] })
  await coordinator.visit(`${DESK}/1/edit`)
  // Saved again unchanged, the old answer is accepted because the ticket already holds it.
  const kept = await save({ 1: 'E-41', 2: ['No imprime'] })
  expect([kept.props.errors, kept.props.respuestas]).toMatchObject([{}, shown])
  // This text is neither an option nor held by the ticket, so the tolerance for old answers does
  // not cover it.
  expect((await save({ 2: ['No lee tarjetas'] })).props.errors).toHaveProperty(['campos_dinamicos.2'])

  // Ticket 8 is older than the required question of its type.
  const urgent = (await coordinator.visit(`${DESK}/8/edit`)).props
  // The form already receives the question as optional, and the save without an answer agrees.
  // Giving the ticket to technician 5 moves it to 'asignado'.
  const { requerido } = urgent.camposDinamicos.find(({ id }: { id: number }) => id === 6)
  const sent = await coordinator.send('PUT', `${DESK}/8`, { ...urgent.ticket, tecnico_id: 5 })
  expect([requerido, sent.props.errors, sent.props.ticket.estado]).toEqual([false, {}, 'asignado'])
})

it('takes a visit that ended before its ticket went to somebody else', async () => {
  const coordinator = await server.signIn('coordinador')
  const technician = await server.signIn('tecnico')
  const { ticket } = (await coordinator.visit(`${DESK}/1/edit`)).props
  const address = '/fieldservice/2/mi-panel/tickets/1/cerrar'
  await technician.visit(address)
  // Taken before the ticket is handed over, so the closing counts as queued while it was still the
  // technician's own.
  const early = { 'X-Queued-At': new Date(Date.now() - 1000).toISOString() }
  await coordinator.send('PUT', `${DESK}/1`, { ...ticket, tecnico_id: '6' })
  const waiting = { resultado_cierre: 'en_espera', observaciones_asignacion: 'Falta un repuesto' }
  const close = (headers = {}) => technician.send('POST', address, waiting, headers)
  // Without the header the closing dates from now, after the handover, and is refused.
  expect((await close()).props.flash.error).toMatch('otro técnico')
  // The same closing with the earlier time is accepted. It adds a visit under technician 5, but
  // the ticket stays with technician 6 and keeps its state: late news of the former technician
  // must not undo the new plan.
  const { props } = await close(early)
  expect(props.ticket.historial_visitas.at(-1)).toMatchObject({ tecnico_datos: { id: 5 } })
  expect(props.ticket).toMatchObject({ tecnico_id: 6, estado: ticket.estado })
  // The coordinator's notice ends with the visit's remarks, as `tellCoordinator` falls back to
  // them when there is no closing reason.
  const { notificaciones } = (await coordinator.visit('/notificaciones?search=en espera')).props
  expect(notificaciones.data[0].mensaje).toContain('Falta un repuesto')
})

it('tells technicians on the road what is theirs now, and when they are expected', async () => {
  const coordinator = await server.signIn('coordinador')
  // Gives the notice titles for this ticket, cut down to what follows 'de terreno', so 'Visita de
  // terreno reagendada' becomes 'reagendada'.
  const news = async (name: string) => {
    const { notificaciones } = (await (await server.signIn(name)).visit('/notificaciones?search=KVR-1')).props
    return notificaciones.data.map(({ titulo }: { titulo: string }) => titulo.replace(/.* de terreno /, ''))
  }
  const { ticket } = (await coordinator.visit(`${DESK}/1/edit`)).props
  // Changes are laid over the ticket as first loaded, not over the last save. That is why the
  // third save repeats the date: without it the old date would return.
  const save = async (changes: object) => {
    await coordinator.visit(`${DESK}/1/edit`)
    await coordinator.send('PUT', `${DESK}/1`, { ...ticket, ...changes })
  }
  await save({ observaciones: 'Nada nuevo para nadie' })
  await save({ fecha_agendada: '2027-02-01T13:00:00.000Z' })
  await save({ fecha_agendada: '2027-02-01T13:00:00.000Z', tecnico_id: 6 })
  // Newest first. The first save changed only remarks and left no notice, and the handover gave
  // the former technician one message.
  expect(await news('tecnico')).toEqual(['reasignado a otra persona', 'reagendada'])
  expect(await news('tecnico2')).toEqual(['asignado'])
  // The coordinator closes the ticket, so the technician who would still drive there has to hear
  // of it.
  await coordinator.send('POST', `${DESK}/1/cerrar`, success())
  expect(await news('tecnico2')).toEqual(['cerrado: ya no hay que ir', 'asignado'])
})

it('counts work that was done before the desk gave its ticket up, and shows it to whoever did it', async () => {
  const coordinator = await server.signIn('coordinador')
  const technician = await server.signIn('tecnico')
  const panel = '/fieldservice/2/mi-panel'
  await technician.visit(`${panel}/tickets/1/cerrar`)
  // Marks the technician's work as done before the coordinator closes the ticket below.
  const early = { 'X-Queued-At': new Date(Date.now() - 1000).toISOString() }
  const failure = new FormData()
  failure.append('resultado_cierre', 'sin_exito')
  failure.append('motivo_cierre_sin_exito', 'cliente_ausente')
  for (const name of ['foto_lugar', 'foto_google_maps', 'foto_esquina']) failure.append(name, photo())
  await coordinator.visit(`${DESK}/1/cerrar`)
  // The desk gives up first, with 'cliente_ausente' as the reason and the three photos of the
  // place.
  const given = await coordinator.send('POST', `${DESK}/1/cerrar`, failure)
  expect(given.props.ticket.estado).toBe('resuelto_sin_exito')

  const close = (headers = {}) => technician.send('POST', `${panel}/tickets/1/cerrar`, success(), headers)
  // Sent as if done now, the technician's closing meets a finished ticket and is refused.
  expect((await close()).props.flash.error).toMatch('ya está cerrado')
  // With the earlier time it counts after all: the success replaces the failed outcome and brings
  // a receipt, and both visits remain in the history.
  const { ticket } = (await close(early)).props
  expect(ticket).toMatchObject({ estado: 'resuelto_exitoso', cue: {} })
  expect(ticket.historial_visitas).toHaveLength(2)

  // A colleague goes on there: the first visit stays with whoever made it.
  await coordinator.send('POST', `${DESK}/1/reabrir`)
  const { ticket: open } = (await coordinator.visit(`${DESK}/1/edit`)).props
  await coordinator.send('PUT', `${DESK}/1`, { ...open, tecnico_id: 6 })
  // The ticket is open again with somebody else, yet the first technician still finds it under own
  // successes: `estado` is the ticket's, `estado_propio` the outcome of that technician's visit.
  const { tickets } = (await technician.visit(`${panel}/historial?filtro=exitoso`)).props
  expect(tickets.data).toContainEqual(
    expect.objectContaining({ id: 1, estado: 'asignado', estado_propio: 'resuelto_exitoso' }),
  )
})

it('counts work of somebody who has left as work without a technician', async () => {
  const coordinator = await server.signIn('coordinador')
  // The dashboard figure covers open tickets in any state, the list only those still 'asignado'.
  // Both are read before and after, so the test depends on the difference and not on the seeded
  // totals.
  const waiting = async () => {
    const { metricas } = (await coordinator.visit('/fieldservice/2/coordinador/dashboard')).props
    const { tickets } = (await coordinator.visit(`${DESK}?tecnico_id=ninguno&estado=asignado`)).props
    return [metricas.tickets_pendientes_asignacion, tickets.data.length]
  }
  const [count, listed] = await waiting()
  const open = fieldTickets
    .of(2)
    .where({ tecnico_id: 5 })
    .filter(one => !isFinished(one))
  // The tickets go on naming technician 5. Only the person changes, and that alone must make them
  // count as unassigned.
  users.of(2).update(5, { estado_usuario: 'Inactivo' })
  expect(await waiting()).toEqual([
    count + open.length,
    listed + open.filter(({ estado }) => estado === 'asignado').length,
  ])
})

it('takes a ticket that waited back to work once its next visit is agreed on', async () => {
  const coordinator = await server.signIn('coordinador')
  await coordinator.visit(`${DESK}/1/cerrar`)
  const waiting = { resultado_cierre: 'en_espera', observaciones_asignacion: 'Falta un repuesto' }
  await coordinator.send('POST', `${DESK}/1/cerrar`, waiting)
  // Loaded after the closing, so the ticket already waits and its date is the one to be compared
  // with.
  const { ticket } = (await coordinator.visit(`${DESK}/1/edit`)).props
  const stateAfter = async (changes: object) => {
    await coordinator.visit(`${DESK}/1/edit`)
    return (await coordinator.send('PUT', `${DESK}/1`, { ...ticket, ...changes })).props.ticket.estado
  }
  // A remark plans nothing, so the ticket goes on waiting.
  expect(await stateAfter({ observaciones: 'Llega el lunes' })).toBe('en_espera')
  // A new date ends the wait, and as the technician is still set the state becomes 'asignado', not
  // 'pendiente'.
  expect(await stateAfter({ fecha_agendada: '2027-02-01T13:00:00.000Z' })).toBe('asignado')
})

it('lets nobody in without the right, into another company, or at a colleague’s ticket', async () => {
  const coordinator = await server.signIn('coordinador')
  const technician = await server.signIn('tecnico')
  const status = async (client: typeof technician, method: string, path: string) =>
    (await client.request(method, path, { headers: { Accept: 'application/json' } })).status
  // A missing right and a colleague's ticket give 403, while another company's desk gives 404. The
  // last line asks for the technician's own ticket, to show that the refusal before it comes from
  // whose ticket it is and not from the page.
  expect(await status(technician, 'GET', DESK)).toBe(403)
  expect(await status(coordinator, 'GET', '/fieldservice/1/coordinador/tickets')).toBe(404)
  expect(await status(technician, 'GET', '/fieldservice/2/mi-panel/tickets/6/cerrar')).toBe(403)
  expect(await status(technician, 'GET', '/fieldservice/2/mi-panel/tickets/1/cerrar')).toBe(200)
})

it('tells the people of a site by mail what becomes of its tickets, unless they want none', async () => {
  const { fieldPortalPeople } = await import('../portal/customers')
  const people = fieldPortalPeople.of(2)
  const { punto_servicio_id } = fieldTickets.of(2).find(1)!
  // Puts a portal person at the site of ticket 1, so that its mails go to an address the test can
  // filter by.
  const { email } = people.update(1, { punto_servicio_id })
  const mails = async () =>
    (await server.control('outbox'))
      .filter(({ to }: { to: string }) => to === email)
      .map(({ text }: { text: string }) => text)

  const coordinator = await server.signIn('coordinador')
  await coordinator.send('POST', `${DESK}/1/cerrar`, success())
  // The `s` flag lets the pattern run across the lines of the mail, which must end with the link
  // to the ticket.
  expect(await mails()).toEqual([expect.stringMatching(/Resuelto con Éxito.*\/mis-tickets\/1$/s)])
  await coordinator.send('POST', `${DESK}/1/reabrir`)
  const { ticket } = (await coordinator.visit(`${DESK}/1/edit`)).props
  await coordinator.send('PUT', `${DESK}/1`, { ...ticket, fecha_agendada: null })
  await coordinator.visit(`${DESK}/1/edit`)
  // The empty date is repeated because `ticket` still holds the old one; otherwise this save would
  // plan the visit again besides taking the site away.
  await coordinator.send('PUT', `${DESK}/1`, { ...ticket, fecha_agendada: null, punto_servicio_id: null })
  // The closing mail was checked above and is skipped. Each of the three changes since then must
  // have brought one mail, in this order.
  expect((await mails()).slice(1)).toEqual([
    expect.stringContaining('se reabrió'),
    expect.stringContaining('ya no está agendada'),
    expect.stringContaining('ya no es de tu local'),
  ])
  people.update(1, { notificaciones_email: false })
  await coordinator.visit(`${DESK}/1/edit`)
  // Brings back both site and date, changes that concern this person. The count stays at the four
  // mails from before, one for the closing and three for the later changes, since mail is now
  // switched off.
  await coordinator.send('PUT', `${DESK}/1`, ticket)
  expect(await mails()).toHaveLength(4)
})
