/*
 * Checks the metrics and alerts pages through a test server, by changing deals directly in tenant
 * 2 and comparing what the pages then report. The tests share the server and its records, so
 * figures that earlier changes could shift are compared before and after, not with fixed totals.
 */
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { dayIn, today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { deals, stageMoves } from '../records'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')

it('adds only money that can be added, and says what it leaves out', async () => {
  asTenant(2, () => {
    // Without closing dates the existing deals drop out of the forecast, which leaves just the
    // three created below.
    for (const { id } of deals.all()) deals.update(id, { fecha_cierre_estimada: null })
    const plan = { titulo: 'Plan', etapa: 'propuesta', fecha_cierre_estimada: today() }
    deals.create({ ...plan, valor_estimado: 1_000_000, moneda: 'CLP' })
    deals.create({ ...plan, valor_estimado: 5_000, moneda: 'USD' })
    // A won deal is no longer open, so it is neither forecast nor counted as left out. The one
    // left out is the deal in USD.
    deals.create({ ...plan, valor_estimado: 900_000, moneda: 'CLP', etapa: 'ganado' })
  })
  const { metricas } = (await coordinator.visit('/crm/herramientas/metricas')).props
  expect(metricas).toMatchObject({ forecast_omitidos: 1, forecast_moneda: 'CLP' })
  expect(metricas.forecast).toHaveLength(6)
  // The deal in CLP closes today and so falls in the first month: 1,000,000 at a chance of 50%
  // gives 500,000.
  expect(metricas.forecast[0]).toMatchObject({ valor_ponderado: 500_000, deals: 1 })
})

it('counts a deal that was just won', async () => {
  const ask = async () => {
    // The range is today alone, which makes the deal won in between the difference of one.
    const day = dayIn(0)
    return (await coordinator.visit(`/crm/herramientas/metricas?desde=${day}&hasta=${day}`)).props.metricas
  }
  const before = await ask()
  // Two deals of the demo wait in negotiation.
  const id = asTenant(2, () => {
    const deal = deals.first({ etapa: 'negociacion' })!
    // Changing the stage must be enough to note a move: the cycle is computed from the moves, and
    // the test writes none itself.
    deals.update(deal.id, { etapa: 'ganado' })
    return deal.id
  })
  const after = await ask()
  expect(after.ciclo_promedio.ganados.total).toBe(before.ciclo_promedio.ganados.total + 1)
  expect(after.ciclo_promedio.ganados.dias_promedio).toBeGreaterThan(10)
  expect(asTenant(2, () => stageMoves.where({ deal_id: id }).at(-1))).toMatchObject({
    desde: 'negociacion',
    hasta: 'ganado',
  })
  const { cifras } = (await coordinator.visit('/crm/dashboard')).props
  expect(cifras.ganados_mes).toBeGreaterThan(0)
})

it('tells of stalled deals with their stage, and of tasks whose last day is over', async () => {
  const { dealsEstancados, tareasVencidas, resumen } = (await coordinator.visit('/crm/herramientas/alertas'))
    .props
  expect(dealsEstancados).toContainEqual(
    expect.objectContaining({ id: 901, etapa: 'Propuesta', dias_sin_actividad: 37, ultima_actividad: null }),
  )
  expect(tareasVencidas.map(({ id }: { id: number }) => id)).toEqual([101, 102])
  expect(resumen.tareas_vencidas).toBe(2)
})
