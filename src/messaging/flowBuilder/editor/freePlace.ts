import type { FlowNode } from '@/messaging/model/flows'

type Place = Pick<FlowNode, 'posicion_x' | 'posicion_y'>

/** Of a step's box at most, and the room for its links. */
const HEIGHT = 60
const ROOM = 40

/** For a new step: flows run down, so it follows the lowest one. */
export function freePlace(nodes: readonly Place[]): Place {
  const [first = { posicion_x: 0, posicion_y: -HEIGHT - ROOM }, ...others] = nodes
  const last = others.reduce((low, node) => (node.posicion_y > low.posicion_y ? node : low), first)
  return { posicion_x: last.posicion_x, posicion_y: last.posicion_y + HEIGHT + ROOM }
}
