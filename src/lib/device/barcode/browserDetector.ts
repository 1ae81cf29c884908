/** The Barcode Detection standard, which Android's browsers have and others may. */
export type Detector = { detect: (image: ImageBitmapSource) => Promise<{ rawValue: string }[]> }
type DetectorClass = {
  new (options: { formats: string[] }): Detector
  getSupportedFormats: () => Promise<string[]>
}

const FRAME_FORMATS = ['code_128', 'qr_code', 'code_39', 'ean_13', 'ean_8', 'data_matrix', 'pdf417']
const STILL_FORMATS = [...FRAME_FORMATS, 'aztec']

export const frameDetector = () => createDetector(FRAME_FORMATS)
export const stillDetector = () => createDetector(STILL_FORMATS)

/** Phones without Google's services have the class but support no format: they count as having none. */
async function createDetector(formats: string[]): Promise<Detector | null> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: DetectorClass }
  if (!BarcodeDetector) return null
  try {
    const supported = await BarcodeDetector.getSupportedFormats()
    const usable = formats.filter(format => supported.includes(format))
    return usable.length ? new BarcodeDetector({ formats: usable }) : null
  } catch {
    return null
  }
}

export async function detectValues(detector: Detector, image: ImageBitmapSource): Promise<string[]> {
  return (await detector.detect(image)).map(code => code.rawValue)
}
