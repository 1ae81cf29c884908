import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import type { RegisterEntry } from '@/servicedesk/model/fieldTask'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

const entryAddress = (task: number, index: number) =>
  route('qpl.terreno.tickets.series.update', [task, index])

/** The place of the entry whose change waits on this device. One that the server refused waits no longer. */
export function placeWaiting(task: number, queue: QueuedRequest[]): number | undefined {
  const folder = ({ pathname }: URL) => pathname.slice(0, pathname.lastIndexOf('/') + 1)
  const register = folder(new URL(entryAddress(task, 0), location.href))
  const waiting = queue
    .filter(({ method, failure }) => method !== 'POST' && !failure?.refused)
    .map(({ url }) => new URL(url))
    .find(url => folder(url) === register)
  return waiting && Number(waiting.pathname.slice(register.length))
}

/**
 * Changes of a task's register. The server counts by places, and each deletion moves those below it up: so one entry
 * changes at a time, and each change says which serial stood in the place.
 */
export function useRegister(task: number) {
  const queued = placeWaiting(task, useQueuedRequests())
  const [sending, setSending] = useState<number>()

  const remove = async ({ index, serie }: RegisterEntry) => {
    if (!(await ask({ title: '¿Eliminar esta serie del registro?', variant: 'destructive' }))) return
    setSending(index)
    const url = route('qpl.terreno.tickets.series.destroy', [task, index])
    const options = { preserveScroll: true, queuedAs: { title: `Eliminar la serie ${serie}` } }
    const { kind } = await write('DELETE', url, { serie_actual: serie }, options)
    setSending(undefined)
    // It may have taken effect, and then the places on this page are no longer right.
    if (kind === 'unanswered') router.reload({ only: ['tarea'] })
  }

  return {
    /** The entry that is being changed, or whose change waits for a connection. */
    changing: sending ?? queued,
    isSending: sending !== undefined,
    remove,
    /** For the dialog that corrects an entry. */
    follow: (index: number | undefined) => (busy: boolean) => setSending(busy ? index : undefined),
    entryAddress,
  }
}
