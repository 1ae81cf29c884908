import type { FormDataType } from '@inertiajs/core'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm, type WriteFormOptions } from '@/shell/forms/useWriteForm'

/** `useWriteForm` for a form that goes on without a connection, and says where what was typed is meanwhile. */
export function useOfflineForm<Fields extends FormDataType<Fields>>(
  start: Fields | (() => Fields),
  options?: WriteFormOptions,
) {
  const form = useWriteForm<Fields>(start, options)
  const { isOnline } = useOnlineStatus()
  const isWaiting = useQueuedRequests().some(
    ({ id, failure }) => id === form.waiting?.id && !failure?.refused,
  )
  return {
    ...form,
    /** The page shows where it is while it waits. */
    send: (...[method, url, options]: Parameters<typeof form.send>) =>
      form.send(method, url, { waiting: false, ...options }),
    /** What waits already isn't sent again until something was changed. */
    canSend: (isOnline && !isWaiting) || form.changed,
    isOnline,
    /** Where what was typed is: in the queue, which sends it, or only kept on this device. */
    kept: isWaiting ? ('queued' as const) : form.changed && !isOnline ? ('draft' as const) : undefined,
  }
}
