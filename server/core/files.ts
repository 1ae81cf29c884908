import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { extname, join, normalize, sep } from 'node:path'
import { Readable } from 'node:stream'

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
  '.avif': 'image/avif',
  '.heic': 'image/heic',
  '.bmp': 'image/bmp',
  '.tiff': 'image/tiff',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.m4a': 'audio/mp4',
  '.aac': 'audio/aac',
  '.amr': 'audio/amr',
  '.wav': 'audio/wav',
  '.flac': 'audio/flac',
  '.webm': 'video/webm',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.pdf': 'application/pdf',
}

export const typeOf = (name: string) => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream'

/** The file that a path below the folder means, if it stays in the folder. */
export function fileBelow(folder: string, path: string): string | undefined {
  const file = join(folder, normalize(decodeURIComponent(path)))
  return file.startsWith(folder + sep) ? file : undefined
}

/** The file, or only what the browser lacks of it; nothing when there is no such file. */
export async function fileResponse(
  file: string | undefined,
  { headers: asked }: Pick<Request, 'headers'>,
): Promise<Response | undefined> {
  if (!file) return undefined
  const found = await stat(file).catch(() => undefined)
  if (!found?.isFile()) return undefined
  const tag = `"${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}"`
  const headers = new Headers({
    'Content-Type': typeOf(file),
    'Cache-Control': 'no-cache',
    'Accept-Ranges': 'bytes',
    ETag: tag,
  })
  // Packed on its way out, it goes by the same tag, but not to the byte.
  if (asked.get('If-None-Match')?.replace(/^W\//, '') === tag)
    return new Response(null, { status: 304, headers })
  const range = rangeOf(asked.get('Range'), found.size)
  const length = range ? range.end - range.start + 1 : found.size
  headers.set('Content-Length', String(length))
  if (range) headers.set('Content-Range', `bytes ${range.start}-${range.end}/${found.size}`)
  const body = Readable.toWeb(createReadStream(file, range)) as ReadableStream
  return new Response(body, { status: range ? 206 : 200, headers })
}

/** Players ask for parts of a recording to jump within it. */
function rangeOf(header: string | null, size: number): { start: number; end: number } | undefined {
  const [, from, to] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!from && !to) return undefined
  const start = from ? Number(from) : Math.max(0, size - Number(to))
  const end = Math.min(from && to ? Number(to) : size - 1, size - 1)
  return start <= end ? { start, end } : undefined
}
