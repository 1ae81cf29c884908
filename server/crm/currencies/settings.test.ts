/*
 * Exercises the settings for currencies and stages over HTTP, signed in as a coordinator. The
 * tests share one server and its records, so what one of them leaves behind is there for the next.
 * Replies show what a caller is told; the records of tenant 2 are read directly where the stored
 * result matters.
 */
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { currencies } from '../records'
import { pipeline } from '../stages/pipeline'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
/**
 * Read anew at each call, so a refused change can be shown to have left the default as it was.
 */
const defaults = () =>
  currencies
    .of(2)
    .where({ es_default: true })
    .map(({ codigo }) => codigo)

it('always has one default currency, which can be used', async () => {
  const euro = { codigo: 'eur', nombre: 'Euro', simbolo: '€', es_default: true, habilitado: true }
  const { moneda } = (await coordinator.json('POST', '/crm/monedas', euro)).data
  expect(moneda.codigo).toBe('EUR')
  expect(defaults()).toEqual(['EUR'])
  // Each PUT sends the whole euro with one flag turned. Either change would leave the company
  // without a usable default, hence 422 for both.
  for (const change of [{ es_default: false }, { habilitado: false }])
    expect((await coordinator.json('PUT', `/crm/monedas/${moneda.id}`, { ...euro, ...change })).status).toBe(
      422,
    )
  expect((await coordinator.json('DELETE', `/crm/monedas/${moneda.id}`)).status).toBe(422)
  expect(defaults()).toEqual(['EUR'])
})

it('lets go of no currency that something has its price in, and changes no code there', async () => {
  expect((await coordinator.json('DELETE', '/crm/monedas/2')).data.message).toMatch(/\d registros la usan/)
  // Currency 2 is UF in the demo data, and deals have their value in it. A new code would part
  // them from it, so the error lands on codigo.
  const renamed = { codigo: 'UFX', nombre: 'Unidad de Fomento', simbolo: 'UF' }
  const inline = await coordinator.json('PUT', '/crm/monedas/2/inline', renamed)
  expect(inline).toMatchObject({ status: 422, data: { errors: { codigo: expect.anything() } } })
  // The same code with another name passes, and habilitado stays true although it isn't sent.
  const named = await coordinator.json('PUT', '/crm/monedas/2/inline', {
    ...renamed,
    codigo: 'UF',
    nombre: 'UF',
  })
  expect(named.data).toMatchObject({ id: 2, nombre: 'UF', habilitado: true })
})

it('keeps the currency in which a cost centre has its budget', async () => {
  const { moneda } = (await coordinator.json('POST', '/crm/monedas', { codigo: 'BRL', nombre: 'Real' })).data
  const admin = await server.signIn('admin')
  const centre = { codigo: 'SP', nombre: 'São Paulo', presupuesto_mensual: 9000, moneda: 'BRL' }
  expect((await admin.json('POST', '/finanzas/centros-costos', centre)).status).toBeLessThan(300)
  expect((await coordinator.json('DELETE', `/crm/monedas/${moneda.id}`)).status).toBe(422)
})

it('gives deals the names and chances of their stages, which stay while deals are there', async () => {
  const stage = { nombre: 'En conversación', color: '', probabilidad_default: 60, orden: 4 }
  // A stage that doesn't close can't be a won one, so es_ganado comes back false; the empty colour
  // is filled in.
  const sent = { ...stage, es_cierre: false, es_ganado: true, habilitado: true }
  const { etapa } = (await coordinator.json('PUT', '/crm/etapas/4', sent)).data
  expect(etapa).toMatchObject({ color: '#3b82f6', es_ganado: false })
  const found = asTenant(2, pipeline).find(({ clave }) => clave === 'negociacion')
  expect(found).toMatchObject({ nombre: 'En conversación', probabilidad: 60 })
  expect((await coordinator.json('DELETE', '/crm/etapas/4')).data.message).toMatch(/negocios están/)
  const agent = await server.signIn('agente')
  // Here permission decides, whatever deals are in the stage.
  expect((await agent.json('DELETE', '/crm/etapas/4')).status).toBe(403)
})
