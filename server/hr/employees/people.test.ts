// @vitest-environment node
import { expect, it } from 'vitest'
import { unpaidSince } from '@/hr/model/billing'
import { WEEKDAYS } from '@/hr/model/schedules'
import { asTenant } from '../../core/context'
import { dayIn, momentOf, today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { overtimeRequests } from '../attendance/records'

/**
 * One server and its data serve all the tests below, and they run in order. Some need what an
 * earlier one left: the day that is justified first is rejected in the second test.
 */
const server = await startTestServer()
const [admin, javiera, agent] = await Promise.all(
  ['admin', 'tecnico2', 'agente'].map(name => server.signIn(name)),
)
const JAVIERA = 6

/**
 * The content is the same each time and only the name differs, which is how the receipts are told
 * apart further down.
 */
const picture = (name: string) =>
  new File([Uint8Array.from([0xff, 0xd8, 0xff, 0xe0, 0, 16, 74, 70, 73, 70, 0])], name, {
    type: 'image/jpeg',
  })
/**
 * With `made`, the mark counts as one that waited on the phone, and both headers carry its moment.
 * Without it neither is sent, and the mark is one of right now.
 */
const markAt = (tipo: string, made?: string) =>
  javiera!.json(
    'POST',
    '/mi-panel/mi-asistencia/marcar',
    formOf({ tipo, foto: picture('yo.jpg') }),
    made ? { 'X-Made-At': made, 'X-Queued-At': made } : {},
  )
const formOf = (fields: Record<string, string | File>) => {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  return form
}

// Each step feeds the next: the schedule saved with the file makes 09:25 late, the two marks form
// one day, and HR decides about the id of that day.
it('HR opens a file with a schedule; she clocks in, also late from the queue, and HR decides about the day', async () => {
  const registration = formOf({
    user_id: String(JAVIERA),
    id_horario_trabajo: '1',
    sueldo_base: '900000',
    tiene_apv: 'false',
    // Rows without a file are left out, and their numbers with them.
    'documentos[1][archivo]': picture('cedula.jpg'),
    'documentos[1][id_tipo_documento]': '2',
  })
  // The document lacks its expiry date. The error names row 0 although the row was sent as number
  // 1.
  const refused = await admin!.json('POST', '/rrhh/colaboradores', registration)
  expect(refused.data.errors['documentos.0.fecha_vencimiento']).toBeDefined()
  // The same form goes out again, and the date keeps the number under which its row was sent, 1,
  // not the 0 of the error. Under another number it would belong to a different row.
  registration.append('documentos[1][fecha_vencimiento]', dayIn(900))
  await admin!.json('POST', '/rrhh/colaboradores', registration)
  const { colaborador } = (await admin!.visit(`/rrhh/colaboradores/${JAVIERA}`)).props
  expect(colaborador.ficha_empleado).toMatchObject({ sueldo_base: 900_000, id_horario_trabajo: 1 })
  const document = `/storage/${colaborador.documentos[0].archivo}`
  expect((await admin!.request('GET', document)).status).toBe(200)
  // She can't open the scan in her own file either, and 404 doesn't tell her that it is there.
  expect((await javiera!.request('GET', document)).status).toBe(404)

  // Nothing was entered today, so there is nothing to leave.
  expect((await markAt('salida')).data.message).toContain('no corresponde')
  const entered = momentOf(dayIn(-1), '09:25')
  await markAt('entrada', entered)
  await markAt('salida', momentOf(dayIn(-1), '19:00'))
  // The day was closed at 19:00, and a second exit five minutes later doesn't move it.
  expect((await markAt('salida', momentOf(dayIn(-1), '19:05'))).status).toBe(422)

  const { historial } = (await javiera!.visit('/mi-panel/mi-asistencia/historial')).props
  expect(historial).toHaveLength(1)
  // From 09:25 to 19:00 are 9 hours and 35 minutes, 9.58 rounded to one decimal. No lunch was
  // marked and none is taken off.
  expect(historial[0]).toMatchObject({ fecha: dayIn(-1), hora_entrada: entered, horas_trabajadas: '9.6' })
  const day = `/rrhh/asistencia/${historial[0].id}`
  const { marcas } = (await admin!.visit(day)).props.asistencia
  expect(marcas[0]).toMatchObject({ llego_tarde: true, latitud: null })
  const photo = `/storage/${marcas[0].foto}`
  // Unlike the scan above, the photo of a mark can be opened by the person who made it, but not by
  // a colleague.
  const [own, foreign] = await Promise.all([javiera, agent].map(one => one!.request('GET', photo)))
  expect([own!.status, foreign!.status]).toEqual([200, 404])

  // A day can't be justified without a reason, which the employee reads afterwards in their own
  // history.
  expect((await admin!.json('POST', `${day}/justificar`)).data.errors.motivo).toBeDefined()
  await admin!.json('POST', `${day}/justificar`, { motivo: 'Médico' })
  const [read] = (await javiera!.visit('/mi-panel/mi-asistencia/historial')).props.historial
  expect(read).toMatchObject({ estado: 'justificado', motivo: 'Médico' })
  expect((await agent!.json('POST', `${day}/aprobar`)).status).toBe(403)
})

it('what HR has decided, or is long past, changes by their hand alone', async () => {
  // Asks for ninety days so that the day forty days back is surely among them.
  const days = async () =>
    (await javiera!.visit(`/mi-panel/mi-asistencia/historial?desde=${dayIn(-90)}`)).props
  // Loads the history anew at each call, so every expectation sees the state after the last
  // action.
  const dayOn = async (fecha: string) =>
    (await days()).historial.find((day: { fecha: string }) => day.fecha === fecha)
  const at = (id: number, what: string) => `/rrhh/asistencia/${id}/${what}`

  // A phone with its clock turned back.
  const old = dayIn(-40)
  await markAt('entrada', momentOf(old, '08:55'))
  const { id } = await dayOn(old)
  // So old a mark is kept but sets no time: the day exists without an entry and with no hours
  // until HR decides.
  expect(await dayOn(old)).toMatchObject({ hora_entrada: null, horas_trabajadas: '0.0' })
  // The mark that waits already takes the place of the entry, so another one a minute later is
  // refused.
  expect((await markAt('entrada', momentOf(old, '08:56'))).status).toBe(422)
  const waiting = (await admin!.visit('/rrhh/asistencia?aprobacion=marcas')).props.asistencias.data
  // An array in toMatchObject has to match in length too, so this is the one day that waits, with
  // one mark to decide.
  expect(waiting).toMatchObject([{ id, por_decidir: 1 }])
  // A mark is named by its moment within the day. Once accepted it becomes the entry and leaves
  // the list of those set apart.
  await admin!.json('POST', at(id, 'aceptar'), { momento: momentOf(old, '08:55') })
  expect(await dayOn(old)).toMatchObject({ hora_entrada: momentOf(old, '08:55'), marcas_aparte: [] })

  // One that HR doesn't accept leaves no absence behind; what is sent at once has the time of the server.
  const wrong = '2015-03-04'
  await markAt('entrada', momentOf(wrong, '08:55'))
  const [made] = (await admin!.visit('/rrhh/asistencia?aprobacion=marcas')).props.asistencias.data
  expect(made).toMatchObject({ fecha: wrong, estado: 'justificado' })
  const discarded = { momento: momentOf(wrong, '08:55'), motivo: 'Reloj malo' }
  await admin!.send('POST', at(made.id, 'descartar'), discarded)
  // The day held nothing but this mark and goes with it. The list is asked from the start of that
  // year, so it isn't missing merely because of the range.
  expect((await admin!.visit('/rrhh/asistencia?desde=2015-01-01')).props.asistencias.data).not.toContainEqual(
    expect.objectContaining({ fecha: wrong }),
  )
  const photo = formOf({ tipo: 'entrada', foto: picture('yo.jpg') })
  // Without X-Queued-At the mark wasn't waiting, so the old time it claims is ignored and it isn't
  // put aside for HR.
  const clock = { 'X-Made-At': momentOf(wrong, '09:00') }
  const sent = await agent!.json('POST', '/mi-panel/mi-asistencia/marcar', photo, clock)
  expect(sent.data.message).toMatch(/^Entrada registrada a las/)

  // HR writes down the exit that was forgotten, in the order of the day alone.
  const note = (hora: string, tipo = 'salida') =>
    admin!.json('POST', at(id, 'anotar'), { tipo, hora, motivo: 'Olvidó marcar' })
  // The entry was at 08:55, so an exit at 08:10 would come before it.
  expect((await note('08:10')).data.errors.hora).toBeDefined()
  await note('18:55')
  expect(await dayOn(old)).toMatchObject({ horas_trabajadas: '10.0' })
  // A second exit replaces the first: 08:55 to 18:55 were 10 hours, to 18:25 they are 9.5. The
  // replaced one is set apart, with the reason of the new note as its reason for being discarded.
  await note('18:25')
  expect(await dayOn(old)).toMatchObject({
    horas_trabajadas: '9.5',
    marcas_aparte: [{ momento: momentOf(old, '18:55'), descarte: 'Olvidó marcar' }],
  })

  const yesterday = await dayOn(dayIn(-1))
  // `visto` is the state that the sender had on screen. The server compares it with the current
  // one before it changes anything.
  const reject = (visto: string) =>
    admin!.json('POST', at(yesterday.id, 'rechazar'), { motivo: 'Sin aviso', visto })
  // A colleague was faster.
  const { attendanceDays } = await import('../attendance/records')
  attendanceDays.of(2).update(yesterday.id, { revisado_por_id: 3 })
  // The day is no longer pending, so a decision made from an old page is refused. The same one
  // passes when it names the state in which the day really is.
  expect((await reject('pendiente')).status).toBe(422)
  await reject('aprobado')
  // The mark of lunch arrives late from the queue and must not reopen what HR has rejected.
  await markAt('salida_colacion', momentOf(dayIn(-1), '13:00'))
  expect(await dayOn(dayIn(-1))).toMatchObject({ aprobacion: 'rechazado', motivo: 'Sin aviso' })
})

it('times that HR writes down belong to the night of their day', async () => {
  const night = async () => {
    const { asistencias } = (await admin!.visit('/rrhh/asistencia?search=Daniela')).props
    // Some Sundays she stands in for others by day, and last night may go on.
    return asistencias.data.find(
      ({ horario, hora_entrada, fecha }: Record<string, string>) =>
        horario?.includes('nocturna') && hora_entrada && fecha! < dayIn(-1),
    )
  }
  const { id, fecha } = await night()
  const note = (tipo: string, hora: string) =>
    admin!.json('POST', `/rrhh/asistencia/${id}/anotar`, { tipo, hora, motivo: 'Olvidó marcar' })
  await note('salida', '05:30')
  await note('entrada', '21:50')
  // Both times were given without a date. 21:50 falls on the day of the shift and 05:30 on the
  // morning after, hence the extra day for the exit.
  expect(await night()).toMatchObject({
    hora_entrada: momentOf(fecha, '21:50'),
    hora_salida: momentOf(dayIn(1, fecha), '05:30'),
  })
  // After midnight, and so after lunch.
  expect((await note('entrada', '03:50')).status).toBe(422)
})

it('a night ends on its day, also when its schedule has changed before the phone sent the exit', async () => {
  const NIGHT_WORKER = 96
  const worker = await server.signIn('agente3')
  const mark = (tipo: string, made: string) =>
    worker.json('POST', '/mi-panel/mi-asistencia/marcar', formOf({ tipo, foto: picture('yo.jpg') }), {
      'X-Made-At': made,
      'X-Queued-At': made,
    })
  // Sends the schedule alone; fields that aren't sent keep their value.
  const worksUnder = (schedule: number) =>
    admin!.json('PUT', `/rrhh/colaboradores/${NIGHT_WORKER}`, { id_horario_trabajo: schedule })
  // The order matters: the entry is made under the night schedule 3, and the exit arrives when
  // schedule 1 is already in force.
  await worksUnder(3)
  await mark('entrada', momentOf(dayIn(-2), '21:58'))
  await worksUnder(1)
  expect((await mark('salida', momentOf(dayIn(-1), '06:05'))).status).toBe(200)
  const { historial } = (await worker.visit('/mi-panel/mi-asistencia/historial')).props
  // A single day is expected: the exit at 06:05 closes the evening before and opens no day of its
  // own. The day also keeps the schedule under which it began.
  expect(historial).toMatchObject([
    {
      fecha: dayIn(-2),
      horario: 'Mesa de ayuda nocturna',
      minutos_atraso: 0,
      hora_salida: expect.any(String),
    },
  ])
})

it('nobody decides about their own hours', async () => {
  const ask = { fecha: today(), hora_inicio: '19:00', hora_fin: '20:00', motivo: 'Lo mío' }
  // An end before the start is read as the next day, so 19:00 to 18:30 becomes 23.5 hours. The
  // message states that length so that a slip is noticed.
  const slip = await admin!.json('POST', '/rrhh/horas-extra', { ...ask, hora_fin: '18:30' })
  expect(slip.data.errors.hora_fin[0]).toContain('23,5 horas')
  await admin!.json('POST', '/rrhh/horas-extra', ask)
  const { solicitudes } = (await admin!.visit('/rrhh/horas-extra')).props
  const own = solicitudes.data.find(({ motivo }: { motivo: string }) => motivo === ask.motivo)
  expect(own.es_propia).toBe(true)
  // The right to approve isn't what is missing, since the same account approves the hours of
  // others below; the request is its own.
  expect((await admin!.json('POST', `/rrhh/horas-extra/${own.id}/aprobar`, {})).status).toBe(422)
})

it('a planned shift counts for its people, and overtime reaches their pay once it is approved', async () => {
  const AGENT = 4
  const clock = async () => (await agent!.visit('/mi-panel/mi-asistencia')).props.horario
  // All weekdays and a range from yesterday to tomorrow make the shift apply to today, whenever
  // the test runs.
  const shift = {
    nombre: 'Turno de hoy',
    dias: WEEKDAYS.map(({ value }) => value),
    hora_inicio: '13:00',
    hora_fin: '20:00',
    fecha_inicio: dayIn(-1),
    fecha_fin: dayIn(1),
    usuarios: [AGENT],
  }
  expect((await clock()).nombre).not.toBe(shift.nombre)
  // Start and end at the same hour give no length to the shift, and it isn't taken for one of a
  // whole day.
  const endless = await admin!.json('POST', '/rrhh/turnos', { ...shift, hora_fin: '13:00' })
  expect(endless.data.errors.hora_fin).toBeDefined()
  await admin!.json('POST', '/rrhh/turnos', shift)
  // The planned shift takes the place of the schedule the agent had before.
  expect(await clock()).toEqual({ nombre: shift.nombre, entrada: '13:00', salida: '20:00', libre: false })

  // Thirty-one days back is in an earlier month on any date. The hours still reach the current
  // pay, because they are approved now.
  const hours = { fecha: dayIn(-31), hora_inicio: '20:00', hora_fin: '22:00', motivo: 'Cierre' }
  const ask = (changes = {}) => agent!.json('POST', '/rrhh/horas-extra', { ...hours, ...changes })
  // Reads the quantity from a freshly calculated payslip, so a change in approval shows at the
  // next call.
  const overtime = async () =>
    (await admin!.json('POST', `/rrhh/colaboradores/${AGENT}/liquidacion`, {})).data.horas_extra.cantidad
  const before = await overtime()
  await ask()
  // 19:00 to 20:30 overlaps the request from 20:00 to 22:00 by half an hour.
  expect((await ask({ hora_inicio: '19:00', hora_fin: '20:30' })).data.errors.hora_inicio).toBeDefined()
  const night = { fecha: dayIn(-32), hora_inicio: '21:00', hora_fin: '01:00', motivo: 'Inventario' }
  await ask(night)
  // Midnight to 01:00 on the following day. The request of the night before runs until 01:00, so
  // the two collide although their dates differ.
  const again = { ...night, fecha: hours.fecha, hora_inicio: '00:00' }
  expect((await ask(again)).data.errors.hora_inicio).toBeDefined()
  const { solicitudes } = (await admin!.visit('/rrhh/horas-extra')).props
  const asked = solicitudes.data.find(({ motivo }: { motivo: string }) => motivo === hours.motivo)
  await admin!.json('POST', `/rrhh/horas-extra/${asked.id}/aprobar`, {})
  // Only the request from 20:00 to 22:00 was approved. The four hours of the inventory are still
  // pending and add nothing.
  expect(await overtime()).toBe(before + 2)
  const reject = (changes = {}) =>
    admin!.json('POST', `/rrhh/horas-extra/${asked.id}/rechazar`, { comentario: 'Era de otra', ...changes })
  // Whoever still saw it pending takes back nobody's approval.
  expect((await reject()).status).toBe(422)
  await reject({ visto: 'aprobada' })
  expect(await overtime()).toBe(before)
  // The comment given with the rejection has to reach the person who asked.
  const { notificaciones } = (await agent!.json('GET', '/notificaciones/perdidas?desde=0')).data
  expect(notificaciones).toContainEqual(
    expect.objectContaining({
      titulo: 'Horas extra rechazadas',
      mensaje: expect.stringContaining('Era de otra'),
    }),
  )

  // What is approved ahead is paid with the month in which it is worked.
  const planned = { fecha: dayIn(40), motivo: 'Inventario que viene' }
  // Forty days ahead is never in the current month, so the approval alone must not raise this
  // month's hours.
  await ask(planned)
  const { data } = (await admin!.visit('/rrhh/horas-extra')).props.solicitudes
  const ahead = data.find(({ motivo }: { motivo: string }) => motivo === planned.motivo)
  await admin!.json('POST', `/rrhh/horas-extra/${ahead.id}/aprobar`, {})
  expect(await overtime()).toBe(before)
  // Nor is what they were to work after their contract.
  const ends = (fecha_termino: string | null) =>
    admin!.json('PUT', `/rrhh/colaboradores/${AGENT}`, { fecha_termino })
  await ends(today())
  expect(await overtime()).toBe(before)
  await ends(null)
  // Written straight to the records, because a request can't be approved in the past. With its
  // approval thirty-one days ago, the hours belong to an earlier month's pay and can no longer be
  // taken back.
  asTenant(2, () =>
    overtimeRequests.update(asked.id, { estado: 'aprobada', aprobada_el: dayIn(-31), fecha: dayIn(-31) }),
  )
  expect((await reject({ visto: 'aprobada' })).data.message).toContain('ya se pagaron')
})

it('account and file know one first day of work', async () => {
  const { people } = await import('../../accounts/users/records')
  const { employeeFiles } = await import('../records')
  // A function, so that the file is read again after each change.
  const own = () => employeeFiles.of(2).first({ user_id: 3 })!
  await admin!.json('PUT', '/rrhh/colaboradores/3', { fecha_ingreso: '2021-03-01' })
  expect(people.of(2).find(3)!.fecha_ingreso).toBe('2021-03-01')
  const { user } = (await admin!.visit('/users/3/edit')).props
  // The page gives roles as objects while the form takes their names, so they are converted before
  // the account is sent back whole.
  const roles = user.roles.map(({ name }: { name: string }) => name)
  await admin!.json('PUT', '/users/3', { ...user, roles, fecha_ingreso: '2021-04-05' })
  expect(own().fecha_ingreso).toBe('2021-04-05')
})

it('no contract ends before its first day', async () => {
  // Only the end is sent. It is compared with the first day already stored, which the test before
  // left there.
  const { data } = await admin!.json('PUT', '/rrhh/colaboradores/3', { fecha_termino: '1999-12-31' })
  expect(data.errors.fecha_termino).toBeDefined()
})

it('the file of somebody who left can still be found', async () => {
  const { people } = await import('../../accounts/users/records')
  const found = async (filter = '') =>
    (await admin!.visit(`/rrhh/colaboradores?search=Felipe${filter}`)).props.colaboradores.data.length
  people.of(2).update(4, { estado_usuario: 'Inactivo' })
  // The two lists don't overlap: the usual one leaves out whoever is inactive, and `ficha=antes`
  // shows them alone. Back to active, the numbers swap.
  expect([await found(), await found('&ficha=antes')]).toEqual([0, 1])
  people.of(2).update(4, { estado_usuario: 'Activo' })
  expect([await found(), await found('&ficha=antes')]).toEqual([1, 0])
})

it('people are found by their RUT as anybody types it', async () => {
  const found = async (search: string) =>
    (await admin!.visit(`/rrhh/colaboradores?search=${search}`)).props.colaboradores.data
  const [{ id, numero_documento }] = await found('Javiera')
  // First without dots but with the hyphen, then with bare digits and without the check digit at
  // the end.
  for (const typed of [
    numero_documento.replaceAll('.', ''),
    numero_documento.replace(/[.-]/g, '').slice(0, -1),
  ])
    expect(await found(typed)).toMatchObject([{ id }])
})

it('each field takes the right of whoever writes it', async () => {
  const { roles } = await import('../../core/staff')
  const role = roles.of(2).first({ name: 'Agente' })!
  // The role gains the right to edit files, but none for pay or pension. It keeps it for the rest
  // of the tests, and the one about two people filling in a file needs it.
  roles
    .of(2)
    .update(role.id, { permissions: [...role.permissions, 'editar colaboradores', 'ver colaboradores'] })
  // The three fields need different rights. The request isn't refused as a whole: the extension is
  // saved and the salary stays as it was.
  await agent!.json('PUT', '/rrhh/colaboradores/3', {
    anexo_telefono: '441',
    sueldo_base: 9_000_000,
    id_afp: 1,
  })
  const before = (await admin!.visit('/rrhh/colaboradores/3')).props.colaborador.ficha_empleado
  expect(before.anexo_telefono).toBe('441')
  expect(before.sueldo_base).toBeLessThan(9_000_000)

  const pay = await admin!.json('POST', '/rrhh/colaboradores/3/liquidacion', {})
  expect(pay.data.totales.sueldo_liquido).toBeGreaterThan(0)
  // The right to edit files doesn't open the payslip, so no totals come back.
  expect((await agent!.json('POST', '/rrhh/colaboradores/3/liquidacion', {})).data.totales).toBeUndefined()
  expect((await admin!.json('POST', '/rrhh/colaboradores/7/liquidacion', {})).data.error).toContain('sueldo')

  // The changes stay in the file, so each call starts from what the last one left. That is why the
  // end of the contract is set to null before the currencies are tried.
  const payWith = async (changes: object) => {
    await admin!.json('PUT', '/rrhh/colaboradores/3', changes)
    return (await admin!.json('POST', '/rrhh/colaboradores/3/liquidacion', {})).data
  }
  // Whoever left is paid for no day after it, and somebody has to close the account.
  const left = await payWith({ fecha_termino: dayIn(-45) })
  expect(left.error).toMatch(/contrato terminó/)
  expect((await admin!.visit('/rrhh/colaboradores/3')).props.cuentaAbierta).toEqual({ url: '/users/3/edit' })
  // The last month is still paid in the next one.
  expect((await payWith({ fecha_termino: dayIn(-1, `${today().slice(0, 7)}-01`) })).error).toBeDefined()
  const { liquidacionAnterior } = (await admin!.visit('/rrhh/colaboradores/3')).props
  expect((await admin!.json('POST', liquidacionAnterior.url, {})).data.totales.total_bruto).toBeGreaterThan(0)
  await payWith({ fecha_termino: null })
  const inUf = await payWith({ sueldo_base: 40.5, moneda_pago: 'UF' })
  // The salary in UF is multiplied by the value that the payslip itself reports, then rounded to
  // whole pesos.
  expect(inUf.imponibles.sueldo_base).toBe(Math.round(40.5 * inUf.indicadores.uf))
  expect((await payWith({ moneda_pago: 'USD' })).error).toContain('USD')
  expect((await payWith({ moneda_pago: 'CLP', tipo_contrato: 'Honorarios' })).error).toContain('boleta')
})

it('two people who fill in a new file at once read of each other', async () => {
  const { employeeFiles } = await import('../records')
  const { users } = await import('../../core/staff')
  const hasFile = (user_id: number) => employeeFiles.of(2).first({ user_id }) !== undefined
  const { id } = users.of(2).first(user => !hasFile(user.id))!
  // Both requests claim a page opened a second ago, before there was a file. The first creates it,
  // and for the second the page is then older than the file.
  const madeAt = new Date(Date.now() - 1000).toISOString()
  const fill = async (person: typeof admin, anexo_telefono: string) => {
    const headers = { Accept: 'application/json', 'X-Page-Made-At': madeAt }
    const answer = await person!.request('PUT', `/rrhh/colaboradores/${id}`, {
      body: { anexo_telefono },
      headers,
    })
    return answer.status
  }
  // A save may answer with a redirect, so anything below 400 counts as success.
  expect(await fill(admin, '441')).toBeLessThan(400)
  expect(await fill(agent, '442')).toBe(422)
})

it('a receipt is handed in, reviewed and replaced; a month is paid as it stands', async () => {
  const [anio, mes] = today().split('-').map(Number)
  const at = '/rrhh/facturacion-tecnicos'
  const upload = (name: string) =>
    javiera!.json(
      'POST',
      '/rrhh/mi-facturacion/subir-boleta',
      formOf({ archivo: picture(name), mes: String(mes), anio: String(anio), monto_boleta: '6000' }),
    )
  await upload('uno.jpg')
  const mine = async () => (await javiera!.visit('/rrhh/mi-facturacion')).props
  const { boleta } = await mine()
  await admin!.json('POST', `${at}/boletas/${boleta.id}/revisar`, { estado: 'aprobada', observaciones: null })
  expect((await mine()).boleta).toMatchObject({ estado: 'aprobada', revisado_por_nombre: expect.any(String) })
  // A new upload replaces the file under the same id and needs a new review: the state goes back
  // to pending and the reviewer is cleared.
  await upload('dos.jpg')
  expect((await mine()).boleta).toMatchObject({
    id: boleta.id,
    estado: 'pendiente',
    revisado_por_nombre: null,
  })
  // The reviewer still has the address of the first file, so the approval would be for a picture
  // that is no longer the receipt.
  const seen = { estado: 'aprobada', archivo_url: boleta.archivo_url }
  const review = `${at}/boletas/${boleta.id}/revisar`
  expect((await admin!.json('POST', review, seen)).data.success).toBe(false)
  // Nor does anybody approve what a colleague has just rejected.
  const { feeReceipts } = await import('../billing/records')
  feeReceipts.of(2).update(boleta.id, { estado: 'rechazada', revisado_por_id: 3 })
  const late = await admin!.json('POST', review, { estado: 'aprobada', visto: 'pendiente' })
  expect(late.data.message).toContain('ahora está rechazada')
  // Puts the receipt back to pending, as the steps below go on with it.
  feeReceipts.of(2).update(boleta.id, { estado: 'pendiente', revisado_por_id: null })
  expect((await agent!.request('GET', (await mine()).boleta.archivo_url)).status).toBe(404)

  const period = { mes, anio }
  const bonus = await admin!.json('POST', `${at}/${JAVIERA}/bonos`, {
    ...period,
    monto: 25_000,
    motivo: 'Zona',
  })
  const { total } = await mine()
  const pay = (monto: number) => admin!.json('POST', `${at}/${JAVIERA}/marcar-pagado`, { ...period, monto })
  // The amount has to equal the current total. Without the 25000 of the bonus it is what a page
  // opened before it would show.
  expect((await pay(total - 25_000)).data).toMatchObject({ success: false })
  expect((await pay(total)).data.success).toBe(true)
  const remove = () => admin!.json('DELETE', `${at}/bonos/${bonus.data.bono.id}`)
  // A paid month is closed: its bonus can't be removed and no other receipt can be handed in until
  // the payment is undone.
  expect((await remove()).data.success).toBe(false)
  expect((await upload('tres.jpg')).data.errors.archivo).toBeDefined()
  // The replaced receipt keeps the state it had, approved, and its file can still be opened. The
  // refused third upload has left no trace.
  expect((await mine()).boleta.anteriores).toMatchObject([{ archivo_nombre: 'uno.jpg', estado: 'aprobada' }])
  const earlier = await admin!.request('GET', (await mine()).boleta.anteriores[0].archivo_url)
  expect(earlier.status).toBe(200)
  await admin!.json('POST', `${at}/${JAVIERA}/desmarcar-pagado`, period)
  expect((await remove()).data.success).toBe(true)
})

it('a technician who was promoted still hands in the receipt of the last month', async () => {
  const { people } = await import('../../accounts/users/records')
  const { roles } = people.of(2).findOrFail(JAVIERA)
  // Takes the technician's role away entirely, so access to the page has to come from something
  // other than the current role.
  people.of(2).update(JAVIERA, { roles: ['Coordinador'] })
  const { permissionRouteMap } = (await javiera!.visit('/rrhh/mi-facturacion')).props
  expect(permissionRouteMap).toHaveProperty('ver mi facturación')
  expect((await agent!.request('GET', '/rrhh/mi-facturacion')).status).toBe(403)
  // The next test counts her visits as a technician again.
  people.of(2).update(JAVIERA, { roles })
})

it('what the desk corrects reaches a statement until its month is approved or paid', async () => {
  const { incidents } = await import('../../servicedesk/incidents/records')
  // One minute past midnight today lies in the current month, as the statement needs.
  const ended = momentOf(today(), '00:01')
  const { id } = incidents.of(2).create({
    id: 60_001,
    incidente: 'QPL-60001',
    estado: 'cerrado',
    resultado_cierre: 'exitoso',
    estado_tecnico: 'finalizado',
    fecha_cierre: ended,
    historial_visitas: {
      visitas: [{ numero_visita: 1, resultado: 'exitoso', fecha_cierre: ended, cerrado_por_id: JAVIERA }],
    },
  } as never)
  const [anio, mes] = today().split('-').map(Number)
  const statement = async () => {
    const { tecnicos } = (await admin!.visit('/rrhh/facturacion-tecnicos')).props
    return tecnicos.find(({ tecnico_id }: { tecnico_id: number }) => tecnico_id === JAVIERA)
  }
  const correct = (estado: string) => admin!.json('POST', `/qpl/incidentes/${id}/cambiar-estado`, { estado })
  const own = async () => (await javiera!.visit('/rrhh/mi-facturacion')).props

  // Other visits may already be in the statement, so the test compares with this state and not
  // with fixed numbers.
  const before = await statement()
  await correct('sin_exito')
  const corrected = await statement()
  expect(corrected.exitosas).toBe(before.exitosas - 1)
  expect(corrected.monto_visitas).toBeLessThan(before.monto_visitas)

  const at = `/rrhh/facturacion-tecnicos/${JAVIERA}`
  const { total } = await own()
  await admin!.json('POST', `${at}/marcar-pagado`, { mes, anio, monto: total })
  // The month is paid now, so turning the visit back into a success changes neither the count nor
  // the amount.
  await correct('exitoso')
  expect(await statement()).toMatchObject({
    exitosas: corrected.exitosas,
    monto_visitas: corrected.monto_visitas,
  })
  expect((await own()).total).toBe(total)
  // What had waited on her phone belongs to the month, and isn't paid with it.
  const { id: _, ...shown } = incidents.of(2).findOrFail(id)
  const late = incidents.of(2).create({ ...shown, id: 60_002, incidente: 'QPL-60002' } as never)
  const { pago, total: grown } = await own()
  // The new visit raises the total of the paid month, and what is owed is just the difference to
  // the amount that was paid.
  expect(unpaidSince({ pago }, grown)).toBe(grown - total)
  expect(grown).toBeGreaterThan(total)
  incidents.of(2).remove(late.id)
  await admin!.json('POST', `${at}/desmarcar-pagado`, { mes, anio })
  // With the payment undone the month is counted afresh, and the correction made while it was paid
  // takes effect: the visit is a success again, as at the start.
  expect((await statement()).exitosas).toBe(before.exitosas)
})
