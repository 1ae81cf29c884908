import mammoth from 'mammoth'
import { refused } from './refusals'
import { unpackedSize } from './workbooks/unpackedSize'

const MOST_UNPACKED = 50_000_000

/** Every document is opened through here: a small file may unpack to more than the machine holds. */
function opened(bytes: Uint8Array) {
  if (unpackedSize(bytes, MOST_UNPACKED) > MOST_UNPACKED)
    throw refused('El documento es demasiado grande para leerlo.')
  return { buffer: Buffer.from(bytes) }
}

/** The words of a Word document, without their looks. */
export const wordText = async (bytes: Uint8Array): Promise<string> =>
  (await mammoth.extractRawText(opened(bytes))).value

type Picture = { read: () => Promise<Uint8Array> }

/** A Word document as HTML; `place` says where each of its pictures stands from now on. */
export async function wordHtml(
  bytes: Uint8Array,
  place: (picture: Picture) => Promise<string>,
): Promise<string> {
  const convertImage = mammoth.images.imgElement(async picture => ({
    src: await place({ read: async () => new Uint8Array(await picture.readAsArrayBuffer()) }),
  }))
  return (await mammoth.convertToHtml(opened(bytes), { convertImage })).value
}
