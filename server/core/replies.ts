import { currentVisit } from './context'
import { urlOf } from './routes'

type Props = Record<string, unknown>

/** A screen and its data. Props given as functions are computed only when the client asks for them. */
export class PageReply {
  isConfidential = false

  constructor(
    readonly component: string,
    readonly props: Props,
    readonly status = 200,
  ) {}

  /** The client leaves no copy of it on the device: no page for later, no draft, no write that waits. */
  confidential(): this {
    this.isConfidential = true
    return this
  }
}

/** A prop that the client asks for once the page stands. */
export class Deferred {
  constructor(
    readonly compute: () => unknown,
    readonly group: string,
  ) {}
}

/** For what takes long: the page stands without it, `<Deferred>` shows its place. A group is asked for together. */
export const deferred = (compute: () => unknown, group = 'default') => new Deferred(compute, group)

/** After a write: where to go, and what to say there. */
export class RedirectReply {
  flash: Props = {}
  props: Props = {}

  constructor(readonly url: string) {}

  /** Toasts (`success`, `error`, `warning`, `info`) and other keys of the next page's `flash`. */
  with(flash: Props): this {
    Object.assign(this.flash, flash)
    return this
  }

  /** Props that only the next page has, such as `created`. */
  withProps(props: Props): this {
    Object.assign(this.props, props)
    return this
  }
}

/**
 * Ends a write that something else has to come before, such as a password: none of it stays, and the same form sent
 * again is a new try.
 */
export class Detour extends Error {
  constructor(readonly to: RedirectReply) {
    super(`First: ${to.url}`)
  }
}

export const page = (component: string, props: Props = {}) => new PageReply(component, props)

export const redirect = (name: string, params?: Record<string, string | number>) =>
  new RedirectReply(urlOf(name, params))

/**
 * After a write that ends on a list, on whatever page it began: the list keeps its filters, its page and its period. So does
 * a record's page that has tabs or lists of its own.
 * `redirect` is for records, and for pages that always look the same.
 */
export function backToList(name: string, params?: Record<string, string | number>): RedirectReply {
  const list = redirect(name, params)
  const left = currentVisit().headers.get('X-Lists-As-Left')?.split(' ') ?? []
  const asItStands = [back().url, ...left].find(address => address.split('?')[0] === list.url)
  return asItStands ? new RedirectReply(asItStands) : list
}

/** To the page that the write came from. */
export function back(): RedirectReply {
  const { headers, url, method } = currentVisit()
  const referer = headers.get('Referer')
  const from = referer && URL.canParse(referer) ? new URL(referer) : undefined
  if (from?.host !== url.host) return new RedirectReply('/')
  const address = from.pathname + from.search
  // A page that is refused to whoever comes back to it must not lead to itself.
  return new RedirectReply(method === 'GET' && address === url.pathname + url.search ? '/' : address)
}

export const json = (data: unknown, status = 200) => Response.json(data, { status })

/** A file for the user to keep. */
export function download(
  body: string | Uint8Array<ArrayBuffer>,
  fileName: string,
  type = 'application/octet-stream',
) {
  return new Response(body, {
    headers: { 'Content-Type': type, 'Content-Disposition': attachment(fileName) },
  })
}

export const attachment = (fileName: string) => disposition('attachment', fileName)

export const disposition = (kind: 'attachment' | 'inline', fileName: string) =>
  `${kind}; filename="${fileName.replace(/[^\x20-\x7e]|["\\]/g, '_')}"; filename*=UTF-8''${encodeURIComponent(fileName)}`
