/*
 * Holds the key pair for web push in memory and in a file, reading the file first and making a
 * pair only if that fails.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { generateVAPIDKeys, type VapidKeys } from 'web-push'
import { dataPath, whenDatabaseChanges } from '../core/data/database'

let keys: VapidKeys | undefined
whenDatabaseChanges(() => {
  // The data folder may be another one now, so the next call has to go back to the file.
  keys = undefined
})

/** Made once for each data folder: browsers' subscriptions are bound to them. */
export function vapidKeys(): VapidKeys {
  const file = dataPath('vapid.json')
  keys ??= read(file) ?? make(file)
  return keys
}

function read(file: string): VapidKeys | undefined {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as VapidKeys
  } catch {
    return undefined
  }
}

function make(file: string): VapidKeys {
  const pair = generateVAPIDKeys()
  writeFileSync(file, JSON.stringify(pair), { mode: 0o600 })
  return pair
}
