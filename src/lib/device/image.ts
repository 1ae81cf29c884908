export type Size = { width: number; height: number }

/** Loads a picture from an address, a data URL or a file. */
export async function loadImage(source: string | Blob): Promise<HTMLImageElement> {
  const url = typeof source === 'string' ? source : URL.createObjectURL(source)
  try {
    return await new Promise<HTMLImageElement>((resolve, reject) => {
      const image = new Image()
      image.onload = () => resolve(image)
      image.onerror = () => reject(new Error('No se pudo cargar la imagen'))
      image.src = url
    })
  } finally {
    if (url !== source) URL.revokeObjectURL(url)
  }
}

export const sizeOf = (image: HTMLImageElement): Size => ({
  width: image.naturalWidth,
  height: image.naturalHeight,
})

/** The size that fits into a square of so many pixels; small pictures keep theirs. */
export function fitInto(side: number, { width, height }: Size): Size {
  const ratio = Math.min(1, side / width, side / height)
  return { width: Math.floor(width * ratio), height: Math.floor(height * ratio) }
}

/** Draws on white ground: JPEG has no transparency and would make it black. */
export function draw(
  image: CanvasImageSource,
  { width, height }: Size,
  smoothing: ImageSmoothingQuality = 'medium',
): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = smoothing
  context.drawImage(image, 0, 0, width, height)
  return canvas
}

/** The picture in this size. A photo of twelve megapixels would stop the page for a second: a worker reads it. */
export async function scaled(
  file: Blob,
  image: HTMLImageElement,
  { width, height }: Size,
  resizeQuality: ImageSmoothingQuality = 'medium',
): Promise<CanvasImageSource> {
  const options = { resizeWidth: width, resizeHeight: height, resizeQuality }
  return (await scaledAside(file, options).catch(() => undefined)) ?? image
}

/** Nothing where the browser can't read the file. */
async function scaledAside(file: Blob, options: ImageBitmapOptions): Promise<ImageBitmap | undefined> {
  const worker = new Worker(new URL('./scale.worker.ts', import.meta.url), { type: 'module' })
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }) => resolve(data)
      worker.onerror = reject
      worker.postMessage({ file, options })
    })
  } finally {
    worker.terminate()
  }
}

export const pixelsOf = (canvas: HTMLCanvasElement) =>
  canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)

export const toJpegUrl = (canvas: HTMLCanvasElement, quality: number) =>
  canvas.toDataURL('image/jpeg', quality)

export function toJpeg(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const done = (blob: Blob | null) =>
      blob ? resolve(blob) : reject(new Error('No se pudo comprimir la imagen'))
    canvas.toBlob(done, 'image/jpeg', quality)
  })
}

/** The file as a data URL. */
export function toDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

export function fileFromBase64(base64: string, name: string, type: string): File {
  const bytes = Uint8Array.from(atob(base64), character => character.charCodeAt(0))
  return new File([bytes], name, { type })
}
