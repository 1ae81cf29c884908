import { isHandheld } from '@/lib/device/handheld'
import { draw, loadImage, type Size, scaled, sizeOf, toJpeg } from '@/lib/device/image'

export type CompressionOptions = {
  /** Limits the width of landscape pictures. */
  maxWidth: number
  /** Limits the height of the others. */
  maxHeight: number
  initialQuality: number
  minQuality: number
  targetKB: number
  maxAttempts: number
}

export const ONE_MEGABYTE = 1024 * 1024

const DESK: CompressionOptions = {
  maxWidth: 800,
  maxHeight: 800,
  initialQuality: 0.6,
  minQuality: 0.25,
  targetKB: 200,
  maxAttempts: 6,
}
const HANDHELD: CompressionOptions = {
  ...DESK,
  maxWidth: 720,
  maxHeight: 720,
  initialQuality: 0.5,
  targetKB: 150,
}

export function isCompressibleImage(value: unknown): value is File {
  return value instanceof File && value.size > 0 && value.type.startsWith('image/')
}

/** A small JPEG of a photo, for its upload. Fails when the file is no picture that the browser can draw. */
export async function comprimirImagen(file: File, options: Partial<CompressionOptions> = {}): Promise<File> {
  const limits = { ...(isHandheld() ? HANDHELD : DESK), ...options }
  const image = await loadImage(file)
  const size = photoSize(sizeOf(image), limits)
  const canvas = draw(await scaled(file, image, size), size)
  const jpeg = await encodeUnderTarget(quality => toJpeg(canvas, quality), limits)
  return new File([jpeg], jpegName(file.name), { type: 'image/jpeg', lastModified: Date.now() })
}

export function photoSize(
  { width, height }: Size,
  limits: Pick<CompressionOptions, 'maxWidth' | 'maxHeight'>,
): Size {
  const landscape = width > height
  const ratio = Math.min(1, landscape ? limits.maxWidth / width : limits.maxHeight / height)
  return { width: Math.round(width * ratio), height: Math.round(height * ratio) }
}

/** Lowers the quality step by step until the result is small enough or no step is left. */
export async function encodeUnderTarget(
  encode: (quality: number) => Promise<Blob>,
  { initialQuality, minQuality, targetKB, maxAttempts }: CompressionOptions,
): Promise<Blob> {
  let quality = initialQuality
  for (let attempt = 1; ; attempt++) {
    const jpeg = await encode(quality)
    if (jpeg.size <= targetKB * 1024 || attempt >= maxAttempts || quality <= minQuality) return jpeg
    quality = Math.max(minQuality, Math.round((quality - 0.1) * 100) / 100)
    await new Promise(resolve => setTimeout(resolve, 10))
  }
}

const jpegName = (name: string) => name.replace(/\.(jpe?g|png|webp|heic|heif)$/i, '.jpg')
