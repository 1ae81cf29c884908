/*
 * Asks the server for values of a template's variables when a template is chosen, and writes them
 * into the filling through `change`. The effect starts one request for each choice or further try
 * and aborts the one before. How the request stands is kept beside the choice it was made for, so
 * an answer for an earlier choice is never shown for the present one.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { call } from '@/lib/http'
import { type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'
import { type ChangeFilling, type Filling, withFound } from '@/messaging/officialInbox/templates/useFilling'
import { variableNames } from '@/shell/templates/templates'

type Reply = {
  success?: boolean
  variables?: Record<string, string | null>
  tiene_datos?: boolean
  fuente?: string | null
}

export type Completion = { status: 'asking' | 'ok' | 'sin_datos' | 'error'; fuente?: string | null }

/** Fills the variables of a template, as soon as it is chosen, with what the server knows of the client. */
export function useAutocompletion(conversation: InboxConversation, filling: Filling, change: ChangeFilling) {
  const { choice, template } = filling
  const [answer, setAnswer] = useState<{ choice: symbol } & Completion>()

  const complete = useEffectEvent(async (signal?: AbortSignal) => {
    // A template without variables needs no request, and no status is set for it.
    const variable_names = template ? variableNames(template) : []
    if (variable_names.length === 0) return
    // Once its request is aborted, an outcome is dropped here, so a late one can't overwrite the
    // status of a newer try.
    const know = (completion: Completion) => !signal?.aborted && setAnswer({ choice, ...completion })
    const { id, telefono } = conversation
    // A temporary conversation is known to the server by its phone number, any other by its id.
    // Without a number there is nobody to ask about, and the status becomes `sin_datos` at once.
    const client = isTemporary(conversation) ? telefono && { telefono } : { conversacion_id: id }
    if (!client) return know({ status: 'sin_datos' })
    know({ status: 'asking' })
    try {
      const url = route('whatsapp.chat-oficial.autocompletar-variables-template')
      const reply = await call<Reply>('POST', url, { body: { variable_names, ...client }, signal })
      // What stands in brackets the server couldn't find out either.
      const found = Object.entries(reply.variables ?? {}).filter(
        (pair): pair is [string, string] => Boolean(pair[1]) && !String(pair[1]).startsWith('['),
      )
      // Takes the values as they are now, not as they were when the request began: `withFound`
      // fills only fields that are still empty.
      change(now => ({ values: withFound(now.values, Object.fromEntries(found)) }))
      know({ status: reply.tiene_datos || found.length > 0 ? 'ok' : 'sin_datos', fuente: reply.fuente })
    } catch {
      know({ status: 'error' })
    }
  })
  const [tries, setTries] = useState(0)
  useEffect(() => {
    const asking = new AbortController()
    void complete(asking.signal)
    return () => asking.abort()
  }, [choice, tries])

  return {
    completion: answer?.choice === choice ? answer : undefined,
    // The number itself means nothing; a changed one makes the effect run again for the same
    // choice.
    tryAgain: () => setTries(tries + 1),
  }
}
