import type { Errors, FormDataType, RequestPayload } from '@inertiajs/core'
import { useState } from 'react'
import type { HttpMethod } from '@/lib/http'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { isDone, judgedWrite, type WriteOptions, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { firstComplaint, told, type Words } from '@/shell/forms/write'

export type FieldErrors<Fields> = Partial<Record<Extract<keyof Fields, string>, string>>

/**
 * The fields of a form or dialog, and the way to send them. Everything stays as typed unless the write was recorded or
 * waits for the connection: `if (isDone(await form.send('POST', url, { success: 'Área creada' }))) onClose()`
 */
export function useWriteForm<Fields extends FormDataType<Fields>>(start: Fields | (() => Fields)) {
  const [fields, setFields] = useState(start)
  const [errors, setErrors] = useState<Errors>({})
  const [changed, setChanged] = useState(false)
  const { busy, run } = useBusy<WriteOutcome | CallOutcome<unknown>>()
  useUnsavedInput(changed)

  /** Merges into what stands now: a photo that took its time takes back nothing that was typed meanwhile. */
  const change = (changes: Partial<Fields> | ((now: Fields) => Partial<Fields>)) => {
    const merged = (now: Fields) => (typeof changes === 'function' ? changes(now) : changes)
    setFields(now => ({ ...now, ...merged(now) }))
    setErrors(now => withoutFields(now, Object.keys(merged(fields))))
    setChanged(true)
  }

  type Options = Words &
    WriteOptions & { /** What goes out, where it isn't the fields as they are. */ data?: RequestPayload }
  const send = (method: WriteMethod, url: string, options: Options = {}) => {
    const { loading, success, failed, data = fields as RequestPayload, ...rest } = options
    return settle({ loading, success, failed }, () => judgedWrite(method, url, data, rest))
  }
  /** For an address that answers with JSON, whose data come back. It never waits: without a connection it is refused. */
  const sendJson = <Data>(
    method: Exclude<HttpMethod, 'GET'>,
    url: string,
    { body = fields, ...words }: Words & { body?: unknown } = {},
  ) => settle(words, () => judgedCall<Data>(method, url, { body }))

  const settle = <Outcome extends WriteOutcome | CallOutcome<unknown>>(
    words: Words,
    attempt: () => Promise<Outcome>,
  ) =>
    run(async () => {
      const outcome = await told(words, attempt, field => fieldOf(field) in fields)
      setErrors(outcome.kind === 'refused' ? outcome.errors : {})
      if (isDone(outcome)) setChanged(false)
      return outcome
    }) as Promise<Outcome>

  return {
    fields,
    errors: texts(errors) as FieldErrors<Fields>,
    change,
    send,
    sendJson,
    busy,
    changed,
    /** Back to empty fields, or to these: for a form that stays open for the next entry. */
    reset: (next: Fields | (() => Fields) = start) => {
      setFields(next)
      setErrors({})
      setChanged(false)
    },
  }
}

/** "series.2" and "series" are errors of the same field. */
const fieldOf = (name: string) => name.split('.')[0]!

const withoutFields = (errors: Errors, fields: string[]): Errors =>
  Object.fromEntries(Object.entries(errors).filter(([name]) => !fields.includes(fieldOf(name))))

/** Under the names that came, and under those of their fields. */
function texts(errors: Errors): Record<string, string> {
  const shown: Record<string, string> = {}
  for (const name of Object.keys(errors)) {
    shown[name] = firstComplaint(errors, name)!
    shown[fieldOf(name)] ??= shown[name]
  }
  return shown
}
