import { detectValues, stillDetector } from '@/lib/device/barcode/browserDetector'
import { readCodes } from '@/lib/device/barcode/codeReader'
import { invertImage } from '@/lib/device/barcode/filters'
import { type BarcodeRead, localRead } from '@/lib/device/barcode/read'
import { draw, loadImage, pixelsOf, sizeOf, toDataUrl } from '@/lib/device/image'

/** Reads with the browser's own detector, the picture first and then its negative. Never fails. */
export async function readWithDetector(file: File | null, dataUrl?: string): Promise<BarcodeRead | null> {
  try {
    const detector = await stillDetector()
    if (!detector) return null
    const picture = file ?? (dataUrl ? await loadImage(dataUrl) : null)
    if (!picture) return null
    const read = localRead(await detectValues(detector, picture))
    if (read) return read
    const negative = await invertImage(dataUrl ?? (await toDataUrl(picture as File)))
    return negative && localRead(await detectValues(detector, negative))
  } catch {
    return null
  }
}

/** Reads with the client's own reader, which works in every browser. Never fails. */
export async function readWithImageLibrary(file: File | null, dataUrl: string): Promise<BarcodeRead | null> {
  try {
    return localRead(await readCodes(await pictureFor(file, dataUrl)))
  } catch {
    return null
  }
}

/** The reader opens the usual files itself, off the page's thread; others are drawn for it. */
async function pictureFor(file: File | null, dataUrl: string): Promise<File | ImageData> {
  if (file && /^image\/(jpeg|png)$/.test(file.type)) return file
  const image = await loadImage(dataUrl)
  return pixelsOf(draw(image, sizeOf(image)))
}
