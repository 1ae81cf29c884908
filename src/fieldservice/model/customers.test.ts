/*
 * Pins down the rules for rates, surcharges, opening hours and addresses at the edges where they
 * are easily broken: empty marks, ids sent as text, amounts of zero and missing parts. The cases
 * call the functions directly with small literal records, so nothing has to be set up or run in
 * order.
 */
import { expect, it } from 'vitest'
import {
  type FieldServiceRate,
  isBasePrice,
  isSurcharge,
  priceIn,
  type RatePriceRow,
  rateMoney,
} from '@/fieldservice/model/rates'
import { siteAddress, weekOf } from '@/fieldservice/model/sites'
import { surchargeRow } from '@/fieldservice/rates/Surcharges'

/**
 * Fills in the ids that these cases don't care about; what a case passes comes last and wins.
 */
const row = (changes: Partial<RatePriceRow>): RatePriceRow => ({ id: 1, tarifa_id: 1, ...changes })

// An empty mark counts as a base price, but an explicit false doesn't. A row with hours is a
// surcharge even when it is marked as a base price, and a row without a region is neither.
it.each([
  ['a price', { region_id: '7', zona: 'cercana', es_precio_base: 1 }, 'base'],
  [
    'one of a server that leaves the mark empty',
    { region_id: 7, zona: 'lejana', es_precio_base: null },
    'base',
  ],
  ['a surcharge with a region', { region_id: 7, horario: 'fuera_horario', es_precio_base: true }, 'more'],
  ['one without a kind', { region_id: 7, zona: 'cercana', es_precio_base: false }, 'more'],
  ['a price without a region', { es_precio_base: true }, 'neither'],
] as const)('sorts %s', (_case, changes, kind) => {
  const price = row(changes as Partial<RatePriceRow>)
  expect(isBasePrice(price) ? 'base' : isSurcharge(price) ? 'more' : 'neither').toBe(kind)
})

it('finds a cell’s price by the region’s id, sent as text or not', () => {
  // The amount is 0 on purpose: a lookup that took zero for "no price" would fail here.
  const rate = { precios: [row({ region_id: '7', zona: 'lejana', es_precio_base: true, monto: 0 })] }
  expect(priceIn(rate as FieldServiceRate, 7, 'lejana')?.monto).toBe(0)
  expect(priceIn(rate as FieldServiceRate, 7, 'cercana')).toBeUndefined()
})

// Zero is an amount and is written out, while '' is none and becomes a dash. A null currency is
// written like CLP, and an unknown code is put in capitals before the number.
it.each([
  [0, 'CLP', '$0'],
  ['', 'CLP', '-'],
  [32_000, null, '$32.000'],
  [40.5, 'USD', 'US$40,5'],
  [1.5, 'UF', '1,50 UF'],
  [12, 'x?', 'X? 12'],
])('writes %s in %s', (amount, currency, text) => {
  expect(rateMoney(amount, currency)).toBe(text)
})

// Five pieces are included, so the stored minimum is 5 + 1 = 6, and the description names the same
// number.
it('charges from the first piece above those that are included', () => {
  const fields = {
    tipo_recargo: 'equipos_extra',
    cantidad_equipos_base: '5',
    monto_por_equipo_extra: '8000',
    monto_fuera_horario: '',
    monto_sla_vencido: '',
    descripcion: '',
  }
  expect(surchargeRow(fields)).toMatchObject({
    cantidad_equipos_min: 6,
    descripcion: 'Recargo por equipo adicional a partir del 6',
  })
})

it('has hours for each day, whatever of the week is stored', () => {
  // One stored day still gives seven. Its seconds are cut off, and its null closing time becomes
  // '', as an input needs text.
  const week = weekOf([{ dia_semana: 1, hora_apertura: '08:30:00', hora_cierre: null, cerrado: false }])
  expect(week[0]).toMatchObject({ nombre: 'Lunes', hora_apertura: '08:30', hora_cierre: '' })
  // Index 5 and 6 are closed by default, yet index 5 has hours ready, as the next line checks.
  expect(week.map(({ cerrado }) => cerrado)).toEqual([false, false, false, false, false, true, true])
  expect(week[5]).toMatchObject({ hora_apertura: '09:00', hora_cierre: '14:00' })
})

// A house number without a street is left out, and without street and comuna there is no address
// at all, rather than just "Chile".
it.each([
  [
    { direccion: 'Irarrázaval', numero_direccion: '3470', comuna: { nombre: 'Ñuñoa' } },
    'Irarrázaval 3470, Ñuñoa, Chile',
  ],
  [{ numero_direccion: '12', comuna: { nombre: 'Ñuñoa' } }, 'Ñuñoa, Chile'],
  [{ numero_direccion: '12' }, undefined],
])('writes where %o is', (site, address) => {
  expect(siteAddress(site)).toBe(address)
})
