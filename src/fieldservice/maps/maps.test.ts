/*
 * Checks the helpers behind the maps without drawing a map: which records get a place, how filters
 * thin them out, what a marker contains, and how colours, identities, trails and the opening view
 * come about. The records are built by `at`, and no state passes from test to test.
 */
import { expect, test } from 'vitest'
import { colorForUser, priorityColour, stateOf, stateSymbol } from '@/fieldservice/maps/colours'
import { identityOf, type MapLocationRecord } from '@/fieldservice/maps/mapRecord'
import { markerElement } from '@/fieldservice/maps/markerElements'
import { placed } from '@/fieldservice/maps/placed'
import { buildTrails, initialViewBySpread } from '@/fieldservice/maps/trails/trails'
import { userPhotoUrl } from '@/fieldservice/maps/userPhotoUrl'

/**
 * The cast lets tests pass coordinates the type forbids. A record is a person unless `rest` says
 * otherwise.
 */
const at = (latitud: unknown, longitud: unknown, rest: Partial<MapLocationRecord> = {}) =>
  ({ tipo_ubicacion: 'usuario', latitud, longitud, ...rest }) as MapLocationRecord

test('only what has two numbers gets a place, under either name', () => {
  // Two of the five remain. Numbers written as text count, the English names fill in for missing
  // Spanish ones, and blank strings must not become 0, as Number('') would make them.
  const places = placed(
    [
      at('-33.45', -70.6),
      at('norte', -70.6),
      at(null, null),
      at(undefined, undefined, { latitude: '-33', longitude: '-70' }),
      at('', ' '),
    ],
    {},
    'spanish',
  )
  expect(places.map(place => place.at)).toEqual([
    { lat: -33.45, lng: -70.6 },
    { lat: -33, lng: -70 },
  ])
  const both = at(1, 1, { latitude: 2, longitude: 2 })
  expect(placed([both], {}, 'english')[0]!.at).toEqual({ lat: 2, lng: 2 })
})

test.each([
  [{}, 4],
  [{ usuarios: false }, 3],
  [{ en_ruta: false }, 3],
  [{ en_ruta: false, usuarios: false, cancelado: false }, 1],
])('filters %j leave %i', (filters, count) => {
  // The "bodega" record is neither person nor ticket, so no filter removes it: it is the 1 left in
  // the last case, even with en_ruta off.
  const records = [
    at(1, 1),
    at(1, 2, { tipo_ubicacion: 'ticket', estado: 'en_ruta' }),
    at(1, 3, { tipo_ubicacion: 'ticket', estado: 'cancelado' }),
    at(1, 4, { tipo_ubicacion: 'bodega', estado: 'en_ruta' }),
  ]
  expect(placed(records, filters, 'spanish')).toHaveLength(count)
})

test('markers at the same spot stand apart', () => {
  const places = placed([at(1, 1), at(1, 1), at(1, 1)], {}, 'spanish')
  expect(new Set(places.map(({ aside }) => aside)).size).toBe(3)
})

test('names are text on a marker, whatever stands in them', () => {
  const hostile = '<img src=x onerror=alert(1)>'
  const ticket = at(1, 1, { tipo_ubicacion: 'ticket', numero_ticket: hostile })
  expect(markerElement(ticket, []).querySelector('img')).toBeNull()
  expect(markerElement(ticket, [])).toHaveTextContent(hostile)
  // With no number and no matching state configured, the record's own state text names the marker.
  const unnumbered = at(1, 1, { tipo_ubicacion: 'ticket', estado: 'cancelado', estado_texto: 'Cancelado' })
  expect(markerElement(unnumbered, [])).toHaveTextContent('🎫Cancelado')
})

test('unknown names have their usual colour and sign', () => {
  // Plain objects inherit "constructor" and "toString", so a bare lookup in a table would find a
  // function instead of the default.
  expect(priorityColour('constructor').bg).toBe('#EAB308')
  expect(stateSymbol('toString')).toBe('🎫')
  const states = [{ value: 'pausado', label: 'En pausa', color: 'fucsia' }]
  expect(stateOf(at(1, 1, { estado: 'pausado' }), states)).toMatchObject({
    label: 'En pausa',
    colour: { bg: '#3B82F6' },
  })
  // The hues fit 137.508 degrees per id, modulo 360: id 2 gives 275.016, id 3 gives 412.524 and so
  // 52.524. The pattern leaves room for float rounding.
  expect([0, 2, 3].map(id => colorForUser(id).primary)).toEqual([
    '#3B82F6',
    'hsl(275.016, 70%, 45%)',
    expect.stringMatching(/^hsl\(52\.52\d*, 70%, 45%\)$/),
  ])
})

test('no name leaves without an avatar service', () => {
  const person = { nombre: 'Ana & Co', apellido: null }
  expect(userPhotoUrl(person)).toBeUndefined()
  expect(userPhotoUrl(person, 'https://avatars.test/')).toBe(
    'https://avatars.test/api/?name=Ana%20%26%20Co%20&size=32&background=random&color=fff&bold=true',
  )
})

test('a record keeps its identity from feed to feed', () => {
  // The records' own ids differ, 90 and 91, but both give usuario:5, since the person's id goes
  // first.
  expect(identityOf(at(1, 1, { id: 90, user_id: 5 }))).toBe(identityOf(at(2, 2, { id: 91, user: { id: 5 } })))
  expect(identityOf(at(1, 1, { id: 5, tipo_ubicacion: 'ticket' }))).not.toBe(
    identityOf(at(1, 1, { user_id: 5 })),
  )
})

test('trails follow time, and leave out what has no place', () => {
  const fix = (user_id: number, latitud: unknown, tracked_at: string) =>
    at(latitud, -70, { user_id, tracked_at })
  // 08:30 at -03:00 is 11:30 UTC, so it comes before 12:00Z though it stands later in the feed.
  // Person 17 has one usable fix and gets no trail.
  const feed = [
    fix(18, -33.2, '2025-03-07T12:00:00Z'),
    fix(18, -33.1, '2025-03-07T08:30:00-03:00'),
    fix(17, -33.5, '2025-03-07T10:00:00Z'),
    fix(17, null, '2025-03-07T11:00:00Z'),
    fix(1, -33.3, '2025-03-07T10:00:00Z'),
    fix(1, '-33.4', '2025-03-07T11:00:00Z'),
  ]
  expect(buildTrails(feed, false)).toEqual([])
  expect(buildTrails(feed, true)).toEqual([
    {
      userId: '1',
      color: '#f97316',
      points: [
        [-33.3, -70],
        [-33.4, -70],
      ],
    },
    {
      userId: '18',
      color: '#f97316',
      points: [
        [-33.1, -70],
        [-33.2, -70],
      ],
    },
  ])
})

const USUAL = { center: { lat: 9, lng: 9 }, zoom: 3 }

test.each([
  [0.8, 10],
  [0.5, 12],
  [0.3, 12],
  [0.07, 14],
  [0.02, 15],
])('a spread of %f degrees opens at zoom %i', (spread, zoom) => {
  expect(initialViewBySpread([at(1, 1), at(1 + spread, 1)], { usuarios: true }, USUAL).zoom).toBe(zoom)
})

test('one person is in the middle; without one the map opens as usual', () => {
  // The person at 0, 0 and the ticket are left out of account, so one person remains.
  const feed = [at(-33, -70), at(0, 0), at(5, 5, { tipo_ubicacion: 'ticket' })]
  expect(initialViewBySpread(feed, { usuarios: true }, USUAL)).toEqual({
    center: { lat: -33, lng: -70 },
    zoom: 15,
  })
  // Here a missing `usuarios` key doesn't count as shown, unlike in `placed`; the very same
  // fallback object comes back.
  expect(initialViewBySpread(feed, {}, USUAL)).toBe(USUAL)
})
