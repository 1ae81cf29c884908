import type { Confidence } from '@/lib/device/barcode/read'
import { request } from '@/lib/http'
import { normaliseSerial } from '@/shell/codes/serials/serial'

/** A serial that was read and waits for someone to say that it is right. */
export type ScanDetection = {
  barcode: string
  /** The photo that it was read from; live reads have none. */
  foto: File | null
  modelo: string | null
  confianza: Confidence | null
  /** What the reader holds possible, each once. */
  series: string[]
}

export function detectionOf(
  barcode: string,
  foto: File | null = null,
  modelo: string | null = null,
  confianza: Confidence | null = null,
  series: string[] = [],
): ScanDetection {
  const candidates = (series.length ? series : [barcode]).map(normaliseSerial).filter(Boolean)
  return { barcode: normaliseSerial(barcode), foto, modelo, confianza, series: [...new Set(candidates)] }
}

/** Tells the server what became of its read, so that reading gets better. Nobody waits for it. */
export function sendFeedback({ barcode, modelo, confianza }: ScanDetection, confirmed: string): void {
  const inPanel = location.pathname.includes('/mi-panel')
  const address = inPanel ? '/qpl/mi-panel/api/ocr-feedback' : '/qpl/incidentes/api/ocr-feedback'
  const body = {
    serie_detectada: barcode,
    serie_confirmada: confirmed,
    modelo_detectado: modelo,
    confianza,
    contexto: inPanel ? 'mi_panel' : 'incidente',
  }
  request('POST', address, { body }).catch(() => undefined)
}
