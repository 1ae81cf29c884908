/*
 * Checks the channel's figures through the route that the metrics page asks, signed in as a
 * coordinator. Most figures are compared with each other or with an earlier reply instead of fixed
 * numbers, so the cases don't depend on what the demo data adds up to. The second case moves the
 * server's clock, because the answer must fall on a later day than the question.
 */
import { beforeEach, expect, it } from 'vitest'
import { dayIn, today } from '../../core/days'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

const PATH = '/whatsapp/chat-oficial/metricas/obtener'

it('counts old and new messages of the asked days, and refuses a turned period', async () => {
  const lead = await server.signIn('coordinador')
  const ask = async (fecha_inicio: string, fecha_fin = today()) =>
    (await lead.json('POST', PATH, { fecha_inicio, fecha_fin })).data.metricas
  const before = await ask(today())
  await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56961558230', mensaje: 'Hola' })
  const after = await ask(today())
  expect(after.resumen.mensajes_recibidos).toBe(before.resumen.mensajes_recibidos + 1)

  const quarter = await ask(dayIn(-90))
  // Both ends count: 90 archived days and today. A day without messages would have no entry, but
  // today has at least the one just received.
  expect(quarter.mensajes_por_dia).toHaveLength(91)
  const { resumen, mensajes_por_tipo, actividad_por_hora, entregas } = quarter
  const total = (counts: number[]) => counts.reduce((sum, count) => sum + count, 0)
  // Kinds and hours divide the same messages in two ways, so each must add up to the total on its
  // own.
  expect(total(Object.values(mensajes_por_tipo))).toBe(resumen.total_mensajes)
  expect(total(actividad_por_hora)).toBe(resumen.total_mensajes)
  expect(entregas.enviados + entregas.fallidos + entregas.pendientes).toBe(entregas.total_salientes)

  const turned = await lead.json('POST', PATH, { fecha_inicio: today(), fecha_fin: dayIn(-1) })
  expect(turned.status).toBe(422)
})

it('counts an answer that comes the next day', async () => {
  const DAY = 86_400_000
  const lead = await server.signIn('coordinador')
  const ask = async () => {
    const { data } = await lead.json('POST', PATH, { fecha_inicio: dayIn(-2), fecha_fin: today() })
    const { resumen, tiempos_respuesta } = data.metricas
    return [resumen.conversaciones_sin_respuesta, tiempos_respuesta.humano.total_muestras]
  }
  const letter = {
    empresa_id: 2,
    canal: 'messenger',
    platform_user_id: 'nocturna',
    mensaje: '¿Abren mañana?',
  }
  const { data } = await server.webhook('/whatsapp/webhook', letter)
  await server.control('clock', { offset: DAY })
  // Asked after the clock has moved but before the answer, so that the answer is the only
  // difference between the two readings.
  const [waiting, answers] = await ask()
  const answer = { conversacion_id: data.conversacion_id, canal: 'messenger', mensaje: 'Sí, a las nueve' }
  await lead.json('POST', '/whatsapp/chat-oficial/enviar-mensaje-social-inbox', answer)
  // One answer changes both figures: the day of the question no longer counts as unanswered, and
  // one more waiting time is measured.
  expect(await ask()).toEqual([waiting - 1, answers + 1])
  await server.control('clock', { offset: 0 })
})
