import { draw, loadImage, type Size, scaled, sizeOf, toJpeg } from '@/lib/device/image'

const KB = 1024
const MB = 1024 * KB
const MIN_SIDE = 600
const MAX_SIDE = 1600
const TARGET = 800 * KB
const LIMIT = 9500 * KB
const MOST_TRIES = 15

/** The heavier the file, the smaller the picture that goes out. */
const SCALES: [aboveMb: number, scale: number][] = [
  [8, 0.3],
  [5, 0.4],
  [3, 0.5],
  [1, 0.6],
]

export function closingPhotoSize({ width, height }: Size, bytes: number): Size {
  const scale = SCALES.find(([megabytes]) => bytes / MB > megabytes)?.[1] ?? 0.8
  const wide = Math.max(MIN_SIDE, Math.round(width * scale))
  const high = Math.max(MIN_SIDE, Math.round(height * scale))
  if (Math.max(wide, high) <= MAX_SIDE) return { width: wide, height: high }
  return wide > high
    ? { width: MAX_SIDE, height: Math.round((high * MAX_SIDE) / wide) }
    : { width: Math.round((wide * MAX_SIDE) / high), height: MAX_SIDE }
}

/** A photo of a visit as a JPEG that a weak connection can carry. Fails with a text for the technician. */
export async function comprimirFotoCierre(file: File): Promise<File> {
  const isReadable = file.slice(0, 1).arrayBuffer()
  await isReadable.catch(() => {
    throw new Error('No se pudo leer el archivo')
  })
  const image = await loadImage(file)
  const size = closingPhotoSize(sizeOf(image), file.size)
  const canvas = draw(await scaled(file, image, size, 'high'), size, 'high')
  const jpeg = await encodeClosingPhoto(quality => toJpeg(canvas, quality))
  return new File([jpeg], jpegName(file.name), { type: 'image/jpeg', lastModified: Date.now() })
}

/** From 0.7 down in steps of 0.05, until the picture is light enough or can't get any lighter. */
export async function encodeClosingPhoto(encode: (quality: number) => Promise<Blob>): Promise<Blob> {
  for (let attempt = 1; attempt <= MOST_TRIES; attempt++) {
    const quality = Math.max(0.1, (75 - attempt * 5) / 100)
    const jpeg = await encode(quality)
    const isLast = attempt === MOST_TRIES || quality === 0.1
    if (jpeg.size <= LIMIT && (jpeg.size <= TARGET || isLast)) return jpeg
    await new Promise(resolve => setTimeout(resolve, 10))
  }
  throw new Error('La foto es muy grande')
}

const jpegName = (name: string) => name.replace(/\.(jpe?g|png|webp|heic|heif|gif|bmp|tiff?)$/i, '.jpg')
