import { readOwn, removeOwn, writeOwn } from '@/lib/storage'

export type ApolloCacheEntry<Data> = {
  data: Data
  /** From then on it counts for nothing, in ms since 1970. */
  expiry: number
}

const KEPT_MS = 30 * 60_000

/** What the present user searched in the last half hour; nobody else at this browser finds it. */
export function readApolloCache<Data>(key: string): Data | undefined {
  const entry = readOwn<ApolloCacheEntry<Data>>(key)
  if (typeof entry?.expiry !== 'number') return undefined
  if (Date.now() <= entry.expiry) return entry.data
  removeOwn(key)
  return undefined
}

export const writeApolloCache = (key: string, data: unknown) =>
  void writeOwn(key, { data, expiry: Date.now() + KEPT_MS } satisfies ApolloCacheEntry<unknown>)

export const clearApolloCache = (...keys: string[]) => {
  for (const key of keys) removeOwn(key)
}
