import { basename } from 'node:path'
import { currentVisit } from './context'
import { dataPath } from './data/database'
import { fileBelow, fileResponse } from './files'
import { notFound } from './refusals'
import { disposition } from './replies'

/** What browsers show without running any of it. */
const SHOWN = /^(image\/(?!svg)|audio\/|video\/|application\/pdf|text\/plain)/

/** What users stored for everybody who knows the address. */
export const storedFile = (path: string, request: Request) => uploaded('storage', path, request)

/**
 * A file of `storePrivate`, for a route that has checked who asks. No copy stays on the way or in the browser.
 * The name is the one under which it is saved.
 */
export async function privateFile(path: string, name?: string): Promise<Response> {
  const response = await uploaded('private', path, currentVisit(), name)
  if (!response) throw notFound()
  response.headers.set('Cache-Control', 'no-store')
  return response
}

async function uploaded(root: string, path: string, asked: Pick<Request, 'headers'>, name?: string) {
  const response = await fileResponse(fileBelow(dataPath(root), path), asked)
  if (!response) return undefined
  const { headers } = response
  const type = headers.get('Content-Type') ?? ''
  const isShown = SHOWN.test(type)
  headers.set('X-Content-Type-Options', 'nosniff')
  headers.set('Content-Disposition', disposition(isShown ? 'inline' : 'attachment', name ?? basename(path)))
  if (isShown) return response
  // Drawings may still stand in a page as pictures, where they run nothing.
  if (!type.includes('svg')) headers.set('Content-Type', 'application/octet-stream')
  headers.set('Content-Security-Policy', 'sandbox')
  return response
}
