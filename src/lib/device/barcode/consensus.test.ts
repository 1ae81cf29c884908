/*
 * Checks how the finds of two mocked local readers and the answer of a server function become one
 * read. Each case sets the finds through `readersFind`, passes its own server and compares the
 * barcode, the order of the candidates, the model and the confidence. Time is faked, so the limits
 * on the server's answer pass without real waiting.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readByConsensus } from '@/lib/device/barcode/consensus'
import { readWithDetector, readWithImageLibrary } from '@/lib/device/barcode/localReaders'
import { type BarcodeRead, localRead } from '@/lib/device/barcode/read'

vi.mock('@/lib/device/barcode/localReaders')

/**
 * Goes through the real `localRead`, which puts text in capitals: 'abc-123' reaches the consensus
 * as 'ABC-123'. No text means a reader that found nothing.
 */
const found = (text?: string) => (text ? localRead([text]) : null)
const fromServer = (barcode: string, extra: Partial<BarcodeRead> = {}): BarcodeRead => ({
  barcode,
  series: [barcode],
  modelo: 'PAX A920',
  confianza: 'ALTA',
  ...extra,
})

function readersFind(detected?: string, decoded?: string) {
  vi.mocked(readWithDetector).mockResolvedValue(found(detected))
  vi.mocked(readWithImageLibrary).mockResolvedValue(found(decoded))
}

describe('readByConsensus', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('asks nobody else when the local readers agree but for separators', async () => {
    // Both texts come down to ABC123 once separators are dropped. The detector's spelling is the
    // one kept.
    readersFind('ABC 123', 'abc-123')
    const server = vi.fn()
    const read = await readByConsensus(null, 'data:', server)
    expect(read).toEqual({ barcode: 'ABC 123', series: ['ABC 123'], modelo: null, confianza: 'MUY_ALTA' })
    expect(server).not.toHaveBeenCalled()
  })

  // Columns are the detector's text, the library's text, the server's answer and the expected
  // barcode, candidates, model and confidence. In the row with '---', nothing remains once
  // separators are dropped, so there are no two texts to arbitrate: the detector's read is treated
  // as the only local one and 'BBB' doesn't appear among the candidates.
  it.each([
    ['sides with the detector', 'AAA', 'BBB', fromServer('aaa'), ['AAA', ['AAA', 'BBB'], 'PAX A920', 'ALTA']],
    ['sides with the library', 'AAA', 'BBB', fromServer('BBB'), ['BBB', ['BBB', 'AAA'], 'PAX A920', 'ALTA']],
    [
      'reads something else',
      'AAA',
      'BBB',
      fromServer('CCC'),
      ['CCC', ['CCC', 'AAA', 'BBB'], 'PAX A920', 'MEDIA'],
    ],
    ['has no answer', 'AAA', 'BBB', null, ['AAA', ['AAA', 'BBB'], null, 'MEDIA']],
    [
      'confirms the only local read',
      undefined,
      'BBB',
      fromServer('BBB'),
      ['BBB', ['BBB'], 'PAX A920', 'ALTA'],
    ],
    [
      'overrules the only local read',
      'AAA',
      undefined,
      fromServer('CCC'),
      ['CCC', ['CCC'], 'PAX A920', 'MEDIA'],
    ],
    ['leaves the only local read alone', 'AAA', undefined, null, ['AAA', ['AAA'], null, 'MEDIA']],
    ['counts separators as no text', '---', 'BBB', null, ['---', ['---'], null, 'MEDIA']],
    [
      'reads alone',
      undefined,
      undefined,
      fromServer('CCC', { confianza: 'BAJA' }),
      ['CCC', ['CCC'], 'PAX A920', 'BAJA'],
    ],
    [
      'reads alone, unsure',
      undefined,
      undefined,
      fromServer('C', { confianza: null }),
      ['C', ['C'], 'PAX A920', 'MEDIA'],
    ],
  ])('the server %s', async (_case, detected, decoded, answer, [barcode, series, modelo, confianza]) => {
    readersFind(detected, decoded)
    const read = await readByConsensus(null, 'data:', async () => answer)
    expect(read).toEqual({ barcode, series, modelo, confianza })
  })

  it('finds nothing when nobody does, a failing server included', async () => {
    readersFind()
    expect(await readByConsensus(null, 'data:', () => Promise.reject(new Error('offline')))).toBeNull()
  })

  it('waits three seconds for an arbiter', async () => {
    readersFind('AAA', 'BBB')
    // The answer is due at 5000 ms on the fake clock, 2000 ms after the limit.
    const late = () => new Promise<BarcodeRead>(resolve => setTimeout(resolve, 5000, fromServer('BBB')))
    const read = readByConsensus(null, 'data:', late)
    // The asynchronous advance lets the mocked readers' promises settle first, so the limit's
    // timer is already set when the clock moves to 3000.
    await vi.advanceTimersByTimeAsync(3000)
    expect(await read).toMatchObject({ barcode: 'AAA', confianza: 'MEDIA' })
  })
})
