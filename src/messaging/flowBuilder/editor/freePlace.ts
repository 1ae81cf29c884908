import type { FlowNode } from '@/messaging/model/flows'

type Rect = { x: number; y: number; width: number; height: number }
type Place = Pick<FlowNode, 'posicion_x' | 'posicion_y'>

/** Of a step's box at most, with room for its links; most are narrower. */
const BOX = { width: 250, height: 60 }
const USUAL_WIDTH = 200
const ROOM = 40
const STEP = 25

/** Where a new step covers no other, near the middle of what is in sight; below all others if there is no room. */
export function freePlace(nodes: readonly Place[], view: Rect): Place {
  const middle = {
    x: Math.round(view.x + (view.width - USUAL_WIDTH) / 2),
    y: Math.round(view.y + (view.height - BOX.height) / 2),
  }
  const isFree = (x: number, y: number) =>
    nodes.every(
      ({ posicion_x, posicion_y }) =>
        Math.abs(posicion_x - x) >= BOX.width + ROOM || Math.abs(posicion_y - y) >= BOX.height + ROOM,
    )
  let best: Place | undefined
  let least = Number.POSITIVE_INFINITY
  const sides = [view.width / 2 - BOX.width + USUAL_WIDTH / 2, (view.height - BOX.height) / 2]
  const [across, down] = sides.map(room => Math.floor(room / STEP))
  for (let row = -down!; row <= down!; row++)
    for (let column = -across!; column <= across!; column++) {
      // Flows run down, most of them in one column.
      const way = Math.abs(column) * 2 + (row < 0 ? -row * 8 : row)
      const [x, y] = [middle.x + column * STEP, middle.y + row * STEP]
      if (way >= least || !isFree(x, y)) continue
      best = { posicion_x: x, posicion_y: y }
      least = way
    }
  const lowest = Math.max(middle.y, ...nodes.map(({ posicion_y }) => posicion_y + BOX.height + ROOM))
  return best ?? { posicion_x: middle.x, posicion_y: lowest }
}
