import { readFile } from 'node:fs/promises'
import { Duplex } from 'node:stream'
import { promisify } from 'node:util'
import { brotliCompress, constants, createBrotliCompress, createGzip, gzip } from 'node:zlib'
import { typeOf } from '../files'

const ENCODINGS = ['br', 'gzip'] as const
type Encoding = (typeof ENCODINGS)[number] | 'plain'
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
  const encoding = encodingFor(request)
  const key = `${encoding} ${name}`
  const packing = known.get(key) ?? read().then(content => pack[encoding](Buffer.from(content), name))
  known.set(key, packing)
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
    br: async content => new Uint8Array(await readFile(`${file}.br`).catch(() => packers.br(content))),
  })

function encodingFor({ headers }: Pick<Request, 'headers'>): Encoding {
  const accepted = headers.get('Accept-Encoding') ?? ''
  return ENCODINGS.find(way => accepted.includes(way)) ?? 'plain'
}

const packers: Record<Encoding, (content: Buffer, name?: string) => Promise<Bytes>> = {
  br: async content =>
    new Uint8Array(
      await promisify(brotliCompress)(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
    ),
  gzip: async content => new Uint8Array(await promisify(gzip)(content)),
  plain: async content => new Uint8Array(content),
}

/** What is made of text gets far smaller. Photos, recordings and workbooks are packed already. */
const LOOSE = /^text\/|[/+](json|xml|javascript|wasm)\b/

/** Each part of an answer goes out as soon as it is there. */
const streams = {
  br: () =>
    createBrotliCompress({
      flush: constants.BROTLI_OPERATION_FLUSH,
      params: { [constants.BROTLI_PARAM_QUALITY]: 4 },
    }),
  gzip: () => createGzip({ flush: constants.Z_SYNC_FLUSH }),
}

/** Packs an answer on its way out: pages, data, and files that change. A part of a file is counted in its own bytes. */
export function packedOnTheWay(response: Response, request: Request): Response {
  const { body, status, statusText } = response
  const isLoose = LOOSE.test(response.headers.get('Content-Type') ?? '')
  if (!body || !isLoose || status === 206 || response.headers.has('Content-Encoding')) return response
  const headers = new Headers(response.headers)
  headers.append('Vary', 'Accept-Encoding')
  const encoding = request.method === 'HEAD' ? 'plain' : encodingFor(request)
  if (encoding === 'plain') return new Response(body, { status, statusText, headers })
  headers.set('Content-Encoding', encoding)
  headers.delete('Content-Length')
  headers.delete('Accept-Ranges')
  const tag = headers.get('ETag')
  if (tag) headers.set('ETag', `W/${tag}`)
  const packing = Duplex.toWeb(streams[encoding]()) as ReadableWritablePair<Uint8Array, Uint8Array>
  return new Response(body.pipeThrough(packing), { status, statusText, headers })
}
