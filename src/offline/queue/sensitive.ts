import type { RequestPayload } from '@inertiajs/core'

/** Signing in, out or through a second step hours later would surprise people, or harm them. */
const SIGN_IN_ADDRESS = /(^|[/_-])(login|logout|password|two-factor|2fa)([/_-]|$)/i
/**
 * The one list of names by which secrets are known. They never wait on a device, nor stand among what was typed, in
 * reports of errors or in what the server notes of its writes.
 */
const SECRET_WORD = /^(pwd|hash|\w*password|\w*secret|\w*token|(api|private|public|secret|access)?key)$/i

/** What comes back from another company's sign-up opens an account there, whatever its field is called. */
const FOREIGN_SIGN_UP = /\/embedded-signup\/callback$/

/** Writes that must never lie on a device: their fields hold secrets, or they change who is signed in. */
export function isSensitive(url: string, data: RequestPayload): boolean {
  const { pathname } = new URL(url, window.location.href)
  return isSignInAddress(url) || FOREIGN_SIGN_UP.test(pathname) || fieldNames(data).some(isSecretName)
}

export const isSignInAddress = (url: string) =>
  SIGN_IN_ADDRESS.test(new URL(url, window.location.href).pathname)

/** "apiKey", "api_key" and "settings[api_key]" all hold the word "key". */
export const isSecretName = (name: string): boolean =>
  name
    .replace(/([a-z0-9])([A-Z])/g, '$1 $2')
    .split(/[^A-Za-z0-9]+/)
    .some(word => SECRET_WORD.test(word))

/** An address for somebody else's eyes: links that set a password hold what lets their reader in. */
export function withoutSecrets(address: string): string {
  const url = new URL(address, window.location.href)
  for (const name of new Set(url.searchParams.keys()))
    if (isSecretName(name)) url.searchParams.set(name, '***')
  if (SIGN_IN_ADDRESS.test(url.pathname)) url.pathname = url.pathname.replace(/[^/]{20,}/g, '***')
  return url.href
}

function fieldNames(data: unknown): string[] {
  if (data instanceof FormData) return [...data.keys()]
  if (typeof data !== 'object' || data === null || data instanceof Blob) return []
  return Object.entries(data).flatMap(([name, value]) => [name, ...fieldNames(value)])
}
