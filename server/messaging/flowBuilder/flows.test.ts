// @vitest-environment node
import { expect, it } from 'vitest'
import type { FlowNode } from '@/messaging/model/flows'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { inboxTags } from '../officialInbox/records'
import { handedOver } from './copying'
import { flowNodes } from './records'

/**
 * All tests share this server and its records, so those that change a flow make a new one with
 * `newFlow`. Others rely on what the demo has filled in.
 */
const server = await startTestServer()
const [admin, owner, agent] = await Promise.all(
  ['admin', 'superadmin', 'agente'].map(name => server.signIn(name)),
)
/**
 * The spaces and the empty word are deliberate: saving has to trim the one and drop the other,
 * which leaves ['hola'].
 */
const trigger = { trigger_tipo: 'palabra_clave', trigger_config: { palabras: [' hola ', ''] } }

/**
 * Creates a flow over HTTP and returns helpers tied to its address. `read` visits the page again
 * at each call, so tests compare what was stored and not what a save answered.
 */
async function newFlow(client = admin!) {
  const { url } = await client.send('POST', '/whatsapp/flujos', {
    nombre: 'Prueba',
    modo: 'manual',
    ...trigger,
  })
  const add = async (tipo: string, configuracion = {}): Promise<FlowNode> => {
    const body = { tipo, nombre: tipo, configuracion, posicion_x: 1, posicion_y: 2 }
    return (await client.json('POST', `${url}/nodos`, body)).data.nodo
  }
  const read = async () => (await client.visit(url)).props
  const save = (id: number, configuracion: object, headers = {}) =>
    client.json('PUT', `${url}/nodos/${id}`, { configuracion }, headers)
  return { url, add, read, save }
}

it('a flow is drawn and found again; what is deleted leaves no link behind', async () => {
  const { url, add, read, save } = await newFlow()
  const { flujo, nodos } = await read()
  expect(flujo).toMatchObject({ activo: false, trigger_config: { palabras: ['hola'] } })
  // A new flow already has its start, before any step is added.
  const start = nodos[0].id
  const end = await add('fin')
  // The default leads to the start on purpose: it must come back as null, while the link to the
  // end is kept.
  const menu = await add('switch_case', {
    cases: [{ valor: '1', nodo_destino_id: end.id }],
    nodo_default: start,
  })
  await save(start, { siguiente_nodo_id: end.id })
  const configOf = async (id: number) =>
    (await read()).nodos.find((node: FlowNode) => node.id === id)?.configuracion
  // Nothing leads back to the start.
  expect(await configOf(menu.id)).toEqual({
    cases: [{ valor: '1', nodo_destino_id: end.id }],
    nodo_default: null,
  })
  expect((await admin!.json('DELETE', `${url}/nodos/${start}`)).status).toBe(422)
  // Two links lead to this step, one directly in the start's settings and one inside a case. Both
  // must become null, and the case itself must stay.
  await admin!.json('DELETE', `${url}/nodos/${end.id}`)
  expect(await configOf(start)).toEqual({ siguiente_nodo_id: null })
  expect((await configOf(menu.id)).cases).toEqual([{ valor: '1', nodo_destino_id: null }])

  // The menu is still there, so the flow has a step besides its start and may go live.
  await admin!.json('PUT', url, { activo: true })
  const inbox = (await admin!.visit('/whatsapp/chat-oficial')).props
  expect(inbox.flujos).toContainEqual({ id: flujo.id, nombre: 'Prueba' })
})

it('a bot that can answer nobody any more is no longer active', async () => {
  const { url, add, read } = await newFlow()
  const step = await add('fin')
  await admin!.json('PUT', url, { activo: true })
  // This was the only step besides the start, so the flow has to stop by itself.
  await admin!.json('DELETE', `${url}/nodos/${step.id}`)
  expect((await read()).flujo.activo).toBe(false)

  const tags = '/whatsapp/chat-oficial/tags'
  // With a step again, the tag is the one thing that the flow can lose next.
  await add('fin')
  // Written straight into the records, outside a request, so the company has to be named: 2 is the
  // admin's.
  const tag = await asTenant(2, () => inboxTags.create({ nombre: 'Prueba', color: '#123456' } as never))
  const config = { trigger_tipo: 'tag', trigger_config: { tag_id: tag.id }, activo: true }
  expect((await admin!.json('PUT', url, config)).data.flujo.activo).toBe(true)
  await admin!.json('DELETE', `${tags}/${tag.id}`)
  expect((await read()).flujo).toMatchObject({ activo: false, trigger_config: { tag_id: null } })
})

it('a save takes back no link that a colleague drew, and gives no key of another system away', async () => {
  const { add, read, save } = await newFlow()
  const end = await add('fin')
  const request = await add('http_request', {
    url: 'https://uno.test',
    cabeceras: [{ nombre: 'Authorization', valor: 'secreto' }],
  })
  expect(JSON.stringify(await read())).not.toContain('secreto')
  // This stands for the colleague's change. `request` still holds the settings from before it.
  await save(request.id, { ...request.configuracion, siguiente_nodo_id: end.id })
  // The header names the fields that the sender didn't touch. For these the stored value must win
  // over the body, which still says null for the link, while the new address is taken.
  const left = { 'X-Untouched-Fields': 'configuracion.siguiente_nodo_id,configuracion.cabeceras' }
  const saved = await save(
    request.id,
    { ...request.configuracion, url: 'https://dos.test', siguiente_nodo_id: null },
    left,
  )
  expect(saved.data.nodo.configuracion).toMatchObject({
    url: 'https://dos.test',
    siguiente_nodo_id: end.id,
    cabeceras: [{ nombre: 'Authorization', valor: '', guardado: true }],
  })
})

it('refuses triggers without a word, unknown types and whoever may not', async () => {
  const { url } = await newFlow()
  // A word of nothing but spaces counts as no word.
  const empty = await admin!.json('PUT', url, { ...trigger, trigger_config: { palabras: [' '] } })
  expect(empty.data.errors.trigger_config[0]).toBe('Agrega al menos una palabra o frase.')
  const odd = { tipo: 'otro', nombre: 'x', configuracion: {}, posicion_x: 0, posicion_y: 0 }
  expect((await admin!.json('POST', `${url}/nodos`, odd)).status).toBe(422)
  expect((await agent!.json('GET', url)).status).toBe(403)
  // The admin may manage flows, but the admin's company isn't the platform's owner, so neither
  // listing the targets nor copying is allowed.
  expect((await admin!.json('GET', '/whatsapp/flujos/empresas-disponibles')).status).toBe(403)
  expect((await admin!.json('POST', `${url}/copiar-empresa`, { empresa_destino_id: 3 })).status).toBe(403)
})

it('goes live only when somebody could get an answer, and can still be stopped and changed', async () => {
  const { url, add } = await newFlow()
  const put = async (body: object) => (await admin!.json('PUT', url, body)).data
  // The start alone answers nobody, so it doesn't count as a step here.
  expect((await put({ activo: true })).message).toContain('al menos un nodo')
  await add('fin')
  // A trigger without its tag may be saved while the flow is stopped. Only going live is refused.
  await put({ trigger_tipo: 'tag', trigger_config: { tag_id: null } })
  expect((await put({ activo: true })).message).toContain('elige el tag')
  const live = { activo: true, trigger_tipo: 'tag', trigger_config: { tag_id: 1 } }
  expect((await put(live)).flujo.activo).toBe(true)
  // The flow is live now, so its tag can't be taken away, yet the next line can still stop it.
  expect((await put({ trigger_tipo: 'tag', trigger_config: { tag_id: null } })).message).toContain('tag')
  expect((await put({ activo: false })).flujo.activo).toBe(false)
})

it('keeps steps of types that it does not know, and refuses what no query may read', async () => {
  const { url, add, read, save } = await newFlow()
  const { id: flujo_id } = (await read()).flujo
  const place = { nombre: 'De antes', posicion_x: 0, posicion_y: 0 }
  // The route refuses to create a step of an unknown type, so this one is put into the records
  // directly. Changing it through the route must still work.
  const odd = asTenant(2, () =>
    flowNodes.create({ ...place, flujo_id, tipo: 'voz', configuracion: { idioma: 'es' } }),
  )
  const change = { nombre: 'Otra voz', tipo: 'voz', configuracion: { idioma: 'es', tono: 2 } }
  expect((await admin!.json('PUT', `${url}/nodos/${odd.id}`, change)).data.nodo).toMatchObject(change)

  const query = await add('accion_consulta_bd', { tabla: 'crm_empresas', filtros: [{ campo: 'rut' }] })
  // In turn: a table that isn't offered, a field that its table doesn't offer, a filter without a
  // table, and settings whose note alone has 262,144 characters.
  for (const configuracion of [
    { tabla: 'usuarios' },
    { tabla: 'crm_empresas', filtros: [{ campo: 'clave' }] },
    { filtros: [{ campo: 'rut' }] },
    { tabla: 'crm_empresas', nota: 'x'.repeat(256 * 1024) },
  ])
    expect((await save(query.id, configuracion)).status).toBe(422)
})

it('a copy leads through its own steps, and has nothing of the company that it comes from', async () => {
  const copied = await owner!.json('POST', '/whatsapp/flujos/901/copiar-empresa', { empresa_destino_id: 2 })
  const { flujo, nodos } = (await admin!.visit(`/whatsapp/flujos/${copied.data.flujo_id}`)).props
  expect(flujo).toMatchObject({ activo: false, trigger_config: { tag_id: null } })
  // Steps come back in the order of the source, so the start must link to the second id of the
  // copy and not to 902.
  const ids = nodos.map(({ id }: FlowNode) => id)
  expect(nodos[0].configuracion).toEqual({ siguiente_nodo_id: ids[1] })
  expect(nodos[2].configuracion).toEqual({ siguiente_nodo_id: ids[3] })
  // Called directly for cases that the copied flow lacks. The reference stays, while the role's
  // number, the '12' searched as an id and the picked records go; the header keeps only its name.
  expect(
    handedOver({
      agente_id: '{{agente_id}}',
      rol_id: 3,
      criterio: 'id',
      valor: '12',
      registros_seleccionados: { empresa: { id: 1 } },
      cabeceras: [{ nombre: 'X', valor: 'clave' }],
    }),
  ).toEqual({ agente_id: '{{agente_id}}', criterio: 'id', cabeceras: [{ nombre: 'X', valor: '' }] })
})

it('finds records to pick, of one kind at a time', async () => {
  const search = async (tipo: string, search = '') =>
    (await admin!.json('POST', '/whatsapp/flujos/registros/disponibles', { tipo, search })).data.registros
  // The demo has at least one record of each kind. The second argument of `expect` names the kind
  // that fails.
  for (const kind of ['empresa', 'contacto', 'negocio', 'propuesta', 'gasto', 'factura'])
    expect((await search(kind)).length, kind).toBeGreaterThan(0)
  // A record's own label must find it again, though others may match as well.
  const [first] = await search('empresa')
  expect(await search('empresa', first.label)).toContainEqual(first)
})
