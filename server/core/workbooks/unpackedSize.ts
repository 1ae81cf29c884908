/*
 * Finds the zip's end record from the back, follows it to the directory of entries, and inflates
 * each packed entry to add up real lengths, stopping once the total passes `most`. Callers compare
 * the result with their limit before they parse the file.
 */
import { inflateRawSync } from 'node:zlib'

const END = 0x06054b50
const ENTRY = 0x02014b50

/** What a packed file really holds, or more than `most`: the sizes that it names itself may be lies. */
export function unpackedSize(bytes: Uint8Array, most: number): number {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  let end = bytes.length - 22
  while (end > 0 && view.getUint32(end, true) !== END) end--
  let at = end > 0 ? view.getUint32(end + 16, true) : bytes.length
  let size = 0
  while (at + 46 <= bytes.length && view.getUint32(at, true) === ENTRY && size <= most) {
    const isPacked = view.getUint16(at + 10, true) !== 0
    const packed = view.getUint32(at + 20, true)
    const local = view.getUint32(at + 42, true)
    const start = local + 30 + view.getUint16(local + 26, true) + view.getUint16(local + 28, true)
    size += isPacked ? inflatedSize(bytes.subarray(start, start + packed), most - size) : packed
    at += 46 + view.getUint16(at + 28, true) + view.getUint16(at + 30, true) + view.getUint16(at + 32, true)
  }
  return size
}

function inflatedSize(packed: Uint8Array, most: number): number {
  try {
    // One byte beyond what is left is allowed, so an exact fit passes: with 0 left, an entry that
    // unpacks to 10 MB stops early and counts as 1.
    return inflateRawSync(packed, { maxOutputLength: most + 1 }).length
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE') return most + 1
    throw new Error('El archivo está dañado.')
  }
}
