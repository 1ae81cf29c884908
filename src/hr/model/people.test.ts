/*
 * Checks small calculations about staff against tables of inputs and expected results: length of
 * service, file sizes, weekly hours by date, pay from visits and bonuses, and the right to write a
 * field. The functions are called directly, without rendering or a server.
 */
import { expect, test } from 'vitest'
import { receiptSize, totalToPay, worthOf } from '@/hr/model/billing'
import { CHOICES, choiceOf, mayWrite, seniority } from '@/hr/model/employeeChoices'
import { fullWeek } from '@/hr/model/payroll'

/**
 * Counts back from the present moment, so the expected texts hold on whatever day the tests run; a
 * negative number gives a future date.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000)

test.each([
  [daysAgo(366.3), '1 años, 0 meses'],
  [daysAgo(400), '1 años, 1 meses'],
  [daysAgo(3), '0 años, 0 meses'],
  [daysAgo(-20), '-'],
  [null, '-'],
])('who began on %s has been here %s', (start, text) => expect(seniority(start)).toBe(text))

test.each([
  [0, '-'],
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1_572_864, '1.5 MB'],
])('%s bytes read %s', (bytes, text) => expect(receiptSize(bytes)).toBe(text))

test.each([
  ['2024-04-25', 45],
  ['2026-04-25', 44],
  ['2026-04-26', 42],
  ['2030-01-01', 40],
])('on %s a full week has %i hours', (day, hours) => expect(fullWeek(day)).toBe(hours))

test('only successful visits pay, those without a price by the flat value', () => {
  const visitas = [
    { resultado: 'exitoso', monto_visita: 9000 },
    { resultado: 'exitoso', monto_visita: 0 },
    { resultado: 'sin_exito', monto_visita: 9000 },
  ]
  const bonos = [{ id: 1, mes: 3, anio: 2025, monto: 25_000, motivo: 'Zona' }]
  // 9000 for the priced visit, 6000 flat for the one at 0, nothing for the failed one, plus the
  // bonus of 25,000, makes 40,000.
  expect(totalToPay({ monto_visitas: worthOf(visitas, 6000), bonos })).toBe(40_000)
})

test('each field has its right, and older words are known', () => {
  const rights = { canEdit: true, canEditPrevisional: false, canEditSalario: false }
  const fields = ['anexo_telefono', 'id_afp', 'sueldo_base']
  expect(fields.map(field => mayWrite(field, rights))).toEqual([true, false, false])
  expect(choiceOf(CHOICES.tipo_sueldo, 'Mensual')?.value).toBe('mensual')
})
