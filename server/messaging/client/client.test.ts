/*
 * Runs the client panel of the inbox over HTTP against one test server: who is writing, the ties
 * to CRM and service desk records, notes and history. The server starts once for the whole suite
 * and is reset before each test, so a test may change conversations 2 and 8 without disturbing the
 * next. The tests lean on seeded ids, among them conversation 8, which belongs to a CRM contact,
 * and conversation 4, whose writer is unknown at first.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { contacts } from '../../crm/records'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const path = (conversation: number, action: string) =>
  `/whatsapp/chat-oficial/conversacion/${conversation}/${action}`

it('tells who writes: a merchant, somebody of the CRM, or nobody it knows', async () => {
  const agent = await server.signIn('agente')
  const dataOf = async (id: number) => (await agent.json('GET', path(id, 'datos-cliente'))).data
  // toMatchObject compares the named fields and ignores further ones in an object, but an array
  // written out must match in length.
  expect(await dataOf(1)).toMatchObject({
    tipo_contexto: 'qpl',
    contacto: { nombre: 'Rosa Henríquez' },
    comercio: { nombre_fantasia: 'Panadería San Camilo' },
    incidentes_relacionados: expect.arrayContaining([expect.objectContaining({ id: 103 })]),
    estadisticas: { total_conversaciones: 1 },
  })
  expect(await dataOf(8)).toMatchObject({
    tipo_contexto: 'crm',
    contacto: { nombre: 'Trinidad Olguín Castro', etapa: 'Calificado', rol_decision: 'Decisor' },
    comercio: { nombre_fantasia: 'Hotel Mirador del Ancla', pais: 'Chile' },
    conversaciones_anteriores: [{ id: 9, estado: 'cerrada' }],
    notas_chat: [{}, { usuario: expect.stringContaining('Felipe') }],
  })
  // Conversation 4 is closed to the agent, hence the 403s below, so a coordinator has to read it.
  const coordinator = await server.signIn('coordinador')
  const { data: unknown } = await coordinator.json('GET', path(4, 'datos-cliente'))
  expect(unknown).toMatchObject({ contacto: null, comercio: null })
  expect((await agent.json('GET', path(4, 'datos-cliente'))).status).toBe(403)
  expect((await agent.json('GET', path(4, 'datos-crm'))).status).toBe(403)
})

it('ties a conversation to a new contact, a company, a merchant and its incidents', async () => {
  const agent = await server.signIn('agente')
  const tie = (action: string, body: object = {}) => agent.json('POST', path(2, action), body)
  const known = async () => (await agent.json('GET', path(2, 'datos-cliente'))).data

  // An empty name is refused with 422, while the empty email in the next call passes because that
  // field is optional.
  expect((await tie('crear-contacto-crm', { nombre: '' })).status).toBe(422)
  const { data: created } = await tie('crear-contacto-crm', { nombre: 'Andrés', email: '', cargo: 'Dueño' })
  expect(created.conversacion).toMatchObject({ id: 2, crm_contacto: { nombre: 'Andrés' } })
  expect(await known()).toMatchObject({ tipo_contexto: 'crm', contacto: { cargo: 'Dueño' }, comercio: null })

  // Choosing a company keeps the contact and the CRM context. Choosing a merchant then switches
  // the context to the service desk, so the same request shows the merchant although the CRM ids
  // are still stored.
  await tie('asociar-empresa-crm-manual', { empresa_id: 3 })
  expect((await known()).comercio.nombre_fantasia).toBe('Hotel Mirador del Ancla')
  await tie('asociar-comercio-manual', { comercio_codigo: 'C-1001' })
  expect((await known()).comercio.nombre_fantasia).toBe('Panadería San Camilo')

  // Another merchant's incident would bring its notes along.
  expect((await tie('vincular-incidente', { incidente_id: 101 })).status).toBe(422)
  // Incident 103 is accepted because it belongs to the merchant tied just above, as 101 does not.
  expect((await tie('vincular-incidente', { incidente_id: 103 })).data.conversacion.incidente.id).toBe(103)
  const { data } = await agent.json('DELETE', path(2, 'desvincular-incidente'))
  expect(data.conversacion.incidente).toBeNull()

  // Detection goes by the phone number and replaces the merchant chosen by hand: San Camilo gives
  // way to Los Boldos.
  expect((await tie('detectar-contexto')).data).toMatchObject({ contexto_encontrado: true })
  expect((await known()).comercio.nombre_fantasia).toBe('Farmacia Los Boldos')
})

it('leaves the deal of the former customer behind', async () => {
  const agent = await server.signIn('agente')
  const dealWith = async (empresa_id: number) => {
    const { data } = await agent.json('POST', path(8, 'asociar-empresa-crm-manual'), { empresa_id })
    return data.conversacion.crm_deal_id
  }
  // Conversation 8 starts with deal 19, which survives a tie to company 3.
  expect(await dealWith(3)).toBe(19)
  // Contact 1 replaces both the former contact and the company, so neither can still hold deal 19
  // when company 1 is tied.
  await agent.json('POST', path(8, 'vincular-contacto-crm'), { crm_contacto_id: 1 })
  expect(await dealWith(1)).toBeNull()
})

it('follows a contact to another company', async () => {
  const agent = await server.signIn('agente')
  const known = async () => (await agent.json('GET', path(8, 'datos-cliente'))).data
  const { contactos } = (await agent.visit('/crm/contactos?search=Trinidad')).props
  const [{ id }] = contactos.data
  const { contacto } = (await agent.visit(`/crm/contactos/${id}/edit`)).props
  // The whole contact goes back with one field altered. Saving it is what moves the chat, as no
  // inbox route is called here.
  await agent.json('PUT', `/crm/contactos/${id}`, { ...contacto, crm_empresa_id: 2 })
  expect((await known()).comercio.nombre_fantasia).not.toBe('Hotel Mirador del Ancla')
})

it('recognises a contact of the CRM with the first message', async () => {
  await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56981234037', mensaje: 'Hola' })
  const agent = await server.signIn('agente')
  // The search leaves out the country code that the webhook sent.
  const { data } = await agent.json('GET', '/whatsapp/chat-oficial/conversaciones?buscar=981234037')
  expect(data.conversaciones.data).toMatchObject([{ crm_contacto: { nombre: 'Ximena' }, crm_empresa_id: 1 }])
})

it('recognises somebody who wrote before the CRM had him, also after his number was corrected there', async () => {
  const coordinator = await server.signIn('coordinador')
  const known = async () => (await coordinator.json('GET', path(4, 'datos-cliente'))).data.contacto?.nombre
  // asTenant supplies the tenant that a request would otherwise bring. The number ends in 0970,
  // not yet in 0975, so nobody is recognised.
  const { id } = asTenant(2, () => contacts.create({ nombre: 'Elena', telefono: '+56944120970' } as never))
  expect(await known()).toBeUndefined()
  // The corrected number has a plus sign and spaces, and still has to match the one the chat is
  // stored under.
  asTenant(2, () => contacts.update(id, { telefono: '+56 9 4412 0975' }))
  expect(await known()).toBe('Elena')
})

it('keeps notes on the contact and writes down what happened, the newest first', async () => {
  const agent = await server.signIn('agente')
  const { data } = await agent.json('POST', path(8, 'notas-crm'), { nota: 'Llamar el lunes' })
  expect(data.nota).toMatchObject({ texto: 'Llamar el lunes' })
  // Conversation 2 has no CRM contact, so there is nowhere to keep the note.
  expect((await agent.json('POST', path(2, 'notas-crm'), { nota: 'A nadie' })).status).toBe(422)
  await agent.json('POST', path(8, 'cambiar-estado'), { estado: 'en_proceso' })
  await agent.json('POST', path(8, 'agregar-tag'), { tag_id: 1 })
  // Adding the same tag again must leave no second entry: the list below has exactly three, for
  // four successful actions.
  await agent.json('POST', path(8, 'agregar-tag'), { tag_id: 1 })
  const { data: history } = await agent.json('GET', `${path(8, 'actividades')}?canal=whatsapp&limit=50`)
  expect(history.actividades).toMatchObject([
    { tipo: 'etiqueta', metadata: { accion: 'agregar', etiqueta: 'visita_pendiente' } },
    { tipo: 'estado', metadata: { estado_anterior: 'abierta', estado_nuevo: 'en_proceso' } },
    { tipo: 'nota', user: { nombre: expect.stringContaining('Felipe') } },
  ])
  const { data: crm } = await agent.json('GET', path(8, 'datos-crm'))
  // The contact has seeded notes as well, so the check looks for the new one anywhere in the
  // timeline.
  expect(crm.contexto.actividades_crm).toContainEqual(
    expect.objectContaining({ tipo: 'nota_chat', descripcion: 'Llamar el lunes' }),
  )
})
