/*
 * Checks that a new step lands 100 below the lowest one, or at the origin in an empty flow.
 */
import { expect, it } from 'vitest'
import { freePlace } from './freePlace'

it('a new step follows the lowest one, whatever the order of the others', () => {
  const start = { posicion_x: 200, posicion_y: 0 }
  const lowest = { posicion_x: 480, posicion_y: 300 }
  expect(freePlace([start, lowest, { posicion_x: 0, posicion_y: 120 }])).toEqual({
    posicion_x: 480,
    posicion_y: 400,
  })
  expect(freePlace([start])).toEqual({ posicion_x: 200, posicion_y: 100 })
  // The default start at -100 cancels the 100 that is added.
  expect(freePlace([])).toEqual({ posicion_x: 0, posicion_y: 0 })
})
