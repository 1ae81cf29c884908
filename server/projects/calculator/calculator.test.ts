// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

/**
 * One server serves both tests, so what the first saves is still there in the second; they stay
 * apart by working on different records.
 */
const server = await startTestServer()
const [lead, agent, worker] = await Promise.all(
  ['coordinador', 'agente', 'tecnico'].map(name => server.signIn(name)),
)

it('an estimate is saved whole and comes back with its totals', async () => {
  const at = '/proyectos/calculadora'
  // The 500 months are deliberately too many: the estimate comes back with 120.
  const estimate = { nombre: 'Antenas', moneda: 'UF', meses_proyeccion: 500 }
  await lead!.json('POST', at, { ...estimate, recursos_humanos: [], infraestructura: [], implementacion: [] })
  // The list starts with whatever was updated last, so the first entry is the estimate just made.
  const [made] = (await lead!.visit(at)).props.estimaciones
  expect(made).toMatchObject({ nombre: 'Antenas', meses_proyeccion: 120, total_rrhh: 0 })
  // Staff comes to 100.5 × 2 = 201, the empty costo_empresa changing nothing; a yearly 12 counts
  // as 1 a month; 3 × 10 makes 30.
  await lead!.json('PUT', `${at}/${made.id}`, {
    ...estimate,
    recursos_humanos: [{ cargo: 'Jefa', sueldo_liquido: '100.5', costo_empresa: '', cantidad: 2 }],
    infraestructura: [{ item: '', cantidad: 1, precio_unitario: '12', frecuencia_pago: 'anual' }],
    implementacion: [{ item: 'Torre', descripcion: '', cantidad: 3, precio_unitario: 10 }],
  })
  const [saved] = (await lead!.visit(at)).props.estimaciones
  expect(saved).toMatchObject({ total_rrhh: 201, total_infra: 1, total_impl: 30 })
  // Somebody whose page is older changes the name, and nothing else.
  const older = { ...estimate, nombre: 'Antenas del sur', recursos_humanos: [] }
  // The header names the lists that this page left alone, so the empty recursos_humanos doesn't
  // wipe the stored lines and the 201 stays.
  await lead!.json('PUT', `${at}/${made.id}`, older, {
    'X-Untouched-Fields': 'recursos_humanos,infraestructura,implementacion',
  })
  const [renamed] = (await lead!.visit(at)).props.estimaciones
  expect(renamed).toMatchObject({ nombre: 'Antenas del sur', total_rrhh: 201, total_impl: 30 })
  // The agent may not calculate, so the change is refused.
  expect((await agent!.json('PUT', `${at}/${made.id}`, estimate)).status).toBe(403)
})

it('a drawing takes the newer version of each element, and only from those who may draw', async () => {
  const at = '/proyectos/pizarron/1'
  const box = { versionNonce: 1, type: 'rectangle', x: 0, y: 0, width: 9, height: 9 }
  const element = (id: string, version: number) => ({ ...box, id, version })
  await worker!.json('PUT', `${at}/dibujo`, { elementos: [element('a', 3), element('b', 1)], de: 'x' })
  // Version 2 of a loses to the stored 3, while version 2 of b replaces 1. Hence 3 and 2 below.
  await lead!.json('PUT', `${at}/dibujo`, { elementos: [element('a', 2), element('b', 2)], de: 'y' })
  const { elementos } = (await agent!.json('GET', `${at}/dibujo`)).data
  // Keeps just the two elements drawn here, whatever else the board holds.
  const versions = elementos.filter(({ id }: { id: string }) => id === 'a' || id === 'b')
  expect(versions.map(({ version }: { version: number }) => version)).toEqual([3, 2])
  expect((await agent!.json('GET', '/proyectos/pizarron/2/dibujo')).status).toBe(403)

  // Once archived, the board refuses even the worker who could draw on it above.
  await lead!.json('PUT', at, { estado: 'archivado' })
  expect(
    (await worker!.json('PUT', `${at}/dibujo`, { elementos: [element('c', 1)] })).data.message,
  ).toContain('archivado')
  // The copy of an archived board is active, and comes first in the list.
  await lead!.json('POST', `${at}/duplicar`)
  const boards = (await lead!.visit('/proyectos/pizarron?estado=activo')).props.pizarrones.data
  expect(boards[0]).toMatchObject({ nombre: 'Recorrido de la señal (copia)', estado: 'activo' })
})
