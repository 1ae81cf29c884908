// @vitest-environment node
import { expect, it, test } from 'vitest'
import { FIRST_INDICATORS } from './indicators'
import { daysPaid, type Pay, payrollOf } from './payroll'

/**
 * The row of 2025 has all its figures written out. The next one takes its UF from the price
 * parameters, and the expected sums would move with them.
 */
const IN_2025 = { id: 1, ...FIRST_INDICATORS[0]! }
const afp = { nombre: 'Habitat', comision: 1.27 }

it('works out a month: what is earned, taken and paid on top adds up', () => {
  const { totales, imponibles, descuentos, costos_empleador, horas_extra } = payrollOf(
    { sueldo_base: 900_000, afp, horas_extra: 10, horas_semanales: 45, movilizacion: 40_000 },
    IN_2025,
  )
  // 900.000 / 30 × 7 / 45, half as much again.
  expect(horas_extra).toMatchObject({ valor_hora_normal: 4667, valor_hora_extra: 7000, monto: 70_000 })
  // A quarter would be 242.500.
  expect(imponibles).toMatchObject({ gratificacion: 202_127, total: 1_172_127 })
  // All from 1.172.127: 10 % and 1,27 % make 117.213 + 14.886, health is 7 %, unemployment 0,6 %.
  // That leaves 950.946 to tax, in the bracket of 4 %: 38.037,84 less 0,54 UTM gives 1626.
  expect(descuentos).toMatchObject({
    afp_total: 132_099,
    salud_total: 82_049,
    cesantia_trabajador: 7033,
    impuesto_renta: 1626,
    total: 222_807,
  })
  // The 40.000 for transport are in the gross, but nothing was deducted from them.
  expect(totales).toEqual({
    total_bruto: 1_212_127,
    sueldo_liquido: 1_212_127 - 222_807,
    costo_total_empresa: 1_212_127 + costos_empleador!.total!,
  })
})

// Each row changes a monthly wage of 1.000.000. Service: 90 UF / 12 = 288.150. Plan: 5 UF are
// 192.100, less the 84.149 of the 7 %. By the hour: 5000 × 42 × 30 / 7.
test.each<[string, Partial<Pay>, string, object]>([
  ['nobody pays beyond the limit', { sueldo_base: 9_000_000 }, 'topes', { imponible_afp_topado: true }],
  [
    'a year of service has its limit too',
    { sueldo_base: 9_000_000 },
    'provisiones',
    { anos_servicio: 288_150 },
  ],
  ['a plan above 7 %', { sistema_salud: 'Isapre', isapre_uf: 5 }, 'descuentos', { salud_adicional: 107_951 }],
  ['a contract with an end', { es_indefinido: false }, 'descuentos', { cesantia_trabajador: 0 }],
  [
    'a wage by the hour',
    { sueldo_base: 5000, tipo_sueldo: 'por_hora', horas_semanales: 42 },
    'imponibles',
    { sueldo_base: 900_000 },
  ],
  ['no monthly gratification', { gratificacion: 'anual' }, 'imponibles', { total: 1_000_000 }],
])('%s', (_, changes, part, expected) => {
  // The changes come last so that they can replace the usual wage.
  const result = payrollOf({ sueldo_base: 1_000_000, afp, ...changes }, IN_2025)
  expect(result[part as keyof typeof result]).toMatchObject(expected)
})

it('savings lower the tax up to 50 UF a month', () => {
  const taxWith = (uf: number) =>
    payrollOf({ sueldo_base: 9_000_000, afp, apv_regimen: 'B', apv_monto: uf * IN_2025.uf }, IN_2025)
      .descuentos!.impuesto_renta!
  expect(taxWith(50)).toBeLessThan(taxWith(40))
  // The ten UF above the limit are still saved, but no longer lower the tax.
  expect(taxWith(60)).toBe(taxWith(50))
})

// A start on the 16th leaves 30 - 16 + 1 = 15 days; an end on 28 February, its last day, still
// pays 30.
test.each([
  ['2027-02-10', '2020-01-01', '', 30],
  ['2027-02-10', '2027-02-16', '', 15],
  ['2027-02-10', '', '2027-02-12', 12],
  ['2027-02-10', '', '2027-02-28', 30],
  ['2027-02-10', '2027-02-03', '2027-02-12', 10],
  ['2027-02-10', '', '2027-01-31', 0],
  ['2027-02-10', '2027-03-01', '', 0],
])('in the month of %s, whoever works from %s until %s is paid for %i days', (day, from, until, days) => {
  expect(daysPaid(day, from, until)).toBe(days)
})
