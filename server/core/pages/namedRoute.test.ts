/*
 * Holds `addressOf` to the output of `ziggy-js` for one small table of routes, with and without
 * the origin, and checks that `nameOf` leads from a path back to the name.
 */
import { expect, test } from 'vitest'
import { route as kit } from 'ziggy-js'
import { addressOf, nameOf } from './namedRoute'

const GET = ['GET' as const, 'HEAD' as const]
/**
 * The order counts for `nameOf`, which takes the first pattern that fits: `areas/create` stands
 * before `areas/{area}`, which would match `/areas/create` too.
 */
const routes = {
  home: { uri: '/', methods: GET },
  'areas.index': { uri: 'areas', methods: GET },
  'areas.create': { uri: 'areas/create', methods: GET },
  'areas.store': { uri: 'areas', methods: ['POST' as const] },
  'areas.show': { uri: 'areas/{area}', methods: GET },
  'visits.show': { uri: 'clients/{client}/visits/{visit}', methods: GET },
  'log.show': { uri: 'log/{day?}', methods: GET },
}
const ORIGIN = 'https://velora.test'

// A lone record fills the only place with its id, so `{ id: 7, name: 'Ventas' }` gives `/areas/7`
// and no query. In a list, what is left after the places goes to the query:
// `clients/3/visits/4?tab=photos`.
test.each([
  ['home', undefined],
  ['areas.index', { page: 2, sort: 'name', none: null, only: ['a', 'b'], range: { from: 1 } }],
  ['areas.index', 'flag'],
  ['areas.show', 7],
  ['areas.show', 'a b/ñ|50%$'],
  ['areas.show', { area: 7, tab: 'people', open: true }],
  ['areas.show', { id: 7, name: 'Ventas' }],
  ['areas.show', { area: { id: 7, name: 'Ventas' } }],
  ['areas.show', { area: 7, _query: { area: 8 } }],
  ['visits.show', [3, 4]],
  ['visits.show', [{ id: 3 }, 4, { tab: 'photos' }]],
  ['visits.show', { visit: 4, client: 3, note: 'á&b=c' }],
  ['log.show', undefined],
  ['log.show', '2027-01-01'],
])('%s with %j has the address that other servers give it', (name, params) => {
  for (const absolute of [true, false]) {
    const config = { url: ORIGIN, port: null, defaults: {}, routes }
    expect(addressOf(routes, name, params, absolute ? ORIGIN : '')).toBe(
      kit(name, params as undefined, absolute, config),
    )
  }
})

test('a missing parameter and an unknown name are told', () => {
  expect(() => addressOf(routes, 'areas.show', undefined, '')).toThrow('"area"')
  expect(() => addressOf(routes, 'areas.gone', 1, '')).toThrow('"areas.gone"')
})

// A parameter matches one part of the path, so `/areas/12/people` has no name.
test.each([
  ['/', 'home'],
  ['/areas', 'areas.index'],
  ['/areas/', 'areas.index'],
  ['/areas/create', 'areas.create'],
  ['/areas/12', 'areas.show'],
  ['/areas/12/people', undefined],
  ['/log', 'log.show'],
  ['/log/2027%C3%B1', 'log.show'],
])('%s is the page %s', (path, name) => {
  expect(nameOf(routes, path)).toBe(name)
})
