/*
 * Tests `readWithDetector` with a fake BarcodeDetector that looks each picture up in `codes`, so a
 * case decides what the photo and its negative show. Codes and formats are reset before each case.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readWithDetector } from '@/lib/device/barcode/localReaders'

// A plain string is enough for the negative, as the fake detector uses it only as a key.
vi.mock('@/lib/device/barcode/filters', () => ({ invertImage: async () => 'negative' }))

const photo = new File(['x'], 'label.jpg')
/** What the browser's detector sees in each picture. */
let codes = new Map<unknown, string[]>()
let supported = ['code_128', 'qr_code', 'aztec']

beforeEach(() => {
  codes = new Map()
  supported = ['code_128', 'qr_code', 'aztec']
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static getSupportedFormats = async () => supported
      detect = async (picture: unknown) => (codes.get(picture) ?? []).map(rawValue => ({ rawValue }))
    },
  )
})
afterEach(() => void vi.unstubAllGlobals())

describe('readWithDetector', () => {
  it('takes the longest code of a label, in capitals', async () => {
    // The last two are equally long, and the first of them wins because only a longer text
    // replaces the best so far.
    codes.set(photo, ['A920', 'sn-1760', 'sn-9999'])
    expect(await readWithDetector(photo, 'data:')).toMatchObject({ barcode: 'SN-1760', confianza: 'ALTA' })
  })

  it('looks at the negative when the picture shows nothing', async () => {
    codes.set('negative', ['SN-2'])
    expect(await readWithDetector(photo, 'data:')).toMatchObject({ barcode: 'SN-2' })
  })

  it('finds nothing on phones whose detector supports no format', async () => {
    supported = []
    // The photo does hold a code, so the null comes from the missing formats.
    codes.set(photo, ['SN-1'])
    expect(await readWithDetector(photo, 'data:')).toBeNull()
  })
})
