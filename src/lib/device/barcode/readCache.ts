/*
 * Remembers server reads in session storage under a key made from the picture's text, and drops an
 * entry found to be too old.
 */
import type { BarcodeRead } from '@/lib/device/barcode/read'
import { readStored, removeStored, session, writeStored } from '@/lib/storage'

const KEPT_MS = 30 * 60_000

type Entry = { result: BarcodeRead; ts: number }

/**
 * Length and both ends keep the key short however large the photo is.
 */
const keyOf = (image: string) =>
  `ocr_cache_${[image.length, image.slice(0, 80), image.slice(-80)].join('_').replace(/\W/g, '')}`

/** What the server read in the same picture during the last half hour. */
export function cachedRead(image: string): BarcodeRead | null {
  const entry = readStored<Entry>(keyOf(image), session)
  if (!entry) return null
  if (Date.now() - entry.ts <= KEPT_MS) return entry.result
  removeStored(keyOf(image), session)
  return null
}

export function cacheRead(image: string, result: BarcodeRead): void {
  // An unsure read isn't kept, so the same picture can be read afresh.
  if (result.confianza === 'BAJA') return
  writeStored(keyOf(image), { result, ts: Date.now() } satisfies Entry, session)
}
