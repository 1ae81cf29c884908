/*
 * Checks when a link may run straight and on which side it passes the steps in between.
 */
import { expect, it } from 'vitest'
import { wayBeside } from './wayBeside'

const at = (id: number, posicion_x: number, posicion_y: number) => ({ id, posicion_x, posicion_y })

it('a link runs beside the steps that lie in its way', () => {
  const [first, second, third] = [at(1, 0, 0), at(2, 0, 150), at(3, 0, 300)]
  const all = [first, second, third]
  expect(wayBeside(first, second, all)).toBeUndefined()
  const down = wayBeside(first, third, all)!
  expect(down < 0 || down > 215).toBe(true)
  // Step 4 blocks the way at -20, so the nearest free one is at 235.
  const up = wayBeside(third, first, [...all, at(4, -230, 150)])!
  expect(up).toBeGreaterThan(215)
})
