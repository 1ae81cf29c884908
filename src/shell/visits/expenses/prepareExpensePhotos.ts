import { draw, fitInto, loadImage, scaled, sizeOf, toJpeg } from '@/lib/device/image'
import { counted } from '@/lib/format'
import { appToast } from '@/ui/toast'

const MOST_PHOTOS = 10
const MAX_SIDE = 1280

/** The chosen photos, made small enough to send. All or none: a report holds ten at most. */
export async function prepareExpensePhotos(chosen: File[], held: number): Promise<File[]> {
  if (chosen.length === 0) return []
  if (held + chosen.length > MOST_PHOTOS) {
    appToast.error(`Máximo ${MOST_PHOTOS} fotos permitidas`)
    return []
  }
  const progress = appToast.loading('📸 Comprimiendo fotos...')
  try {
    const photos = await Promise.all(chosen.map(resized))
    appToast.dismiss(progress)
    appToast.success(counted(chosen.length, 'foto agregada', 'fotos agregadas'))
    return photos
  } catch {
    appToast.dismiss(progress)
    appToast.error('Error al procesar las imágenes')
    return []
  }
}

/** What the browser can't draw goes out as it is: it may still be a good receipt. */
async function resized(file: File): Promise<File> {
  const image = await loadImage(file).catch(() => undefined)
  if (!image) return file
  const size = fitInto(MAX_SIDE, sizeOf(image))
  const jpeg = await toJpeg(draw(await scaled(file, image, size), size), 0.7)
  return new File([jpeg], file.name, { type: 'image/jpeg', lastModified: Date.now() })
}
