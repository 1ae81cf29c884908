/*
 * Pins the wording and grouping of the chat helpers to a clock that stands still. Every test runs
 * with the same faked present, so labels that depend on today can be written out as fixed strings;
 * real timers return after each one. The cases sit mostly at borders: minutes to hours, days to
 * dates, midnight, and missing values.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  attachmentPreviewLabel,
  formatDayLabel,
  formatRelativeTime,
  getInitials,
  getUnreadCount,
  groupMessagesByDay,
} from '@/messaging/thread/chatHelpers'

/**
 * Months count from 0, so this is 12 March, at 15:00 local time.
 */
const NOW = new Date(2025, 2, 12, 15, 0)
beforeEach(() => void vi.useFakeTimers({ now: NOW }))
afterEach(() => void vi.useRealTimers())

// A time in the future has a negative age and still reads "ahora". An hour short of seven days
// rounds down to 6d; at exactly seven days the date takes over, 5 March as "05-03".
it.each([
  [-5, 'ahora'],
  [0.9, 'ahora'],
  [59, '59m'],
  [60, '1h'],
  [7 * 24 * 60 - 60, '6d'],
  [7 * 24 * 60, '05-03'],
  [Number.NaN, ''],
])('says that something was %s minutes ago', (minutes, expected) =>
  expect(formatRelativeTime(NOW.getTime() - minutes * 60_000)).toBe(expected),
)

it('names days by the calendar', () => {
  // The first two are two minutes apart but on either side of midnight, so elapsed hours can't
  // decide the name.
  const days = [new Date(2025, 2, 12, 0, 1), new Date(2025, 2, 11, 23, 59), new Date(2025, 2, 3), null]
  expect(days.map(formatDayLabel)).toEqual(['Hoy', 'Ayer', 'lunes, 3 de marzo', ''])
})

it('begins a group with every change of the day, also back to one that was there', () => {
  const on = (id: number, day: number, hour = 12) => ({
    id,
    conversacion_id: 1,
    created_at: new Date(2025, 2, day, hour).toISOString(),
  })
  // Message 4 returns to 3 March after a message of the 4th and must open a third group instead of
  // joining the first.
  const groups = groupMessagesByDay([on(1, 3), on(2, 3, 23), on(3, 4), on(4, 3)])
  expect(groups.map(({ fecha, mensajes }) => [fecha, mensajes.map(({ id }) => id)])).toEqual([
    ['lunes, 3 de marzo', [1, 2]],
    ['martes, 4 de marzo', [3]],
    ['lunes, 3 de marzo', [4]],
  ])
})

it.each([
  ['ana', 'A'],
  ['Ana María Pérez', 'AM'],
  ['  ', '?'],
  [null, '?'],
])('shortens %s', (name, expected) => expect(getInitials(name)).toBe(expected))

// Both people have the number 4, in different fields: a number alone doesn't identify anybody.
it('counts what one person has not read, by his kind', () => {
  const participantes = [
    { id: 1, usuario_id: 4, mensajes_no_leidos: 2 },
    { id: 2, usuario_cliente_id: 4, mensajes_no_leidos: 7 },
  ]
  expect(getUnreadCount({ participantes }, 4)).toBe(2)
  expect(getUnreadCount({ participantes }, 4, 'usuario_cliente_id')).toBe(7)
  expect(getUnreadCount({ participantes }, 9)).toBe(0)
  expect(getUnreadCount({}, 4)).toBe(0)
})

// "toString" exists on every plain object, so a careless lookup by name would find a function
// instead of falling back to the general label.
it('names files, known and unknown', () =>
  expect(['ubicacion', 'toString', null].map(attachmentPreviewLabel)).toEqual([
    '📍 Ubicación',
    '📎 Archivo',
    '📎 Archivo',
  ]))
