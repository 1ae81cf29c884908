/*
 * Pins down the texts, day filters and map links that a technician's work list is built from. Most
 * cases are tables of input and expected output, run through small helpers that fill in a row or
 * take a link apart. The dates are mostly written as the server might send them, with or without a
 * time, and include free text that is no date at all.
 */
import { describe, expect, it } from 'vitest'
import { urlMapaEmbebido, urlWaze } from '@/servicedesk/technician/routeLinks'
import { formatVentanaVisita, textoProximaVisita } from '@/servicedesk/technician/visitTexts'
import type { WorkListRow } from '@/servicedesk/technician/workListRow'
import { addressOf, plannedDate, plannedText } from '@/servicedesk/technician/workRowTexts'
import { type DayFilter, fitsDay } from '@/shell/visits/dayFilter'

/**
 * Supplies the two fields given here as defaults, so a case names just what it is about. Fields
 * are spread last, which lets a case turn the row into a 'tarea'.
 */
const row = (fields: Partial<WorkListRow>): WorkListRow => ({ _tipo: 'incidente', id: 1, ...fields })
const hours = { hora_inicio_2: '10:00:00', hora_fin_2: '12:30:00' }

describe('a row of the work list', () => {
  // For an incident the cases expect the agreed dates to win over fecha_programada, and a third
  // date to be ignored. A task goes by fecha_programada alone. Hours appear when both ends are
  // known: 10:00:00 and 12:30:00 give (10:00 - 12:30), while a start without an end gives no
  // brackets. Text that can't be read as an ISO date stays as written.
  it.each<[Partial<WorkListRow>, string | undefined]>([
    [{ fecha_agendamiento_2: '2025-03-07', ...hours }, '7 mar 2025 (10:00 - 12:30)'],
    [{ fecha_agendamiento_2: '2025-03-07', hora_inicio_2: '10:00' }, '7 mar 2025'],
    [{ fecha_agendamiento_1: '2025-03-07 00:00:00', fecha_programada: '2025-01-01' }, '7 mar 2025'],
    [{ fecha_agendamiento_2: '07/03/2025', ...hours }, '07/03/2025 (10:00 - 12:30)'],
    [{ fecha_agendamiento_2: 'Lunes a viernes', ...hours }, 'Lunes a viernes (10:00 - 12:30)'],
    [{ fecha_agendamiento_3: '2025-03-07' }, undefined],
    [{ _tipo: 'tarea', fecha_programada: '2025-03-07', fecha_agendamiento_1: '2025-01-01' }, '7 mar 2025'],
    [{ _tipo: 'tarea', fecha_agendamiento_1: '2025-01-01' }, undefined],
  ])('is planned for %j', (fields, text) => expect(plannedText(row(fields))).toBe(text))

  // The district and region may be plain strings or records with a nombre. Without a street the
  // area moves up into main and leaves area empty, and a validated address wins over dir_concat.
  it.each<[Partial<WorkListRow>, string, string]>([
    [
      { dir_concat: 'Prat 1', comuna: { nombre: 'Ñuñoa', region: { nombre: 'Metropolitana' } } },
      'Prat 1',
      'Ñuñoa, Metropolitana',
    ],
    [{ direccion: 'Prat 1', comuna: 'Ñuñoa', region: 'Metropolitana' }, 'Prat 1', 'Ñuñoa, Metropolitana'],
    [{ comuna: 'Ñuñoa', region: { nombre: 'Metropolitana' } }, 'Ñuñoa, Metropolitana', ''],
    [{ direccion_validada: 'Prat', local_validado: '5', dir_concat: 'x' }, 'Prat 5', ''],
  ])('lies at %j', (fields, main, area) => expect(addressOf(row(fields))).toEqual({ main, area }))

  it('falls into the days of the technician’s own calendar', () => {
    // Late in the evening it is tomorrow already by universal time.
    const today = new Date(2025, 2, 31, 23, 30)
    // Returns the names of the filters that accept the day, in the order of this list, so one
    // comparison also proves that the other filters reject it.
    const fits = (day: string | undefined) =>
      (['hoy', 'manana', 'semana', 'sin_coordinar', 'vencidos'] satisfies DayFilter[]).filter(filter =>
        fitsDay(plannedDate(row({ fecha_agendamiento_1: day })), filter, today),
      )
    expect(fits('2025-03-31')).toEqual(['hoy', 'semana'])
    expect(fits('2025-04-01')).toEqual(['manana', 'semana'])
    // 31 March 2025 is a Monday, so 7 April is exactly seven days later and already outside
    // 'semana'.
    expect(fits('2025-04-07')).toEqual([])
    expect(fits('2025-03-30')).toEqual(['vencidos'])
    // Weekday names are a plan without a date: they match no dated filter, yet they don't count as
    // uncoordinated, as an undefined day does.
    expect(fits('lunes,martes')).toEqual([])
    expect(fits(undefined)).toEqual(['sin_coordinar'])
  })
})

it.each([
  ['lunes,miercoles', '09:00', '18:00', 'Lunes, Miercoles de 09:00 a 18:00'],
  ['2025-03-07 00:00:00', '10:00:00', '', 'vie, 7 mar de 10:00 a 00:00'],
  ['7/3/2025', '10:00', '11:00', 'vie, 7 mar de 10:00 a 11:00'],
  ['por confirmar', '', '', 'por confirmar de 00:00 a 00:00'],
  ['', '10:00', '11:00', ''],
])('writes the window %s from %s to %s', (day, from, until, text) =>
  expect(formatVentanaVisita(day, from, until)).toBe(text),
)

it('names the visit that comes next', () => {
  const second = { fecha_agendamiento_2: '2025-03-05', hora_inicio_2: '09:00:00' }
  expect(textoProximaVisita({ ...second, hora_fin_2: '13:00:00' })).toBe(
    'miércoles, 5 de marzo de 2025 (09:00 - 13:00)',
  )
  expect(textoProximaVisita(second)).toBe('miércoles, 5 de marzo de 2025')
  expect(textoProximaVisita({ fecha_agendamiento_3: '2025-03-05' })).toBeUndefined()
})

it('finds the way from where the technician is, or from wherever the map thinks he is', () => {
  const place = {
    dir_concat: 'Prat 1',
    local_validado: '5',
    comuna: { nombre: 'Arica' },
    region: { nombre: 'XV' },
  }
  // Reads the parameters back decoded, so these comparisons don't depend on how spaces and commas
  // are escaped.
  const query = (address: string) => Object.fromEntries(new URL(address).searchParams)
  const directions = (from?: { latitud: number; longitud: number }) =>
    urlMapaEmbebido(place, { key: 'k', directions: { from, mode: 'driving' } })
  expect(query(urlMapaEmbebido(place, { key: 'k' }))).toEqual({
    key: 'k',
    q: 'Prat 1, 5, Arica, XV, Chile',
    zoom: '16',
  })
  // Checked on the raw address, because decoding would turn the plus sign into a space. With no
  // position given, the origin is the map's own idea of the current location.
  expect(directions()).toContain('origin=current+location&')
  expect(directions({ latitud: -18.5, longitud: -70.3 })).toContain('origin=-18.5,-70.3&')
  expect(query(urlWaze(place))).toEqual({ q: 'Prat 1, Arica, Chile' })
})
