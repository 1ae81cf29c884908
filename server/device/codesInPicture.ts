/*
 * Reads barcodes from a picture with a WebAssembly reader that is loaded at the first call and
 * then kept for the whole process.
 */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { prepareZXingModule, type ReaderOptions, readBarcodes } from 'zxing-wasm/reader'

const OPTIONS: ReaderOptions = {
  formats: ['Code128', 'QRCode', 'Code39', 'EAN13', 'EAN8', 'DataMatrix', 'PDF417', 'Aztec'],
  tryDenoise: true,
}

/**
 * Holds the promise, not its result, so calls that arrive during loading wait for the same load.
 */
let reader: Promise<unknown> | undefined

async function loadReader() {
  const file = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  // Copied into an array of its own because a Node buffer can be a view into a larger block of
  // memory; this way buffer holds exactly the file.
  const { buffer } = new Uint8Array(await readFile(file))
  return prepareZXingModule({ overrides: { wasmBinary: buffer }, fireImmediately: true })
}

/** The texts of the codes in a JPEG or PNG, the longest first: on labels that is the serial. */
export async function codesInPicture(dataUrl: string): Promise<string[]> {
  reader ??= loadReader()
  await reader
  const picture = Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64')
  const codes = await readBarcodes(picture, OPTIONS)
  const texts = codes.filter(code => code.isValid).map(code => code.text.trim().toUpperCase())
  // Duplicates go after trimming and upper-casing, so 'ab1 ' and 'AB1' count as one.
  return [...new Set(texts)].filter(Boolean).sort((one, other) => other.length - one.length)
}
