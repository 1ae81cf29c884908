import { contentOf, digestOf, newKey } from '@/offline/connection/writeKeys'

type Write = Parameters<typeof contentOf>[0]

/** What its sender knows of a write: its key, or the filling-in of a form that may outlive the page. */
export type KnownBy = { key?: string; filling?: string }

/** Writes under way, and those of which nobody knows whether the server has them. */
const open = new Map<string, string>()

/** The key by which the server knows a second try from a second write: the same for the same content, until `end`. */
export function keyOfTries(write: Write, { key, filling }: KnownBy = {}): { key: string; end: () => void } {
  if (key) return { key, end: () => undefined }
  const content = contentOf(write)
  const own = open.get(content) ?? (filling ? `${filling}_${digestOf(content)}` : newKey())
  open.set(content, own)
  return { key: own, end: () => void open.delete(content) }
}
