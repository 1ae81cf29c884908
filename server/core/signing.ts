import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { dataPath, whenDatabaseChanges } from './data/database'

let secret: Buffer | undefined
whenDatabaseChanges(() => {
  secret = undefined
})

/** Proves later that a text was this server's own. The secret is kept with the data: links outlive a restart. */
export function signatureOf(text: string): string {
  secret ??= ownSecret()
  return createHmac('sha256', secret).update(text).digest('base64url')
}

export function isSignedBy(signature: string, text: string): boolean {
  const expected = signatureOf(text)
  return (
    signature.length === expected.length && timingSafeEqual(Buffer.from(signature), Buffer.from(expected))
  )
}

function ownSecret(): Buffer {
  const file = dataPath('secret')
  if (!existsSync(file)) writeFileSync(file, randomBytes(32), { mode: 0o600 })
  return readFileSync(file)
}
