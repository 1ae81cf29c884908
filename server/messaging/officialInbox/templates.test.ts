/*
 * Tests templates, number credentials, header files and snoozes against a running server, mostly
 * over HTTP. Each test signs in for itself and starts from reset data, so none relies on what
 * another left behind. Within a test the steps often depend on each other, as when one
 * conversation is begun, closed and begun again. Where no route serves the purpose, a test changes
 * records directly or moves the server's clock.
 */
import { beforeEach, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { users } from '../../core/staff'
import { startTestServer } from '../../core/testing'
import { inboxConversations } from './records'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const PATH = '/whatsapp/chat-oficial'
const SERVICE = '562200410001'
/**
 * A complete, valid request; the tests below override single fields to provoke one refusal at a
 * time.
 */
const visit = {
  template_name: 'visita_agendada',
  language_code: 'es',
  phone_number_id: SERVICE,
  variables: ['Rosa', 'martes'],
}

it('sends a template into a shut conversation, once for one key, and says what is wrong with others', async () => {
  const agent = await server.signIn('agente')
  // A random key makes each call a new message unless the test passes its own. body is spread
  // last, so it can replace the conversation as well as the template fields.
  const send = (body: object, key = String(Math.random())) =>
    agent.json(
      'POST',
      `${PATH}/enviar-template`,
      { conversacion_id: 3, ...visit, ...body },
      { 'Idempotency-Key': key },
    )
  const first = await send({}, 'a')
  expect(first.data.mensaje).toMatchObject({
    tipo: 'template',
    contenido: 'Hola Rosa, tu visita quedó para el martes. Un técnico te llamará antes de llegar.',
  })
  // The same key gives back the first message instead of sending a second.
  expect((await send({}, 'a')).data.mensaje.id).toBe(first.data.mensaje.id)

  // Each entry breaks one rule of sentTemplate: a blank value, too few values, a template of
  // another number, a disconnected number and a missing header file.
  const refusals: [object, string][] = [
    [{ variables: ['Rosa', ' '] }, 'Faltan valores'],
    [{ variables: ['Rosa'] }, 'Faltan valores'],
    [{ template_name: 'saludo_comercial' }, 'no está aprobado'],
    [{ phone_number_id: '562200410002' }, 'desconectado'],
    [{ template_name: 'como_cuidar_tu_pos', variables: [] }, 'Falta el archivo'],
  ]
  for (const [body, text] of refusals) {
    const { status, data } = await send(body)
    // Status and message are compared together, so a failure shows both.
    expect([status, data.message]).toEqual([422, expect.stringContaining(text)])
  }
  // This conversation isn't open to the agent, which is a 403 rather than a 422 about the content.
  expect((await send({ conversacion_id: 4 })).status).toBe(403)
})

it('begins a conversation that belongs to whoever writes first', async () => {
  const agent = await server.signIn('agente')
  const begin = (telefono: string) =>
    agent.json('POST', `${PATH}/iniciar-conversacion-template`, {
      ...visit,
      telefono,
      nombre_contacto: 'Ana',
    })
  const { data } = await begin('+56 9 1111 2222')
  // The number is stored as bare digits, 4 is the id of the signed-in agent, and the window is
  // shut because the contact hasn't written yet.
  expect(data.conversacion).toMatchObject({ telefono: '56911112222', asignado_a: 4, ventana_activa: false })
  expect(data.conversacion.asignado_a_obj.full_name).toContain('Felipe')
  // The other spelling of the number leads to the same conversation.
  expect((await begin('56911112222')).data.conversacion.id).toBe(data.conversacion.id)
  // Somebody else's customer, until that agent leaves the company.
  expect((await begin('56944120975')).status).toBe(422)
  // Records belong to a company, so reaching them outside a request needs its context first.
  // Making the agent inactive leaves the conversation deserted.
  asTenant(2, () => {
    const { asignado_a } = inboxConversations.first({ telefono: '56944120975' })!
    users.update(asignado_a!, { estado_usuario: 'Inactivo' })
  })
  // The same request that was refused above now takes the conversation over.
  expect((await begin('56944120975')).data.conversacion.asignado_a).toBe(4)
  // It was over, and stands among those that go on again.
  const closed = `${PATH}/conversacion/${data.conversacion.id}/cambiar-estado`
  await agent.json('POST', closed, { estado: 'cerrada' })
  // Writing again to a closed conversation opens it.
  expect((await begin('56911112222')).data.conversacion.estado).toBe('abierta')
})

it('fills variables with what is known and leaves the others in brackets', async () => {
  const agent = await server.signIn('agente')
  const { data } = await agent.json('POST', `${PATH}/autocompletar-variables-template`, {
    variable_names: ['1', 'nombre_agente', 'monto'],
    conversacion_id: 1,
  })
  // '1' stands for the contact's name, and no source knows 'monto', so it comes back in brackets
  // while tiene_datos stays true.
  expect(data).toMatchObject({
    tiene_datos: true,
    variables: { 1: 'Rosa Henríquez', nombre_agente: 'Felipe Contreras', monto: '[monto]' },
  })
})

it('never gives credentials away, and keeps those that were not typed anew', async () => {
  const admin = await server.signIn('admin')
  // Both credentials contain the word 'secret', so one search through the whole answer below finds
  // either of them.
  const fields = {
    phone_number_id: '9',
    business_account_id: '8',
    numero_telefono: '+56 9 0000 0009',
    access_token: 'top secret',
    webhook_verify_token: 'secret too',
    es_predeterminado: true,
  }
  const { data } = await admin.json('POST', `${PATH}/numeros`, fields)
  expect(data.success).toBe(true)
  // Only the alias is sent, without the credentials.
  await admin.json('PUT', `${PATH}/numeros/${data.numero.id}`, { alias: 'Nuevo' })
  const list = await admin.json('GET', `${PATH}/numeros`)
  expect(JSON.stringify(list.data)).not.toContain('secret')
  // The new number has become the default and the other two are not, and its alias is what appears
  // as nombre.
  expect(
    list.data.numeros.map(({ nombre, es_predeterminado }: Record<string, unknown>) => [
      nombre,
      es_predeterminado,
    ]),
  ).toEqual([
    ['Servicio técnico', false],
    ['Comercial', false],
    ['Nuevo', true],
  ])
  // The same number can't be registered twice.
  expect((await admin.json('POST', `${PATH}/numeros`, fields)).status).toBe(422)
  const agent = await server.signIn('agente')
  expect((await agent.json('DELETE', `${PATH}/numeros/1`)).status).toBe(403)
})

it('takes files that WhatsApp takes, by what is in them', async () => {
  const agent = await server.signIn('agente')
  // The form is sent with fetch because it carries a file, so the session cookies and the XSRF
  // header must be added by hand. The token is decoded because cookies hold it URL-encoded.
  const upload = async (tipo: string, name: string, bytes: BlobPart) => {
    const form = new FormData()
    form.set('tipo', tipo)
    form.set('file', new File([bytes], name))
    const cookies = [...agent.cookies].map(pair => pair.join('=')).join('; ')
    const response = await fetch(`${server.url}/whatsapp/flujos/upload-media`, {
      method: 'POST',
      body: form,
      headers: {
        Accept: 'application/json',
        Cookie: cookies,
        'X-XSRF-TOKEN': decodeURIComponent(agent.cookies.get('XSRF-TOKEN') ?? ''),
      },
    })
    return { status: response.status, data: await response.json() }
  }
  // The opening bytes of a PDF are enough to be taken as one.
  const pdf = await upload('document', 'boleta.pdf', '%PDF-1.4')
  expect(pdf.data).toMatchObject({ success: true, filename: 'boleta.pdf' })
  expect(pdf.data.url).toMatch(/^\/storage\/.*\.pdf$/)
  // The name says image but the content is markup, so the name alone doesn't get it in.
  expect((await upload('image', 'foto.png', '<script>alert(1)</script>')).status).toBe(422)
  // A real PDF is still refused when it is declared as a video.
  expect((await upload('video', 'boleta.pdf', '%PDF-1.4')).status).toBe(422)
})

it('wakes whoever put a conversation aside when its time has come', async () => {
  const agent = await server.signIn('agente')
  const path = `${PATH}/conversacion/1`
  const snooze = (snooze_until: string) =>
    agent.json('POST', `${path}/snooze`, { canal: 'whatsapp', snooze_until, motivo: null })
  const state = async () =>
    (await agent.json('GET', `${path}/snooze-estado?canal=whatsapp`)).data.tiene_snooze
  // A refused date must leave no snooze behind, which the next check confirms.
  expect((await snooze('2020-01-01T00:00:00.000Z')).data.message).toBe(
    'La fecha debe ser posterior a la actual',
  )
  expect(await state()).toBe(false)
  const soon = new Date(Date.now() + 3_600_000).toISOString()
  // Only the hour's shape is checked, since the exact text depends on when the test runs.
  expect((await snooze(soon)).data.snooze.snooze_until_human).toMatch(/\d\d:\d\d/)
  expect(await state()).toBe(true)
  await agent.json('DELETE', `${path}/cancelar-snooze?canal=whatsapp`)
  expect(await state()).toBe(false)
  await snooze(soon)
  // The snooze ends in one hour and the clock jumps two, so its time has surely passed.
  await server.control('clock', { offset: 2 * 3_600_000 })
  // Waking happens apart from any request, so the state is asked repeatedly for up to three
  // seconds.
  await expect.poll(state, { timeout: 3000 }).toBe(false)
  // Puts the server's clock back to the real time.
  await server.control('clock', { offset: 0 })
})
