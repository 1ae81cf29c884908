/*
 * Checks the order of stops and the line format with fixed points, without looking up any address.
 */
import { expect, it } from 'vitest'
import { encodedLine } from './routePlan'
import { visitingOrder } from './visitingOrder'

const at = (lat: number, lng: number) => ({ lat, lng })

it('goes through all stops without crossing its own way', () => {
  const start = at(-33.45, -70.66)
  const stops = [
    at(-33.45, -70.6),
    at(-33.45, -70.65),
    at(-33.45, -70.62),
    at(-33.45, -70.64),
    at(-33.45, -70.67),
  ]
  // West first costs 0.01 and then 0.07 degrees; east first would cost 0.06 and then 0.07 back.
  const order = visitingOrder(start, stops).map(({ lng }) => lng)
  expect(order).toEqual([-70.67, -70.65, -70.64, -70.62, -70.6])
})

it('orders a long day within a moment', () => {
  const stops = Array.from({ length: 100 }, (_, index) =>
    at(-33.4 - ((index * 37) % 100) / 500, -70.5 - ((index * 61) % 100) / 500),
  )
  const began = performance.now()
  // A set tells objects apart by identity, so 100 means that no stop was lost or doubled.
  expect(new Set(visitingOrder(at(-33.45, -70.66), stops)).size).toBe(100)
  expect(performance.now() - began).toBeLessThan(1000)
})

it('writes a line as maps read it', () => {
  const points = [at(38.5, -120.2), at(40.7, -120.95), at(43.252, -126.453)]
  expect(encodedLine(points)).toBe('_p~iF~ps|U_ulLnnqC_mqNvxq`@')
})
