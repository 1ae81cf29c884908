// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn, today } from '../../core/days'
import { startTestServer } from '../../core/testing'

/**
 * One server serves the whole file, so the tests run in order over the same records and build on
 * what earlier ones left behind. The second test, for instance, needs the 15 units of product 110
 * that the first leaves in warehouse 4. Later tests take a product of their own, which keeps their
 * sums independent.
 */
const server = await startTestServer()
/**
 * Two people are needed because a count can't be applied by the one who wrote it down: the keeper
 * books movements and counts, the admin applies them. Promise.all keeps the order of the names, so
 * the destructuring matches.
 */
const [keeper, admin] = await Promise.all(['bodega', 'admin'].map(name => server.signIn(name)))

const product = 110
/**
 * Reads the stock through the same address that the page of a count uses. The first data is the
 * parsed reply, the second the list inside it. A product without a row in that warehouse gives
 * undefined, which is why some callers use a question mark and a fallback.
 */
const held = async (almacen: number, producto = product) => {
  const { data } = await keeper!.json('GET', `/inventario/stock?almacen_id=${almacen}`)
  return data.data.find(({ producto_id }: { producto_id: number }) => producto_id === producto)
}
/**
 * Finds the id of what was just written, as the first entry of the list page. This holds only
 * while the lists come newest first and nothing else is written in between. One list may come
 * wrapped in pages with its rows under data, the other as a plain array, hence the fallback.
 */
const newest = async (list: 'movimientos' | 'ajustes') => {
  const { props } = await admin!.visit(`/inventario/${list}`)
  return (props[list].data ?? props[list])[0].id as number
}
/**
 * Books a delivery of 10 units at 1000 unless told otherwise. The changes are spread last, so
 * items given by a test replace the whole default list and aren't merged with it line by line.
 */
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
  // 10 at 1000 and 30 at 2000 make 70,000 for 40 units, so each is worth 1750.
  expect(await held(4)).toMatchObject({ cantidad: 40, costo_promedio: 1750 })

  // Each line of 25 would fit into the 40 on its own, but together they ask for 50. The lines have
  // to be added up per product, and the error belongs to the second one, where the stock runs out.
  const twice = [25, 25].map(cantidad => ({ producto_id: product, cantidad }))
  const refused = await move({ tipo: 'salida', almacen_origen_id: 4, items: twice })
  expect(refused.data.errors['items.1.cantidad'][0]).toContain('Hay 40')
  // A refused movement books none of its lines: the first 25 haven't left either.
  expect(await held(4)).toMatchObject({ cantidad: 40 })

  // With only one of the two lines it fits: 25 go from warehouse 4 to 3, 15 stay, and the goods
  // take their cost of 1750 along.
  await move({ tipo: 'transferencia', almacen_origen_id: 4, almacen_destino_id: 3, items: twice.slice(1) })
  expect(await held(4)).toMatchObject({ cantidad: 15 })
  expect(await held(3)).toMatchObject({ cantidad: 25, costo_promedio: 1750 })
})

it('a count waits for somebody else, and changes the stock by its difference, once', async () => {
  const before = await held(4)
  const count = { almacen_id: 4, tipo: 'conteo_fisico', fecha: today() }
  const line = { producto_id: product, cantidad_sistema: before.cantidad, cantidad_contada: 12 }
  // A count states the quantity it was made against. If that isn't what the stock says at the
  // moment of writing, it is refused and the message tells the present figure.
  const stale = [{ ...line, cantidad_sistema: 99 }]
  const moved = await keeper!.json('POST', '/inventario/ajustes', { ...count, items: stale })
  expect(moved.data.errors['items.0.producto_id'][0]).toContain('ahora hay 15')
  const double = await keeper!.json('POST', '/inventario/ajustes', { ...count, items: [line, line] })
  expect(double.data.errors['items.1.producto_id'][0]).toContain('otra línea')

  await keeper!.json('POST', '/inventario/ajustes', { ...count, items: [line] })
  const { id } = (await admin!.visit('/inventario/ajustes')).props.ajustes[0]
  expect((await keeper!.json('POST', `/inventario/ajustes/${id}/aplicar`)).status).toBe(403)
  // This delivery arrives between the count and its application. The count found 12 where 15 were
  // expected, a difference of -3, so applying it to the 25 now there leaves 22. Setting the stock
  // to 12 would lose the 10 that came in.
  await move({ almacen_destino_id: 4 })
  await admin!.json('POST', `/inventario/ajustes/${id}/aplicar`)
  expect(await held(4)).toMatchObject({ cantidad: 22 })
  // Applying twice would take off the 3 again, so the second attempt gets a message instead.
  expect((await admin!.json('POST', `/inventario/ajustes/${id}/aplicar`)).data.message).toContain(
    'ya se aplicó',
  )
})

it('a count of goods that were owed can be taken back', async () => {
  const { data } = (await keeper!.json('GET', '/inventario/stock?almacen_id=1')).data
  // Stock can be negative, when more went out than was booked in. The demo data has such a row in
  // warehouse 1, and the test takes whichever comes first.
  const { producto_id, cantidad } = data.find((row: { cantidad: number }) => row.cantidad < 0)
  const items = [{ producto_id, cantidad_sistema: cantidad, cantidad_contada: 10 }]
  const count = { almacen_id: 1, tipo: 'conteo_fisico', fecha: today(), items }
  await keeper!.json('POST', '/inventario/ajustes', count)
  const address = `/inventario/ajustes/${await newest('ajustes')}`
  await admin!.json('POST', `${address}/aplicar`)
  expect(await held(1, producto_id)).toMatchObject({ cantidad: 10 })
  // Taking the count back has to restore the negative quantity exactly. A rule that forbids stock
  // below zero must not get in the way here, since the debt was there before the count.
  await admin!.json('POST', `${address}/anular`, { motivo: 'Era otro pasillo' })
  expect(await held(1, producto_id)).toMatchObject({ cantidad })
})

it('a delivery put right or taken back leaves quantity and cost as if it had been written so', async () => {
  const goods = 111
  const write = async (changes: object, cantidad: number, costo_unitario = 0) => {
    await move({ ...changes, items: [{ producto_id: goods, cantidad, costo_unitario }] })
    return newest('movimientos')
  }
  await write({ almacen_destino_id: 4 }, 50, 20)
  const wrong = await write({ almacen_destino_id: 4 }, 100, 10)
  // Of the 150 units received 120 leave, so 30 remain. The corrections below reach back to a
  // delivery from which goods have already been taken.
  const sold = await write({ tipo: 'salida', almacen_origen_id: 4 }, 120)
  const correct = (cantidad: number) =>
    keeper!.json('PUT', `/inventario/movimientos/${wrong}`, {
      tipo: 'entrada',
      fecha: today(),
      almacen_destino_id: 4,
      items: [{ producto_id: goods, cantidad, costo_unitario: 16 }],
    })
  // With 60 instead of 100 there would have been 110 units for an exit of 120. The first delivery
  // covers 50, so this one needs at least 70.
  expect((await correct(60)).data.errors['items.0.cantidad'][0]).toContain('al menos 70')
  await correct(100)
  const left = await held(4, goods)
  expect(left.cantidad).toBe(30)
  // The cost is worked out as if 16 had been written from the start: 50 at 20 and 100 at 16 make
  // 2600 for 150 units, about 17.33. The exit took goods at that average, so it doesn't alter the
  // cost of the 30 left.
  expect(left.costo_promedio).toBeCloseTo((50 * 20 + 100 * 16) / 150, 4)

  const takeBack = (id: number) =>
    keeper!.json('POST', `/inventario/movimientos/${id}/anular`, { motivo: 'Era de otra bodega' })
  // Order matters here: only 30 units are left, so a delivery of 100 can't be withdrawn until the
  // exit has been taken back and the shelf holds 150 again.
  expect((await takeBack(wrong)).data.message).toContain('ya salió')
  await takeBack(sold)
  await takeBack(wrong)
  expect((await takeBack(wrong)).data.message).toContain('ya se anuló')
  // What remains is the first delivery alone, 50 at 20, as if the other two had never been
  // written.
  const before = await held(4, goods)
  expect(before.cantidad).toBe(50)
  expect(before.costo_promedio).toBeCloseTo(20, 3)
})

it('what lay there first keeps its cost when a later delivery is put right, though the shelf was empty since', async () => {
  await admin!.json('POST', '/finanzas/productos', { codigo: 'ETQ-QR', nombre: 'Etiqueta', tipo: 'producto' })
  const { productos } = (await admin!.visit('/finanzas/productos?search=ETQ-QR')).props
  const goods = productos.data[0].id
  const entry = (cantidad: number, costo_unitario?: number) => ({
    almacen_destino_id: 4,
    items: [{ producto_id: goods, cantidad, costo_unitario }],
  })
  await move(entry(5, 50))
  await move(entry(10, 100))
  // The id is taken before the exit is booked, because newest would return the exit afterwards.
  const wrong = await newest('movimientos')
  await move({ ...entry(15), tipo: 'salida', almacen_origen_id: 4 })
  await move(entry(10, 200))
  const right = { tipo: 'entrada', fecha: today(), ...entry(12, 100) }
  await keeper!.json('PUT', `/inventario/movimientos/${wrong}`, right)
  const left = await held(4, goods)
  expect(left.cantidad).toBe(12)
  // With 12 in the second delivery, 17 units cost 1450, about 85.29 each. The exit takes 15 and
  // leaves 2 at that cost, and 10 at 200 join them: about 180.88 on average. The correction has to
  // replay the movements in order, since the shelf that was empty before now isn't.
  expect(left.costo_promedio).toBeCloseTo((2 * ((5 * 50 + 12 * 100) / 17) + 10 * 200) / 12, 3)
})

it('whoever writes down late what a count has found by then is told', async () => {
  const goods = 115
  // The count finds 10 units where the stock has none, so it brings them in at the cost typed on
  // its line.
  const line = { producto_id: goods, cantidad_sistema: 0, cantidad_contada: 10, costo_unitario: 50 }
  const count = { almacen_id: 4, tipo: 'conteo_fisico', fecha: today(), items: [line] }
  await keeper!.json('POST', '/inventario/ajustes', count)
  await admin!.json('POST', `/inventario/ajustes/${await newest('ajustes')}/aplicar`)
  const delivery = {
    almacen_destino_id: 4,
    items: [{ producto_id: goods, cantidad: 10, costo_unitario: 50 }],
  }
  // A delivery dated the day before the count was probably on the shelf when it was made, so
  // booking it may add the same goods twice. It comes with a warning that names the count. One
  // dated the same day as the count gets none.
  expect((await move({ ...delivery, fecha: dayIn(-1) })).data.warning).toMatch(/AJU-.*dos veces/)
  expect((await move(delivery)).data.warning).toBeUndefined()
})

it('a delivery without a price costs what the goods cost before, on an empty shelf too', async () => {
  const goods = 113
  const entry = { almacen_destino_id: 4, items: [{ producto_id: goods, cantidad: 5 }] }
  await move({ ...entry, items: [{ producto_id: goods, cantidad: 5, costo_unitario: 50 }] })
  await move({ ...entry, tipo: 'salida', almacen_origen_id: 4 })
  // The exit emptied the shelf, so there is no average left to take over. The last known cost of
  // 50 has to outlive the stock.
  await move(entry)
  expect(await held(4, goods)).toMatchObject({ cantidad: 5, costo_promedio: 50 })
})

it('what leaves is worth what the stock loses, whatever cost was typed', async () => {
  const goods = 114
  const entry = (cantidad: number, costo_unitario: number) => ({
    almacen_destino_id: 4,
    items: [{ producto_id: goods, cantidad, costo_unitario }],
  })
  await move(entry(10, 1000))
  await move(entry(10, 3000))
  // The average of 10 at 1000 and 10 at 3000 is 2000. The exit must be valued at that, whatever
  // the 9999 on its line says, or its worth would differ from what the stock loses.
  await move({ ...entry(5, 9999), tipo: 'salida', almacen_origen_id: 4 })
  const exit = async () =>
    (await keeper!.visit(`/inventario/movimientos/${await newest('movimientos')}`)).props.movimiento
  expect((await exit()).items[0]).toMatchObject({ cantidad: 5, costo_unitario: 2000 })

  const line = { producto_id: goods, cantidad_sistema: 15, cantidad_contada: 14, costo_unitario: 9999 }
  const count = { almacen_id: 4, tipo: 'merma', fecha: today(), items: [line] }
  await keeper!.json('POST', '/inventario/ajustes', count)
  const address = `/inventario/ajustes/${await newest('ajustes')}`
  await admin!.json('POST', `${address}/aplicar`)
  expect((await admin!.visit(address)).props.ajuste.items[0]).toMatchObject({ costo_unitario: 2000 })
  // Applying the count books a movement of its own, so the newest one is now the loss of a single
  // unit (15 less 14), valued at the same 2000.
  expect((await exit()).items[0]).toMatchObject({ cantidad: 1, costo_unitario: 2000 })
})

it('goods of which nobody knows the cost ask for it, and nothing is booked on a day to come', async () => {
  const imported = { codigo: 'LEC-USD', nombre: 'Lector', tipo: 'producto', moneda: 'USD', precio_compra: 80 }
  await admin!.json('POST', '/finanzas/productos', imported)
  const { productos } = (await admin!.visit('/finanzas/productos?search=LEC-USD')).props
  const delivery = (costo_unitario?: number, fecha = today()) =>
    move({
      fecha,
      almacen_destino_id: 4,
      items: [{ producto_id: productos.data[0].id, cantidad: 10, costo_unitario }],
    })
  // The purchase price of 80 is in dollars and can't stand in for a cost in the company's
  // currency. With no earlier delivery to go by either, the price has to be typed.
  expect((await delivery()).data.errors['items.0.costo_unitario'][0]).toContain('cuánto costó')
  expect((await delivery(76_000, '2072-01-02')).data.errors.fecha[0]).toContain('todavía no llega')
  await delivery(76_000)
  const first = await newest('movimientos')
  await delivery()
  expect(await held(4, productos.data[0].id)).toMatchObject({ cantidad: 20, costo_promedio: 76_000 })
  // Without a price of their own they are worth what lay there, whatever that turns out to have cost.
  const second = await newest('movimientos')
  const worth = async () =>
    (await admin!.visit(`/inventario/movimientos/${second}`)).props.movimiento.items[0].costo_unitario
  expect(await worth()).toBe(76_000)
  const { movimiento } = (await admin!.visit(`/inventario/movimientos/${first}/edit`)).props
  const items = [{ ...movimiento.items[0], costo_unitario: 7_600 }]
  // Sends back the movement as its edit page gave it, with only the price changed. The second
  // delivery had none of its own, so it follows the first from 76,000 to 7,600, and so does the
  // average of the 20 units.
  await admin!.json('PUT', `/inventario/movimientos/${first}`, { ...movimiento, items })
  expect(await worth()).toBe(7_600)
  expect(await held(4, productos.data[0].id)).toMatchObject({ cantidad: 20, costo_promedio: 7_600 })
})

it('a corrected price follows the goods to wherever they were taken since', async () => {
  await admin!.json('POST', '/finanzas/productos', { codigo: 'CIN-NEG', nombre: 'Cinta', tipo: 'producto' })
  const { productos } = (await admin!.visit('/finanzas/productos?search=CIN-NEG')).props
  const goods = productos.data[0].id
  const write = async (changes: object, costo_unitario?: number, cantidad = 50) => {
    await move({ ...changes, items: [{ producto_id: goods, cantidad, costo_unitario }] })
    return newest('movimientos')
  }
  // The changes come last, so a date given in them replaces today's.
  const correct = (id: number, changes: object, costo_unitario?: number, cantidad = 50) =>
    keeper!.json('PUT', `/inventario/movimientos/${id}`, {
      fecha: today(),
      items: [{ producto_id: goods, cantidad, costo_unitario }],
      ...changes,
    })
  const costs = async () => [(await held(4, goods))?.costo_promedio, (await held(3, goods))?.costo_promedio]
  const delivery = { tipo: 'entrada', almacen_destino_id: 4 }
  const wrong = await write(delivery, 10, 100)
  const transfer = { tipo: 'transferencia', almacen_origen_id: 4, almacen_destino_id: 3 }
  const taken = await write(transfer)
  await write({ tipo: 'entrada', almacen_destino_id: 3 }, 40)
  // Warehouse 3 holds 50 units transferred at 10 and 50 bought at 40: 2500 for 100 units, so 25
  // each.
  expect(await costs()).toEqual([10, 25])

  await correct(wrong, delivery, 20, 100)
  // At 20 the transferred half is worth 1000 instead of 500, so warehouse 3 goes to 3000 for 100
  // units, or 30 each. The correction has to pass through the transfer to get there.
  expect(await costs()).toEqual([20, 30])
  // A transfer's cost isn't typed, and its date changes nothing.
  await correct(taken, { ...transfer, fecha: '2026-01-31' }, 999)
  expect(await costs()).toEqual([20, 30])
  const { items } = (await keeper!.visit(`/inventario/movimientos/${taken}`)).props.movimiento
  expect(items[0].costo_unitario).toBe(20)
})

it.each([
  ['the newer one', [1, 0], [7, 7]],
  ['the older one', [0, 1], [8, 7]],
])(
  'of two people who counted the same shelf, the last count holds, with %s applied first',
  async (_, order, after) => {
    const goods = 112
    const present = (await held(4, goods))?.cantidad ?? 0
    // Both cases start from a shelf of 10, which the counts below give as their system quantity.
    // The first case ends with 9, so the second adds just 1.
    const delivery = { almacen_destino_id: 4, items: [{ producto_id: goods, cantidad: 10 - present }] }
    if (present < 10) await move(delivery)
    const counts: number[] = []
    // The counts are written one after the other, so the 7 is the later one and newest finds the
    // id of each. Both are accepted because neither changes the stock before it is applied.
    for (const cantidad_contada of [8, 7]) {
      const items = [{ producto_id: goods, cantidad_sistema: 10, cantidad_contada }]
      await keeper!.json('POST', '/inventario/ajustes', {
        almacen_id: 4,
        tipo: 'conteo_fisico',
        fecha: today(),
        items,
      })
      counts.push(await newest('ajustes'))
    }
    // The differences of -2 and -3 must not add up to 5 units lost, as both people saw the same
    // shelf. Applied first, the older count gives 8 and the newer then 7; applied second, the
    // older one changes nothing.
    for (const [turn, which] of order.entries()) {
      await admin!.json('POST', `/inventario/ajustes/${counts[which]}/aplicar`)
      expect(await held(4, goods)).toMatchObject({ cantidad: after[turn] })
    }

    // Taken back, it can be put right and applied anew.
    const newer = `/inventario/ajustes/${counts[1]}`
    await admin!.json('POST', `${newer}/anular`, { motivo: 'Faltaba una caja' })
    // Read anew, because the corrected count must state the quantity that is there once the old
    // one is taken back.
    const { cantidad } = await held(4, goods)
    const items = [{ producto_id: goods, cantidad_sistema: cantidad, cantidad_contada: 9 }]
    await keeper!.json('PUT', newer, { almacen_id: 4, tipo: 'conteo_fisico', fecha: today(), items })
    await admin!.json('POST', `${newer}/aplicar`)
    expect(await held(4, goods)).toMatchObject({ cantidad: 9 })
  },
)
