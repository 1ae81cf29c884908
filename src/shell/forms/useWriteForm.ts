import type { Errors, FormDataType, RequestPayload } from '@inertiajs/core'
import { useRef, useState } from 'react'
import type { HttpMethod } from '@/lib/http'
import { newKey } from '@/offline/connection/writeKeys'
import { isConfidential } from '@/offline/queue/confidential'
import type { QueuedRequest, WriteMethod } from '@/offline/queue/queuedRequest'
import { isSecretName } from '@/offline/queue/sensitive'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import {
  editedFields,
  editHeaders,
  followRecord,
  pageMadeAt,
  sameFields,
  type Together,
} from '@/shell/forms/edits'
import { errorsAfter } from '@/shell/forms/errorsAfter'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { isDone, judgedWrite, type WriteOptions, type WriteOutcome } from '@/shell/forms/judgedWrite'
import type { Filled } from '@/shell/forms/keptForms'
import { isJudged } from '@/shell/forms/keyOfTries'
import { showErrors } from '@/shell/forms/showErrors'
import { useBusy } from '@/shell/forms/useBusy'
import { type FoundForm, useKeptForm } from '@/shell/forms/useKeptForm'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { firstComplaint, type LastComplaint, tellOutcome, type Words } from '@/shell/forms/write'
import { appToast, toast } from '@/ui/toast'

export type FieldErrors<Fields> = Partial<Record<Extract<keyof Fields, string>, string>>

export type WriteFormOptions = {
  /** Groups of fields of which nobody may get one from one person and one from another: an address and its place. */
  together?: Together
  /** Which record the form is about, where its page has several: what was typed for one never stands in another's. */
  of?: string | number
  /** For a dialog's form that stands there before it opens. */
  isShown?: boolean
  /**
   * The form shows something that exists, such as a setting, and posts it: that counts as an edit, as a PUT does. What was
   * only typed never passes for what is in force: found again, it says so where the page shows `draft`.
   */
  isEdit?: boolean
  /** When the record was changed last, where it came by a JSON address: its page is older. */
  changedAt?: string
}

/**
 * The fields of a form or dialog, and the way to send them. Everything stays as typed unless the write was recorded or
 * waits for the connection: `if (isDone(await form.send('POST', url, { success: 'Área creada' }))) onClose()`
 *
 * `start` is what the record holds. When others change it meanwhile, the fields that were left alone follow, and an edit
 * takes back no one's change. What was typed is there again after the way back, a reload or a killed browser.
 */
export function useWriteForm<Fields extends FormDataType<Fields>>(
  start: Fields | (() => Fields),
  { together, of, isShown = true, isEdit: editsRecord = false, changedAt }: WriteFormOptions = {},
) {
  const knownAt = () => changedAt ?? pageMadeAt()
  const [filled, setFilled] = useState(() => startingWith(valuesOf(start), knownAt()))
  const [record, setRecord] = useState(filled.fields)
  const [shownOf, setShownOf] = useState(of)
  const [changed, setChanged] = useState(false)
  const [draft, setDraft] = useState<{ typedAt: number }>()
  const { filling, fields, base, news, errors } = filled
  const { busy, run } = useBusy<WriteOutcome | CallOutcome<unknown>>()
  const edited = editedFields(fields, base)
  const lastComplaint = useRef<LastComplaint>({})
  useUnsavedInput(changed && isShown)
  useLeaveQuestion(changed && isShown && isConfidential(), NOT_KEPT)

  const present = valuesOf(start)
  const begin = (values: Fields) => {
    setFilled(startingWith(values, knownAt()))
    setChanged(false)
    setDraft(undefined)
  }
  const kept = useKeptForm(filled, {
    changed,
    of,
    isShown,
    onFound: found => {
      setFilled(now => withFound(now, found, present, valuesOf(start), together))
      setRecord(present)
      setChanged(true)
      if (!found.isSameVisit || editsRecord) setDraft({ typedAt: found.typedAt })
    },
  })
  const reset = (next: Fields | (() => Fields) = start) => {
    if (changed) kept.forget()
    begin(valuesOf(next))
  }

  if (of !== shownOf) {
    setShownOf(of)
    setRecord(present)
    begin(present)
  }
  // Some begin with new keys each time: that is no news.
  else if (!sameFields(present, record) && sameFields(present, valuesOf(start))) {
    const next = followRecord(filled, record, present, together)
    setRecord(present)
    setFilled({ ...filled, ...next, madeAt: knownAt(), news: { ...news, ...next.news } })
  }

  /** Merges into what stands now: a photo that took its time takes back nothing that was typed meanwhile. */
  const change = (changes: Partial<Fields> | ((now: Fields) => Partial<Fields>)) => {
    setFilled(now => {
      const next = { ...now.fields, ...(typeof changes === 'function' ? changes(now.fields) : changes) }
      const left = (errors: Errors) => errorsAfter(errors, now.fields, next)
      return { ...now, fields: next, errors: left(now.errors), news: left(now.news) }
    })
    setChanged(true)
  }

  type Options = Words &
    WriteOptions & {
      /** What goes out, where it isn't the fields as they are. Edits give it as a function of the fields. */
      data?: RequestPayload | ((fields: Fields) => RequestPayload)
      /** For a post that changes a record, where the form does other things too. */
      isEdit?: boolean
      /**
       * The fields of the card whose button was pressed, where one form has several cards: the others go out as they are
       * stored, and what was typed there stays typed.
       */
      part?: readonly (keyof Fields)[]
    }
  const send = (method: WriteMethod, url: string, options: Options = {}) => {
    const {
      loading,
      success,
      failed,
      waiting,
      part,
      data = fieldsOf(part) as RequestPayload,
      isEdit = editsRecord || method !== 'POST',
      ...rest
    } = options
    const [sent, before] = typeof data === 'function' ? [data(fieldsOf(part)), data(base)] : [data, base]
    const headers = isEdit ? editHeaders(before, sent, filled.madeAt, together) : {}
    return settle(
      { loading, success, failed, waiting },
      () => judgedWrite(method, url, sent, { ...rest, filling, isEdit, headers, silent: true }),
      part,
    )
  }
  const fieldsOf = (part: readonly (keyof Fields)[] | undefined): Fields =>
    part ? { ...base, ...only(fields, part) } : fields
  /** For an address that answers with JSON, whose data come back. It never waits: without a connection it is refused. */
  const sendJson = <Data>(
    method: Exclude<HttpMethod, 'GET'>,
    url: string,
    { body = fields, ...words }: Words & { body?: unknown } = {},
  ) => {
    // Some edits are posted, for the sake of their files.
    const isEdit = editsRecord || method !== 'POST' || (body instanceof FormData && body.has('_method'))
    const sent = body instanceof FormData ? Object.fromEntries(body) : body
    const headers = isEdit ? editHeaders(base, sent, filled.madeAt, together) : {}
    return settle(words, async () => {
      const outcome = await judgedCall<Data>(method, url, { body, filling, isEdit, headers })
      if (outcome.kind === 'refused') showErrors(outcome.errors)
      return outcome
    })
  }

  const settle = <Outcome extends WriteOutcome | CallOutcome<unknown>>(
    words: Words,
    attempt: () => Promise<Outcome>,
    part?: readonly (keyof Fields)[],
  ) =>
    run(async () => {
      const end = kept.follow()
      const outcome = await tellOutcome(
        words,
        attempt,
        field => fieldOf(field) in fields,
        lastComplaint.current,
      )
      const errors = outcome.kind === 'refused' ? outcome.errors : {}
      // Only a write that the server hasn't judged is the same one when it is sent again.
      const isOver = isJudged(outcome) && outcome.kind !== 'signedOut'
      const filling = isOver ? newKey() : filled.filling
      const isSent = isDone(outcome)
      // The answer has told what others changed: the next try means it. One in JSON brings no newer page.
      const answeredAt = isSent ? filled.madeAt : undefined
      const knownSince = 'data' in outcome ? answeredAt : pageMadeAt()
      setFilled(now => ({
        ...now,
        filling,
        errors,
        madeAt: isOver ? knownSince : now.madeAt,
        base: isSent && part ? { ...now.base, ...only(fields, part) } : now.base,
        news: isSent ? {} : now.news,
      }))
      const isAllSent = Object.keys(edited).every(name => !part || part.includes(name as keyof Fields))
      if (isAllSent && (isSent || (outcome.kind === 'signedOut' && outcome.isKept))) {
        setChanged(false)
        setDraft(undefined)
      }
      end(outcome)
      return outcome
    }) as Promise<Outcome>

  return {
    fields,
    /** By it a write that goes out by `judgedCall` is known as the same one after a reload. */
    filling,
    errors: texts({ ...news, ...errors }) as FieldErrors<Fields>,
    change,
    send,
    sendJson,
    /** Says what is missing before anything goes out, marks these fields and leads there. The next try takes it away. */
    complain: (text: string, { reason, missing = {} }: Complaint<Fields> = {}) => {
      const last = lastComplaint.current
      if (last.id !== undefined) toast.dismiss(last.id)
      last.id = appToast.error(text, reason)
      setFilled(now => ({ ...now, errors: missing as Errors }))
      showErrors(missing)
    },
    busy,
    isEdit: editsRecord,
    changed,
    /** Something stands there that no device keeps: a secret, or anything on a page that leaves nothing behind. */
    holdsUnkept: Object.keys(edited).some(name => isSecretName(name) || isConfidential()),
    /** The fields that differ from the record's. */
    edited,
    /** Back to empty fields, or to these: for a form that stays open for the next entry. */
    reset,
    /** Before a page fills in something by itself: resolves once it is known what an earlier visit left. */
    looked: kept.looked,
    /** What an earlier visit left stands in the fields. Long forms say so: `<FormCard draft={form.draft}>`. */
    draft: draft && { ...draft, discard: () => reset() },
    /** Of the queue, which sends what was typed here. */
    waiting: kept.waiting && {
      ...kept.waiting,
      next: () => {
        kept.release()
        begin(valuesOf(start))
      },
    },
    /** Takes up a write that waited and was refused, with what the server said. It leaves the queue once this was sent. */
    correct: ({ id, failure }: QueuedRequest, fields: Fields) => {
      kept.takeUp(id)
      setFilled(now => ({ ...now, fields, filling: newKey(), errors: failure?.errors ?? {}, news: {} }))
      setChanged(true)
    },
    /** The request that is put right here. */
    corrected: kept.corrected,
  }
}

type Complaint<Fields> = { reason?: string; missing?: FieldErrors<Fields> }

const NOT_KEPT = 'Esta página no deja nada en el dispositivo: lo que escribiste se perderá.'

type FilledForm<Fields> = Filled<Fields> & {
  errors: Errors
  /** What others have changed under the hands of whoever fills this in. */
  news: Errors
  /** Of the page from which `base` comes: a live event may have renewed the page since, and not the form. */
  madeAt: string | undefined
}

const startingWith = <Fields>(values: Fields, madeAt: string | undefined): FilledForm<Fields> => ({
  filling: newKey(),
  fields: values,
  base: values,
  errors: {},
  news: {},
  madeAt,
})

/** What was typed earlier, over the record as it is now. What has been typed since stays. */
function withFound<Fields extends object>(
  now: FilledForm<Fields>,
  found: FoundForm,
  present: Fields,
  sameAgain: Fields,
  together?: Together,
): FilledForm<Fields> {
  const earlier = {
    fields: { ...present, ...fitting(found.fields, present) },
    base: { ...present, ...fitting(found.base, present) },
  }
  // Rows that get new keys each time would seem to be somebody else's.
  const isSteady = (name: string) => !(name in editedFields(present, sameAgain))
  const known = Object.fromEntries(Object.entries(present).filter(([name]) => isSteady(name))) as Fields
  const next = followRecord(earlier, earlier.base, known, together)
  const fields = { ...next.fields, ...editedFields(now.fields, now.base) }
  return { ...now, ...next, fields, filling: found.filling, errors: { ...now.errors, ...found.errors } }
}

const only = <Fields extends object>(fields: Fields, names: readonly (keyof Fields)[]): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([name]) => names.includes(name as keyof Fields)),
  ) as Partial<Fields>

/** Without the fields that a newer client doesn't have, or has for something else. */
const fitting = <Fields extends object>(found: object, present: Fields): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(found).filter(
      ([name, value]) => name in present && isAlike(value, (present as Record<string, unknown>)[name]),
    ),
  ) as Partial<Fields>

function isAlike(one: unknown, other: unknown): boolean {
  if (one === null || other === null || other === undefined) return true
  // A select has '' for nothing, and a number once something was chosen.
  if (one === '' || other === '') return typeof one !== 'object' && typeof other !== 'object'
  return typeof one === typeof other && Array.isArray(one) === Array.isArray(other)
}

const valuesOf = <Fields extends object>(values: Fields | (() => Fields)): Fields =>
  typeof values === 'function' ? values() : values

/** "series.2" and "series" are errors of the same field. */
const fieldOf = (name: string) => name.split('.')[0]!

/** Under the names that came, and under those of their fields. */
function texts(errors: Errors): Record<string, string> {
  const shown: Record<string, string> = {}
  for (const name of Object.keys(errors)) {
    shown[name] = firstComplaint(errors, name)!
    shown[fieldOf(name)] ??= shown[name]
  }
  return shown
}
