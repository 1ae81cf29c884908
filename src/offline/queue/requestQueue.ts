import type { RequestPayload } from '@inertiajs/core'
import { ownCopy } from '@/lib/ownCopy'
import { Watched } from '@/lib/store'
import { inStore, type Store } from '@/offline/queue/appDatabase'
import { currentUser, type Identity } from '@/offline/queue/currentUser'
import { presentPlace } from '@/offline/queue/place'
import {
  type Failure,
  isForm,
  packBody,
  type QueuedRequest,
  type QueueOptions,
  type StoredField,
  type Upload,
  unpackBody,
  type WriteMethod,
} from '@/offline/queue/queuedRequest'
import { refuseUnknownRoute } from '@/offline/queue/unknownRoutes'

const KEY = 'queue'

export type NewRequest = QueueOptions & {
  url: string
  method: WriteMethod
  data: RequestPayload
  headers?: Record<string, string>
  uploads?: Upload[]
  madeOn?: string
  /** The server has refused it already: it waits for its person, not for the connection. */
  failure?: Failure
  hasLeft?: boolean
}

/** Resolves to the new entry's id once it is safely stored. `owner` is whoever made it, the present user as a rule. */
export async function append(
  { url, method, data, headers, queuedAs, uploads, madeOn = presentPlace(), failure, hasLeft }: NewRequest,
  owner: Identity = currentUser(),
): Promise<string> {
  refuseUnknownRoute(url)
  const timestamp = Date.now()
  const id = `req_${timestamp}_${Math.random().toString(36).slice(2, 11)}`
  const { body, files } = packBody(id, data)
  const entry: QueuedRequest = {
    id,
    // A relative address means something else on the page that sends it.
    url: new URL(url, window.location.href).href,
    method,
    data: body,
    headers,
    queuedAs,
    uploads,
    timestamp,
    madeOn,
    failure,
    hasLeft,
    ...owner,
  }
  await change(async (queue, store) => {
    // The browser copies a file's bytes whenever the value that holds it is written: once is enough.
    for (const [key, file] of files) await store.put(file, key)
    return [...queue, entry]
  })
  return id
}

export function readQueue(): Promise<QueuedRequest[]> {
  return inStore('request_queue', 'readonly', stored)
}

/** The body as the router takes it; nothing when the request has left the queue meanwhile. */
export async function readBody(id: string): Promise<RequestPayload | undefined> {
  const body = await inStore('request_queue', 'readonly', async store => {
    const entry = (await stored(store)).find(entry => entry.id === id)
    return entry && unpackBody(entry.data, key => store.get(key))
  })
  // Its reader may take it out of the queue, and go on with the files.
  return ownCopy(body)
}

export function remove(id: string): Promise<void> {
  return change(async (queue, store) => {
    await store.delete(IDBKeyRange.bound(`${id}/`, `${id}/\uffff`))
    return queue.filter(entry => entry.id !== id)
  })
}

export function amend(id: string, news: Partial<QueuedRequest>): Promise<void> {
  return change(async queue => queue.map(entry => (entry.id === id ? { ...entry, ...news } : entry)))
}

/** A file of the body is on the server: its path stands there from now on. */
export function replaceFile(id: string, field: string, path: string): Promise<void> {
  return change(async (queue, store) => {
    const entry = queue.find(entry => entry.id === id)
    if (!entry || !isForm(entry.data)) return queue
    const file = entry.data.__fd.find(([name]) => name === field)?.[1]
    if (typeof file === 'object') await store.delete(file.key)
    const fields = entry.data.__fd.map(([name, value]): StoredField => [name, name === field ? path : value])
    return queue.map(other => (other === entry ? { ...entry, data: { __fd: fields } } : other))
  })
}

export function clear(): Promise<void> {
  return change(async (_queue, store) => {
    await store.clear()
    return []
  })
}

const stored = async (store: Store<'readonly' | 'readwrite'>): Promise<QueuedRequest[]> =>
  (await store.get(KEY)) ?? []

async function change(
  edit: (queue: QueuedRequest[], store: Store<'readwrite'>) => Promise<QueuedRequest[]>,
): Promise<void> {
  await inStore('request_queue', 'readwrite', async store => {
    await store.put(await edit(await stored(store), store), KEY)
  })
  announce()
}

const changes = new Watched()
let otherTabs: BroadcastChannel | undefined

/** Calls back after every change, in whichever tab it was made. Returns the way to stop. */
export function onQueueChange(listener: () => void): () => void {
  joinTabs()
  return changes.subscribe(listener)
}

function announce(): void {
  joinTabs().postMessage(null)
  changes.tell()
}

function joinTabs(): BroadcastChannel {
  if (otherTabs) return otherTabs
  otherTabs = new BroadcastChannel('velora-request-queue')
  otherTabs.onmessage = changes.tell
  return otherTabs
}
