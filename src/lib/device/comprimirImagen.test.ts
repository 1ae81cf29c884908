/*
 * Pins down the rules for shrinking photos: how dimensions are fitted, which qualities are tried
 * and which inputs qualify at all. The encoder is faked with blobs of a chosen size, so the search
 * for a quality runs without a real picture.
 */
import { describe, expect, it } from 'vitest'
import { encodeUnderTarget, isCompressibleImage, photoSize } from '@/lib/device/comprimirImagen'

const limits = {
  maxWidth: 800,
  maxHeight: 800,
  initialQuality: 0.6,
  minQuality: 0.25,
  targetKB: 200,
  maxAttempts: 6,
}

describe('photoSize', () => {
  it.each([
    ['landscape', 4000, 3000, 800, 600],
    ['portrait', 3000, 4000, 600, 800],
    ['square', 900, 900, 800, 800],
    ['small', 500, 500, 500, 500],
  ])('%s', (_kind, width, height, newWidth, newHeight) => {
    // The longer side sets the scale: 4000 × 3000 shrinks by 0.2 to 800 × 600. A 500 × 500 picture
    // is never enlarged.
    expect(photoSize({ width, height }, limits)).toEqual({ width: newWidth, height: newHeight })
  })
})

describe('encodeUnderTarget', () => {
  const encodeTo = (sizeKB: (quality: number) => number, tried: number[]) => async (quality: number) => {
    tried.push(quality)
    return new Blob([new Uint8Array(sizeKB(quality) * 1024)])
  }

  // At 0.6 the first case yields 240 KB, at 0.5 exactly 200, which is accepted. In the second, the
  // step after 0.3 is held at the minimum of 0.25, and the search ends there with one attempt
  // unused.
  it.each([
    ['stops at the first result that is small enough', (quality: number) => quality * 400, [0.6, 0.5]],
    ['gives the last one whatever its size', () => 900, [0.6, 0.5, 0.4, 0.3, 0.25]],
  ])('%s', async (_case, sizeKB, qualities) => {
    const tried: number[] = []
    await encodeUnderTarget(encodeTo(sizeKB, tried), limits)
    expect(tried).toEqual(qualities)
  })

  it('makes no more attempts than allowed', async () => {
    const tried: number[] = []
    await encodeUnderTarget(
      encodeTo(() => 900, tried),
      { ...limits, maxAttempts: 1 },
    )
    expect(tried).toEqual([0.6])
  })
})

it('compresses pictures that hold something, and nothing else', () => {
  const file = (content: string, type: string) => new File([content], 'a', { type })
  expect(isCompressibleImage(file('x', 'image/png'))).toBe(true)
  // None of an empty image, a PDF and a bare path may qualify.
  expect(
    [file('', 'image/png'), file('x', 'application/pdf'), '/storage/a.jpg'].some(isCompressibleImage),
  ).toBe(false)
})
