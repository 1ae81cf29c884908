/*
 * Checks that changing either select of MonthPicker reports the expected month at once, with the
 * clock held in January 2027. A row gives the month shown, the select to change, its new value and
 * the month that onChange should receive.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { MonthPicker } from '@/hr/billing/MonthPicker'

afterEach(() => vi.useRealTimers())

test.each([
  ['last month, in January', { mes: 1, anio: 2027 }, 'Mes', '12', { mes: 12, anio: 2026 }],
  ['an earlier month of an earlier year', { mes: 5, anio: 2026 }, 'Mes', '12', { mes: 12, anio: 2026 }],
  [
    'this year, from a month that it has yet to see',
    { mes: 12, anio: 2026 },
    'Año',
    '2027',
    { mes: 1, anio: 2027 },
  ],
  ['an earlier year', { mes: 1, anio: 2027 }, 'Año', '2025', { mes: 1, anio: 2025 }],
])('%s can be chosen at once', (_, shown, select, value, chosen) => {
  // Midday in the middle of the month keeps the date in January 2027 whatever the machine's time
  // zone.
  vi.useFakeTimers({ now: new Date('2027-01-15T12:00:00-03:00') })
  const choose = vi.fn()
  render(<MonthPicker {...shown} onChange={choose} />)
  fireEvent.change(screen.getByLabelText(select), { target: { value } })
  expect(choose).toHaveBeenCalledWith(chosen)
})
