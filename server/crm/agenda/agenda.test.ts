/*
 * Checks over a test server that a task agrees with the company of its contact, and that the
 * calendar's dates leave the coming days alone.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
const visit = { titulo: 'Visita', tipo_tarea: 'reunion', prioridad: 'media', fecha_inicio: '2027-03-07' }

it('plans a task with the company of its contact, and edits it after the contact went elsewhere', async () => {
  const { tarea } = (await agent.json('POST', '/crm/agenda', { ...visit, crm_contacto_id: 4 })).data
  expect(tarea.crm_empresa_id).toBe(3)
  // Contact 4 is in company 3, so pairing it with company 2 is refused.
  const astray = { ...tarea, crm_empresa_id: 2 }
  expect((await agent.json('PUT', `/crm/agenda/${tarea.id}`, astray)).status).toBe(422)

  const { contacto } = (await agent.visit('/crm/contactos/4/edit')).props
  const moved = await agent.json('PUT', '/crm/contactos/4', { ...contacto, crm_empresa_id: 2 })
  expect(moved.status).toBe(200)
  // The contact has now left company 3, but the task's links are sent as stored, so the edit
  // passes and the company stays 3.
  const edited = await agent.json('PUT', `/crm/agenda/${tarea.id}`, { ...tarea, titulo: 'Visita breve' })
  expect(edited).toMatchObject({
    status: 200,
    data: { tarea: { titulo: 'Visita breve', crm_empresa_id: 3 } },
  })
})

it('keeps the coming days whole when the calendar shows other dates', async () => {
  // No task reaches 2099, which empties the calendar list but not the days around today.
  const { props } = await agent.visit('/crm/agenda?fecha_inicio=2099-01-01')
  expect(props.tareas).toEqual([])
  expect(Object.values(props.tareasPorDia).flat()).not.toEqual([])
})
