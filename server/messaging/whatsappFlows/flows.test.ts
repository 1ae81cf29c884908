// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

/**
 * One server serves both tests, so what they store is compared with what was there before or
 * looked up by id.
 */
const server = await startTestServer()
const [coordinator, agent] = await Promise.all(['coordinador', 'agente'].map(name => server.signIn(name)))

const URL = '/whatsapp/flows-meta'
/**
 * The label starts with an equals sign on purpose: a spreadsheet would take it for a formula, and
 * the export is checked for that below.
 */
const field = { nombre: 'campo_1', tipo: 'TextInput', etiqueta: '=Nombre', requerido: true, opciones: [] }
const screen = (campos: object[]) => [{ titulo: 'Datos', campos }]

it('publishes a form that has fields, which agents then send and clients fill in', async () => {
  // A draft may be saved without fields. It is publishing that refuses it.
  const { props } = await coordinator!.send('POST', URL, { name: 'Prueba', pantallas: screen([]) })
  const { id, flow_id } = props.flow
  expect((await coordinator!.json('POST', `${URL}/${id}/publicar`)).data.message).toContain(
    'al menos un campo',
  )

  await coordinator!.send('PUT', `${URL}/${id}`, { name: 'Prueba', pantallas: screen([field]) })
  // Agents ask for the state in lower case, although it is stored in capitals.
  const offered = async () => (await agent!.json('GET', `${URL}/api/flows?status=published`)).data.flows
  expect((await offered()).some((flow: { id: number }) => flow.id === id)).toBe(false)
  await coordinator!.send('POST', `${URL}/${id}/publicar`)
  expect((await offered()).find((flow: { id: number }) => flow.id === id).status).toBe('published')
  // From here on the form is closed to edits, even by those who could write the draft.
  const late = await coordinator!.json('PUT', `${URL}/${id}`, { name: 'Otro', pantallas: screen([field]) })
  expect(late.data.message).toContain('ya se publicó')

  const sent = await agent!.json('POST', `${URL}/enviar`, {
    conversacion_id: 1,
    flow_id: id,
    mensaje_intro: 'Completa tus datos, 📍 por favor',
  })
  expect(sent.data.mensaje).toMatchObject({ tipo: 'text', direccion: 'saliente' })

  const answer = { empresa_id: 2, flow_id, telefono: '+56981234410' }
  // The first call leaves an open answer and the second completes it with no data of its own. One
  // row that still holds campo_1 shows that the two were merged.
  await server.webhook(`${URL}/webhook`, { ...answer, completado: false, datos: { campo_1: '=1+1' } })
  await server.webhook(`${URL}/webhook`, { ...answer, completado: true, datos: {} })
  // The search decodes to "+56 9 8123" and is cut down to 5698123, which the stored number
  // 56981234410 contains.
  const { respuestas } = (await coordinator!.visit(`${URL}/${id}/respuestas?search=%2B56 9 8123`)).props
  expect(respuestas.data).toMatchObject([{ completado: true, response_data: { campo_1: '=1+1' } }])
  const csv = await (await coordinator!.request('GET', `${URL}/${id}/respuestas/exportar`)).text()
  // The apostrophe before the equals sign keeps both the answer and the label as text in a
  // spreadsheet.
  expect(csv).toContain(`"'=1+1"`)
  expect(csv).toContain(`"'=Nombre"`)
  // Being able to send a form doesn't include reading its answers.
  expect((await agent!.json('GET', `${URL}/${id}/respuestas`)).status).toBe(403)
})

it('connects a number with the code of the present configuration, once', async () => {
  const admin = await server.signIn('admin')
  const code = { code: 'ok-1', configuration_id: '771200419002', phone_number_id: '562200411234' }
  const before = (await admin.visit('/whatsapp/embedded-signup')).props.numeros.length
  await admin.send('POST', '/whatsapp/embedded-signup/callback', code)
  // A second code for the same number must not add it again, hence one more than before and not
  // two.
  const { props } = await admin.send('POST', '/whatsapp/embedded-signup/callback', { ...code, code: 'ok-2' })
  expect(props.numeros).toHaveLength(before + 1)
  expect(JSON.stringify(props.numeros)).not.toContain('ok-')
  // A code obtained under another configuration than the present one is turned down.
  const old = { ...code, configuration_id: '123456' }
  const refused = await admin.json('POST', '/whatsapp/embedded-signup/callback', old)
  expect(refused.data.message).toContain('cambió')

  // Read afresh at each call by a visitor without a session, since the header has to change once
  // the configuration is saved.
  const policy = async () =>
    (await server.visitor().request('GET', '/login')).headers.get('Content-Security-Policy')
  expect(await policy()).not.toContain('facebook')
  const own = { app_id: '999000111222', configuration_id: '771200419002' }
  const saved = await admin.send('POST', '/whatsapp/embedded-signup/configuracion', own)
  expect(saved.props.sdk).toContain('https://connect.facebook.net/')
  // Stopping at the semicolon keeps the match inside the script-src directive.
  expect(await policy()).toMatch(/script-src [^;]*https:\/\/connect\.facebook\.net/)
})
