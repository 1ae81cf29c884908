/*
 * Packs a table of routes and unpacks it again, with names that `guess` finds from the address,
 * such as `areas.edit`, and others that must be written out, such as `otra.entrada`.
 */
import { expect, test } from 'vitest'
import { packRoutes, unpackRoutes } from './routeTable'

const GET = ['GET', 'HEAD']

test('the packed table says the same in far fewer letters, words before parameters', () => {
  const routes = {
    dashboard: { uri: '/', methods: GET },
    'areas.index': { uri: 'areas', methods: GET },
    'areas.store': { uri: 'areas', methods: ['POST'] },
    'areas.update': { uri: 'areas/{area}', methods: ['PUT', 'PATCH'] },
    'areas.edit': { uri: 'areas/{area}/edit', methods: GET },
    'areas.create': { uri: 'areas/create', methods: GET },
    'areas.orden': { uri: 'areas/orden', methods: ['PATCH'] },
    'areas.fotos.quitar': { uri: 'areas/{area}/fotos/{foto?}', methods: ['DELETE'] },
    'credencial.show': { uri: 'credencial/{codigo}', methods: GET },
    login: { uri: 'login', methods: [...GET, 'POST'] },
    'otra.entrada': { uri: 'areas/{area}/fotos', methods: GET },
  }
  const packed = packRoutes(routes)
  expect(unpackRoutes(packed)).toEqual(routes)
  expect(packed.length * 4).toBeLessThan(JSON.stringify(routes).length)
  // `toEqual` ignores the order of keys, so it is checked by itself. `{` sorts after the letters,
  // which puts `areas/create` before `areas/{area}`, and `nameOf` takes the first match.
  const names = Object.keys(unpackRoutes(packed))
  expect(names.indexOf('areas.create')).toBeLessThan(names.indexOf('areas.update'))
  expect(unpackRoutes(packRoutes({}))).toEqual({})
})
