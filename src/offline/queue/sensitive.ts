import type { RequestPayload } from '@inertiajs/core'

/** Signing in, out or through a second step hours later would surprise people, or harm them. */
const SIGN_IN_ADDRESS = /(^|[/_-])(login|logout|password|two-factor|2fa)([/_-]|$)/i
const SECRET_WORD = /^(pwd|\w*password|\w*secret|\w*token|(api|private|public|secret|access)?key)$/i

/** Writes that must never lie on a device: their fields hold secrets, or they change who is signed in. */
export function isSensitive(url: string, data: RequestPayload): boolean {
  const { pathname } = new URL(url, window.location.href)
  return SIGN_IN_ADDRESS.test(pathname) || fieldNames(data).some(isSecretName)
}

/** "apiKey", "api_key" and "settings[api_key]" all hold the word "key". */
const isSecretName = (name: string) =>
  name.split(/[^A-Za-z0-9]+|(?<=[a-z0-9])(?=[A-Z])/).some(word => SECRET_WORD.test(word))

function fieldNames(data: unknown): string[] {
  if (data instanceof FormData) return [...data.keys()]
  if (typeof data !== 'object' || data === null || data instanceof Blob) return []
  return Object.entries(data).flatMap(([name, value]) => [name, ...fieldNames(value)])
}
