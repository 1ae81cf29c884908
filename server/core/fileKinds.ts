import { extname } from 'node:path'
import { typeOf } from './files'

/** How files of a kind begin, in hexadecimal; `_` stands for four bytes that say something else. */
const BEGINNINGS: [extension: string, ...beginnings: string[]][] = [
  ['.png', '89504e47'],
  ['.jpg', 'ffd8ff'],
  ['.gif', '47494638'],
  ['.webp', '52494646_57454250'],
  ['.bmp', '424d_00000000'],
  ['.tiff', '49492a00', '4d4d002a'],
  ['.ico', '00000100'],
  ['.avif', '_6674797061766966'],
  ['.heic', '_66747970686569', '_66747970686576', '_667479706d6966', '_667479706d7366'],
  ['.m4a', '_667479704d3441'],
  ['.mp4', '_66747970'],
  ['.webm', '1a45dfa3'],
  ['.ogg', '4f676753'],
  ['.wav', '52494646_57415645'],
  ['.flac', '664c6143'],
  ['.amr', '2321414d52'],
  ['.aac', 'fff1', 'fff9'],
  ['.mp3', '494433', 'fffb', 'fffa', 'fff3', 'fff2'],
  ['.pdf', '255044462d'],
  ['.zip', '504b0304', '504b0506'],
  ['.doc', 'd0cf11e0'],
  ['.rar', '52617221'],
  ['.7z', '377abcaf'],
  ['.gz', '1f8b'],
]

const KINDS = BEGINNINGS.map(([extension, ...beginnings]) => {
  const pattern = beginnings.join('|').replaceAll('_', '.{8}')
  return { extension, pattern: new RegExp(`^(${pattern})`) }
})

/** Kinds that begin alike: here the name may choose, and only here. */
const ALIKE: Record<string, string> = {
  '.jpg': '.jpeg',
  '.mp4': '.mov .m4a',
  '.zip': '.docx .xlsx .pptx .odt .ods .odp .kmz',
  '.doc': '.xls .ppt .msg',
  // Banks call their tables of text workbooks.
  '.txt': '.csv .tsv .html .htm .svg .xml .json .js .css .md .vcf .ics .log .eml .rtf .doc .xls',
}
const alike = (extension: string) => ALIKE[extension]?.split(' ') ?? []

const ENOUGH = 1024

/** The ending that a file deserves by what is in it, whatever its sender calls it. */
export function extensionOf(bytes: Uint8Array, name: string): string {
  const start = Buffer.from(bytes.subarray(0, ENOUGH))
  const hex = start.toString('hex', 0, 12)
  const claimed = extname(name).toLowerCase()
  const known = KINDS.find(({ pattern }) => pattern.test(hex))?.extension
  const found = known ?? (isText(start, hex) ? '.txt' : undefined)
  if (found) return alike(found).includes(claimed) ? claimed : found
  const isClaimFalse = KINDS.some(({ extension }) => [extension, ...alike(extension)].includes(claimed))
  return isClaimFalse || !/^\.\w+$/.test(claimed) ? '.bin' : claimed
}

/** Texts of Windows programs may begin with the mark of their encoding. */
const isText = (start: Buffer, hex: string) =>
  /^(fffe|feff)/.test(hex) || !start.some(byte => byte < 9 || (byte > 13 && byte < 27))

/** A recorder's sound may come in the wrapping of a film. */
const SOUND = /^audio\/(webm|mp4|ogg)/

/** The same file with the kind and the ending that its contents show. */
export async function honest(file: File): Promise<File> {
  const bytes = new Uint8Array(await file.slice(0, ENOUGH).arrayBuffer())
  const extension = extensionOf(bytes, file.name)
  const claimed = extname(file.name)
  const isNamedRight = claimed.toLowerCase() === extension
  const name = isNamedRight
    ? file.name
    : `${file.name.slice(0, file.name.length - claimed.length)}${extension}`
  const found = typeOf(name).split(';')[0]!
  const wrapped = SOUND.exec(file.type)?.[1]
  const type = wrapped && found.endsWith(`/${wrapped}`) ? `audio/${wrapped}` : found
  return new File([file], name, { type, lastModified: file.lastModified })
}
