/*
 * Drives the incident list's routes over HTTP against one running test server and compares the
 * answers, or the records left behind, with what is expected. Incidents are written straight into
 * the collection as company 2, then signed-in users of different roles filter them, change them in
 * bulk, import states, register numbers or send templates. State is shared through the server, so
 * a reset before each test lets ids such as 3001 be used again. Where a response would not prove
 * the change, the tests read the records back inside `asTenant`.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../../core/context'
import { startTestServer } from '../../../core/testing'
import { merchantContacts } from '../../merchants/records'
import { incidents } from '../records'

const server = await startTestServer()
// The arrow function hands back what the reset returns, so if that is a promise vitest waits for
// it before the test starts.
beforeEach(() => server.control('reset', {}))

const LIST = '/qpl/incidentes'
/**
 * Outside a request no company is set, so the write is wrapped in `asTenant`. `fields` is spread
 * last and can override the defaults. The cast lets a test give only the fields it cares about.
 */
const add = (id: number, fields: object) =>
  asTenant(2, () =>
    incidents.create({
      id,
      incidente: `LISTA-${id}`,
      codigo_comercio: 'SIN-COMERCIO',
      categoria: 'PRUEBA',
      ...fields,
    } as Parameters<typeof incidents.create>[0]),
  )

// Every row pairs a query with the ids it must find among the same three incidents. 3002 is
// created without an `estado` and must still be found by `estado=abierto,coordinado`. An unknown
// sort such as `nadie` must neither fail nor lose rows.
it.each([
  ['estado=irrecuperable', [3001]],
  ['estado=abierto,coordinado', [3002, 3003]],
  ['ocultar_cerrados=1', [3002, 3003]],
  ['region=Biob%C3%ADo', [3003]],
  ['agente_id=4,11', [3001, 3002]],
  ['con_tecnico=1', [3003]],
  ['vencidos=1', [3003]],
  ['enviado_qpl=1', [3001]],
  ['ocultar_enviado_qpl=1', [3002, 3003]],
  ['rendido=false', [3001, 3003]],
  ['rendido=all', [3001, 3002, 3003]],
  ['search=pv-99', [3002]],
  ['historial_terreno_coordinado=1', [3003]],
  ['estado_terreno=terreno_coordinado', [3003]],
  ['sort=nadie', [3001, 3002, 3003]],
  // A zero is no place.
  ['proximidad_lat=0&proximidad_lng=-70.6', [3001, 3002, 3003]],
  ['proximidad_lat=-33.45&proximidad_lng=-70.66&proximidad_radio=5', [3002]],
])('finds what %s asks for', async (query, ids) => {
  // Its `estado` is `cerrado`, yet `estado=irrecuperable` must find it: that filter has to look at
  // the closing result too.
  add(3001, { estado: 'cerrado', resultado_cierre: 'irrecuperable', agente_id: 4, enviado_qpl: true })
  // The only one with coordinates. It lies 0.01 degrees from the asked point both ways, roughly
  // 1.5 km, so a radius of 5 keeps it, while the two without a place drop out. The number is
  // stored as `PV-99` and searched as `pv-99`, so case must not matter.
  add(3002, {
    agente_id: 11,
    rendido: true,
    latitud: -33.44,
    longitud: -70.65,
    numeros_qpl: [{ id: 1, numero_qpl: 'PV-99', origen: 'manual', created_at: '' }],
  })
  // Only this one has a technician, a region and an appointment date, and the queries
  // `con_tecnico=1`, `region=Biobío` and `vencidos=1` expect it alone.
  add(3003, {
    estado: 'coordinado',
    tecnico_qpl_id: 5,
    region: { nombre: 'Biobío' },
    fecha_agendamiento_2: '2025-01-02',
  })
  const agent = await server.signIn('agente')
  // The category set by `add` keeps incidents already in the test data out of the result.
  const { data } = await agent.json('GET', `${LIST}/todos-ids?categoria=PRUEBA&${query}`)
  // `sort()` without a comparator compares as text, which is right here because the ids all have
  // four digits. It also means that the order the server chose is not checked.
  expect(data.todos_ids.sort()).toEqual(ids)
})

it('shows another company nothing, and leaves its incidents out of bulk requests', async () => {
  const owner = await server.signIn('superadmin')
  expect((await owner.json('GET', `${LIST}/todos-ids`)).data.todos_ids).toEqual([])
  // Incident 1000 belongs to company 2, so for this user the request names nothing valid and gets
  // 422. The agente below sends the same body and gets 403.
  expect((await owner.json('POST', `${LIST}/bulk/eliminar`, { incidente_ids: [1000] })).status).toBe(422)
  const agent = await server.signIn('agente')
  expect((await agent.json('POST', `${LIST}/bulk/eliminar`, { incidente_ids: [1000] })).status).toBe(403)
})

it('gives chosen incidents to a technician: open ones come into his work list, closed ones stay over', async () => {
  // Both start with a finished visit, so the difference after the assignment comes from `estado`
  // alone.
  add(3001, { estado: 'abierto', estado_tecnico: 'finalizado' })
  add(3002, { estado: 'cerrado', estado_tecnico: 'finalizado' })
  const coordinator = await server.signIn('coordinador')
  const send = (tecnico_qpl_id: number | null) =>
    coordinator.json('POST', `${LIST}/bulk/asignar-tecnico`, { incidente_ids: [3001, 3002], tecnico_qpl_id })
  // User 4 is refused with 422, whereas 6 is accepted in the next step.
  expect((await send(4)).status).toBe(422)
  await send(6)
  // A function and not a value, because the records must be read again after every request.
  const states = () =>
    asTenant(2, () =>
      [3001, 3002].map(id => incidents.findOrFail(id)).map(one => [one.tecnico_qpl_id, one.estado_tecnico]),
    )
  expect(states()).toEqual([
    [6, 'asignado'],
    [6, 'finalizado'],
  ])
  // He has arrived: given to him again, the visit would begin anew.
  asTenant(2, () => incidents.update(3001, { estado_tecnico: 'en_sitio' }))
  await send(6)
  expect(states()[0]).toEqual([6, 'en_sitio'])
  // Null takes the technician away. The open incident goes back to waiting for one, and the closed
  // one keeps `finalizado`.
  await send(null)
  expect(states()).toEqual([
    [null, 'pendiente_asignacion'],
    [null, 'finalizado'],
  ])
})

it('tells technicians once which visits of theirs a bulk action or a file has ended or taken away', async () => {
  // All six incidents start as the same running visit of technician 5, so each way of ending or
  // removing it can be told apart by its number alone.
  const visit = {
    estado: 'en_proceso',
    tecnico_qpl_id: 5,
    estado_tecnico: 'en_ruta',
    nombre_fantasia: 'Kiosco',
  }
  for (const id of [3001, 3002, 3003, 3004, 3005, 3006]) add(id, visit)
  const coordinator = await server.signIn('coordinador')
  const technician = await server.signIn('tecnico')
  const bulk = (action: string, incidente_ids: number[], body: object) =>
    coordinator.send('POST', `${LIST}/bulk/${action}`, { incidente_ids, ...body })
  // Two incidents in one request must give one notification naming both, not two.
  await bulk('cambiar-estado', [3001, 3002], { estado: 'incomunicable' })
  await bulk('asignar-tecnico', [3003], { tecnico_qpl_id: 6 })
  await coordinator.send('POST', `${LIST}/3004/desasignar-tecnico`)
  const file = new FormData()
  // One header row and one incident, separated by a semicolon. The import must tell the technician
  // just as the bulk action does.
  file.append('archivo', new File(['Incidente;Estado\nLISTA-3005;incomunicable'], 'estados.csv'))
  await coordinator.json('POST', `${LIST}/importar-estados`, file)
  // The deletion is sent by an admin, not by the coordinator who does the other steps. The
  // notification must still name the incident and the shop although the record is gone.
  await (await server.signIn('admin')).send('DELETE', `${LIST}/3006`)
  const { notificaciones } = (await technician.visit('/notificaciones?search=Ya no tienes que ir')).props
  // The comparison is exact: newest first, five messages for six incidents. A repeated or missing
  // notification would fail it.
  expect(notificaciones.data.map(({ mensaje }: { mensaje: string }) => mensaje)).toEqual([
    'LISTA-3006 de Kiosco',
    'LISTA-3005 de Kiosco',
    'LISTA-3004 de Kiosco',
    'LISTA-3003 de Kiosco',
    'LISTA-3001 de Kiosco, LISTA-3002 de Kiosco',
  ])
})

it('changes the state of those that can take it, and says what the others lack', async () => {
  // 3001 lacks the validated phone and the appointment that 3002 has. That difference alone
  // decides which of them may become `coordinado`.
  add(3001, { estado: 'abierto' })
  add(3002, { estado: 'abierto', telefono_validado: '1', fecha_agendamiento_1: 'lunes' })
  const agent = await server.signIn('agente')
  const send = (incidente_ids: number[]) =>
    agent.send('POST', `${LIST}/bulk/cambiar-estado`, {
      incidente_ids,
      estado: 'coordinado',
      medio_coordinacion: 'llamada',
    })
  const { flash } = (await send([3001, 3002])).props
  expect(flash.success).toBe('Coordinado: 1 incidente.')
  // Kept in a constant because 3001 stays as it was and must be reported the same way in the
  // second request.
  const left = { id: 3001, nombre: expect.any(String), motivo: expect.stringContaining('Debe completar') }
  expect(flash.sin_cambios).toEqual([left])
  expect(asTenant(2, () => [3001, 3002].map(id => incidents.findOrFail(id).estado))).toEqual([
    'abierto',
    'coordinado',
  ])
  // When nothing changes, the answer carries a warning instead of a success. An id that does not
  // exist is listed with its reason and does not make the whole request fail.
  expect((await send([3001, 999_999])).props.flash).toMatchObject({
    warning: 'Ningún incidente pasó a Coordinado.',
    sin_cambios: [left, { id: 999_999, motivo: expect.stringContaining('Ya no existe') }],
  })
})

it('keeps one number of the acquirer’s with one incident', async () => {
  const agent = await server.signIn('agente')
  const register = (id: number, ticket_qpl_interno: string) =>
    agent.json('POST', `${LIST}/${id}/registrar-ticket-qpl`, { ticket_qpl_interno })
  // The spaces around the number must be dropped on saving: it is read back below as `PV-1`.
  await register(1000, ' PV-1 ')
  // `pv-1` counts as the same number, and the error names the incident that already holds it.
  expect((await register(1001, 'pv-1')).data.errors.ticket_qpl_interno[0]).toContain('QPL-21000')
  const numbers = () => asTenant(2, () => incidents.findOrFail(1000).numeros_qpl)
  expect(numbers()!.at(-1)).toMatchObject({
    numero_qpl: 'PV-1',
    origen: 'manual',
    usuario: { nombre: 'Felipe' },
  })
  // The number just registered is the last in the list, so its id is taken from there. The list is
  // then read again, since the earlier result would not show the removal.
  await agent.json('DELETE', `${LIST}/1000/numeros-qpl/${numbers()!.at(-1)!.id}`)
  expect(numbers()!.map(({ numero_qpl }) => numero_qpl)).not.toContain('PV-1')
})

it('sends a template to those who can get it, counts, and stops at the limit', async () => {
  // A new contact has no sends yet, so the counters at the end can come only from this test.
  const person = asTenant(2, () =>
    merchantContacts.create({ codigo_comercio: 'C-3001', contacto: 'Rosa', telefono: '981234410' }),
  )
  const agent = await server.signIn('agente')
  const choice = { template_name: 'retiro_equipo', language_code: 'es', phone_number_id: '562200410001' }
  const send = (contactos: number[], more = {}) =>
    agent.json('POST', `${LIST}/1000/whatsapp-oficial/enviar-template`, { ...choice, contactos, ...more })

  // The request succeeds as a whole although two of three contacts fail. `detalles` keeps the
  // order of the ids sent, which lets each outcome be matched to its person.
  expect((await send([person.id, 5001, 5002])).data).toMatchObject({
    exitosos: 1,
    fallidos: 2,
    detalles: [
      { contacto: 'Rosa', estado: 'enviado' },
      { contacto: 'Berta Lillo', estado: 'fallido', error: expect.stringContaining('límite de 3') },
      { contacto: 'Iván Cisternas', estado: 'fallido' },
    ],
  })
  expect((await send([person.id], { template_name: 'visita_agendada' })).status).toBe(422)
  const bulk = await agent.json('POST', `${LIST}/whatsapp-oficial/enviar-masivo`, {
    ...choice,
    incidentes: [{ incidente_id: 1000, contactos: [person.id, 5001] }],
  })
  // Rosa is queued and Berta is at the limit, so the incident counts as one queued message and is
  // also reported under `sin_cambios`.
  expect(bulk.data).toMatchObject({
    total_encolados: 1,
    sin_cambios: [{ id: 1000, nombre: 'QPL-21000', motivo: 'Berta Lillo ya recibió 3 templates' }],
  })
  // The bulk message waits in a queue, so the clock is moved on before counting to let it go out.
  // Then Rosa has two: one sent directly and one from the bulk request.
  await server.control('clock', { offset: 5000 })
  const stats = await agent.json('GET', `${LIST}/1000/contactos/${person.id}/whatsapp-stats`)
  expect(stats.data).toEqual({ templates_enviados: 2, fallidos: 0, total: 2 })
})
