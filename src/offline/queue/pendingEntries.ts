import { useEffect, useEffectEvent } from 'react'
import { readStored, removeStored, writeStored } from '@/lib/storage'
import { append, type NewRequest, onQueueChange, readQueue } from '@/offline/queue/requestQueue'

/** What a screen notes in local storage about a write that waits. */
export type PendingEntry = {
  /** The request that sends it. Whatever was noted without one has to be sent yet. */
  requestId?: string
}

type Noted<Fields> = Fields & PendingEntry
type ToRequest<Fields> = (entry: Fields) => NewRequest

let last: Promise<unknown> = Promise.resolve()

/**
 * Brings the entries under a key of local storage, a list or a single one, in step with the request queue: those
 * that were sent go, and those that no request sends get one. Resolves to those that still wait.
 */
export function settlePending<Fields extends object>(
  key: string,
  toRequest: ToRequest<Fields>,
): Promise<Noted<Fields>[]> {
  const settled = last.then(() => settle(key, toRequest))
  last = settled.catch(() => undefined)
  return settled
}

/** For the screens that note such entries. */
export function usePendingEntries<Fields extends object>(key: string, toRequest: ToRequest<Fields>): void {
  const follow = useEffectEvent(() => void settlePending(key, toRequest).catch(() => undefined))
  useEffect(() => {
    follow()
    return onQueueChange(() => follow())
  }, [])
}

async function settle<Fields extends object>(key: string, toRequest: ToRequest<Fields>) {
  // Before the queue: an entry is noted after its request, so one without a request then has been sent.
  const asked = entriesOf<Noted<Fields>>(key)
  if (asked.length === 0) return []
  const waiting = new Set((await readQueue()).map(({ id }) => id))
  const sent = new Set(asked.map(({ requestId }) => requestId).filter(id => id && !waiting.has(id)))
  const adopted = new Map<string, string>()
  for (const entry of asked) {
    const text = JSON.stringify(entry)
    if (entry.requestId || adopted.has(text)) continue
    // Another tab may find the same entry at the same moment: by this key the server takes it once.
    const headers = { 'Idempotency-Key': `${key}_${text}`.replace(/[^\w-]/g, '').slice(0, 200) }
    adopted.set(text, await append({ headers, ...toRequest(entry) }))
  }
  if (sent.size === 0 && adopted.size === 0) return asked
  // Read again: another one may have joined meanwhile.
  const left = entriesOf<Noted<Fields>>(key)
    .filter(({ requestId }) => !sent.has(requestId))
    .map(entry => ({ ...entry, requestId: entry.requestId ?? adopted.get(JSON.stringify(entry)) }))
  keep(key, left)
  return left
}

function entriesOf<Entry>(key: string): Entry[] {
  const stored = readStored<Entry | Entry[]>(key)
  const entries = Array.isArray(stored) ? stored : [stored]
  return entries.filter((entry): entry is Entry => typeof entry === 'object' && entry !== null)
}

function keep(key: string, entries: object[]): void {
  if (entries.length === 0) removeStored(key)
  else writeStored(key, Array.isArray(readStored(key)) ? entries : entries[0])
}
