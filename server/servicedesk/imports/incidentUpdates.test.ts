/*
 * Sends small CSV files to the two routes that update incidents in bulk, then compares the answer
 * with the stored records. The tests share one server and one signed-in agent, so what a test
 * stores stays for the next. They therefore write to different incidents: states from QPL-21000
 * on, numbers to QPL-21010.
 */
import { beforeAll, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'
import { incidents } from '../incidents/records'

const server = await startTestServer()
let agent: TestClient
beforeAll(async () => {
  agent = await server.signIn('agente')
})

async function upload(route: string, lines: string[]) {
  const body = new FormData()
  body.append('archivo', new File([lines.join('\n')], 'datos.csv'))
  return agent.json('POST', `/qpl/incidentes/${route}`, body)
}
const stored = (id: number) => incidents.of(2).find(id)!

it('takes each row of a state import for itself, by ids or by the words that people read', async () => {
  const file = [
    'N° Incidente;Estado;Resultado',
    'qpl-21000;En Proceso;',
    'QPL-21001;Cerrado;Incomunicable',
    'QPL-21004;irrecuperable;',
    'QPL-21005;Cerrado;',
    'QPL-21006;Volando;',
    'QPL-99999;Abierto;',
  ]
  // A label, a closing with its result, and a result written in the state column succeed. The
  // number in lower case is found too.
  const { data } = await upload('importar-estados', file)
  expect(data).toMatchObject({ exitosos: 3, errores: 3 })
  expect(data.detalles.slice(3)).toEqual([
    { fila: 5, estado: 'error', mensaje: 'Falta el resultado del cierre' },
    { fila: 6, estado: 'error', mensaje: 'El estado "Volando" no existe' },
    { fila: 7, estado: 'error', mensaje: 'El incidente QPL-99999 no existe' },
  ])
  expect(stored(1000)).toMatchObject({ estado: 'en_proceso', resultado_cierre: null })
  expect(stored(1001)).toMatchObject({ estado: 'cerrado', resultado_cierre: 'incomunicable' })

  const history = () => stored(1000).updated_at
  const before = history()
  // The three rows succeed again, but find their incidents already so and write nothing, which
  // leaves `updated_at` as it was.
  expect((await upload('importar-estados', file)).data.exitosos).toBe(3)
  expect(history()).toBe(before)
})

it('gives no number of the acquirer to two incidents', async () => {
  const { data } = await upload('importar-numeros-qpl', [
    'N° Incidente,N° QPL',
    'QPL-21010,PV-1',
    'QPL-21011,pv-1',
    'QPL-21010,PV-1',
    'QPL-21010,PV-2',
  ])
  // The second row is refused because numbers are compared without regard to case. The last shows
  // that one incident may hold several.
  expect(data.detalles.map(({ mensaje }: { mensaje: string }) => mensaje)).toEqual([
    'PV-1 registrado en QPL-21010',
    'pv-1 ya está registrado en QPL-21010',
    'PV-1 ya estaba en QPL-21010',
    'PV-2 registrado en QPL-21010',
  ])
  expect(
    stored(1010)
      .numeros_qpl!.slice(-2)
      .map(({ origen }) => origen),
  ).toEqual(['importacion', 'importacion'])
})

it('says which columns are missing', async () => {
  // "Código" is no accepted title for the incident, and the answer names the missing column by the
  // first title that is accepted.
  const { status, data } = await upload('importar-estados', ['Código,Estado', '1,Abierto'])
  expect([status, data.errors]).toEqual([422, { archivo: ['Faltan columnas: N° Incidente'] }])
})
