/*
 * Checks the history texts for reporting time, result and date, on rows that are closed a given
 * number of hours before a fixed moment.
 */
import { expect, it } from 'vitest'
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import { closingDate, hoursToReport, resultOf } from '@/servicedesk/technician/history/historyTexts'

/**
 * Passed to hoursToReport as its clock, so the results don't depend on when the tests run.
 */
const NOW = Date.parse('2025-03-07T15:00:00Z')
/**
 * The overrides are spread last, so a case can replace the type or take away the closing date.
 */
const closed = (hours: number, more: Partial<HistoryRow> = {}): HistoryRow => ({
  _tipo: 'tarea',
  id: 1,
  fecha_cierre: new Date(NOW - hours * 3_600_000).toISOString(),
  ...more,
})

// Closed 10 hours ago leaves 72 - 10 = 62. After 71.6 hours the remaining 0.4 is given as 0 and
// still counts as open; after 72.1 it is over.
it.each([
  [closed(10), 62],
  [closed(71.6), 0],
  [closed(72.1), undefined],
  [closed(10, { tiene_rendicion: true }), undefined],
  [closed(10, { _tipo: 'incidente' }), undefined],
  [closed(10, { fecha_cierre: null }), undefined],
])('offers the trip of %j for %s hours more', (row, hours) => expect(hoursToReport(row, NOW)).toBe(hours))

// The third case shows that an incident's estado is ignored: only its last visit's result counts.
it.each<[Partial<HistoryRow>, string]>([
  [{ _tipo: 'tarea', estado: 'en_espera' }, '⏳ Debo Volver'],
  [{ _tipo: 'tarea', estado: 'cancelado' }, 'Cancelada'],
  [{ _tipo: 'incidente', estado: 'finalizado' }, '-'],
  [{ _tipo: 'incidente', resultado_ultima_visita: 'parcial' }, '⚠️ Parcial'],
])('%j ended as %s', (row, label) => expect(resultOf(closed(1, row)).label).toBe(label))

it('dates a record by its closing, else by its last change', () => {
  expect(closingDate(closed(0))).toBe('07/03/25')
  expect(closingDate(closed(0, { fecha_cierre: null, updated_at: '2025-03-05T15:00:00Z' }))).toBe('05/03/25')
  expect(closingDate(closed(0, { fecha_cierre: null }))).toBe('-')
})
