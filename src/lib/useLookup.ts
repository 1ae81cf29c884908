import { useEffect, useEffectEvent, useState } from 'react'
import { call, HttpError, isVerdict, serverMessage } from '@/lib/http'

export type Lookup<Data> = {
  data?: Data
  /** An answer is on its way. */
  loading: boolean
  /** It takes long enough to say so: what pales or spins for a moment only flickers. */
  slow: boolean
  /** Why there is no answer, in words for people. */
  error?: string
  /** The same for callers that do something about it, such as taking the way back from a record that is gone. */
  failure?: LookupFailure
  /** Asks again, after an error or after something was written. What is known stays meanwhile. */
  reload: () => void
  /** Puts in what was written meanwhile, without asking. */
  change: (edit: (data: Data | undefined) => Data) => void
}

/** `refused`: the server said no, and will again. Otherwise no answer came, or none about the question. */
export type LookupFailure = { kind: 'refused' | 'unanswered'; status?: number; data?: unknown }

type Options<Data> = {
  /** How to find the answer where it isn't what one address says. The first argument only names the question then. */
  read?: (signal: AbortSignal) => Promise<Data>
  /** The last answer stands until this question has its own, or none: for tabs, searches and pages, not for lists of another record. */
  keepsLast?: boolean
  /** For addresses that follow the typing: asks once they have stood still for so many milliseconds. */
  wait?: number
}

const SLOW = 200

/**
 * What stands behind a JSON address: `useLookup<Region[]>(country ? route('regiones.by-pais', country) : null)`. Only
 * the newest question counts; older ones are called off. `Looked` draws the answer and what can come in its place.
 *
 * A question that takes more than one address names itself and brings its own way to read:
 * `useLookup(`visitas ${day}`, { read: signal => readVisits(day, signal) })`.
 */
export function useLookup<Data>(
  url: string | null,
  { read, keepsLast = false, wait = 0 }: Options<Data> = {},
): Lookup<Data> {
  const [answer, setAnswer] = useState<{ url: string; data: Data }>()
  const [failed, setFailed] = useState<{ question: string; message: string; failure: LookupFailure }>()
  const [tries, setTries] = useState(0)
  const [ended, setEnded] = useState('')
  const [slowOne, setSlowOne] = useState('')
  const question = url === null ? '' : `${tries} ${url}`
  const loading = question !== ended && url !== null
  const ask = useEffectEvent((address: string, signal: AbortSignal) =>
    read ? read(signal) : call<Data>('GET', address, { signal }),
  )

  useEffect(() => {
    if (url === null) return
    const asking = new AbortController()
    const slow = setTimeout(() => setSlowOne(question), wait + SLOW)
    const start = setTimeout(async () => {
      try {
        const data = await ask(url, asking.signal)
        if (asking.signal.aborted) return
        setAnswer({ url, data })
        setFailed(undefined)
      } catch (error) {
        if (asking.signal.aborted) return
        setFailed({ question, message: reasonOf(error), failure: failureOf(error) })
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
  const { message: error, failure } = failed?.question === question ? failed : {}
  const tryAgain = useEffectEvent(reload)
  useEffect(() => {
    if (!error) return
    const again = () => tryAgain()
    window.addEventListener('online', again)
    return () => window.removeEventListener('online', again)
  }, [error])

  const dataOf = (known: typeof answer) =>
    known?.url === url || (keepsLast && loading) ? known?.data : undefined
  const data = url === null ? undefined : dataOf(answer)
  return {
    data,
    loading,
    slow: loading && slowOne === question,
    error,
    failure,
    reload,
    // Two writes may end before either is drawn.
    change: edit => url !== null && setAnswer(known => ({ url, data: edit(dataOf(known)) })),
  }
}

function failureOf(error: unknown): LookupFailure {
  if (!(error instanceof HttpError)) return { kind: 'unanswered' }
  const { status, data } = error
  // Some servers say no in an answer that went well.
  return { kind: status < 300 || isVerdict(status) ? 'refused' : 'unanswered', status, data }
}

/** Why a question got no answer, in words for people. */
export function reasonOf(error: unknown): string {
  if (error instanceof HttpError) return serverMessage(error.data) ?? 'El servidor no pudo responder.'
  return navigator.onLine ? 'No llegó la respuesta del servidor.' : 'Sin conexión.'
}
