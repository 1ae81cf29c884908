import { expect, it } from 'vitest'
import { freePlace } from './freePlace'

const view = { x: 1000, y: 500, width: 900, height: 600 }
const covers = (one: { posicion_x: number; posicion_y: number }, other: typeof one) =>
  Math.abs(one.posicion_x - other.posicion_x) < 250 && Math.abs(one.posicion_y - other.posicion_y) < 60

it('a new step stands in sight and covers no other, as long as there is room', () => {
  const nodes: { posicion_x: number; posicion_y: number }[] = []
  for (let count = 0; count < 40; count++) {
    const place = freePlace(nodes, view)
    expect(nodes.some(node => covers(node, place))).toBe(false)
    if (count < 10) {
      expect(place.posicion_x).toBeGreaterThanOrEqual(1000)
      expect(place.posicion_x + 250).toBeLessThanOrEqual(1900)
      expect(place.posicion_y).toBeGreaterThanOrEqual(500)
      expect(place.posicion_y + 60).toBeLessThanOrEqual(1100)
    }
    nodes.push(place)
  }
  // Less is in sight than a box needs.
  expect(freePlace([], { x: 0, y: 0, width: 100, height: 30 })).toBeDefined()
})
