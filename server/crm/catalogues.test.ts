/*
 * Drives the catalogue addresses through a test server, mostly as a coordinator, who may change
 * the lists. Both cases share that server, and the first counts four contact stages before the
 * second adds another.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../core/testing'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const API = '/api/v1/crm'

it('keeps what records use, renames it there too, and lets few people change it', async () => {
  const { data } = (await coordinator.json('GET', `${API}/empresa-industrias`)).data
  const food = data.find(({ nombre }: { nombre: string }) => nombre === 'Alimentos')
  const refused = await coordinator.json('DELETE', `${API}/empresa-industrias/${food.id}`)
  expect(refused).toMatchObject({ status: 422, data: { message: expect.stringContaining('2 registros') } })
  // Companies hold the industry's name, so the second refusal proves that the rename reached them:
  // had they kept 'Alimentos', nothing would use 'Gastronomía' and the delete would pass.
  await coordinator.json('PUT', `${API}/empresa-industrias/${food.id}`, { nombre: 'Gastronomía' })
  expect((await coordinator.json('DELETE', `${API}/empresa-industrias/${food.id}`)).status).toBe(422)

  const agent = await server.signIn('agente')
  // An agent reads the list but can't add to it; the newcomer can't even read it.
  expect((await agent.json('GET', `${API}/contacto-etapas`)).data.data).toHaveLength(4)
  expect((await agent.json('POST', `${API}/contacto-etapas`, { nombre: 'Mía' })).status).toBe(403)
  const newcomer = await server.signIn('nuevo')
  expect((await newcomer.json('GET', `${API}/contacto-etapas`)).status).toBe(403)
})

it('gives stages a slug that stays, and asks a list field for its options', async () => {
  const stage = { nombre: 'En Negociación', color: '#22C55E', descripcion: '' }
  await coordinator.json('POST', `${API}/contacto-etapas`, stage)
  const all = async () => (await coordinator.json('GET', `${API}/contacto-etapas`)).data.data
  // Relies on a new stage being listed last.
  const made = (await all()).at(-1)
  // The slug comes from the first name, without accent or space, and must survive the rename to
  // 'Cierre' below.
  expect(made).toMatchObject({ slug: 'en_negociacion', sub_etapas_count: 0 })
  await coordinator.json('PUT', `${API}/contacto-etapas/${made.id}`, { ...stage, nombre: 'Cierre' })
  expect((await all()).at(-1)).toMatchObject({ nombre: 'Cierre', slug: 'en_negociacion' })

  // Its sub-stages would stand without it, or contacts in a sub-stage of another stage.
  const part = { nombre: 'Con fecha', etapa_id: made.id, color: '#22C55E' }
  // No contact is in the new stage, so this sub-stage alone must block its removal.
  await coordinator.json('POST', `${API}/contacto-sub-etapas`, part)
  expect((await coordinator.json('DELETE', `${API}/contacto-etapas/${made.id}`)).status).toBe(422)
  // Sub-stage 1 belongs to another stage and has contacts, so sending it the new etapa_id must
  // fail on that field.
  const moved = await coordinator.json('PUT', `${API}/contacto-sub-etapas/1`, {
    ...part,
    nombre: 'Por llamar',
  })
  expect(moved.data.errors).toHaveProperty('etapa_id')

  const field = { nombre: 'Zona', tipo: 'select', opciones: [], es_requerido: false }
  const refused = await coordinator.json('POST', `${API}/contacto-campos-custom`, field)
  expect(refused.data.errors).toHaveProperty('opciones')
})
