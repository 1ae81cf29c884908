import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { fieldErrors } from '@/lib/fieldErrors'
import { call, HttpError } from '@/lib/http'
import { useIsHere } from '@/lib/useIsHere'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { appToast } from '@/ui/toast'

export type Upload = {
  id: number
  file: File
  state: 'waiting' | 'sending' | 'failed'
  /** From 0 to 100. */
  progress: number
  complaint?: string
  /** No answer came, so the next connection is worth another try. */
  wasLost?: boolean
}

/** Sends one file: usually `uploadTo(url)`. */
export type SendFile<Reply> = (
  file: File,
  options: { signal: AbortSignal; onUploadProgress: (share: number) => void },
) => Promise<Reply>

/** A multipart POST with the file in the named field, and whatever else belongs to it. */
export const uploadTo =
  <Reply>(url: string, field = 'archivo', fields: Record<string, string> = {}): SendFile<Reply> =>
  (file, options) => {
    const body = new FormData()
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    body.append(field, file)
    return call<Reply>('POST', url, { body, ...options })
  }

const AT_ONCE = 2

/**
 * Uploads each file by itself, two at a time, also when the person goes on to another screen. A file leaves the list
 * once `onSent` has dealt with the server's reply; a failed one stays with its reason until it is tried again or given up.
 */
export function useUploads<Reply>(
  send: SendFile<Reply>,
  onSent: (reply: Reply, file: File) => void | Promise<void>,
) {
  const [uploads, setUploads] = useState<Upload[]>([])
  const waiting = useRef<Pick<Upload, 'id' | 'file'>[]>([])
  const running = useRef(new Map<number, AbortController>())
  const isHere = useIsHere()
  useUnsavedInput(uploads.length > 0)

  const edit = (id: number, changes: Partial<Upload>) =>
    setUploads(all => all.map(upload => (upload.id === id ? { ...upload, ...changes } : upload)))
  const drop = (id: number) => setUploads(all => all.filter(upload => upload.id !== id))

  const startNext = () => {
    while (running.current.size < AT_ONCE) {
      const next = waiting.current.shift()
      if (!next) return
      void run(next.id, next.file)
    }
  }
  const run = async (id: number, file: File) => {
    const controller = new AbortController()
    running.current.set(id, controller)
    edit(id, { state: 'sending', progress: 0 })
    try {
      const reply = await send(file, {
        signal: controller.signal,
        onUploadProgress: share => edit(id, { progress: share * 100 }),
      })
      await onSent(reply, file)
      drop(id)
    } catch (failure) {
      if (controller.signal.aborted) return
      const reason = reasonOf(failure)
      edit(id, { state: 'failed', ...reason })
      if (!isHere.current) appToast.error(`${file.name}: ${reason.complaint}`)
    } finally {
      running.current.delete(id)
      startNext()
    }
  }
  const queue = (files: Pick<Upload, 'id' | 'file'>[]) => {
    waiting.current.push(...files)
    startNext()
  }
  const retry = ({ id, file }: Upload) => {
    edit(id, { state: 'waiting', wasLost: false })
    queue([{ id, file }])
  }
  const retryLost = useEffectEvent(() => {
    for (const upload of uploads) if (upload.wasLost) retry(upload)
  })
  useEffect(() => {
    const listener = () => retryLost()
    window.addEventListener('online', listener)
    return () => window.removeEventListener('online', listener)
  }, [])

  return {
    uploads,
    add: (files: File[]) => {
      const added = files.map(file => ({ id: ++lastId, file, state: 'waiting' as const, progress: 0 }))
      setUploads(all => [...all, ...added])
      queue(added)
    },
    retry,
    /** Ends an upload under way, too. */
    remove: ({ id }: Upload) => {
      waiting.current = waiting.current.filter(upload => upload.id !== id)
      running.current.get(id)?.abort()
      running.current.delete(id)
      drop(id)
      startNext()
    },
  }
}

let lastId = 0

function reasonOf(failure: unknown): { complaint: string; wasLost?: boolean } {
  if (!(failure instanceof HttpError)) return { complaint: 'Sin conexión con el servidor', wasLost: true }
  const { status, data, message } = failure
  if (status === 413) return { complaint: 'El servidor no acepta archivos tan grandes' }
  const [first] = Object.values(fieldErrors((data as { errors?: unknown } | null)?.errors))
  return { complaint: first ?? (message.startsWith('HTTP ') ? `No se pudo subir (${status})` : message) }
}
