/*
 * Pins down the labels, badge classes, dates and map links built for incidents, mostly as tables
 * of input and expected output. Colours are compared through `TONES` and `SOLID_TONES`, so a
 * changed class there does not break a case, while a changed choice of tone does. The cases about
 * visit windows depend on the clock and therefore use days far in the past or future, or
 * `today()`.
 */
import { expect, it } from 'vitest'
import { today } from '@/lib/format'
import type { Location, VisitWindows } from '@/servicedesk/model/incident'
import {
  buildMapsLink,
  formatEstadoIncidente,
  formatFechaAgendamiento,
  formatFechaHora,
  getEstadoIncidenteClase,
  parseEstadoConDetalle,
  siguienteFechaAgendamiento,
} from '@/servicedesk/model/incidenteFormatters'
import {
  getEstadoBadgeClass,
  getEstadoCierreLabel,
  getEstadoLabel,
  getEstadoTecnicoLabel,
} from '@/servicedesk/model/QPLEstados'
import { SOLID_TONES, TONES } from '@/servicedesk/model/tones'

// The labels are worked out while the table is built, so a function that throws here stops the
// whole file from loading instead of failing one case.
it.each([
  [getEstadoLabel(''), 'Sin Estado'],
  [getEstadoLabel('escalado_qpl'), 'Escalado QPL'],
  [getEstadoLabel('en_ruta'), 'En Ruta'],
  [getEstadoLabel('toString'), 'ToString'],
  [getEstadoLabel('visita_reagendada'), 'Visita Reagendada'],
  [getEstadoBadgeClass('visita_reagendada'), TONES.muted.badge],
  [getEstadoTecnicoLabel(null), 'Sin Asignar'],
  [getEstadoTecnicoLabel('en_camino'), 'En Camino'],
  [getEstadoCierreLabel(null), 'DESCONOCIDO'],
  [getEstadoCierreLabel('cerrado', 'sin_exito'), 'Cerrado - Sin Éxito'],
  [getEstadoCierreLabel('cerrado', 'irrecuperable'), 'Cerrado'],
])('names states: %s', (label, expected) => expect(label).toBe(expected))

// Each row holds a whole argument list, which is spread into the call; the cast keeps these lists
// of different lengths typed as parameters.
it.each([
  [['cerrado', 'terreno_con_exito'], 'Terreno Con Éxito'],
  [['cerrado', 'proveedor_sin_exito'], 'Proveedor Sin Éxito'],
  [['cerrado'], 'Cerrado'],
  [['En Proceso []'], 'En Proceso'],
  [['asignado_proveedor', null, { razon_social: 'Redes SpA' }], 'Asignado a Redes SpA'],
  [['asignado_proveedor'], 'Asignado Proveedor'],
  [['terreno_con_exito', null, null, true], 'Terreno Con Éxito ✓'],
] as [Parameters<typeof formatEstadoIncidente>, string][])('shows the state of %j', (state, label) =>
  expect(formatEstadoIncidente(...state)).toBe(label),
)

it('never paints a failure in the colour of success', () => {
  const { success, error } = SOLID_TONES
  expect(parseEstadoConDetalle('cerrado [exitoso]')).toEqual({ label: 'Cerrado - exitoso', class: success })
  // "sin éxito" contains "éxito", so looking for words of success alone would paint this green.
  expect(parseEstadoConDetalle('cerrado [Sin Éxito]')).toEqual({ label: 'Cerrado - Sin Éxito', class: error })
  // A detail that matches neither list of words counts as a failure.
  expect(parseEstadoConDetalle('cerrado [Incomunicable]').class).toBe(error)
  expect(parseEstadoConDetalle('coordinado [por bot]').label).toBe('Coordinado - por bot')
  // Empty brackets hold no detail, so the text is labelled whole.
  expect(parseEstadoConDetalle('cerrado []').label).toBe('Cerrado []')
  expect(getEstadoIncidenteClase('cerrado', 'terreno_sin_exito')).toBe(TONES.rose.badge)
  // A result without a tone of its own gets the success badge.
  expect(getEstadoIncidenteClase('cerrado', 'escalado_qpl')).toBe(TONES.success.badge)
})

// Covers the forms in turn: nothing, lists of weekdays, one weekday, text with hours in brackets,
// dates, a day that does not exist, and free text.
it.each([
  ['', '-'],
  ['viernes, martes,lunes', 'Lu - Ma - Vi'],
  ['miércoles, jueves', 'Ju'],
  ['Sabado', 'Sa'],
  ['lunes - viernes (09:00 a 13:00)', 'lunes'],
  ['2025-03-07', '7/3/2025'],
  ['2025-03-07T10:00', '7/3/2025'],
  ['2025-03-07 10:00:00', '2025-03-07 10:00:00'],
  ['2025-02-31', 'Fecha inválida: 2025-02-31'],
  ['por confirmar', 'por confirmar'],
])('shows the agreed day "%s" as "%s"', (value, text) => expect(formatFechaAgendamiento(value)).toBe(text))

it('shows moments in local time', () => {
  expect(formatFechaHora('2025-03-05 09:07')).toBe('05/03/2025 09:07')
  expect(formatFechaHora('pronto')).toBe('-')
})

/**
 * Fills the windows from 1 upwards in the order given, without hours, so each dated one lasts
 * until 23:59.
 */
const allTaken = (...days: string[]): VisitWindows =>
  Object.fromEntries(days.map((day, index) => [`fecha_agendamiento_${index + 1}`, day]))

// With window 3 current and 4 taken, the free windows 1 and 2 are not offered. When all four are
// taken, 2020-05-01 in window 4 comes before 2020-05-02 in window 2. An end at 00:00 makes a visit
// of today already over.
it.each<[VisitWindows, string | undefined, string]>([
  [{ fecha_agendamiento_1: 'x', fecha_agendamiento_3: 'x' }, undefined, '2'],
  [{ fecha_agendamiento_1: 'x', fecha_agendamiento_2: 'x', fecha_agendamiento_3: 'x' }, undefined, '4'],
  [{ fecha_agendamiento_3: 'x' }, '2', '4'],
  [{ fecha_agendamiento_4: 'x' }, '3', '3'],
  [{}, '4', '4'],
  [allTaken('2099-01-01', '2020-05-02', 'lunes', '2020-05-01'), undefined, '4'],
  [allTaken('2099-01-01', '2020-05-02', 'lunes', '2020-05-03'), undefined, '2'],
  [{ ...allTaken('2099-01-01', 'lunes', today(), '2099-01-01'), hora_fin_3: '00:00:00' }, undefined, '3'],
])('after %j and window %s comes %s', (windows, current, next) =>
  expect(siguienteFechaAgendamiento(windows, current)).toBe(next),
)

it.each<[string, Location, string]>([
  [
    'a confirmed address',
    {
      direccion_validada: 'Av. Matta',
      numero_validado: '1190',
      comuna_validada: 'Santiago',
      region_validada: 'RM',
    },
    'Av. Matta 1190, Santiago, RM, Chile',
  ],
  [
    'the address as received',
    { dir_concat: 'Matta 1190', comuna: { nombre: 'Santiago' }, region: { nombre: 'Metropolitana' } },
    'Matta 1190, Santiago, Metropolitana, Chile',
  ],
  [
    'a commune in plain text',
    { dir_concat: 'Matta 1190', comuna: 'X', ciudad: 'Santiago' },
    'Matta 1190, Santiago, Chile',
  ],
])('leads to %s', (_, place, address) => {
  // Reading the parameter back through `URL` undoes the encoding, so the address can be compared
  // as plain text.
  expect(new URL(buildMapsLink(place, true)).searchParams.get('destination')).toBe(address)
  expect(new URL(buildMapsLink(place)).searchParams.get('q')).toBe(address)
})
