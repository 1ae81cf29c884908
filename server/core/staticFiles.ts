/*
 * Answers requests for files on disk in two ways. `fileResponse` streams a file, lets the browser
 * check its copy by an entity tag and serves single byte ranges. `builtFile` compresses text-like
 * assets once and keeps them in memory, and passes other types on to `fileResponse` with a longer
 * cache time. Both give undefined when the path leaves the folder or names no file, so the caller
 * decides what follows.
 */
import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, normalize, sep } from 'node:path'
import { Readable } from 'node:stream'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const TYPES: Record<string, string> = {
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.txt': 'text/plain; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.webm': 'video/webm',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
}

export const typeOf = (name: string) => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream'

/** The file at this path below the folder, or nothing. */
export async function fileResponse(
  folder: string,
  path: string,
  request: Request,
): Promise<Response | undefined> {
  const file = join(folder, normalize(decodeURIComponent(path)))
  // The separator matters: for the folder `/a/pub`, the path `/a/public/x` shares the prefix yet
  // lies outside. `folder` must come normalized and without a trailing separator, or nothing
  // matches.
  if (!file.startsWith(folder + sep)) return undefined
  const found = await stat(file).catch(() => undefined)
  if (!found?.isFile()) return undefined
  // Size and last change in whole milliseconds, both in base 36: for 1000 bytes the tag begins
  // with `rs`.
  const tag = `"${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}"`
  const headers = {
    'Content-Type': typeOf(file),
    ETag: tag,
    'Accept-Ranges': 'bytes',
    'Cache-Control': 'no-cache',
  }
  if (request.headers.get('If-None-Match') === tag) return new Response(null, { status: 304, headers })
  const range = rangeOf(request.headers.get('Range'), found.size)
  const stream = Readable.toWeb(createReadStream(file, range)) as ReadableStream<Uint8Array>
  if (!range) return new Response(stream, { headers: { ...headers, 'Content-Length': String(found.size) } })
  return new Response(stream, {
    status: 206,
    headers: {
      ...headers,
      'Content-Length': String(range.end - range.start + 1),
      'Content-Range': `bytes ${range.start}-${range.end}/${found.size}`,
    },
  })
}

/** Players ask for parts of a recording to jump within it. */
function rangeOf(header: string | null, size: number): { start: number; end: number } | undefined {
  // A list such as `bytes=0-1,5-6` does not match, and the whole file is sent.
  const [, from, to] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!from && !to) return undefined
  // Without a start, the number counts from the end: of 1000 bytes, `bytes=-200` gives 800 to 999.
  // `bytes=900-2000` is cut to 900 to 999. A start at 1000 yields no range, and neither does an
  // empty file.
  const start = from ? Number(from) : Math.max(0, size - Number(to))
  const end = Math.min(from && to ? Number(to) : size - 1, size - 1)
  return start <= end ? { start, end } : undefined
}

type Packed = { br: Uint8Array<ArrayBuffer>; gzip: Uint8Array<ArrayBuffer>; plain: Uint8Array<ArrayBuffer> }
const packed = new Map<string, Promise<Packed>>()

/** Files whose names change with their contents: kept by browsers for good, and by this server in packed form. */
export async function builtFile(
  buildDir: string,
  path: string,
  request: Request,
): Promise<Response | undefined> {
  const file = join(buildDir, normalize(decodeURIComponent(path)))
  if (!file.startsWith(buildDir + sep)) return undefined
  if (!/\.(js|css|svg|json|wasm)$/.test(file)) {
    const response = await fileResponse(buildDir, path, request)
    response?.headers.set('Cache-Control', FOREVER)
    return response
  }
  // The promise itself is kept, so requests that arrive during compression share one read.
  const known = packed.get(file) ?? readFile(file).then(pack)
  packed.set(file, known)
  try {
    return packedResponse(await known, typeOf(file), request)
  } catch {
    // A failed read is forgotten, or its rejected promise would answer for this path even after
    // the file exists.
    packed.delete(file)
    return undefined
  }
}

const FOREVER = 'public, max-age=31536000, immutable'

export async function pack(content: string | Uint8Array): Promise<Packed> {
  const plain = new Uint8Array(Buffer.from(content))
  const [br, zip] = await Promise.all([
    promisify(brotliCompress)(plain, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
    promisify(gzip)(plain),
  ])
  return { plain, br: new Uint8Array(br), gzip: new Uint8Array(zip) }
}

export function packedResponse(content: Packed, type: string, request: Request): Response {
  const accepted = request.headers.get('Accept-Encoding') ?? ''
  // Brotli wins where both are accepted. `Vary` keeps caches from handing one form to a client
  // that asked for another.
  const encoding = (['br', 'gzip'] as const).find(name => accepted.includes(name))
  const headers = new Headers({ 'Content-Type': type, 'Cache-Control': FOREVER, Vary: 'Accept-Encoding' })
  if (encoding) headers.set('Content-Encoding', encoding)
  return new Response(content[encoding ?? 'plain'], { headers })
}
