import { contentOf, newKey } from '@/offline/connection/writeKeys'

type Write = Parameters<typeof contentOf>[0]

/** Writes under way, and those of which nobody knows whether the server has them. */
const open = new Map<string, string>()

/** The key by which the server knows a second try from a second write: the same for the same content, until `end`. */
export function keyOfTries(write: Write, given?: string): { key: string; end: () => void } {
  if (given) return { key: given, end: () => undefined }
  const content = contentOf(write)
  const key = open.get(content) ?? newKey()
  open.set(content, key)
  return { key, end: () => void open.delete(content) }
}
