import { existsSync, mkdirSync, readdirSync, renameSync } from 'node:fs'
import { ownAddress } from './address'
import { now } from './clock'
import type { Visit } from './context'
import { dataPath } from './data/database'
import { open } from './guards'
import { notFound } from './refusals'
import { get } from './routes'
import { isSignedBy, signatureOf } from './signing'
import type { StaffUser } from './staff'
import { privateFile } from './uploads'

/** What is known of a file that somebody may read: the name under which it is saved, where it has one. */
type Readable = { name?: string | null }

type Options = {
  /** Pictures that people need without a connection: their device keeps them until the sign-out. */
  isKept?: boolean
}

const folders = new Set<string>()

/**
 * Files of a record. They open where all stored ones do, at `/storage/<folder>/…`, but only for those whom `find` lets
 * read them, and for whoever has a `signedAddress`. Keep them with `storePrivate(file, folder)`.
 */
export function guardedFiles(
  folder: string,
  find: (visit: Visit<StaffUser | null>, address: string) => Readable | null | undefined,
  { isKept = false }: Options = {},
) {
  folders.add(folder)
  const options = { guard: open, path: `/storage/${folder}/{archivo}` }
  return get<StaffUser | null>(`archivos.${folder}`, options, async visit => {
    const path = `${folder}/${visit.params.archivo}`
    const found = isSigned(visit.url) ? {} : find(visit, `/storage/${path}`)
    if (!found) throw notFound()
    const file = await privateFile(path, found.name ?? undefined)
    if (isKept) file.headers.set('Cache-Control', 'private, no-cache')
    return file
  })
}

/** Files that were stored for everybody, before their folder was guarded. */
export function closeGuardedFolders(): void {
  for (const folder of folders) {
    const [from, to] = [dataPath('storage', folder), dataPath('private', folder)]
    if (!existsSync(from)) continue
    mkdirSync(to, { recursive: true })
    for (const file of readdirSync(from)) renameSync(`${from}/${file}`, `${to}/${file}`)
  }
}

const HOUR = 3_600_000

/**
 * For those who have no session: a merchant with a link to a receipt, a channel that fetches a picture. After so many
 * `hours` it opens nothing any more.
 */
export function signedAddress(address: string, hours: number): string {
  const until = String(now() + hours * HOUR)
  return `${ownAddress()}${address}?hasta=${until}&firma=${signatureOf(`${address} ${until}`)}`
}

function isSigned({ pathname, searchParams }: URL): boolean {
  const [until, signature] = [searchParams.get('hasta') ?? '', searchParams.get('firma') ?? '']
  return Number(until) > now() && isSignedBy(signature, `${decodeURIComponent(pathname)} ${until}`)
}
