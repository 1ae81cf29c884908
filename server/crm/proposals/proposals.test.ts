// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
const upload = (name: string, content: string) => {
  const body = new FormData()
  body.append('documento', new File([content], name))
  return agent.json('POST', '/crm/propuestas/convertir-documento', body)
}

it('numbers a proposal, in its title and text too when the number was taken meanwhile', async () => {
  const { data } = await agent.json('POST', '/crm/propuestas/procesar-plantilla-base', { deal_id: 3 })
  const { numero_propuesta, variables } = data
  expect(variables).toMatchObject({ NOMBRE_EMPRESA: 'Hotel Mirador del Ancla', MONTO_TOTAL: '$4.577.000' })
  expect(variables).not.toHaveProperty('TIEMPO_ESTIMADO')
  const offer = {
    crm_deal_id: 3,
    titulo: `Propuesta ${numero_propuesta}`,
    contenido_propuesta: `<p>${numero_propuesta}</p>`,
    numero_propuesta,
  }
  const first = (await agent.json('POST', '/crm/propuestas', offer)).data.propuesta
  const second = (await agent.json('POST', '/crm/propuestas', offer)).data.propuesta
  expect([first.numero_propuesta, second.numero_propuesta]).toEqual(['P-000006', 'P-000007'])
  expect(second).toMatchObject({ titulo: 'Propuesta P-000007', contenido_propuesta: '<p>P-000007</p>' })

  await agent.json('PATCH', `/crm/propuestas/${first.id}/change-estado`, { estado: 'enviada' })
  expect((await agent.json('PUT', `/crm/propuestas/${first.id}`, offer)).status).toBe(422)
})

it('converts documents by what they are, and keeps one that can only be shown', async () => {
  const text = await upload('notas.txt', 'Hola <b>\n\nChao')
  expect(text.data.html).toBe('<p>Hola &lt;b&gt;</p><p>Chao</p>')
  expect((await upload('virus.docx', 'MZ\u0000\u0001')).data).toMatchObject({ success: false })

  const { visor } = (await upload('oferta.pdf', '%PDF-1.7 …')).data
  const offer = { crm_deal_id: 3, titulo: 'Oferta', contenido_propuesta: '', documento_id: visor.id }
  const { propuesta } = (await agent.json('POST', '/crm/propuestas', offer)).data
  const shown = await agent.visit(`/crm/propuestas/${propuesta.id}`)
  expect(shown.props.documento).toMatchObject({ nombre: 'oferta.pdf', url: visor.url })
  expect((await agent.json('POST', '/crm/propuestas', { ...offer, documento_id: null })).status).toBe(422)
})
