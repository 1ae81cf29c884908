import type { FormDataType } from '@inertiajs/core'
import { useState } from 'react'
import { readStored } from '@/lib/storage'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { amend } from '@/offline/queue/requestQueue'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { type CopyOf, useLocalCopy } from '@/shell/forms/useLocalCopy'
import { useWriteForm, type WriteFormOptions } from '@/shell/forms/useWriteForm'

/** What an earlier visit left in this browser, and when. */
type Draft<Fields> = Partial<Fields> & { timestamp: number }

/**
 * A form that goes on without a connection: what is typed is kept in the browser, and sending it
 * hands the write to the queue, which delivers it once the connection is back.
 */
export function useOfflineForm<Fields extends FormDataType<Fields>>(
  key: string,
  start: Fields,
  of: CopyOf,
  options?: WriteFormOptions,
) {
  const form = useWriteForm<Fields>(start, options)
  const { isOnline } = useOnlineStatus()
  const [found, setFound] = useState(() => readStored<Draft<Fields>>(key))
  // An edit's other fields would be old by the time the draft is taken up again.
  const copy = useLocalCopy(
    key,
    of.action === 'edit' ? form.edited : form.fields,
    of,
    form.changed && !isOnline,
  )
  const sent = useQueuedRequests().find(({ forgets }) => forgets?.includes(key))
  const isWaiting = sent !== undefined && !sent.failure?.refused

  const send = async (method: WriteMethod, url: string, options?: Parameters<typeof form.send>[2]) => {
    if (!isOnline) copy.keep()
    const outcome = await form.send(method, url, options)
    if (outcome.kind === 'queued') await amend(outcome.id, { forgets: [key] })
    if (outcome.kind === 'recorded') copy.discard()
    return outcome
  }
  const restore = ({ timestamp: _, ...draft }: Draft<Fields>) => {
    const known = Object.entries(draft).filter(([name]) => name in start)
    form.change(Object.fromEntries(known) as Partial<Fields>)
    setFound(undefined)
  }
  return {
    fields: form.fields,
    errors: form.errors,
    change: form.change,
    send,
    reset: form.reset,
    busy: form.busy,
    /** Without a connection there is nothing to send until something was changed. */
    canSend: isOnline || form.changed,
    isOnline,
    /** Where what was typed is: in the queue, which sends it, or only kept in this browser. */
    kept: isWaiting ? ('queued' as const) : copy.exists && !isOnline ? ('draft' as const) : undefined,
    /** What an earlier visit left. Nothing is filled in unasked, and what waits in the queue needs no second way. */
    draft:
      found && !form.changed && !isWaiting
        ? {
            savedAt: found.timestamp,
            restore: () => restore(found),
            discard: () => {
              copy.discard()
              setFound(undefined)
            },
          }
        : undefined,
  }
}
