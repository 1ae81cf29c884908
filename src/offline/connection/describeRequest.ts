/*
 * Builds the short text by which a person recognises a waiting write. A title stored with the
 * request wins; otherwise the place comes from the URL and the detail from the stored body. The
 * helpers below only read their arguments, and a missing detail leaves the place alone.
 */
import { placeName } from '@/offline/connection/placeNames'
import type { QueuedRequest, StoredBody } from '@/offline/queue/queuedRequest'

/** "Áreas · Flota": where a waiting write goes, and the first words in it, for whoever wrote it to know it again. */
export function describeRequest({
  url,
  method,
  data,
  queuedAs,
}: Pick<QueuedRequest, 'url' | 'method' | 'data' | 'queuedAs'>): string {
  if (queuedAs) return queuedAs.title
  const place = placeName(url) ?? capital(lastWords(url))
  // A deletion gets a fixed word, without a look at its body.
  const what = method === 'DELETE' ? 'eliminación' : firstText(data)
  return what ? `${place} · ${what}` : place
}

/**
 * Parts with a digit, such as ids, are dropped and the last two kept: "/areas/12/sub-areas" gives
 * "areas, sub areas". The URL must be absolute, or `new URL` throws.
 */
const lastWords = (url: string) =>
  new URL(url).pathname
    .split('/')
    .filter(part => part && !/\d/.test(part))
    .slice(-2)
    .map(word => word.replaceAll('-', ' '))
    .join(', ')

/**
 * Three letters in a row, of whatever script, pass over values like "12" or "2024-05-01" that
 * would tell a reader little.
 */
const firstText = (data: StoredBody) =>
  valuesOf(data).find((value): value is string => typeof value === 'string' && /\p{L}{3}/u.test(value))

/**
 * An array in `__fd` holds pairs, of which the second part is the value; other bodies are plain
 * objects.
 */
const valuesOf = (data: StoredBody): unknown[] =>
  Array.isArray(data.__fd) ? data.__fd.map(([, value]) => value) : Object.values(data)

const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
