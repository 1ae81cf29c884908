/*
 * Draws barcodes and labels, encodes them as data URLs and checks the texts that codesInPicture
 * reads from them, through the real reader.
 */
import { describe, expect, it } from 'vitest'
import { barcodePng, labelPicture, toJpeg } from '../../e2e/device/barcodePictures'
import { codesInPicture } from './codesInPicture'

const asUrl = (type: string, picture: Buffer) => `data:image/${type};base64,${picture.toString('base64')}`

describe('codesInPicture', () => {
  it.each([
    ['QR', 'qrcode', 'SN-PAX-0042'],
    ['Code 128', 'code128', '1760034521'],
    ['EAN-13', 'ean13', '7801234567894'],
    ['Data Matrix', 'datamatrix', 'VX520-88'],
  ])('reads a %s', async (_name, kind, text) => {
    expect(await codesInPicture(asUrl('png', await barcodePng(kind, text)))).toEqual([text])
  })

  it('reads a photo with uneven light', async () => {
    // JPEG loses detail, so this also covers a code whose edges are not crisp.
    const photo = toJpeg(labelPicture('SN1760034521', 1280, 720))
    expect(await codesInPicture(asUrl('jpeg', photo))).toEqual(['SN1760034521'])
  })

  it('finds nothing in an empty picture', async () => {
    // One byte for each of the 200 × 100 pixels, all the same grey. The answer has to be an empty
    // list, not an error.
    const photo = toJpeg({ width: 200, height: 100, pixels: new Uint8Array(20_000).fill(200) })
    expect(await codesInPicture(asUrl('jpeg', photo))).toEqual([])
  })
})
