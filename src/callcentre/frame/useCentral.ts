import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { HttpMethod } from '@/lib/http'
import { serverMessage } from '@/lib/http'
import { type LookupFailure, useLookup } from '@/lib/useLookup'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'

/** What went wrong, and why where the server said so. */
export type Complaint = { text: string; reason?: string }

type Options<Data> = {
  read: (signal: AbortSignal) => Promise<Data>
  /** What the page says when its lists can't be read: always the same, or by what happened. */
  failed: string | ((failure: LookupFailure, isKnown: boolean) => string | undefined)
  /** Reads again by itself every so many milliseconds, unless an answer is still awaited. */
  every?: number
}

type Answer<Data> = { question: string | null; value: Data }

/**
 * What a page of the call centre shows, read from it through the server. `question` names what is asked, and nothing is
 * asked without one. Its last answer stays when the next one fails; another question's only until this one has ended.
 *
 * `const central = useCentral('equipos', { read: signal => readList(route('…'), signal), failed: 'Error al cargar' })`
 */
export function useCentral<Data>(question: string | null, { read, failed, every }: Options<Data>) {
  const [complaint, complain] = useState<Complaint>()
  const reads = useRef(0)
  const lookup = useLookup<Answer<Data>>(question, {
    keepsLast: true,
    read: async signal => {
      reads.current++
      try {
        const answer = await read(signal)
        if (!signal.aborted) complain(undefined)
        return { question, value: answer }
      } finally {
        reads.current--
      }
    },
  })
  const { loading, slow, failure, reload, change } = lookup
  const isOwn = lookup.data?.question === question
  const data = lookup.data?.value
  const isKnown = data !== undefined
  // While the next answer is awaited, the last failure is still the news.
  const [lastFailure, setLastFailure] = useState(failure)
  if (!loading && failure !== lastFailure) setLastFailure(failure)

  const poll = useEffectEvent(() => loading || reload())
  useEffect(() => {
    if (!every) return
    const timer = setInterval(() => void poll(), every)
    return () => clearInterval(timer)
  }, [every])

  /** For buttons in rows: what was recorded is put into the lists, and a failure stands above them. */
  const act = async (
    method: Exclude<HttpMethod, 'GET'>,
    url: string,
    { body, failed, edit }: { body?: unknown; failed: string; edit: (data: Data) => Data },
  ): Promise<CallOutcome<unknown>> => {
    const outcome = await judgedCall(method, url, { body })
    if (outcome.kind === 'recorded') {
      complain(undefined)
      change(now => (now === undefined ? now! : { ...now, value: edit(now.value) }))
      // What is being read began before the write, and would bring the old row back.
      if (reads.current > 0) reload()
    } else complain({ text: failed, reason: complaintOf(outcome) })
    return outcome
  }

  return {
    data,
    isKnown,
    /** Not what another question was answered with, which stands there while this one's answer is awaited. */
    isOwn,
    loading,
    /** Room for the rows stands there: at first, and when a later answer takes its time. */
    isFilling: isKnown ? slow && !every : loading,
    error: complaint ?? (lastFailure && complaintAbout(lastFailure, failed, isKnown)),
    complain,
    reload,
    /** After a dialog has saved. */
    saved: () => {
      complain(undefined)
      reload()
    },
    act,
  }
}

function complaintAbout<Data>(
  failure: LookupFailure,
  failed: Options<Data>['failed'],
  isKnown: boolean,
): Complaint | undefined {
  if (typeof failed === 'string') return { text: failed, reason: serverMessage(failure.data) }
  const text = failed(failure, isKnown)
  return text ? { text } : undefined
}

/** What the server said of a failure, under the name that comes first where it used both. */
export function wordsOf({ data }: LookupFailure, first: 'message' | 'error'): string | undefined {
  if (typeof data !== 'object' || data === null) return undefined
  const { message, error } = data as { message?: unknown; error?: unknown }
  const texts = first === 'message' ? [message, error] : [error, message]
  return texts.find((text): text is string => typeof text === 'string' && text !== '')
}

/** Whether it was the call centre that answered, and not a broken line or something in between. */
export const isAnswer = ({ data }: LookupFailure) => typeof data === 'object' && data !== null
