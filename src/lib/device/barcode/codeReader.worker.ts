import { prepareZXingModule, type ReaderOptions, readBarcodes } from 'zxing-wasm/reader'
import wasmUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Reads codes away from the page's own thread, which stays free to answer the thumb. */
export type ReadRequest = { id: number; image: ImageData }
export type ReadReply = { id: number; codes: string[] }

prepareZXingModule({ overrides: { locateFile: () => wasmUrl } })

const OPTIONS: ReaderOptions = {
  formats: ['Code128', 'QRCode', 'Code39', 'EAN13', 'EAN8', 'DataMatrix', 'PDF417', 'Aztec'],
  tryInvert: true,
}

self.addEventListener('message', async ({ data: { id, image } }: MessageEvent<ReadRequest>) => {
  const found = await readBarcodes(image, OPTIONS).catch(() => [])
  const reply: ReadReply = { id, codes: found.filter(code => code.isValid).map(code => code.text) }
  self.postMessage(reply)
})
