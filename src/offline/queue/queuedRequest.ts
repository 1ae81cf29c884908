import type { Errors, RequestPayload } from '@inertiajs/core'
import { hasFiles, objectToFormData } from '@inertiajs/core'

export type WriteMethod = 'POST' | 'PUT' | 'PATCH' | 'DELETE'

/** A write that waits on the device until the server has it. */
export type QueuedRequest = {
  /** Also tells the server a repeat from a new write. */
  id: string
  url: string
  method: WriteMethod
  data: StoredBody
  headers?: Record<string, string>
  timestamp: number
  /** Where in this browser it was made, as `presentPlace` tells it. */
  madeOn?: string
  /** Who made it, and for which company. Writes of public pages have nobody. */
  user: string | null
  tenant: number | null
  /** How often it was sent without being accepted. */
  attempts?: number
  failure?: Failure
  /** It may have reached a server that would take a second try for a second write: its person decides. */
  hasLeft?: boolean
  queuedAs?: QueuedAs
  uploads?: Upload[]
  /** Addresses: what was sent there earlier and refused is of no use once the server has this. */
  replaces?: string[]
  /** Keys of local storage that are of no use once the server has this. */
  forgets?: string[]
  /** Of a bulk action: the key under which its list keeps what the server left out, with the reasons. */
  leftOut?: string
}

/** A file of the body that has to be on the server first: its field then holds the path that the server gives it. */
export type Upload = {
  field: string
  url: string
  /** Under which name the file goes there, and what goes with it. */
  as: string
  also?: Record<string, string>
  /** Tells the server a repeat from a new file. */
  key: string
}

/** What its person knows a waiting write by: "Panadería Sol · cierre exitoso", and the page of its record. */
export type QueuedAs = {
  title: string
  href?: string
  /**
   * It is about a list beside a form, such as the kinds in a select: it goes out while that form is still being filled in,
   * which then offers the new list.
   */
  isAside?: boolean
}

/** Options of a visit that count only while it waits: `router.post(address, data, options)`. */
export type QueueOptions = {
  queuedAs?: QueuedAs
  /** The caller tells its person that the write waits, or why it can't. */
  silent?: boolean
}

/** For options written in place, whose type knows only the router's own: `{ preserveScroll: true, ...queuedAs('…') }`. */
export const queuedAs = (title: string, href?: string): QueueOptions => ({ queuedAs: { title, href } })

/** An edit is refused when somebody else has changed the same field since then. */
export const PAGE_MADE_AT = 'X-Page-Made-At'

/** How the last attempt to send it ended. */
export type Failure = {
  /** It waits for its person: the server said no, or only they can find out whether it arrived. */
  refused: boolean
  errors: Errors
}

/** Form data as its fields, in order. Files lie beside the queue, under the key that stands here. */
export type StoredBody = Record<string, unknown> | { __fd: StoredField[] }
export type StoredField = [name: string, value: string | StoredFile]
type StoredFile = { name: string; type: string; key: string }

/**
 * Files only go out in a form. Its lists are numbered, `items[0][precio]`: as `items[][precio]` every field of a line would
 * make a line of its own.
 */
export function formOf(data: RequestPayload): FormData | undefined {
  if (data instanceof FormData) return data
  return hasFiles(data) ? objectToFormData(data, new FormData(), null, 'indices') : undefined
}

export function packBody(id: string, data: RequestPayload): { body: StoredBody; files: Map<string, Blob> } {
  const files = new Map<string, Blob>()
  const form = formOf(data)
  if (!form) return { body: data as Record<string, unknown>, files }
  const fields = Array.from(form, ([name, value]): StoredField => {
    if (typeof value === 'string') return [name, value]
    const key = `${id}/${files.size}`
    files.set(key, value)
    return [name, { name: value.name, type: value.type, key }]
  })
  return { body: { __fd: fields }, files }
}

export async function unpackBody(
  body: StoredBody,
  loadFile: (key: string) => Promise<Blob>,
): Promise<RequestPayload> {
  if (!isForm(body)) return body as RequestPayload
  const form = new FormData()
  for (const [name, value] of body.__fd) {
    if (typeof value === 'string') form.append(name, value)
    else form.append(name, await loadFile(value.key), value.name)
  }
  return form
}

export const isForm = (body: StoredBody): body is { __fd: StoredField[] } => Array.isArray(body.__fd)
