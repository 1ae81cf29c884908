import { readFileSync, writeFileSync } from 'node:fs'
import { generateVAPIDKeys, type VapidKeys } from 'web-push'
import { dataPath } from '../core/database'

let keys: { file: string; pair: VapidKeys } | undefined

/** Made once for each data folder: browsers' subscriptions are bound to them. */
export function vapidKeys(): VapidKeys {
  const file = dataPath('vapid.json')
  if (keys?.file !== file) keys = { file, pair: read(file) ?? make(file) }
  return keys.pair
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
