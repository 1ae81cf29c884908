/*
 * Runs the pipeline together with its circuit breaker, cache and server reader, replacing only the
 * image filters, the clock and fetch. Each fake filter appends its name to the picture's string,
 * so `sent` shows which copies went out and in what order. A test sets `answers` before it reads,
 * and the fake fetch passes the posted picture to it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readWithServerPipeline } from '@/lib/device/barcode/serverPipeline'

vi.mock('@/lib/device/barcode/filters', () => ({
  downscaleImage: async (image: string) => `${image} small`,
  enhanceImage: async (image: string) => `${image} enhanced`,
  invertImage: async (image: string) => ({ toDataURL: () => `${image} inverted` }),
}))

const MINUTE = 60_000
const nothing = { success: false }
const serial = { success: true, barcode: 'SN-1', confianza: 'ALTA' }

/** What the server makes of each picture, by the copy that was sent. */
let answers: (image: string) => Response | Promise<Response>
const sent: string[] = []
const reply = (data: unknown, status = 200) => Response.json(data, { status })

beforeEach(() => {
  vi.useFakeTimers()
  // The tests share the picture 'label', so a read or a failure count kept from an earlier one
  // would change how many requests go out.
  sessionStorage.clear()
  sent.length = 0
  vi.stubGlobal('fetch', async (_url: string, { body, signal }: { body: string; signal: AbortSignal }) => {
    const { image } = JSON.parse(body) as { image: string }
    sent.push(image)
    // The race lets an abort end a request whose answer never settles, rejecting with the signal's
    // reason as the real fetch does.
    return Promise.race([
      answers(image),
      new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason))),
    ])
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('readWithServerPipeline', () => {
  it('reads the small copy, and remembers the read for half an hour', async () => {
    answers = () => reply(serial)
    const read = { barcode: 'SN-1', series: ['SN-1'], modelo: null, confianza: 'ALTA' }
    expect(await readWithServerPipeline('label')).toEqual(read)
    expect(await readWithServerPipeline('label')).toEqual(read)
    expect(sent).toEqual(['label small'])
    // One millisecond past the half hour, the third call has to send again and brings the count
    // from 1 to 2.
    vi.advanceTimersByTime(30 * MINUTE + 1)
    await readWithServerPipeline('label')
    expect(sent).toHaveLength(2)
  })

  it('tries a clearer and an inverted copy, the clearer one first', async () => {
    // Each copy's barcode is its own name, so the result shows which copy won although both were
    // sent.
    answers = image => reply(image.endsWith('small') ? nothing : { ...serial, barcode: image })
    expect(await readWithServerPipeline('label')).toMatchObject({ barcode: 'label enhanced' })
    expect(sent).toEqual(['label small', 'label enhanced', 'label small inverted'])
  })

  it('does not remember a read of low confidence', async () => {
    answers = () => reply({ ...serial, confianza: 'BAJA' })
    await readWithServerPipeline('label')
    await readWithServerPipeline('label')
    expect(sent).toHaveLength(2)
  })

  it('spares the server for five minutes after three failures, and again after the next one', async () => {
    const closed = 'Servicio de IA temporalmente no disponible. Ingresa la serie manualmente.'
    answers = () => reply({ message: 'Modelo saturado' }, 500)
    for (let attempt = 0; attempt < 3; attempt++) {
      await expect(readWithServerPipeline('label')).rejects.toThrow('Modelo saturado')
    }
    await expect(readWithServerPipeline('label')).rejects.toThrow(closed)
    // Still 3 after four calls: the last one was refused before any request.
    expect(sent).toHaveLength(3)

    // One request gets through after the pause, and its single failure is enough to close the
    // service again.
    vi.advanceTimersByTime(5 * MINUTE)
    await expect(readWithServerPipeline('label')).rejects.toThrow('Modelo saturado')
    await expect(readWithServerPipeline('label')).rejects.toThrow(closed)

    vi.advanceTimersByTime(5 * MINUTE)
    answers = () => reply(serial)
    await readWithServerPipeline('label')
    expect(sessionStorage.getItem('ocr_circuit_breaker')).toBeNull()
  })

  it('counts an answer without a code neither as a read nor as a failure', async () => {
    answers = () => reply(nothing)
    expect(await readWithServerPipeline('wall')).toBeNull()
    expect(sessionStorage).toHaveLength(0)
  })

  it('says what to do when the server takes too long', async () => {
    // Fake timers don't drive the platform's own AbortSignal.timeout, so the limit is rebuilt on
    // setTimeout, which they do.
    vi.spyOn(AbortSignal, 'timeout').mockImplementation(ms => {
      const limit = new AbortController()
      setTimeout(() => limit.abort(new DOMException('Too late', 'TimeoutError')), ms)
      return limit.signal
    })
    answers = () => new Promise(() => {})
    // The expectation is attached before the clock moves, otherwise the rejection would arrive
    // with nobody handling it.
    const read = expect(readWithServerPipeline('label')).rejects.toThrow(
      'Tiempo de espera agotado. Intenta con mejor luz.',
    )
    await vi.advanceTimersByTimeAsync(25_000)
    await read
  })
})
