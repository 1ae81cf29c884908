import type { FormDataType, Method } from '@inertiajs/core'
import { useForm } from '@inertiajs/react'
import { useState } from 'react'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import { isQueued } from '@/offline/queue/queuedPage'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { type CopyOf, useLocalCopy } from '@/shell/forms/useLocalCopy'

/**
 * A form that goes on without a connection: what is typed is kept in the browser, and sending it
 * hands the write to the queue, which delivers it once the connection is back.
 */
export function useOfflineForm<Fields extends FormDataType<Fields>>(key: string, start: Fields, of: CopyOf) {
  const form = useForm<Fields>(start)
  const { isOnline } = useOnlineStatus()
  const [changed, setChanged] = useState(false)
  useUnsavedInput(changed)
  const copy = useLocalCopy(key, form.data, of, changed && !isOnline)

  const send = (method: Method, url: string) => {
    if (!isOnline) copy.keep()
    form.submit(method, url, {
      onSuccess: page => {
        setChanged(false)
        if (isQueued(page)) forgetWhenSent(page, key)
        else copy.discard()
      },
    })
  }
  return {
    fields: form.data,
    errors: form.errors as Partial<Record<keyof Fields, string>>,
    change: (changes: Partial<Fields>) => {
      form.setData({ ...form.data, ...changes })
      setChanged(true)
    },
    send,
    busy: form.processing,
    /** Without a connection there is nothing to send until something was changed. */
    canSend: isOnline || changed,
    isOnline,
    /** Part of what stands here waits on this device. */
    isKeptLocally: copy.exists && !isOnline,
  }
}
