/*
 * Drives the template designer through its HTTP routes, as a signed-in coordinator would: saving,
 * waiting for the review, sending, and reading complaints. Time is moved by the server's clock
 * control, not by waiting. The review answers after 4000, so an offset of 5000 brings a first
 * answer. The tests lean on the demo's records, such as the service number and its retiro_equipo
 * template.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
// The tests save under one name and number, so without a reset the second would find the name
// taken.
beforeEach(() => server.control('reset', {}))

const PATH = '/whatsapp/chat-oficial'
const NUMBER = '562200410001'
const design = {
  phone_number_id: NUMBER,
  name: 'pedido_listo',
  language: 'es',
  category: 'UTILITY',
  body: 'Hola {{nombre_contacto}}, tu pedido está listo.',
  buttons: [{ type: 'URL', text: 'Ver pedido', url: 'https://acme.cl/pedidos/{{pedido}}' }],
}

it('offers a new template for sending only once it was approved, and again after each change', async () => {
  const lead = await server.signIn('coordinador')
  // Asks the sending list anew at each call, so it shows the effect of the latest save or clock
  // move.
  const offered = async () => {
    const { data } = await lead.json('GET', `${PATH}/templates-por-numero?phone_number_id=${NUMBER}`)
    return data.templates.find(({ name }: { name: string }) => name === design.name)
  }
  const { data } = await lead.json('POST', `${PATH}/plantillas`, design)
  const { id, estado } = data.plantilla
  expect([estado, await offered()]).toEqual(['PENDING', undefined])
  // Refused for its state, not its contents: the same design was accepted a moment ago.
  expect((await lead.json('PUT', `${PATH}/plantillas/${id}`, design)).status).toBe(422)
  await server.control('clock', { offset: 5000 })
  // The text's variable comes first and the link's after it, which is also the order of the values
  // sent below.
  expect(await offered()).toMatchObject({ variables: ['nombre_contacto', 'pedido'] })

  const sent = await lead.json('POST', `${PATH}/enviar-template`, {
    conversacion_id: 3,
    template_name: design.name,
    language_code: 'es',
    phone_number_id: NUMBER,
    variables: ['Ana', 'a/1'],
  })
  // The slash in a/1 is encoded, so the value stays one segment of the path.
  expect(sent.data.mensaje.webhook_payload.buttons[0].url).toBe('https://acme.cl/pedidos/a%2F1')

  // Two things at once: the new name must be ignored, and a text that ends with a variable must be
  // refused by the review.
  await lead.json('PUT', `${PATH}/plantillas/${id}`, { ...design, name: 'otra', body: 'Hola {{1}}' })
  expect(await offered()).toBeUndefined()
  // The change went in after the clock had moved by 5000, so its review needs a further 4000, and
  // 10,000 is past that.
  await server.control('clock', { offset: 10_000 })
  const { props } = await lead.visit(`${PATH}/plantillas/${id}/edit`)
  // The button was sent again with the change, so pedido is still listed after the new 1.
  expect(props.plantilla).toMatchObject({ name: design.name, estado: 'REJECTED', variables: ['1', 'pedido'] })
  expect(props.plantilla.motivo_rechazo).toContain('variable')
})

it('fills the cards of a carousel like its text', async () => {
  const lead = await server.signIn('coordinador')
  const card = { image: '/storage/a.png', body: 'Para {{comercio}}', buttons: design.buttons }
  const cards = [card, { ...card, body: 'Hasta el {{fecha}}' }]
  // The message's own buttons are emptied so that pedido can come from the cards alone.
  await lead.json('POST', `${PATH}/plantillas`, { ...design, buttons: [], cards })
  await server.control('clock', { offset: 5000 })
  // Values follow the order of text, first card, second card, links. Both cards use pedido, yet
  // one value fills it.
  const { data } = await lead.json('POST', `${PATH}/enviar-template`, {
    conversacion_id: 3,
    template_name: design.name,
    language_code: 'es',
    phone_number_id: NUMBER,
    variables: ['Ana', 'Don Lucho', 'lunes', 'a/1'],
  })
  const sent = data.mensaje.webhook_payload.cards
  expect(sent.map(({ body }: { body: string }) => body)).toEqual(['Para Don Lucho', 'Hasta el lunes'])
  expect(sent[1].buttons[0].url).toBe('https://acme.cl/pedidos/a%2F1')
})

it('says at each field what WhatsApp would not take', async () => {
  const lead = await server.signIn('coordinador')
  const link = { type: 'URL', text: 'Ver', url: 'https://acme.cl' }
  const card = { image: '/storage/a.png', body: 'Uno', buttons: [] }
  // Each case spoils one thing in a design that is otherwise accepted, and names the one field
  // that must complain.
  const cases: [object, string][] = [
    [{ name: 'retiro_equipo' }, 'name'],
    [{ name: 'Con Espacios' }, 'name'],
    [{ body: 'x'.repeat(1025) }, 'body'],
    [{ body: 'Hola {{Nombre Cliente}}.' }, 'body'],
    [{ header: { type: 'TEXT', text: '' } }, 'header.text'],
    [{ buttons: [{ type: 'QUICK_REPLY', text: 'x'.repeat(26) }] }, 'buttons.0.text'],
    [{ buttons: [link, { ...link, url: '' }] }, 'buttons.1.url'],
    [{ buttons: [link, link, link] }, 'buttons'],
    [{ cards: [card] }, 'cards'],
    [{ cards: [card, { ...card, image: 'javascript:alert(1)' }] }, 'cards.1.image'],
    [{ cards: [card, { ...card, body: 'Hola {{Nombre}}.' }] }, 'cards.1.body'],
  ]
  for (const [changes, field] of cases) {
    const { status, data } = await lead.json('POST', `${PATH}/plantillas`, { ...design, ...changes })
    // Comparing the whole list of keys also catches complaints at fields that are in order. As
    // each case is refused, none is stored, and the name stays free for the next.
    expect([status, Object.keys(data.errors)]).toEqual([422, [field]])
  }
  const agent = await server.signIn('agente')
  // The design is a valid one, so the refusal can only come from the agent's missing permission.
  expect((await agent.json('POST', `${PATH}/plantillas`, design)).status).toBe(403)
})
