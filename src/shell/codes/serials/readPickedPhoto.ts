import { readWithDetector, readWithImageLibrary } from '@/lib/device/barcode/localReaders'
import type { BarcodeRead } from '@/lib/device/barcode/read'
import { readOnServer } from '@/lib/device/barcode/serverReader'
import { toDataUrl } from '@/lib/device/image'

/**
 * The code in a photo. The browser's detector needs no upload; the server also reads printed serials; and where
 * neither answers, as on older phones in a basement, the client's own reader tries.
 */
export async function readPickedPhoto(photo: File): Promise<BarcodeRead | null> {
  const picture = await toDataUrl(photo)
  return (
    (await readWithDetector(photo)) ??
    (await readOnServer(picture).catch(() => null)) ??
    (await readWithImageLibrary(photo, picture))
  )
}
