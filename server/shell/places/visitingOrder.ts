import { distanceKm } from './addresses'

type Point = { lat: number; lng: number }

/**
 * A short way from a start through all stops, which may end anywhere: first always to the nearest, then stretches are
 * turned round and single stops moved as long as that saves some of the way.
 */
export function visitingOrder<Stop extends Point>(start: Point, stops: readonly Stop[]): Stop[] {
  const order = nearestFirst(start, stops)
  while (turnStretch(start, order) || moveStop(start, order)) {
    // Every change makes the way shorter, so this comes to an end.
  }
  return order
}

function nearestFirst<Stop extends Point>(start: Point, stops: readonly Stop[]): Stop[] {
  const left = [...stops]
  const order: Stop[] = []
  let here: Point = start
  while (left.length) {
    const distances = left.map(stop => distanceKm(here, stop))
    const [nearest] = left.splice(distances.indexOf(Math.min(...distances)), 1)
    order.push(nearest!)
    here = nearest!
  }
  return order
}

/** Shorter by less is no change: rounding would turn it back and forth. */
const A_METRE = 0.001
const leg = (from: Point, to: Point | undefined) => (to ? distanceKm(from, to) : 0)

function turnStretch(start: Point, order: Point[]): boolean {
  for (let first = 0; first < order.length - 1; first++) {
    const before = order[first - 1] ?? start
    for (let last = first + 1; last < order.length; last++) {
      const after = order[last + 1]
      const now = leg(before, order[first]) + leg(order[last]!, after)
      const turned = leg(before, order[last]) + leg(order[first]!, after)
      if (turned > now - A_METRE) continue
      order.splice(first, last - first + 1, ...order.slice(first, last + 1).reverse())
      return true
    }
  }
  return false
}

function moveStop(start: Point, order: Point[]): boolean {
  for (let from = 0; from < order.length; from++) {
    const stop = order[from]!
    const others = order.toSpliced(from, 1)
    const detourAt = (place: number) => {
      const before = others[place - 1] ?? start
      const after = others[place]
      return leg(before, stop) + leg(stop, after) - leg(before, after)
    }
    const saving = detourAt(from) - A_METRE
    const to = Array.from({ length: order.length }, (_, place) => place).find(
      place => detourAt(place) < saving,
    )
    if (to === undefined) continue
    order.splice(from, 1)
    order.splice(to, 0, stop)
    return true
  }
  return false
}
