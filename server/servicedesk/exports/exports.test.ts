/*
 * Tests the incident exports over HTTP against a running test server, reading the returned
 * workbooks back into rows. The tests share one server and its records, so what one of them
 * creates or marks is still there for the next.
 */
import { setTimeout as wait } from 'node:timers/promises'
import * as XLSX from '@e965/xlsx'
import { beforeAll, describe, expect, it } from 'vitest'
import { compactPresets } from '@/servicedesk/exports/compactFields'
import { startTestServer, type TestClient } from '../../core/testing'
import { incidents } from '../incidents/records'

const server = await startTestServer()
let agent: TestClient
beforeAll(async () => {
  agent = await server.signIn('agente')
})

const ask = (client: TestClient, name: string, ids: number[], more: object = {}) =>
  client.request('POST', `/qpl/incidentes/bulk/${name}`, {
    body: { incidente_ids_json: JSON.stringify(ids), ...more },
    headers: { Accept: 'application/json' },
  })

/**
 * The status is checked first, so an error answer fails here and isn't parsed as a workbook. Only
 * the first sheet is read, with its header row as keys; empty cells leave their key out.
 */
async function rowsOf(response: Response): Promise<Record<string, unknown>[]> {
  expect(response.status).toBe(200)
  const book = XLSX.read(await response.arrayBuffer())
  return XLSX.utils.sheet_to_json(book.Sheets[book.SheetNames[0]!]!)
}

describe('workbooks of incidents', () => {
  it('marks as sent what is in the file, and leaves out what another company has', async () => {
    // A copy of an existing incident under company 1, so that its id exists but lies outside the
    // agent's company.
    const foreign = incidents.of(1).create({ ...incidents.of(2).find(1001)!, id: 9001 })
    const rows = await rowsOf(
      await ask(agent, 'exportar', [1003, foreign.id, 1000], { marcar_enviado: true }),
    )
    // The rows follow the order in which the ids were sent, 1003 before 1000.
    expect(rows.map(row => row['N° de incidente'])).toEqual(['QPL-21003', 'QPL-21000'])
    // Looks through all companies, so it would also notice a mark on the foreign incident.
    const marked = incidents.everywhere.where({ enviado_qpl: true })
    expect(marked.map(({ id }) => id)).toEqual([1000, 1003])
  })

  it('lets only those mark who may change incidents', async () => {
    const technician = await server.signIn('tecnico')
    expect((await ask(technician, 'exportar', [1000])).status).toBe(403)
  })

  it('holds the chosen columns alone', async () => {
    const response = await ask(agent, 'exportar-compacto', [1000], {
      campos: compactPresets.minimal,
      async: false,
    })
    const [row] = await rowsOf(response)
    // Incident 1000 needs a value in each of these columns, since an empty cell would drop its
    // title from the keys.
    expect(Object.keys(row!)).toEqual(['N° de incidente', 'Código de comercio', 'Estado', 'Series', 'DDLL'])
    expect((await ask(agent, 'exportar-compacto', [1000], { campos: ['password'] })).status).toBe(422)
  })

  it('has a row for each terminal taken back, and says when there is none', async () => {
    // Only 106 contributes a row; 1000 has no retired terminal and on its own brings the refusal
    // below.
    const rows = await rowsOf(await ask(agent, 'exportar-series-retiradas', [106, 1000]))
    expect(rows.map(({ Serie }) => Serie)).toEqual(['PX4106'])
    const none = await agent.json('POST', '/qpl/incidentes/bulk/exportar-series-retiradas', {
      incidente_ids_json: '[1000]',
    })
    expect(none).toMatchObject({
      status: 422,
      data: { error: 'Estos incidentes no tienen series retiradas.' },
    })
  })

  it('gives a file of the background to the agent who asked for it, and to nobody else', async () => {
    const answer = await ask(agent, 'exportar-compacto', [1000, 1001], { campos: ['incidente'], async: true })
    expect(await answer.json()).toMatchObject({ async: true, success: true })
    // Moves the server's clock past the moment for which the order was placed, so that it is due.
    await server.control('clock', { offset: 1000 })
    const path = '/qpl/incidentes/exportaciones/1'
    let file = await agent.request('GET', path)
    // The workbook is made after the answer, so the test asks again every 100 ms, up to 50 times
    // or about five seconds.
    for (let tries = 0; file.status !== 200 && tries < 50; tries++) {
      await wait(100)
      file = await agent.request('GET', path)
    }
    expect(await rowsOf(file)).toHaveLength(2)
    const colleague = await server.signIn('coordinador')
    // A colleague gets 404, the same as for an export that doesn't exist.
    expect((await colleague.request('GET', path)).status).toBe(404)
  })
})
