import type { FlowNode } from '@/messaging/model/flows'

type Place = Pick<FlowNode, 'id' | 'posicion_x' | 'posicion_y'>

/** A step's box, roughly, and what a link leaves free beside it. */
const BOX = { width: 215, height: 52 }
const ROOM = 20

const PARTS = [0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9]

/**
 * Where a link runs up or down beside the steps that lie between its ends: nothing where the straight way is free. Ways
 * back up are never straight, since links leave a step below and enter it above.
 */
export function wayBeside(from: Place, to: Place, all: readonly Place[]): number | undefined {
  const start = { x: from.posicion_x + BOX.width / 2, y: from.posicion_y + BOX.height }
  const end = { x: to.posicion_x + BOX.width / 2, y: to.posicion_y }
  const [top, bottom] = [Math.min(start.y, end.y), Math.max(start.y, end.y)]
  const isUp = end.y < start.y
  const between = all.filter(
    ({ id, posicion_y: y }) =>
      (isUp || (id !== from.id && id !== to.id)) && y + BOX.height > top && y < bottom,
  )
  const isHidden = (x: number, from = top, to = bottom) =>
    between.some(
      ({ posicion_x, posicion_y: y }) =>
        x > posicion_x - ROOM / 2 && x < posicion_x + BOX.width + ROOM / 2 && y + BOX.height > from && y < to,
    )
  if (!isUp) {
    const isStraight = PARTS.every(part => {
      const y = start.y + (end.y - start.y) * part
      return !isHidden(start.x + (end.x - start.x) * part * part * (3 - 2 * part), y, y)
    })
    if (isStraight) return
  }
  const detour = (x: number) => Math.abs(x - start.x) + Math.abs(x - end.x)
  return between
    .flatMap(({ posicion_x: x }) => [x - ROOM, x + BOX.width + ROOM])
    .toSorted((one, other) => detour(one) - detour(other))
    .find(x => !isHidden(x))
}
