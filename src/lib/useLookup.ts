import { useEffect, useEffectEvent, useState } from 'react'
import { call, HttpError, serverMessage } from '@/lib/http'

export type Lookup<Data> = {
  data?: Data
  /** An answer is on its way. */
  loading: boolean
  /** It takes long enough to say so: what pales or spins for a moment only flickers. */
  slow: boolean
  error?: string
  /** Asks again, after an error or after something was written. What is known stays meanwhile. */
  reload: () => void
  /** Puts in what was written meanwhile, without asking. */
  change: (edit: (data: Data | undefined) => Data) => void
}

type Options = {
  /** The last answer stands until the next one is there: for tabs, searches and pages, not for lists of another record. */
  keepsLast?: boolean
  /** For addresses that follow the typing: asks once they have stood still for so many milliseconds. */
  wait?: number
}

const SLOW = 200

/**
 * What stands behind a JSON address: `useLookup<Region[]>(country ? route('regiones.by-pais', country) : null)`. Only
 * the newest question counts; older ones are called off. `Looked` draws the answer and what can come in its place.
 */
export function useLookup<Data>(
  url: string | null,
  { keepsLast = false, wait = 0 }: Options = {},
): Lookup<Data> {
  const [answer, setAnswer] = useState<{ url: string; data: Data }>()
  const [failure, setFailure] = useState<{ question: string; message: string }>()
  const [tries, setTries] = useState(0)
  const [ended, setEnded] = useState('')
  const [slowOne, setSlowOne] = useState('')
  const question = url === null ? '' : `${tries} ${url}`
  const loading = question !== ended && url !== null

  useEffect(() => {
    if (url === null) return
    const asking = new AbortController()
    const slow = setTimeout(() => setSlowOne(question), wait + SLOW)
    const start = setTimeout(async () => {
      try {
        const data = await call<Data>('GET', url, { signal: asking.signal })
        if (asking.signal.aborted) return
        setAnswer({ url, data })
        setFailure(undefined)
      } catch (error) {
        if (asking.signal.aborted) return
        setFailure({ question, message: reasonOf(error) })
      }
      clearTimeout(slow)
      setEnded(question)
    }, wait)
    return () => {
      asking.abort()
      clearTimeout(slow)
      clearTimeout(start)
    }
  }, [url, question, wait])

  const reload = () => setTries(count => count + 1)
  const error = failure?.question === question ? failure.message : undefined
  const tryAgain = useEffectEvent(reload)
  useEffect(() => {
    if (!error) return
    const again = () => tryAgain()
    window.addEventListener('online', again)
    return () => window.removeEventListener('online', again)
  }, [error])

  const data = url !== null && (keepsLast || answer?.url === url) ? answer?.data : undefined
  return {
    data,
    loading,
    slow: loading && slowOne === question,
    error,
    reload,
    change: edit => url !== null && setAnswer({ url, data: edit(data) }),
  }
}

/** Why a question got no answer, in words for people. */
export function reasonOf(error: unknown): string {
  if (error instanceof HttpError) return serverMessage(error.data) ?? 'El servidor no pudo responder.'
  return navigator.onLine ? 'No llegó la respuesta del servidor.' : 'Sin conexión.'
}
