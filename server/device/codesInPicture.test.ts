// @vitest-environment node
import bwipjs from 'bwip-js'
import jpeg from 'jpeg-js'
import { describe, expect, it } from 'vitest'
import { codesInPicture } from './codesInPicture'

async function png(bcid: string, text: string): Promise<string> {
  const picture = await bwipjs.toBuffer({ bcid, text, scale: 3, padding: 10, backgroundcolor: 'ffffff' })
  return `data:image/png;base64,${picture.toString('base64')}`
}

/** Code 128 as a camera delivers it: uneven light, noise and the losses of JPEG. */
function photoOfCode128(text: string): string {
  const [{ sbs }] = bwipjs.raw({ bcid: 'code128', text }) as [{ sbs: number[] }]
  const module = 3
  const width = (sbs.reduce((sum, bar) => sum + bar, 0) + 40) * module
  const height = 220
  const data = Buffer.alloc(width * height * 4, 255)
  const paint = (x: number, y: number, grey: number) =>
    data.fill(grey, (y * width + x) * 4, (y * width + x) * 4 + 3)
  const dark = new Set<number>()
  let at = 20 * module
  for (const [index, bar] of sbs.entries()) {
    if (index % 2 === 0) for (let x = 0; x < bar * module; x++) dark.add(at + x)
    at += bar * module
  }
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const light = 150 + (80 * x) / width
      const noise = ((x * 7919 + y * 104729) % 23) - 11
      paint(x, y, (dark.has(x) && y > 40 && y < 180 ? 45 : light) + noise)
    }
  }
  return `data:image/jpeg;base64,${jpeg.encode({ width, height, data }, 60).data.toString('base64')}`
}

describe('codesInPicture', () => {
  it.each([
    ['QR', 'qrcode', 'SN-PAX-0042'],
    ['Code 128', 'code128', '1760034521'],
    ['EAN-13', 'ean13', '7801234567894'],
    ['Data Matrix', 'datamatrix', 'VX520-88'],
  ])('reads a %s', async (_name, kind, text) => {
    expect(await codesInPicture(await png(kind, text))).toEqual([text])
  })

  it('reads a photo with uneven light', async () => {
    expect(await codesInPicture(photoOfCode128('SN1760034521'))).toEqual(['SN1760034521'])
  })

  it('finds nothing in an empty picture', async () => {
    const { data } = jpeg.encode({ width: 200, height: 100, data: Buffer.alloc(80_000, 200) }, 60)
    expect(await codesInPicture(`data:image/jpeg;base64,${data.toString('base64')}`)).toEqual([])
  })
})
