import { randomUUID } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, extname } from 'node:path'
import { dataPath } from './database'

/** Keeps an uploaded file and gives its path, which clients read at `/storage/<path>`. */
export async function storeFile(file: File, folder: string): Promise<string> {
  return storeBytes(new Uint8Array(await file.arrayBuffer()), folder, extname(file.name))
}

export function storeBytes(bytes: Uint8Array | string, folder: string, extension: string): string {
  const path = `${folder}/${randomUUID()}${extension.toLowerCase().replace(/[^.a-z0-9]/g, '')}`
  const target = dataPath('storage', path)
  mkdirSync(dirname(target), { recursive: true })
  writeFileSync(target, bytes)
  return path
}
