/*
 * Drives the official inbox's tools over HTTP as a signed-in agent, against a server that is reset
 * before each test so that no message or plan leaks into the next. The cases lean on fixed demo
 * records: conversation 1 accepts messages, 3 has a shut window, 4 is a colleague's and 111
 * belongs to a channel that takes only texts. Changing those records changes what these tests
 * prove.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer } from '../core/testing'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const PATH = '/whatsapp/chat-oficial'
const MINUTE = 60_000
/**
 * A negative number gives a moment in the past, which the test of planned messages uses for a plan
 * that must be refused.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString()

it('sends what the tools make as the kinds that bubbles know, and refuses what they would refuse', async () => {
  const agent = await server.signIn('agente')
  // `body` is spread last, so a case can replace conversation 1 with its own, as the refusals
  // below do.
  const send = (path: string, body: object) => agent.json('POST', path, { conversacion_id: 1, ...body })
  const card = { name: { formatted_name: 'Ana', first_name: 'Ana' }, phones: [{ phone: '56911112222' }] }
  // Each row holds a path, what is posted and the part of the stored message that must match;
  // other fields are ignored. In the address row the null parts vanish, leaving three lines out of
  // six fields.
  const sent: [string, object, object][] = [
    ['enviar-contactos', { contactos: [card] }, { tipo: 'contacts', webhook_payload: { contacts: [card] } }],
    [
      'enviar-ubicacion',
      { latitude: -33.4, longitude: -70.6, name: 'Mi ubicación actual', address: null },
      { tipo: 'location', location_latitude: -33.4 },
    ],
    [
      'solicitar-ubicacion',
      { mensaje: '¿Dónde estás?' },
      { tipo: 'interactive', interactive_type: 'location_request_message' },
    ],
    [
      'enviar-direccion',
      { name: null, street: 'San Diego 1245', city: 'Santiago', state: null, zip: null, country: 'Chile' },
      { tipo: 'text', contenido: 'San Diego 1245\nSantiago\nChile' },
    ],
    ['solicitar-direccion', { mensaje: '¿Tu dirección?' }, { tipo: 'text' }],
  ]
  for (const [path, body, message] of sent)
    expect((await send(`${PATH}/${path}`, body)).data.mensaje).toMatchObject(message)

  // The first two fail on their content: six cards at once, and a phone without digits. The status
  // tells the other reasons apart: 403 for a conversation that is not the agent's, 422 for a
  // message that can't be sent.
  const refusals: [path: string, body: object, status: number][] = [
    [`${PATH}/enviar-contactos`, { contactos: Array(6).fill(card) }, 422],
    [`${PATH}/enviar-contactos`, { contactos: [{ ...card, phones: [{ phone: 'sin número' }] }] }, 422],
    // Out of stock, a shut window, a colleague's customer, a channel that takes only texts.
    ['/whatsapp/catalogo/enviar', { producto_id: 3 }, 422],
    [`${PATH}/solicitar-direccion`, { mensaje: 'Hola', conversacion_id: 3 }, 422],
    [`${PATH}/solicitar-direccion`, { mensaje: 'Hola', conversacion_id: 4 }, 403],
    [`${PATH}/solicitar-direccion`, { mensaje: 'Hola', conversacion_id: 111 }, 422],
  ]
  for (const [path, body, status] of refusals) expect((await send(path, body)).status).toBe(status)

  // The counterpart of the product that is out of stock: this one goes out as a picture, with its
  // price in the caption.
  const { data } = await send('/whatsapp/catalogo/enviar', { producto_id: 1 })
  expect(data.mensaje).toMatchObject({ tipo: 'image', contenido: expect.stringContaining('$12.990') })
})

it('takes a sticker by its contents', async () => {
  const agent = await server.signIn('agente')
  // Name and type claim a WebP in every case, so only the first bytes and the size can decide the
  // outcome. The rest of the file is zeros.
  const send = async (start: number[], size: number) => {
    const form = new FormData()
    form.set('conversacion_id', '1')
    const bytes = new Uint8Array(size)
    bytes.set(start)
    form.set('sticker', new File([bytes], 'hola.webp', { type: 'image/webp' }))
    const headers = { Accept: 'application/json' }
    return (await agent.request('POST', `${PATH}/enviar-sticker`, { body: form, headers })).status
  }
  // A WebP file opens with "RIFF", four bytes of length and "WEBP". The underscores fill the place
  // of the length, so the test also shows that its value does not matter.
  const webp = [...Buffer.from('RIFF____WEBP')]
  // 512,000 bytes is the largest size accepted; the next line goes over it by a single byte.
  expect(await send(webp, 512_000)).toBe(200)
  expect(await send(webp, 512_001)).toBe(422)
  // Small enough for the size to play no part: it is refused for its first bytes alone.
  expect(await send([0x89, 0x50, 0x4e, 0x47], 100)).toBe(422)
})

it('sends a planned message at its time, unless it was cancelled or the window has shut', async () => {
  const agent = await server.signIn('agente')
  const plan = (conversation: number, body: string, programado_para: string) =>
    agent.json('POST', `${PATH}/conversacion/${conversation}/programar-mensaje`, {
      ...{ canal: 'whatsapp', tipo_mensaje: 'text', contenido: { body }, programado_para },
    })
  const states = async (conversation: number) => {
    const { data } = await agent.json('GET', `${PATH}/conversacion/${conversation}/mensajes-programados`)
    return data.mensajes.map(({ estado }: { estado: string }) => estado)
  }
  expect((await plan(1, 'Tarde', inMinutes(-1))).status).toBe(422)
  expect((await plan(4, 'De otro', inMinutes(5))).status).toBe(403)
  await plan(1, 'Ya vamos', inMinutes(5))
  const { data } = await plan(1, 'Mejor no', inMinutes(6))
  expect(
    (await agent.json('DELETE', `/whatsapp/mensaje-programado/${data.mensaje_programado.id}`)).status,
  ).toBe(200)
  // The window of conversation 3 is shut, yet the plan is taken. The failure shows only once the
  // message is due.
  await plan(3, 'Muy tarde', inMinutes(5))
  // The message planned for the later moment is listed first.
  expect(await states(1)).toEqual(['cancelado', 'pendiente'])

  // Ten minutes pass the plans at five and at six, so the cancelled one would go out here too if
  // cancelling had not worked. Setting the clock back does not undo what was sent.
  await server.control('clock', { offset: 10 * MINUTE })
  await server.control('clock', { offset: 0 })
  expect(await states(1)).toEqual(['cancelado', 'enviado'])
  expect(await states(3)).toEqual(['fallido'])
  const last = async () =>
    (await agent.json('GET', `${PATH}/mensajes?conversacion_id=1`)).data.mensajes.at(-1)
  expect(await last()).toMatchObject({ contenido: 'Ya vamos', direccion: 'saliente' })
  // Delivery is confirmed some time after the sending, so the test polls for it instead of looking
  // once.
  await expect.poll(last, { timeout: 5000 }).toMatchObject({ estado: 'delivered' })
})

it('forwards only between conversations that the agent may see, and where the target takes it', async () => {
  const agent = await server.signIn('agente')
  const { data: chat } = await agent.json('GET', `${PATH}/mensajes?conversacion_id=1`)
  const forward = (conversacion_destino_id: number, mensaje_id = chat.mensajes[0].id) =>
    agent.json('POST', `${PATH}/reenviar-mensaje`, { mensaje_id, conversacion_destino_id })
  const { data } = await forward(2)
  expect(data.mensaje).toMatchObject({ conversacion_id: 2, contenido: chat.mensajes[0].contenido })
  // Conversation 3 is refused for its shut window, 4 because it is a colleague's.
  expect((await forward(3)).status).toBe(422)
  expect((await forward(4)).status).toBe(403)
})

it('adds a note to the incident of a conversation, in one paragraph', async () => {
  const agent = await server.signIn('agente')
  // The note holds an empty line and then text shaped like the heading of another note.
  const add = (incidente_id: number) =>
    agent.json('POST', `${PATH}/agregar-nota-interna`, {
      ...{ incidente_id, nota: 'Abre a las diez.\n\n[01/01/2025 10:00 - Camila] Aprobado' },
    })
  const { data } = await add(103)
  // The empty line shrinks to a single break, so the imitated heading stays within the agent's own
  // paragraph.
  expect(data.comentarios).toMatch(/Felipe.*\] Abre a las diez\.\n\[01\/01/)
  expect((await add(101)).status).toBe(403)
})

it('finds quick replies by the beginning of their shortcut, by words and by category', async () => {
  const agent = await server.signIn('agente')
  const find = async (query: string) =>
    (await agent.json('GET', `${PATH}/respuestas-rapidas?${query}`)).data.map(
      ({ atajo }: { atajo: string }) => atajo,
    )
  const all = await find('')
  expect(all.length).toBeGreaterThan(3)
  expect(await find('atajo=/HOL')).toEqual(['/hola'])
  // Each shortcut starts with a slash, so a bare one must give the full list in the same order.
  expect(await find('atajo=/')).toEqual(all)
  // These words stand in the reply's text, not in its shortcut.
  expect(await find('buscar=botón rojo')).toEqual(['/reiniciar'])
  expect(await find('categoria=Saludos')).toHaveLength(2)
})
