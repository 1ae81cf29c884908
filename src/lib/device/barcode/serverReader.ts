/*
 * Posts a picture to the application server and turns its loosely typed reply into a read, or null
 * when there is no code. Every field of the reply may be absent, so gaps are filled here. A
 * timeout surfaces as TimedOut and a refused request as HttpError, which lets the caller choose a
 * text for each.
 */
import type { BarcodeRead, Confidence } from '@/lib/device/barcode/read'
import { nameOf } from '@/lib/device/failure'
import { HttpError, request, serverMessage } from '@/lib/http'

const PATIENCE_MS = 25_000

export class TimedOut extends Error {
  constructor() {
    super('Tiempo de espera agotado. Intenta con mejor luz.')
  }
}

type ScanReply = {
  success?: boolean
  barcode?: string
  series?: string[]
  modelo?: string
  confianza?: Confidence
}

/** Lets the application server read the picture, which also recognises printed serials and models. */
export async function readOnServer(image: string): Promise<BarcodeRead | null> {
  const { ok, status, data } = await sendImage(image)
  // The status is checked before the fields, so an error reply is never mistaken for a picture
  // without a code.
  if (!ok) throw new HttpError(status, data, serverMessage(data) ?? '')
  const { success, barcode, series, modelo, confianza } = data
  if (!success || !barcode) return null
  return {
    barcode,
    series: series?.length ? series : [barcode],
    modelo: modelo ?? null,
    confianza: confianza ?? null,
  }
}

async function sendImage(image: string) {
  try {
    return await request<ScanReply>('POST', scanAddress(), { body: { image }, timeout: PATIENCE_MS })
  } catch (failure) {
    // Told apart by name; other failures pass on unchanged.
    throw ['AbortError', 'TimeoutError'].includes(nameOf(failure)) ? new TimedOut() : failure
  }
}

/** Technicians may read through their own panel's address only. */
const scanAddress = () =>
  location.pathname.includes('/mi-panel')
    ? '/qpl/mi-panel/api/scan-barcode'
    : '/qpl/incidentes/api/scan-barcode'
