/*
 * Lays each row's settings over the usual ones, with the year fixed at 2026.
 */
import { expect, test } from 'vitest'
import { ticketNumber, USUAL_NUMBERING } from '@/support/model/numbering'

// 'st-1' becomes ST1 before 42 follows; a prefix of signs alone leaves just the number.
test.each([
  [{}, 1, 'ST0000001'],
  [
    { ticket_prefijo: 'QPL', ticket_separador: '-', ticket_incluir_anio: true, ticket_padding: 3 },
    1,
    'QPL-2026-001',
  ],
  [{ ticket_prefijo: 'st-1', ticket_padding: 0 }, 42, 'ST142'],
  [{ ticket_prefijo: '', ticket_padding: 2 }, 123, 'ST123'],
  [{ ticket_prefijo: '¿?', ticket_padding: 0 }, 7, '7'],
])('%j numbers ticket %i as %s', (settings, sequence, expected) => {
  expect(ticketNumber({ ...USUAL_NUMBERING, ...settings }, sequence, 2026)).toBe(expected)
})
