/*
 * Follows tags through the HTTP routes as a coordinator manages them and an agent puts them on
 * conversation 1. The steps build on each other: the tag made first is reordered, attached,
 * renamed and deleted, so their order matters. Both users share one server, so each sees what the
 * other has changed.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const PATH = '/whatsapp/chat-oficial'
type Tag = { id: number; nombre: string }

it('keeps the order and the words of tags for every conversation that has them', async () => {
  const [agent, coordinator] = await Promise.all([server.signIn('agente'), server.signIn('coordinador')])
  const catalogue = async () =>
    (await agent.json('GET', `${PATH}/tags`)).data.tags.map(({ nombre }: Tag) => nombre)
  const ownTags = async () =>
    (await agent.json('GET', `${PATH}/mensajes?conversacion_id=1`)).data.conversacion.tags.map(
      ({ nombre }: Tag) => nombre,
    )
  const tag = { nombre: 'urgente', color: '#dc2626', descripcion: '' }
  // An agent may read and attach tags, but not create them.
  expect((await agent.json('POST', `${PATH}/tags`, tag)).status).toBe(403)
  const { data } = await coordinator.json('POST', `${PATH}/tags`, tag)
  // A named colour fails the pattern of six hex digits.
  expect((await coordinator.json('POST', `${PATH}/tags`, { ...tag, nombre: 'x', color: 'red' })).status).toBe(
    422,
  )
  expect((await catalogue()).at(-1)).toBe('urgente')

  // The new tag gets place 0 and the four existing ones follow in reverse. 'nuevo', made
  // afterwards, has no place and sorts by its id, which is above 4, so it comes last.
  await coordinator.json('POST', `${PATH}/tags/reorder`, { tag_ids: [data.tag.id, 4, 3, 2, 1] })
  await coordinator.json('POST', `${PATH}/tags`, { ...tag, nombre: 'nuevo' })
  expect(await catalogue()).toEqual([
    'urgente',
    'cliente_nuevo',
    'reclamo',
    'falta_papel',
    'visita_pendiente',
    'nuevo',
  ])

  const add = (tag_id: number) => agent.json('POST', `${PATH}/conversacion/1/agregar-tag`, { tag_id })
  await add(data.tag.id)
  // Two tags after two additions shows that the conversation began with none.
  expect((await add(3)).data.conversacion.tags).toHaveLength(2)
  await coordinator.json('PUT', `${PATH}/tags/${data.tag.id}`, { ...tag, nombre: 'muy_urgente' })
  // The conversation shows the new name although the tag was attached under the old one.
  expect(await ownTags()).toEqual(['muy_urgente', 'reclamo'])
  await coordinator.json('DELETE', `${PATH}/tags/${data.tag.id}`)
  expect(await ownTags()).toEqual(['reclamo'])
  await agent.json('DELETE', `${PATH}/conversacion/1/quitar-tag/3`)
  expect(await ownTags()).toEqual([])
})
