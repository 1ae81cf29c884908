import { draw, fitInto, loadImage, sizeOf, toJpegUrl } from '@/lib/device/image'

const UPLOAD_SIDE = 1280
const ENHANCED_SIDE = 1024
const CONTRAST = 1.3

/** Small enough to upload. A picture that can't be drawn is returned as it came. */
export async function downscaleImage(dataUrl: string): Promise<string> {
  const image = await loadImage(dataUrl).catch(() => null)
  if (!image) return dataUrl
  return toJpegUrl(draw(image, fitInto(UPLOAD_SIDE, sizeOf(image))), 0.9)
}

/** Grey with more contrast, for faded labels. A picture that can't be drawn is returned as it came. */
export async function enhanceImage(dataUrl: string): Promise<string> {
  const image = await loadImage(dataUrl).catch(() => null)
  if (!image) return dataUrl
  const canvas = draw(image, fitInto(ENHANCED_SIDE, sizeOf(image)))
  const context = canvas.getContext('2d')!
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height)
  stretchGreys(pixels.data)
  context.putImageData(pixels, 0, 0)
  return toJpegUrl(canvas, 0.85)
}

function stretchGreys(pixels: Uint8ClampedArray): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const luminance = 0.299 * pixels[at]! + 0.587 * pixels[at + 1]! + 0.114 * pixels[at + 2]!
    pixels.fill((luminance - 128) * CONTRAST + 128, at, at + 3)
  }
}

/** The negative, for light codes on dark ground. */
export async function invertImage(dataUrl: string): Promise<HTMLCanvasElement | null> {
  const image = await loadImage(dataUrl).catch(() => null)
  if (!image) return null
  const canvas = draw(image, sizeOf(image))
  const context = canvas.getContext('2d')!
  context.globalCompositeOperation = 'difference'
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  return canvas
}
