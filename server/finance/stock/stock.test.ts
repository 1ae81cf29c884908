// @vitest-environment node
import { expect, it } from 'vitest'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const [keeper, admin] = await Promise.all(['bodega', 'admin'].map(name => server.signIn(name)))

const product = 110
const held = async (almacen: number) => {
  const { data } = await keeper!.json('GET', `/inventario/stock?almacen_id=${almacen}`)
  return data.data.find(({ producto_id }: { producto_id: number }) => producto_id === product)
}
const move = (changes: object) =>
  keeper!.json('POST', '/inventario/movimientos', {
    tipo: 'entrada',
    fecha: today(),
    items: [{ producto_id: product, cantidad: 10, costo_unitario: 1000 }],
    ...changes,
  })

it('books deliveries at their weighted cost, and refuses what a warehouse does not hold', async () => {
  await move({ almacen_destino_id: 4 })
  await move({
    almacen_destino_id: 4,
    items: [{ producto_id: product, cantidad: 30, costo_unitario: 2000 }],
  })
  expect(await held(4)).toMatchObject({ cantidad: 40, costo_promedio: 1750 })

  const twice = [25, 25].map(cantidad => ({ producto_id: product, cantidad }))
  const refused = await move({ tipo: 'salida', almacen_origen_id: 4, items: twice })
  expect(refused.data.errors['items.1.cantidad'][0]).toContain('Hay 40')
  expect(await held(4)).toMatchObject({ cantidad: 40 })

  await move({ tipo: 'transferencia', almacen_origen_id: 4, almacen_destino_id: 3, items: twice.slice(1) })
  expect(await held(4)).toMatchObject({ cantidad: 15 })
  expect(await held(3)).toMatchObject({ cantidad: 25, costo_promedio: 1750 })
})

it('a count waits for somebody else, and changes the stock by its difference, once', async () => {
  const before = await held(4)
  const count = { almacen_id: 4, tipo: 'conteo_fisico', fecha: today() }
  const line = { producto_id: product, cantidad_sistema: before.cantidad, cantidad_contada: 12 }
  const stale = [{ ...line, cantidad_sistema: 99 }]
  const moved = await keeper!.json('POST', '/inventario/ajustes', { ...count, items: stale })
  expect(moved.data.errors['items.0.producto_id'][0]).toContain('ahora hay 15')
  const double = await keeper!.json('POST', '/inventario/ajustes', { ...count, items: [line, line] })
  expect(double.data.errors['items.1.producto_id'][0]).toContain('otra línea')

  await keeper!.json('POST', '/inventario/ajustes', { ...count, items: [line] })
  const { id } = (await admin!.visit('/inventario/ajustes')).props.ajustes[0]
  expect((await keeper!.json('POST', `/inventario/ajustes/${id}/aplicar`)).status).toBe(403)
  await move({ almacen_destino_id: 4 })
  await admin!.json('POST', `/inventario/ajustes/${id}/aplicar`)
  expect(await held(4)).toMatchObject({ cantidad: 22 })
  expect((await admin!.json('POST', `/inventario/ajustes/${id}/aplicar`)).data.message).toContain(
    'ya se aplicó',
  )
})
