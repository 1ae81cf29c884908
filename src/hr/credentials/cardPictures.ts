import type { Face } from '@/hr/credentials/IdCardFace'
import { draw, fitInto, loadImage, sizeOf, toDataUrl } from '@/lib/device/image'
import { storageUrl } from '@/lib/storageUrl'

/** The picture behind an address, as the page can draw it into another one; null when it can't be had. */
async function readPicture(address: string): Promise<string | null> {
  if (address.startsWith('data:')) return address
  try {
    const reply = await fetch(storageUrl(address))
    return reply.ok ? await toDataUrl(await reply.blob()) : null
  } catch {
    return null
  }
}

/** A face from a photo: its top square if it stands, its middle if it lies. */
export async function squarePhoto(address: string, side = 80): Promise<string | null> {
  const source = await readPicture(address)
  if (!source) return null
  try {
    const image = await loadImage(source)
    const { width, height } = sizeOf(image)
    const length = Math.min(width, height)
    const canvas = document.createElement('canvas')
    canvas.width = side
    canvas.height = side
    canvas.getContext('2d')!.drawImage(image, (width - length) / 2, 0, length, length, 0, 0, side, side)
    return canvas.toDataURL('image/png')
  } catch {
    return source
  }
}

/** Logos lie inside every card that is stored with them: no larger than they are printed. */
export async function smallLogo(file: File): Promise<string> {
  const image = await loadImage(file)
  const { width, height } = fitInto(320, sizeOf(image))
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  canvas.getContext('2d')!.drawImage(image, 0, 0, width, height)
  const transparent = canvas.toDataURL('image/png')
  // A photograph as PNG would be ten times as large.
  return transparent.length < 150_000
    ? transparent
    : draw(image, { width, height }).toDataURL('image/jpeg', 0.8)
}

/** The same for all cards of a visit, and slow to find out. */
let fonts: Promise<string> | undefined

/** Other letters need more than the first part of the font. */
const PLAIN = /^[ -ÿ–—‘-”•…\s]*$/

/** Each picture carries its fonts: with all alphabets it would be five times as heavy to draw. */
function fontsFor(node: HTMLElement, css: string): string {
  if (!PLAIN.test(node.textContent ?? '')) return css
  const latin = css.split(/(?=@font-face)/).filter(face => /U\+0*20-0*7E|U\+0+-0*FF/i.test(face))
  return latin.length ? latin.join('') : css
}

const SIDES = ['top', 'right', 'bottom', 'left']
/** What the faces are styled with. Every property of every node, a code's thousand dots among them, would take twice as long. */
const STYLES = [
  ...[
    'display',
    'position',
    'box-sizing',
    'width',
    'height',
    'min-width',
    'min-height',
    'max-width',
    'max-height',
  ],
  ...SIDES.flatMap(side => [`margin-${side}`, `padding-${side}`]),
  ...SIDES.flatMap(side => ['width', 'style', 'color'].map(part => `border-${side}-${part}`)),
  ...['top-left', 'top-right', 'bottom-left', 'bottom-right'].map(corner => `border-${corner}-radius`),
  ...['flex-direction', 'flex-grow', 'flex-shrink', 'flex-basis', 'align-items', 'justify-content'],
  ...['row-gap', 'column-gap', 'overflow-x', 'overflow-y', 'object-fit', 'object-position'],
  ...['background-color', 'background-image', 'background-repeat', 'background-size'],
  ...['color', 'fill', 'stroke', 'stroke-width', 'stroke-linecap', 'stroke-linejoin'],
  ...['font-family', 'font-size', 'font-weight', 'line-height', 'letter-spacing', 'text-align'],
  ...[
    'text-overflow',
    'white-space',
    'white-space-collapse',
    'text-wrap-mode',
    'overflow-wrap',
    'word-break',
  ],
  ...['-webkit-line-clamp', '-webkit-box-orient'],
]

/** A side of the card as a PNG, once its pictures are there. Nothing when it isn't on the page. */
export async function drawFace(faces: HTMLElement | null, face: Face, scale: number): Promise<Blob | null> {
  const node = faces?.querySelector<HTMLElement>(`[data-face=${face}]`)
  if (!node) return null
  const { getFontEmbedCSS, toBlob } = await import('html-to-image')
  fonts ??= getFontEmbedCSS(node)
  const known = await fonts
  const pictures = [...node.querySelectorAll('img')]
  await Promise.all(pictures.map(picture => picture.decode().catch(() => undefined)))
  return toBlob(node, {
    pixelRatio: scale,
    backgroundColor: '#ffffff',
    fontEmbedCSS: fontsFor(node, known),
    includeStyleProperties: STYLES,
  })
}
