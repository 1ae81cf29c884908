// @vitest-environment node
import { expect, it } from 'vitest'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { adjustments, movements, stock } from '../records'

/**
 * Shared by all tests here. Each one makes products under codes of its own and looks only at
 * those, so they don't get in each other's way.
 */
const server = await startTestServer()
const keeper = await server.signIn('admin')
/**
 * The two ids add up to 7, which the movements below use to get from one warehouse to the other.
 */
const PLACES = [3, 4] as const

/** The same numbers for the same seed, so that a failure can be looked at. */
function dice(seed: number) {
  let state = seed
  return (sides: number) => {
    // The state stays below 2 to the power of 32, so the product stays below 2 to the power of 53
    // and is exact. A larger multiplier could lose digits.
    state = (state * 1_664_525 + 1_013_904_223) % 4_294_967_296
    // Gives whole numbers from 0 to sides - 1. With 0 sides it gives 0, which finds nothing in an
    // empty list.
    return Math.floor((state / 4_294_967_296) * sides)
  }
}

async function newGoods(codigo: string): Promise<number> {
  await keeper.json('POST', '/finanzas/productos', { codigo, nombre: codigo, tipo: 'producto' })
  // The id is read from the product list by searching for the code, so a code must not be part of
  // another product's.
  return (await keeper.visit(`/finanzas/productos?search=${codigo}`)).props.productos.data[0].id
}

/** What both warehouses hold when the movements that stand are booked one after the other, and what each line costs. */
function booked(goods: number) {
  // A second, simple reckoning of the stock, kept apart from the server's own. It goes through the
  // movements in the order in which the store gives them.
  const held = new Map(PLACES.map(place => [place as number, { cantidad: 0, costo: 0 }]))
  const lines = movements
    .of(2)
    .where(({ estado, items }) => estado === 'completado' && items[0]?.producto_id === goods)
    .map(({ items: [line], almacen_origen_id: from, almacen_destino_id: to }) => {
      const { cantidad, costo_unitario } = line!
      const origin = held.get(from!)
      // Goods that leave a warehouse do so at its average cost, whatever the request said. Only a
      // delivery from outside brings a cost of its own.
      const costo = origin ? origin.costo : costo_unitario!
      if (origin) origin.cantidad -= cantidad
      const target = held.get(to!)
      if (target) {
        const before = Math.max(0, target.cantidad)
        // The average is weighted by quantity: 10 held at 100 and 10 more at 200 give (1,000 +
        // 2,000) / 20 = 150. A negative quantity counts as 0 so that it can't distort the average.
        target.costo = (before * target.costo + cantidad * costo) / (before + cantidad)
        target.cantidad += cantidad
      }
      // The cost written on the line beside the one worked out here, for the test to compare.
      return [costo_unitario, costo] as const
    })
  return { held, lines }
}

it.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'whatever is written, put right and taken back, the stock is what its movements say (%s)',
  async seed => {
    const goods = await newGoods(`AZAR-${seed}`)
    const roll = dice(seed * 7919)
    const movement = () => {
      // Deliveries are listed twice, so about half of the movements bring goods in and there is
      // something to take out.
      const tipo = ['entrada', 'entrada', 'salida', 'transferencia'][roll(4)]
      const from = PLACES[roll(2)]!
      // 7 - from is the other warehouse: 4 for 3, and 3 for 4. A transfer thus never ends where it
      // began.
      return {
        tipo,
        fecha: today(),
        almacen_origen_id: tipo === 'entrada' ? null : from,
        almacen_destino_id: tipo === 'salida' ? null : 7 - from,
        items: [{ producto_id: goods, cantidad: 1 + roll(20), costo_unitario: 100 * (1 + roll(50)) }],
      }
    }
    for (let step = 0; step < 30; step++) {
      const known = movements.of(2).where(({ items }) => items[0]?.producto_id === goods)
      const one = `/inventario/movimientos/${known[roll(known.length)]?.id}`
      // The first step has to be a new movement, as there is none to change yet. After that about
      // six in ten are new, three replace a known one and one annuls it.
      const act = known.length === 0 ? 0 : roll(10)
      // What there isn't enough for is refused, and changes nothing.
      if (act < 6) await keeper.json('POST', '/inventario/movimientos', movement())
      else if (act < 9) await keeper.json('PUT', one, movement())
      else await keeper.json('POST', `${one}/anular`, { motivo: 'Azar' })

      // Compared after every step, so a failure points to the request that caused it, and a
      // refused one is shown to have changed nothing.
      const { held, lines } = booked(goods)
      // One decimal of precision leaves room for costs that are stored rounded.
      for (const [written, actual] of lines) expect(written).toBeCloseTo(actual, 1)
      for (const [almacen_id, { cantidad, costo }] of held) {
        // A warehouse that never held the product may have no row, which counts as 0. The cost is
        // compared only where something is left.
        const row = stock.of(2).first({ producto_id: goods, almacen_id })
        expect(row?.cantidad ?? 0).toBe(cantidad)
        if (cantidad > 0) expect(row!.costo_promedio).toBeCloseTo(costo, 1)
      }
    }
  },
)

it.each([1, 2, 3, 4, 5, 6])(
  'whichever counts are applied and taken back, the last one that holds says what is there (%s)',
  async seed => {
    const goods = await newGoods(`CONTEO-${seed}`)
    const roll = dice(seed * 7919)
    const place = 4
    const held = () => stock.of(2).first({ producto_id: goods, almacen_id: place })?.cantidad ?? 0
    const counts = (estado: string) =>
      adjustments.of(2).where(one => one.estado === estado && one.items[0]?.producto_id === goods)
    const deliver = (cantidad: number) =>
      keeper.json('POST', '/inventario/movimientos', {
        tipo: 'entrada',
        fecha: today(),
        almacen_destino_id: place,
        items: [{ producto_id: goods, cantidad, costo_unitario: 100 }],
      })
    const putRight = () => {
      // Movements that belong to a count are left out, as only deliveries are to be corrected. The
      // delivery of 20 before the loop makes sure that there is one to pick.
      const known = movements.of(2).where(one => !one.ajuste_id && one.items[0]?.producto_id === goods)
      const { id, fecha, almacen_destino_id } = known[roll(known.length)]!
      const items = [{ producto_id: goods, cantidad: 1 + roll(30), costo_unitario: 100 }]
      const delivery = { tipo: 'entrada', fecha, almacen_destino_id, items }
      return keeper.json('PUT', `/inventario/movimientos/${id}`, delivery)
    }
    const decide = async (estado: string, action: string) => {
      // Draws from the first three places; if that place is empty, the step does nothing.
      const one = counts(estado)[roll(3)]
      if (one) await keeper.json('POST', `/inventario/ajustes/${one.id}/${action}`, { motivo: 'Azar' })
    }
    await deliver(20)
    for (let step = 0; step < 20; step++) {
      // Two things in one millisecond would have no order.
      await new Promise(resolve => setTimeout(resolve, 2))
      // 0 and 1 deliver or correct a delivery, 2 to 4 write a count, 5 to 7 apply one, and 8 and 9
      // annul one.
      const act = roll(10)
      if (act < 2) await (roll(2) ? deliver(1 + roll(5)) : putRight())
      else if (act < 5) {
        const line = { producto_id: goods, cantidad_sistema: held(), cantidad_contada: roll(40) }
        const count = { almacen_id: place, tipo: 'conteo_fisico', fecha: today(), items: [line] }
        await keeper.json('POST', '/inventario/ajustes', count)
      } else if (act < 8) await decide('en_revision', 'aplicar')
      else await decide('aplicado', 'anular')

      // The last by when it was counted and not by when it was applied: applying an older count
      // late must not override a newer one.
      const last = counts('aplicado')
        .sort((a, b) => a.contado_el!.localeCompare(b.contado_el!))
        .at(-1)
      const since = movements
        .of(2)
        .where(({ ajuste_id, items }) => !ajuste_id && items[0]?.producto_id === goods)
        .filter(({ created_at }) => !last || created_at > last.contado_el!)
        .map(({ items }) => items[0]!.cantidad)
      // Starts from the last count that holds, or from 0 without one, and adds the deliveries made
      // since. A count of 12 followed by deliveries of 3 and 5 has to leave 20.
      expect(held()).toBe(since.reduce((sum, one) => sum + one, last?.items[0]?.cantidad_contada ?? 0))
    }
  },
)

it('a count that is put right in one line says of the others what it said', async () => {
  const [goods, other] = [await newGoods('CONTEO-A'), await newGoods('CONTEO-B')]
  const place = 4
  const held = (id: number) => stock.of(2).first({ producto_id: id, almacen_id: place })?.cantidad
  // Moves the same quantity of both products; the kind of movement decides which of the two
  // warehouse fields is filled.
  const move = (tipo: string, cantidad: number) =>
    keeper.json('POST', '/inventario/movimientos', {
      tipo,
      fecha: today(),
      [tipo === 'entrada' ? 'almacen_destino_id' : 'almacen_origen_id']: place,
      items: [goods, other].map(producto_id => ({ producto_id, cantidad, costo_unitario: 100 })),
    })
  await move('entrada', 20)
  // `held` is read when this is called, so a count built after goods have left carries the new
  // system quantity along with the numbers passed in.
  const count = (...counted: number[]) => ({
    almacen_id: place,
    tipo: 'conteo_fisico',
    fecha: today(),
    items: [goods, other].map((producto_id, index) => ({
      producto_id,
      cantidad_sistema: held(producto_id),
      cantidad_contada: counted[index],
    })),
  })
  await keeper.json('POST', '/inventario/ajustes', count(22, 18))
  const { id } = adjustments.of(2).all().at(-1)!
  await move('salida', 5)
  // Kept from before the change, to show that editing only the description doesn't move the time
  // of the count.
  const { contado_el } = adjustments.of(2).find(id)!
  await keeper.json('PUT', `/inventario/ajustes/${id}`, { ...count(22, 18), descripcion: 'Pasillo 3' })
  expect(adjustments.of(2).find(id)).toMatchObject({ contado_el, descripcion: 'Pasillo 3' })
  // Of the second product there are 14 on the shelf now; the first was counted before the five left.
  await keeper.json('PUT', `/inventario/ajustes/${id}`, count(22, 14))
  await keeper.json('POST', `/inventario/ajustes/${id}/aplicar`)
  // The first product was counted at 22 before 5 left, so 22 - 5 = 17. The second was counted
  // again afterwards, so its 14 stands and the 5 aren't taken off twice.
  expect([held(goods), held(other)]).toEqual([17, 14])
})
