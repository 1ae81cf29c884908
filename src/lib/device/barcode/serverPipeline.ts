/*
 * Asks the server to read a picture while sparing it needless requests. An open circuit breaker
 * refuses at once and a cached read returns without a request; otherwise a small copy goes first,
 * and further copies follow only when it holds no code. A read resets the breaker and fills the
 * cache, a thrown failure is counted, and a null result does neither.
 */
import { circuitBreaker } from '@/lib/device/barcode/circuitBreaker'
import { downscaleImage, enhanceImage, invertImage } from '@/lib/device/barcode/filters'
import type { BarcodeRead } from '@/lib/device/barcode/read'
import { cachedRead, cacheRead } from '@/lib/device/barcode/readCache'
import { readOnServer, TimedOut } from '@/lib/device/barcode/serverReader'
import { toJpegUrl } from '@/lib/device/image'
import { HttpError, serverMessage } from '@/lib/http'

/**
 * The server's read of a picture: from the cache, else of the picture, else of its clearer and inverted copies.
 * Fails with a text for the user.
 */
export async function readWithServerPipeline(image: string): Promise<BarcodeRead | null> {
  if (circuitBreaker.isOpen()) {
    throw new Error('Servicio de IA temporalmente no disponible. Ingresa la serie manualmente.')
  }
  const known = cachedRead(image)
  if (known) return known
  try {
    const small = await downscaleImage(image)
    const read = (await readOnServer(small)) ?? (await readCopies(image, small))
    if (!read) return null
    circuitBreaker.reset()
    // Stored under the picture as received, not the small copy, because the lookup above uses the
    // same key.
    cacheRead(image, read)
    return read
  } catch (failure) {
    circuitBreaker.countFailure()
    throw new Error(textFor(failure))
  }
}

async function readCopies(image: string, small: string): Promise<BarcodeRead | null> {
  const [enhanced, inverted] = await Promise.all([enhanceImage(image), invertImage(small)])
  const copies = inverted ? [enhanced, toJpegUrl(inverted, 0.85)] : [enhanced]
  // A failed copy becomes null, so it can't discard what the other one read.
  const reads = await Promise.all(copies.map(copy => readOnServer(copy).catch(() => null)))
  // The order of the copies decides, not which answer came first.
  return reads.find(read => read !== null) ?? null
}

function textFor(failure: unknown): string {
  if (failure instanceof TimedOut) return failure.message
  const fromServer = failure instanceof HttpError ? serverMessage(failure.data) : undefined
  return fromServer ?? 'Error al procesar imagen con IA'
}
