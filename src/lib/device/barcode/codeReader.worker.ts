import { prepareZXingModule, purgeZXingModule, type ReaderOptions, readBarcodes } from 'zxing-wasm/reader'
import wasmUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Reads codes away from the page's own thread, which stays free to answer the thumb. */
export type Picture = ImageData | Blob
export type ReadRequest = { id: number; picture: Picture }
export type ReadReply = { id: number; codes: string[] }

const OPTIONS: ReaderOptions = {
  formats: ['Code128', 'QRCode', 'Code39', 'EAN13', 'EAN8', 'DataMatrix', 'PDF417', 'Aztec'],
}

const overrides = { locateFile: () => wasmUrl }
/** The same reader for every caller, until a download fails: the next picture then tries again. */
const loadReader = () => prepareZXingModule({ overrides, fireImmediately: true })

async function read(picture: Picture): Promise<string[]> {
  try {
    await loadReader()
  } catch {
    purgeZXingModule()
    return []
  }
  const found = await readBarcodes(picture, OPTIONS).catch(() => [])
  return found.filter(code => code.isValid).map(code => code.text)
}

self.addEventListener('message', async ({ data: { id, picture } }: MessageEvent<ReadRequest>) => {
  const reply: ReadReply = { id, codes: await read(picture) }
  self.postMessage(reply)
})

loadReader().catch(purgeZXingModule)
