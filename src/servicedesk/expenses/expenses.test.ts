/*
 * Pins down the rules around expense reports: how long a visit can be claimed, which complaint a
 * form gets, what is sent for each means of transport, how a distance is found, and how a
 * selection survives a change of page. Most cases call plain functions with fixed input. The
 * distance test replaces the globals `route` and `fetch`, and the selection test runs its hook
 * through `renderHook`.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useReportSelection } from '@/servicedesk/expenses/useReportSelection'
import { measureTrip } from '@/shell/places/tripDistance'
import {
  EMPTY_EXPENSE,
  type ExpenseForm,
  emptyExpense,
  endsFor,
  expenseBody,
  expenseComplaint,
} from '@/shell/visits/expenses/expenseForm'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { puedeRendir } from '@/shell/visits/expenses/puedeRendir'

// Puts back the globals that the distance test replaces, so that its stubs don't reach other
// tests.
afterEach(() => vi.unstubAllGlobals())

/**
 * In milliseconds, as dates count: 71.6 hours are 257,760,000.
 */
const HOUR = 3_600_000
/**
 * A complete place, with address and location. It serves as start and as end, which is why both
 * carry the same coordinates in the expected body.
 */
const place = { address: 'Prat 1', location: { lat: -33.45, lng: -70.6 } }

// The limit itself still counts as open: 72 hours pass, 72.4 don't. Hours are told whole, so the
// 0.4 left at 71.6 reads as 0, and 72.4 reads as 72.
it.each([
  [71.6, true, 'Disponible por 0 horas más'],
  [72, true, 'Disponible por 0 horas más'],
  [72.4, false, 'Han pasado 72 horas desde el cierre (máximo 72hs)'],
])('a visit closed %s hours ago', (hours, isOpen, message) => {
  // A fixed present, handed in as an argument, keeps the result independent of the clock.
  const now = Date.parse('2025-03-07T12:00:00Z')
  // The closing time goes in as `fecha` while `fecha_cierre` is null, so these cases also hold the
  // fallback from one field to the other.
  const closed = new Date(now - hours * HOUR).toISOString()
  expect(puedeRendir({ fecha_cierre: null, fecha: closed }, now)).toMatchObject({ isOpen, message })
  expect(puedeRendir({}, now)).toMatchObject({ isOpen: false, message: 'Sin fecha de cierre' })
})

// Each row names only the fields that matter and is laid over EMPTY_EXPENSE; undefined means there
// is no complaint. A toll of '0' counts as not entered, and a description of one blank as missing.
// The bus rows give no places and still get as far as the fare and the description.
it.each<[string, Partial<ExpenseForm>, string | undefined]>([
  [
    'an address without its place',
    { start: { address: 'Prat 1', location: null }, end: place },
    'Debe seleccionar la dirección de inicio con ubicación válida',
  ],
  ['no way back', { start: place }, 'Debe seleccionar la dirección de fin con ubicación válida'],
  [
    'a toll of nothing',
    { start: place, end: place, hasToll: true, toll: '0' },
    'Debe ingresar el monto del peaje',
  ],
  ['no fare', { transport: 'bus' }, 'Debe ingresar el monto del viaje'],
  [
    'a trip without a name',
    { transport: 'bus', fare: '700', kind: 'otro', description: ' ' },
    'Debe especificar el tipo de rendición',
  ],
  ['all that is needed', { start: place, end: place, toll: '' }, undefined],
])('judges a report with %s', (_, fields, complaint) =>
  expect(expenseComplaint({ ...EMPTY_EXPENSE, ...fields })).toBe(complaint),
)

it('offers the merchant where the trip led, and leaves what somebody entered', () => {
  const empty = { address: '', location: null }
  const report = emptyExpense(place)
  expect(report).toMatchObject({ start: empty, end: place })
  // On a 'retorno' the merchant moves from the end to the start, and the end becomes empty. The
  // next case starts from 'Bodega', which somebody entered, and comes back unchanged.
  expect(endsFor('retorno', report, place)).toEqual({ start: place, end: empty })
  const entered = { start: { ...place, address: 'Bodega' }, end: place }
  expect(endsFor('retorno', entered, place)).toEqual(entered)
})

it('sends what belongs to the means of transport, and nothing else', () => {
  // Toll and fare are both filled in, so a field that slips into the wrong means of transport
  // makes the strict comparisons below fail.
  const form: ExpenseForm = { ...EMPTY_EXPENSE, start: place, end: place, toll: '900', fare: '700' }
  const fields = (changes: Partial<ExpenseForm>, kilometres: number, minutes: number | null) => {
    const distance = { kilometres, minutes, source: 'google' }
    // A plain object lets `toEqual` compare the whole set of keys. If a key came twice, only its
    // last value would remain.
    return Object.fromEntries(expenseBody({ ...form, ...changes }, { incidenteId: 106 }, 1, distance))
  }
  const common = {
    qpl_incidente_id: '106',
    numero_visita: '1',
    tipo_rendicion: 'atencion',
    observaciones: '',
  }
  // A bus trip carries its fare alone: the places, the toll and the measured 4 kilometres are left
  // out.
  expect(fields({ transport: 'bus' }, 4, 9)).toEqual({
    ...common,
    tipo_transporte: 'bus',
    monto_viaje: '700',
  })
  // By car the fare is dropped. Zero kilometres and null minutes send no distance fields, and the
  // toll of 900 stays out because `hasToll` is off.
  expect(fields({}, 0, null)).toEqual({
    ...common,
    tipo_transporte: 'auto',
    direccion_inicio: 'Prat 1',
    latitud_inicio: '-33.45',
    longitud_inicio: '-70.6',
    direccion_fin: 'Prat 1',
    latitud_fin: '-33.45',
    longitud_fin: '-70.6',
    tiene_peaje: '0',
    uso_autopista: '0',
  })
  expect(fields({ hasToll: true }, 4.2, 9)).toMatchObject({
    monto_peaje: '900',
    kilometros_google: '4.2',
    tiempo_estimado_minutos: '9',
  })
})

it('measures a straight line where the route service has no answer', async () => {
  vi.stubGlobal('route', (name: string) => `/${name}`)
  // The service answers properly but reports no success, so this covers a route that wasn't found,
  // not a broken connection.
  const fetch = vi.fn().mockResolvedValue(Response.json({ success: false }))
  vi.stubGlobal('fetch', fetch)
  const distance = await measureTrip({ lat: -33.45, lng: -70.66 }, { lat: -33.04, lng: -71.62 }, true)
  expect(distance).toMatchObject({ minutes: null, source: 'haversine' })
  // With 0 digits, `toBeCloseTo` accepts a difference of less than half a kilometre.
  expect(distance.kilometres).toBeCloseTo(100.4, 0)
  // The third argument of `measureTrip` is sent reversed: true, for using highways, becomes
  // `avoid_highways: false`.
  expect(JSON.parse(fetch.mock.calls[0]![1].body)).toMatchObject({ mode: 'driving', avoid_highways: false })
})

it('keeps reports of other pages chosen with what they wait for, and lets go of them too', () => {
  const page = [
    { id: 1, estado: 'pendiente' },
    { id: 2, estado: 'aprobado' },
  ] as ExpenseReportRecord[]
  const { result, rerender } = renderHook(rows => useReportSelection(rows), { initialProps: page })
  act(() => result.current.selection.setAll([1, 2], true))
  // Report 1 leaves the page but stays pending, from what was remembered when it was chosen.
  // Report 2 is now paid, and the row on show outweighs the remembered 'payment', so it is no
  // longer unpaid although it is still chosen.
  rerender([{ ...page[1]!, pagado: true }])
  expect(result.current).toMatchObject({ pending: [1], unpaid: [] })
  // Report 1 can be let go although its row is no longer on the page.
  act(() => result.current.selection.setAll([1, 2], false))
  expect(result.current.selection.ids).toEqual([])
})
