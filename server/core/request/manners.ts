/** What only this server understands. To all others the client sends these headers in vain. */
const OWN_HEADERS = [
  'Idempotency-Key',
  'X-Filling',
  'X-Writer',
  'X-Untouched-Fields',
  'X-Page-Made-At',
  'X-Lists-As-Left',
]

let isForeign = false

/**
 * Lets the server behave as those of other makers do: it knows none of its own headers, sends whoever shows an old
 * token back to the page, and writes its documents with whole addresses and the page in a script.
 */
export function behaveForeign(foreign: boolean) {
  isForeign = foreign
}

export const behavesForeign = () => isForeign

export function understood(headers: Headers): Headers {
  if (!isForeign) return headers
  const known = new Headers(headers)
  for (const name of OWN_HEADERS) known.delete(name)
  return known
}
