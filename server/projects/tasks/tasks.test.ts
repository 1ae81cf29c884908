// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn } from '../../core/days'
import { users } from '../../core/staff'
import { startTestServer } from '../../core/testing'

/**
 * Every test here talks to this one server, and its records stay changed from test to test. The
 * order counts: the row «De una planilla» made by the batch test is looked up again further down.
 */
const server = await startTestServer()
const [lead, worker, guest, agent, expired] = await Promise.all(
  ['coordinador', 'tecnico', 'nuevo', 'agente', 'bodega'].map(name => server.signIn(name)),
)

const HOTEL = '/proyectos/1'
/**
 * Each call fetches the project page anew, so a check after a write reads what the server holds by
 * then. The coordinator is the one looking unless another person is given.
 */
const page = async (person = lead!) => (await person.visit(HOTEL)).props
const named = async (titulo: string) =>
  (await page()).tareas.find((task: { titulo: string }) => task.titulo === titulo)
/**
 * The fields are sent as a form would send them, with numbers as text. The batch and staff tests
 * spread this object and replace single fields, so a change here reaches them too.
 */
const task = {
  titulo: 'Rotular',
  estado: 'pendiente',
  prioridad: 'media',
  asignados_ids: [5, 4],
  hito_id: '1',
  fecha_inicio: dayIn(1),
  fecha_vencimiento: dayIn(3),
  horas_estimadas: '2',
}

it('a task is created, moved by a colleague, talked about and completed; the project follows', async () => {
  const before = (await page()).proyecto.porcentaje_avance
  await lead!.send('POST', `${HOTEL}/tareas`, task)
  const { id, asignado_a } = await named('Rotular')
  // Two people are sent, 5 and then 4; the single field holds the first of them.
  expect(asignado_a).toBe(5)
  const at = `${HOTEL}/tareas/${id}`

  // The worker may do this because moving a card asks for the level 'work', not 'manage'.
  await worker!.json('PATCH', `${at}/mover`, { estado: 'en_progreso', orden: 1 })
  const column = (await worker!.json('GET', `${HOTEL}/kanban`)).data.tareas
    .filter((one: { estado: string }) => one.estado === 'en_progreso')
    .sort((a: { orden: number }, b: { orden: number }) => a.orden - b.orden)
  // Place 1 is the second from the top, counted from 0. This needs another task in that column
  // already, which the starting data supplies.
  expect(column[1].id).toBe(id)

  // The lead's page still had it where it was before.
  const late = await lead!.json('PATCH', `${at}/mover`, {
    estado: 'completada',
    orden: 0,
    desde: 'pendiente',
  })
  // The refusal needs all of it together: somebody else moved the task last, the sent 'pendiente'
  // is no longer its state, and the wanted state differs from the present one.
  expect(late.data.message).toMatch(/movió «Rotular» a En Progreso/)

  await worker!.json('POST', `${at}/comentarios`, { contenido: ' ¿Con qué letra? ', parent_id: null })
  const [comment] = (await lead!.json('GET', at)).data.comentarios
  // The text comes back without its outer spaces. The lead may delete a colleague's comment but
  // not reword it, which the 403 below confirms.
  expect(comment).toMatchObject({ contenido: '¿Con qué letra?', canEdit: false, canDelete: true })
  expect((await lead!.json('PUT', `${at}/comentarios/${comment.id}`, { contenido: 'No' })).status).toBe(403)

  // With the state as the only field, the update route asks for 'work' alone. The same worker is
  // refused a new title at the end of this test, since any other field asks for 'manage'.
  await worker!.json('PUT', at, { estado: 'completada' })
  expect(await named('Rotular')).toMatchObject({ porcentaje_avance: 100, estado: 'completada' })
  expect((await page()).proyecto.porcentaje_avance).toBeGreaterThanOrEqual(before)
  expect((await worker!.json('PUT', at, { titulo: 'Otra cosa' })).status).toBe(403)
})

it('a batch is taken whole or not at all, and names the line', async () => {
  const count = (await page()).tareas.length
  const tareas = [
    { ...task, titulo: 'De una planilla', fecha_inicio: '1/03/2027', fecha_vencimiento: '12-03-2027' },
    { ...task, titulo: 'Sin fechas', fecha_inicio: '', fecha_vencimiento: '' },
  ]
  // February has no 30th day. This row goes third, after two good ones, so its error is filed
  // under index 2.
  const bad = { ...task, fecha_inicio: '2026-02-30' }
  const refused = await lead!.json('POST', `${HOTEL}/tareas-masivo`, { tareas: [...tareas, bad] })
  expect(Object.keys(refused.data.errors)).toEqual(['tareas.2.fecha_inicio'])
  // An unchanged count shows that the two good rows before the bad one were not stored either.
  expect((await page()).tareas).toHaveLength(count)
  await lead!.json('POST', `${HOTEL}/tareas-masivo`, { tareas })
  expect((await page()).tareas).toHaveLength(count + 2)
  // Dates typed day first, with slashes or dashes and without a leading zero, are stored as year,
  // month, day: 1/03/2027 becomes 2027-03-01.
  expect(await named('De una planilla')).toMatchObject({
    fecha_inicio: '2027-03-01',
    fecha_vencimiento: '2027-03-12',
  })
})

it('no task waits for itself, not even around a corner; nor for one of another project', async () => {
  const wait = (tarea: number, depende_de_id: number) =>
    worker!.json('POST', `${HOTEL}/tareas/${tarea}/dependencias`, {
      depende_de_id,
      tipo: 'fin_inicio',
      retraso_dias: 0,
    })
  // This link has to be accepted first. The next request is refused because 2 waiting for 4, and 4
  // for 3, closes a ring through links that the starting data already holds.
  expect((await wait(4, 3)).status).toBe(200)
  expect((await wait(2, 4)).data.message).toContain('sí misma')
  expect((await wait(2, 2)).status).toBe(422)
  expect((await wait(2, 5)).data.errors.depende_de_id).toBeDefined()
})

it('guests get their sections and nothing of the others', async () => {
  const seen = await page(guest)
  expect(seen.pestanas).toEqual(['tareas', 'cronograma'])
  // The keys must be missing altogether; an empty section would still tell the guest that it
  // exists.
  for (const hidden of ['resumen', 'documentos', 'equipo', 'calculadora', 'automatizaciones'])
    expect(seen).not.toHaveProperty(hidden)
  expect((await guest!.json('GET', `${HOTEL}/documentos/1`)).status).toBe(403)
  expect((await guest!.json('PUT', `${HOTEL}/tareas/2`, { estado: 'completada' })).status).toBe(403)
  expect((await expired!.json('GET', `${HOTEL}/kanban`)).status).toBe(403)
  expect((await agent!.json('POST', `${HOTEL}/tareas`, task)).status).toBe(403)

  // Whoever keeps the schedule alone moves its bars, and nothing else of a task.
  const [invited] = (await lead!.json('GET', `${HOTEL}/invitados`)).data.invitados.filter(
    ({ user_id }: { user_id: number }) => user_id === 7,
  )
  // The invitation is sent back whole with two fields replaced, so the rest of it stays as it was.
  const invite = (permiso: string, secciones_visibles: string[]) =>
    lead!.json('PUT', `${HOTEL}/invitados/${invited.id}`, { ...invited, permiso, secciones_visibles })
  await invite('admin', ['cronograma'])
  const change = async (values: object) => (await guest!.json('PUT', `${HOTEL}/tareas/2`, values)).status
  // The state alone asks only for 'work', so it is the check on the visible tabs that refuses it
  // here, not the level.
  expect([await change({ titulo: 'Mío' }), await change({ estado: 'completada' })]).toEqual([403, 403])
  expect(await change({ fecha_vencimiento: dayIn(9) })).toBeLessThan(400)
  // The guest gets the former permission and sections back, since the later tests use the same
  // server.
  await invite(invited.permiso, invited.secciones_visibles)
})

it('gives nothing new to whoever has left, and names them where they still stand', async () => {
  const { id } = await named('De una planilla')
  // The record is changed directly in the store, without going through a staff page.
  users.of(2).update(4, { estado_usuario: 'Inactivo' })
  // Person 4 is already on this task, so saving it again with the same people has to pass although
  // they are inactive now. Only a new assignment is refused, as the loop below shows.
  const kept = await lead!.json('PUT', `${HOTEL}/tareas/${id}`, { ...task, horas_estimadas: '3' })
  expect(kept.status).toBeLessThan(400)
  for (const gone of [4, 83]) {
    const { data } = await lead!.json('POST', `${HOTEL}/tareas`, { ...task, asignados_ids: [5, gone] })
    expect(data.errors).toHaveProperty('asignados_ids')
  }
  const { usuarios } = (await lead!.visit(`${HOTEL}/edit`)).props
  expect(usuarios.map((person: { id: number }) => person.id)).toContain(4)
  // Undone for the same reason as the invitation: whatever runs later expects person 4 to be
  // active.
  users.of(2).update(4, { estado_usuario: 'Activo' })
})

it('shows the company’s customers to nobody who may not read them in the CRM', async () => {
  await lead!.json('POST', `${HOTEL}/miembros`, { user_ids: [83], rol: 'lider' })
  // The sign-in comes after the membership is granted, so the page is asked for by somebody who
  // already leads the project.
  const leader = await server.signIn('bodega')
  const { resumen } = await page(leader)
  expect(resumen).toMatchObject({ canEdit: false, crmContactos: [], crmEmpresas: [], crmDeals: [] })
  // The coordinator does see companies on the same project, so the empty lists above come from the
  // leader's rights and not from a lack of data.
  expect((await page()).resumen.crmEmpresas.length).toBeGreaterThan(0)
  expect((await leader.json('PATCH', `${HOTEL}/crm`, { crm_deal_id: 1 })).status).toBe(403)
})
