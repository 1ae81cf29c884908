import { randomUUID } from 'node:crypto'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { dataPath } from './data/database'
import { extensionOf } from './fileKinds'
import { notStored } from './refusals'
import { ifUndone, onceStored } from './transaction'

/** Keeps an uploaded file and gives its path, which clients read at `/storage/<path>`. */
export const storeFile = (file: File, folder: string): Promise<string> => keep('storage', file, folder)

/** Keeps a file that not everybody may read: only a route gives it out, with `privateFile(path, name)`. */
export const storePrivate = (file: File, folder: string): Promise<string> => keep('private', file, folder)

export const storeBytes = (bytes: Uint8Array | string, folder: string, extension: string): string =>
  write('storage', bytes, folder, extension.toLowerCase().replace(/[^.a-z0-9]/g, ''))

/** The same for a file that the server made itself, and that only a route gives out. */
export const storePrivateBytes = (bytes: Uint8Array | string, folder: string, extension: string): string =>
  write('private', bytes, folder, extension)

async function keep(root: string, file: File, folder: string): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  return write(root, bytes, folder, extensionOf(bytes, file.name))
}

function write(root: string, bytes: Uint8Array | string, folder: string, extension: string): string {
  const path = `${folder}/${randomUUID()}${extension}`
  const target = dataPath(root, path)
  const takeBack = () => rmSync(target, { force: true })
  try {
    mkdirSync(dirname(target), { recursive: true })
    writeFileSync(target, bytes)
  } catch (error) {
    takeBack()
    throw notStored(error)
  }
  ifUndone(takeBack)
  return path
}

/** For a path that the server itself gave out, never one as somebody sent it. */
export const removeStored = (path: string) => remove('storage', path)
export const removePrivate = (path: string) => remove('private', path)

const remove = (root: string, path: string) => onceStored(() => rmSync(dataPath(root, path), { force: true }))
