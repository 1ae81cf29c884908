// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn, today } from '../../core/days'
import { startTestServer } from '../../core/testing'

/**
 * All tests share this server, so appointments made in one are still there in the next.
 */
const server = await startTestServer()
const [agent, technician] = await Promise.all(['agente', 'tecnico'].map(name => server.signIn(name)))

const URL = '/whatsapp/calendario'
const CITA = { cliente_nombre: 'Rosa Henríquez', fecha: dayIn(3), hora_inicio: '10:00', hora_fin: '10:30' }
/**
 * Ids grow, so the highest id on that day belongs to the appointment made last.
 */
const newest = async () => {
  const { props } = await agent!.visit(`${URL}?desde=${dayIn(3)}&hasta=${dayIn(3)}`)
  return props.citas.toSorted((a: { id: number }, b: { id: number }) => b.id - a.id)[0]
}

it('books an appointment, leads it on, and takes back nothing that a bot decided', async () => {
  // An end before the start is refused, with the error on `hora_fin`.
  const back = await agent!.json('POST', `${URL}/citas`, { ...CITA, hora_fin: '09:30' })
  expect(back.data.errors.hora_fin[0]).toContain('posterior')
  await agent!.send('POST', `${URL}/citas`, { ...CITA, id_profesional: 2 })
  const { id } = await newest()
  expect(await newest()).toMatchObject({ estado: 'pendiente', profesional_nombre: 'Andrés Quiroga' })

  const lead = (estado: string) => agent!.json('PUT', `${URL}/citas/${id}`, { estado })
  expect((await lead('confirmada')).data.cita.estado).toBe('confirmada')
  expect((await lead('cancelada')).data.cita.estado).toBe('cancelada')
  // Once cancelled, an appointment can't be led on, not even by staff.
  expect((await lead('completada')).data.message).toContain('ya está cancelada')

  // The form was opened while it was still confirmed.
  const form = { ...CITA, cliente_telefono: '+56911112222', estado: 'confirmada', id_profesional: 2 }
  // The header names fields the user didn't touch. The form still carries `confirmada`, but only
  // the phone number may change, or the stale form would undo the cancellation.
  await agent!.json('PUT', `${URL}/citas/${id}`, form, { 'X-Untouched-Fields': 'estado,cliente_nombre' })
  expect(await newest()).toMatchObject({ estado: 'cancelada', cliente_telefono: '+56911112222' })
})

it('keeps professionals with appointments ahead, and rules whose days exist', async () => {
  // Three days ahead is enough to keep professional 4 from being deleted.
  await agent!.send('POST', `${URL}/citas`, { ...CITA, id_profesional: 4 })
  expect((await agent!.json('DELETE', `${URL}/profesionales/4`)).data.message).toContain('por delante')

  const rule = {
    nombre: 'Feriados',
    duracion_bloque_minutos: 30,
    max_citas_por_dia: 10,
    max_citas_por_bloque: 1,
    dias_anticipacion_min: 5,
    dias_anticipacion_max: 3,
  }
  const refused = await agent!.json('POST', `${URL}/disponibilidad`, {
    ...rule,
    fechas_bloqueadas: [today(), '25-12-2026', '2026-02-30'],
  })
  // Today, at place 0, passes. Place 1 has the day first, and place 2 is a 30 February. The limits
  // 5 and 3 are wrong here too, but aren't reported along with these errors.
  expect(Object.keys(refused.data.errors)).toEqual(['fechas_bloqueadas.1', 'fechas_bloqueadas.2'])
  // Without the bad dates the limits do come up: at least 5 days ahead and at most 3 can't both
  // hold.
  const late = await agent!.json('POST', `${URL}/disponibilidad`, rule)
  expect(late.data.errors.dias_anticipacion_min[0]).toContain('máxima')
  expect((await technician!.json('POST', `${URL}/citas`, CITA)).status).toBe(403)
})

it('gives an hour to one client only, and tells the other which are left', async () => {
  // Bots have no session, so each call names its company in the body.
  const bot = (action: string, body: object) =>
    server.webhook(`${URL}/bots/${action}`, { empresa_id: 2, ...body })
  // The first weekday for which the demo's rules leave room.
  const days = Array.from({ length: 10 }, (_, index) => dayIn(index + 8))
  const offers = await Promise.all(days.map(fecha => bot('horas', { fecha, id_profesional: 2 })))
  // More than three hours, so that some are left to offer once the first is taken.
  const place = offers.findIndex(({ data }) => data.horas.length > 3)
  const [fecha, hora] = [days[place]!, offers[place]!.data.horas[0]]

  const book = (cliente_nombre: string, cliente_telefono: string) =>
    bot('reservar', { cliente_nombre, cliente_telefono, fecha, hora, id_profesional: 2 })
  const answers = await Promise.all([book('Rosa', '+56911112222'), book('Luis', '+56933334444')])
  // Either request may win; sorting by status puts the one that got the hour first.
  const [first, second] = answers.toSorted((a, b) => a.status - b.status)
  expect([first!.status, second!.status]).toEqual([200, 422])
  expect(second!.data.horas).not.toContain(hora)
  expect(second!.data.horas.length).toBeGreaterThan(0)

  const { cita } = first!.data
  // The same client asking again gets the appointment already made, not a second one or a refusal.
  expect((await book(cita.cliente_nombre, cita.cliente_telefono)).data.cita.id).toBe(cita.id)
  const staff = { ...CITA, fecha, hora_inicio: hora, hora_fin: cita.hora_fin, id_profesional: 2 }
  const { flash } = (await agent!.send('POST', `${URL}/citas`, staff)).props
  // Staff aren't bound by the free hours: a clash brings a warning instead of a refusal.
  expect(flash.warning).toContain(`Andrés Quiroga ya tenía una cita de ${hora}`)
  expect((await bot('responder', { cita_id: cita.id, estado: 'cancelada' })).data.cita.estado).toBe(
    'cancelada',
  )
  expect((await bot('responder', { cita_id: cita.id, estado: 'confirmada' })).status).toBe(422)

  // Ten days in a row are sure to include a Sunday.
  const sunday = days.find(day => new Date(`${day}T12:00Z`).getUTCDay() === 0)
  for (const closed of [sunday, dayIn(20), dayIn(-1), dayIn(60)])
    expect((await bot('horas', { fecha: closed })).data.horas).toEqual([])
})
