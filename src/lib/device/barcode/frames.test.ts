/*
 * Checks the scan box in video pixels, also where the view crops the video: 300 × 400 shows 540 of
 * 1280 columns, and 90% of those is 486.
 */
import { expect, it } from 'vitest'
import { scanBoxInVideo } from '@/lib/device/barcode/frames'

it.each([
  ['a view of the video’s shape', 640, 480, 1280, 960, { x: 64, y: 264, width: 1152, height: 432 }],
  ['an upright view of a wide video', 300, 400, 1280, 720, { x: 397, y: 198, width: 486, height: 324 }],
])('looks for codes where the frame is drawn: %s', (_case, width, height, videoWidth, videoHeight, box) => {
  expect(scanBoxInVideo({ width, height }, { width: videoWidth, height: videoHeight })).toEqual(box)
})
