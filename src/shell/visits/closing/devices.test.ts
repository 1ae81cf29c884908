/*
 * Checks how rows follow the count that is entered, and that keys stay distinct when a draft
 * outlives its page.
 */
import { expect, it, vi } from 'vitest'
import { emptyDevice, resized } from '@/shell/visits/closing/devices'

it('keeps one row for each device, the first ones where there are fewer', () => {
  const rows = resized([], 3, emptyDevice)
  expect(resized(rows, 2, emptyDevice)).toEqual(rows.slice(0, 2))
  // 0 is raised to 1, 1.5 and NaN fall back to 1, 3 stands, and 50 is cut to 20.
  const lengths = [0, 1.5, Number.NaN, 3, 50].map(count => resized(rows, count, emptyDevice, 20).length)
  expect(lengths).toEqual([1, 1, 1, 3, 20])
})

it('tells new devices from those of a draft that an earlier page left', async () => {
  // Resetting the modules imitates a page load: a counter kept in the module would start over and
  // could repeat the draft's key.
  const loadPage = () => {
    vi.resetModules()
    return import('@/shell/visits/closing/devices')
  }
  const draft = (await loadPage()).emptyDevice()
  const { emptyDevice: begin, resized: grown } = await loadPage()
  const rows = grown([draft, begin()], 3, begin)
  expect(new Set(rows.map(({ key }) => key)).size).toBe(3)
})
