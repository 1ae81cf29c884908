/*
 * Sends real requests to a test server to check activities, timelines and quickly planned tasks,
 * mostly as an agent and once as a technician. The tests share that server and its records, so
 * what one leaves behind is there for the next. Where a test compares a value before and after, it
 * removes its own calls again.
 */
import { expect, it } from 'vitest'
import { ACTIVITY_OWNERS, type TimelineActivity } from '@/crm/model/activities'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
/**
 * The planned date is sent on purpose although the kind is nota: the first test expects it back as
 * null.
 */
const note = {
  actividad_type: ACTIVITY_OWNERS.deal,
  actividad_id: 3,
  tipo: 'nota',
  descripcion: 'Pide un segundo precio.',
  fecha_programada: '2027-03-07T10:30',
}
/**
 * The outer data is the body of the answer, the inner one the field in which the route puts its
 * list.
 */
const timeline = async (record: string): Promise<TimelineActivity[]> =>
  (await agent.json('GET', `/crm/${record}/actividades`)).data.data

it('shows what was written about a deal on its company and contact too, and says where it comes from', async () => {
  const { data } = await agent.json('POST', '/crm/actividades', note)
  // A date belongs to tasks and meetings only.
  expect(data.actividad).toMatchObject({ fecha_programada: null, creador: { nombre: expect.any(String) } })
  const { id } = data.actividad
  // Deal 3 belongs to company 3 and contact 4 in the test records. The note is the newest
  // activity, so it stands first on each of the three pages.
  for (const record of ['deals/3', 'empresas/3', 'contactos/4']) {
    const first = (await timeline(record))[0]
    expect(first).toMatchObject({ id, crm_deal: { titulo: expect.stringContaining('80 habitaciones') } })
  }
  expect((await timeline('deals/1')).map(activity => activity.id)).not.toContain(id)

  // A note has no state of being done, so completing it is refused.
  expect((await agent.json('PUT', `/crm/actividades/${id}`, { completada: true })).status).toBe(422)
  await agent.json('DELETE', `/crm/actividades/${id}`)
  expect((await timeline('deals/3')).map(activity => activity.id)).not.toContain(id)
})

it('counts a call about a deal as a contact with its person', async () => {
  const last = async () => (await agent.visit('/crm/contactos/4')).props.contacto.ultimo_contacto_at
  const before = await last()
  await agent.json('POST', '/crm/actividades', note)
  // A nota isn't among the kinds that count as talking to somebody, so the date stays.
  expect(await last()).toBe(before)
  const call = async () =>
    (await agent.json('POST', '/crm/actividades', { ...note, tipo: 'llamada' })).data.actividad
  // The calls are made one after the other, so the second sets the final date. The first is
  // deleted first: its former date must pass to the second, whose removal then brings back the
  // date from before both.
  const [first, second] = [await call(), await call()]
  expect(await last()).toBe(second.created_at)
  // Both were noted by mistake.
  for (const { id } of [first, second]) await agent.json('DELETE', `/crm/actividades/${id}`)
  expect(await last()).toBe(before)
})

// Each row changes one field of a valid note, so the status can only come from that field. The id
// 999 is a valid integer and fails later, when the record is looked up.
it.each([
  ['a record that is not there', { actividad_id: 999 }, 404],
  ['a link that would run', { link_externo: 'javascript:alert(1)' }, 422],
  ['an activity without words', { descripcion: ' ' }, 422],
])('refuses %s', async (_, change, status) => {
  expect((await agent.json('POST', '/crm/actividades', { ...note, ...change })).status).toBe(status)
})

it('plans tasks from a short form, and keeps them from those who see no part of the CRM', async () => {
  const task = { titulo: 'Llamar', tipo_tarea: 'llamada', fecha_inicio: '2027-03-07', crm_deal_id: 6 }
  // Empty texts count as not sent: the end falls back to the first day, and without a starting
  // hour the task takes all day.
  const { data } = await agent.json('POST', '/crm/tareas/quick', { ...task, fecha_fin: '', hora_fin: '' })
  expect(data.tarea).toMatchObject({ fecha_fin: '2027-03-07', prioridad: 'media', todo_el_dia: true })
  for (const record of ['deals/6', `empresas/${data.tarea.crm_empresa_id}`])
    expect((await agent.json('GET', `/crm/${record}/tareas`)).data).toContainEqual(
      expect.objectContaining(task),
    )

  // This has the shape of a date but is no day of the calendar, so the pattern alone would let it
  // pass.
  const never = { ...task, fecha_inicio: '2027-13-45' }
  expect((await agent.json('POST', '/crm/tareas/quick', never)).status).toBe(422)

  const technician = await server.signIn('tecnico')
  for (const path of ['/crm/deals/6/tareas', '/crm/deals/6/actividades'])
    expect((await technician.json('GET', path)).status).toBe(403)
  expect((await technician.json('POST', '/crm/tareas/quick', task)).status).toBe(403)
})

it('keeps the tasks of a deleted record, which can be saved again', async () => {
  const { data } = await agent.json('POST', '/crm/deals', { titulo: 'Breve' })
  const crm_deal_id = data.deal.id
  const task = { titulo: 'Cotizar', tipo_tarea: 'llamada', prioridad: 'media', fecha_inicio: '2027-03-07' }
  const { tarea } = (await agent.json('POST', '/crm/tareas/quick', { ...task, crm_deal_id })).data
  expect((await agent.json('DELETE', `/crm/deals/${crm_deal_id}`)).status).toBe(200)

  // The form's own values go back unchanged. Had the task kept the id of the deleted deal, the
  // rule that looks it up would refuse them.
  const { props } = await agent.visit(`/crm/agenda/${tarea.id}/edit`)
  expect(props.tarea.crm_deal_id).toBeNull()
  expect((await agent.json('PUT', `/crm/agenda/${tarea.id}`, props.tarea)).status).toBe(200)
})
