/*
 * Makes barcode images for tests without a real camera. `barcodePng` gives a clean picture
 * directly, while `labelPicture` draws a grey one that `toJpeg` or `toVideo` turns into a file.
 */
import bwipjs from 'bwip-js/node'
import jpeg from 'jpeg-js'

export async function barcodePng(kind: string, text: string): Promise<Buffer> {
  return bwipjs.toBuffer({ bcid: kind, text, scale: 3, padding: 10, backgroundcolor: 'ffffff' })
}

/** A grey picture, one byte for each pixel. */
type GreyPicture = { width: number; height: number; pixels: Uint8Array }

/** Code 128 as a camera sees it on a label: uneven light and noise. */
export function labelPicture(text: string, width: number, height: number): GreyPicture {
  const [symbol] = bwipjs.raw({ bcid: 'code128', text })
  if (!symbol || !('sbs' in symbol)) throw new Error('Code 128 consists of bars')
  const { sbs } = symbol
  const modules = sbs.reduce((sum, bar) => sum + bar, 0)
  // Whole pixels for each module keep the bars' proportions exact. With 100 modules and a width of
  // 1000, a module takes 6 pixels and `left` is 200. A width too small for one pixel each gives 0,
  // and no bars are drawn.
  const module = Math.floor((width * 0.6) / modules)
  const left = Math.floor((width - modules * module) / 2)
  // The widths alternate between bar and gap, beginning with a bar: 2, 1 at 3 pixels becomes six
  // `true` and three `false`.
  const isBar = sbs.flatMap((bar, index) => Array<boolean>(bar * module).fill(index % 2 === 0))

  const pixels = new Uint8Array(width * height)
  for (let y = 0; y < height; y++) {
    const onBars = y > height * 0.4 && y < height * 0.6
    for (let x = 0; x < width; x++) {
      const paper = 150 + (80 * x) / width
      // Computed from the position, so the picture is the same on every run. It stays within ±11,
      // which keeps all values between 34 and 240, inside a byte.
      const noise = ((x * 7919 + y * 104729) % 23) - 11
      pixels[y * width + x] = (onBars && isBar[x - left] ? 45 : paper) + noise
    }
  }
  return { width, height, pixels }
}

export function toJpeg({ width, height, pixels }: GreyPicture, quality = 60): Buffer {
  // Four bytes for each pixel; the fill of 255 leaves the fourth, alpha, opaque.
  const data = Buffer.alloc(width * height * 4, 255)
  for (let at = 0; at < pixels.length; at++) {
    data[at * 4] = data[at * 4 + 1] = data[at * 4 + 2] = pixels[at]!
  }
  return jpeg.encode({ width, height, data }, quality).data
}

/** One frame as an uncompressed video, which the browser's fake camera plays over and over. */
export function toVideo({ width, height, pixels }: GreyPicture): Buffer {
  // Two colour planes at half the width and height, where 128 means no colour. Both dimensions
  // must be even.
  const neutral = Buffer.alloc((width / 2) * (height / 2) * 2, 128)
  const header = `YUV4MPEG2 W${width} H${height} F20:1 Ip A1:1 C420jpeg\n`
  return Buffer.concat([Buffer.from(`${header}FRAME\n`), pixels, neutral])
}
