import { contentOf, digestOf, newKey } from '@/offline/connection/writeKeys'

type Write = Parameters<typeof contentOf>[0]

/** What its sender knows of a write: its key, or the filling-in of a form that may outlive the page. */
export type KnownBy = { key?: string; filling?: string }

/** Writes under way, and those of which nobody knows whether the server has them. */
const open = new Map<string, { key: string; method: string; url: string }>()

/** The key by which the server knows a second try from a second write: the same for the same content, until `end`. */
export function keyOfTries(write: Write, { key, filling }: KnownBy = {}): { key: string; end: () => void } {
  if (key) return { key, end: () => undefined }
  const content = contentOf(write)
  const own = open.get(content)?.key ?? (filling ? `${filling}_${digestOf(content)}` : newKey())
  const { method, url } = write
  open.set(content, { key: own, method, url })
  const end = () => {
    open.delete(content)
    // What was asked for before this change isn't done any more: asked for again, it is a change of its own.
    if (method === 'POST') return
    for (const [earlier, other] of open)
      if (other.method === method && other.url === url) open.delete(earlier)
  }
  return { key: own, end }
}
