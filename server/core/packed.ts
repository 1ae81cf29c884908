/*
 * Answers with contents in the best encoding that the request accepts, packing them once for each
 * pair of encoding and name. The results stay in memory as long as the process runs, so a name
 * must never get other contents.
 */
import { readFile } from 'node:fs/promises'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { typeOf } from './files'

type Encoding = 'br' | 'gzip' | 'plain'
type Bytes = Uint8Array<ArrayBuffer>

const FOREVER = 'public, max-age=31536000, immutable'
const known = new Map<string, Promise<Bytes>>()

/** Sends contents that never change under their name: browsers keep them for good, this server in packed form. */
export async function packedResponse(
  name: string,
  read: () => Promise<Uint8Array | string>,
  request: Request,
  pack = packers,
): Promise<Response> {
  const accepted = request.headers.get('Accept-Encoding') ?? ''
  const encoding = (['br', 'gzip'] as const).find(way => accepted.includes(way)) ?? 'plain'
  const key = `${encoding} ${name}`
  // The promise is kept, not its result: requests that arrive during the packing share it instead
  // of starting their own.
  const packing = known.get(key) ?? read().then(content => pack[encoding](Buffer.from(content), name))
  known.set(key, packing)
  // A failure is forgotten, so the next request reads again; this one still fails at the `await`
  // below.
  packing.catch(() => known.delete(key))
  const headers = new Headers({
    'Content-Type': typeOf(name),
    'Cache-Control': FOREVER,
    Vary: 'Accept-Encoding',
  })
  if (encoding !== 'plain') headers.set('Content-Encoding', encoding)
  return new Response(await packing, { headers })
}

/** A file of the build, which has laid the packed form beside it. */
export const packedFile = (file: string, request: Request) =>
  packedResponse(file, () => readFile(file), request, {
    ...packers,
    // Where the packed file can't be read, the contents are packed here.
    br: async content => new Uint8Array(await readFile(`${file}.br`).catch(() => packers.br(content))),
  })

const packers: Record<Encoding, (content: Buffer, name?: string) => Promise<Bytes>> = {
  br: async content =>
    new Uint8Array(
      await promisify(brotliCompress)(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
    ),
  gzip: async content => new Uint8Array(await promisify(gzip)(content)),
  plain: async content => new Uint8Array(content),
}
