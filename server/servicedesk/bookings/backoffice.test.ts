/*
 * Runs the service desk on a test server and checks it through requests made by signed-in staff.
 * The cases cover bookings and their technicians, SLA rules and the alert mails. The data is reset
 * before each case, which is why fixed numbers such as booking 6 and incident 1001 can be relied
 * on.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'
import { bookings } from './bookings'

const server = await startTestServer()
let desk: TestClient
beforeEach(async () => {
  // The server is shared by all cases, so changes made in one would otherwise show up in the next.
  await server.control('reset', {})
  desk = await server.signIn('coordinador')
})

it('a booking stands on each of its weekdays, and keeps what the desk decides', async () => {
  // The first demo booking that has weekdays in place of a date.
  const { data: shown } = await desk.json('GET', '/qpl/calendario/retiros/6')
  expect(shown.reserva.tipo_agendamiento).toBe('rango_dias')
  const day = shown.reserva.created_at.slice(0, 10)
  // The booking's days lie within the seven that start on the day it was made. The range begins
  // one day earlier and runs past them, which leaves room for a local day that differs from the
  // one in created_at.
  const until = new Date(Date.parse(day) + 9 * 86_400_000).toISOString().slice(0, 10)
  const range = `start=${new Date(Date.parse(day) - 86_400_000).toISOString().slice(0, 10)}&end=${until}`
  const events = async (more = '') =>
    (await desk.json('GET', `/qpl/calendario/eventos?${range}${more}`)).data.eventos
  const own = (await events()).filter(
    ({ extendedProps }: { extendedProps: { reserva_id: number } }) => extendedProps.reserva_id === 6,
  )
  // Within seven days a weekday occurs once, so there are as many events as names.
  expect(own).toHaveLength(shown.reserva.dias_semana_rango.length)

  const at = '/qpl/calendario/retiros/6'
  // Refused are a state that does not exist and, below, person 4, who is no technician.
  expect((await desk.json('PATCH', `${at}/estado`, { estado: 'perdida' })).status).toBe(422)
  await desk.json('PATCH', `${at}/estado`, { estado: 'completada', motivo: '' })
  expect((await desk.json('PATCH', `${at}/tecnico`, { id_tecnico: 4 })).status).toBe(422)
  await desk.json('PATCH', `${at}/tecnico`, { id_tecnico: 5 })
  const { reserva } = (await desk.json('GET', at)).data
  // Changing the technician leaves the state alone.
  expect(reserva).toMatchObject({ estado: 'completada', id_tecnico: 5 })
  expect(await events('&estado=completada&id_tecnico=5')).toEqual(
    expect.arrayContaining([expect.objectContaining({ classNames: ['rango-dias'] })]),
  )
})

it('a technician who is sent to a booked visit finds it among the day’s work', async () => {
  const technician = await server.signIn('tecnico2')
  const work = async () =>
    (await technician.visit('/qpl/mi-panel/mis-incidentes')).props.registros.map(
      ({ _tipo, id }: { _tipo: string; id: number }) => `${_tipo} ${id}`,
    )
  const booking = bookings.of(2).first(({ id_incidente }) => id_incidente === 1001)!
  // The demo already puts technician 6 on this booking, yet the incident joins the work list only
  // when the route hands it over.
  expect(await work()).not.toContain('incidente 1001')
  const at = `/qpl/calendario/retiros/${booking.id}/tecnico`
  expect((await desk.json('PATCH', at, { id_tecnico: 6 })).status).toBe(200)
  expect(await work()).toContain('incidente 1001')
  // Technician 6 now loses the visit and hears of it. The first request named the person whom the
  // booking already had, so it brought only the notice of assignment.
  await desk.json('PATCH', at, { id_tecnico: 5 })
  const { notificaciones } = (await technician.visit('/notificaciones?search=Visita')).props
  expect(notificaciones.data.map(({ titulo }: { titulo: string }) => titulo)).toEqual([
    'Visita reasignada a otra persona',
    'Visita asignada',
  ])
  // Closing the incident without a visit cancels the pending booking, and from then on nobody can
  // be sent.
  await desk.json('POST', '/qpl/incidentes/1001/cambiar-estado', { estado: 'irrecuperable' })
  expect((await desk.json('PATCH', at, { id_tecnico: 5 })).data.message).toMatch('ya está cerrado')
  expect(bookings.of(2).find(booking.id)).toMatchObject({ estado: 'cancelada' })
})

it('takes one rule for each category and priority', async () => {
  // The pair of category and priority has to be unique: 'opn' with 'critica' is taken, while
  // 'VISITA' with the same priority is free.
  const rule = {
    categoria: 'opn',
    prioridad: 'critica',
    minutos_respuesta: 30,
    minutos_resolucion: 0,
    estados_pausa: [],
    activo: true,
  }
  await desk.visit('/qpl/sla')
  expect((await desk.send('POST', '/qpl/sla', rule)).props.errors.categoria).toMatch('ya tiene una regla')
  const { reglas } = (await desk.send('POST', '/qpl/sla', { ...rule, categoria: 'VISITA' })).props
  const added = reglas.find(({ categoria }: { categoria: string }) => categoria === 'VISITA')
  // Keeps its own category and priority, so the rule must not count as a duplicate of itself.
  const changed = await desk.send('PUT', `/qpl/sla/${added.id}`, {
    ...rule,
    categoria: 'VISITA',
    activo: false,
  })
  expect(changed.props.errors).toEqual({})
})

it('alerts go out at their time, to whom they are meant', async () => {
  const at = '/qpl/acciones'
  const address = { email: 'jefa@andes.test', tipo: 'to' }
  expect((await desk.json('POST', `${at}/agregar-email`, address)).data.emails).toEqual([address])
  expect((await desk.json('POST', `${at}/agregar-email`, address)).data.success).toBe(false)
  // The empty list of recipients plays the old window: the address added above has to survive the
  // save.
  const settings = {
    alertas_activas: true,
    emails_destinatarios: [],
    hora_envio: '09:00',
    frecuencia_envio: 'diario',
    dias_envio: [],
    dias_anticipacion: 0,
    incluir_vencidos: true,
    incluir_proximos_vencer: true,
    incluir_sin_gestion: false,
    incluir_tickets_del_dia: true,
    dias_sin_gestion: 7,
    asunto_email: 'Vencidos',
    asunto_email_tickets_del_dia: 'Hoy',
    mensaje_intro: 'Hola',
    mensaje_intro_tickets_del_dia: 'Hola',
  }
  // Specific days with no day named would never send, so this is refused.
  const never = { ...settings, frecuencia_envio: 'dias_especificos' }
  expect((await desk.json('POST', `${at}/guardar-configuracion`, never)).status).toBe(422)
  expect((await desk.json('POST', `${at}/guardar-configuracion`, settings)).data).toEqual({ success: true })
  const { configuracionAlertas } = (await desk.visit(at)).props
  expect(configuracionAlertas.emails_destinatarios).toEqual([address])
  const { tickets } = (await desk.json('GET', `${at}/tickets-vencidos`)).data
  // With 0 days ahead the flag for soon due has no effect, and untouched ones are switched off,
  // which leaves late ones only.
  expect(tickets.every(({ motivo }: { motivo: string }) => motivo === 'Vencido')).toBe(true)
  expect((await (await server.signIn('agente')).json('GET', `${at}/tickets-vencidos`)).status).toBe(403)

  const sent = async () =>
    ((await server.control('outbox')) as { to: string; subject: string }[])
      .filter(({ to }) => to === address.email)
      .map(({ subject }) => subject)
  expect(await sent()).toEqual([])
  // Whatever the time now, the next 24 hours take in one 09:00, hence one mail of each kind, the
  // late ones first.
  await server.control('clock', { offset: 24 * 3_600_000 })
  expect(await sent()).toEqual(['Vencidos', 'Hoy'])
})
