import { readFile } from 'node:fs/promises'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { typeOf } from './files'

type Packed = Record<'br' | 'gzip' | 'plain', Uint8Array<ArrayBuffer>>

const FOREVER = 'public, max-age=31536000, immutable'
const known = new Map<string, Promise<Packed>>()

/** Sends contents that never change under their name: browsers keep them for good, this server in packed form. */
export async function packedResponse(
  name: string,
  read: () => Promise<Uint8Array | string>,
  request: Request,
): Promise<Response> {
  const packing = known.get(name) ?? read().then(pack)
  known.set(name, packing)
  packing.catch(() => known.delete(name))
  const packed = await packing
  const accepted = request.headers.get('Accept-Encoding') ?? ''
  const encoding = (['br', 'gzip'] as const).find(way => accepted.includes(way))
  const headers = new Headers({
    'Content-Type': typeOf(name),
    'Cache-Control': FOREVER,
    Vary: 'Accept-Encoding',
  })
  if (encoding) headers.set('Content-Encoding', encoding)
  return new Response(packed[encoding ?? 'plain'], { headers })
}

export const packedFile = (file: string, request: Request) =>
  packedResponse(file, () => readFile(file), request)

async function pack(content: Uint8Array | string): Promise<Packed> {
  const plain = new Uint8Array(Buffer.from(content))
  const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }
  const [br, zip] = await Promise.all([promisify(brotliCompress)(plain, quality), promisify(gzip)(plain)])
  return { plain, br: new Uint8Array(br), gzip: new Uint8Array(zip) }
}
