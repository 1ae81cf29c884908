/**
 * Decodes and resizes a picture away from the page's thread and posts the bitmap back, or
 * undefined where decoding fails.
 */
type Order = { file: Blob; options: ImageBitmapOptions }

const scope = self as unknown as {
  onmessage: ((message: MessageEvent<Order>) => void) | null
  postMessage(bitmap: ImageBitmap | undefined, transfer?: Transferable[]): void
}

scope.onmessage = async ({ data: { file, options } }) => {
  const bitmap = await createImageBitmap(file, options).catch(() => undefined)
  // Transferring hands the pixels over without copying them.
  scope.postMessage(bitmap, bitmap && [bitmap])
}
