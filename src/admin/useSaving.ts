import type { RequestPayload } from '@inertiajs/core'
import { useState } from 'react'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import type { Words } from '@/shell/forms/write'

type Target = Words & { url: string }
type Form<Fields> = {
  fields: Fields
  send: (
    method: 'POST' | 'PUT',
    url: string,
    options: Words & { data: (fields: Fields) => RequestPayload; isEdit: boolean },
  ) => Promise<WriteOutcome>
}
type SavingOptions<Fields> = {
  create: Target
  /** Missing for a new record. */
  update: Target | undefined
  /** What goes out, where it isn't the fields as they are. */
  data?: (fields: Fields) => RequestPayload
}

/**
 * Creates or updates what a `WritingDialog` holds. What a colleague deleted meanwhile is created anew by the next press:
 * `isGone` says so.
 */
export function useSaving<Fields>(form: Form<Fields>, options: SavingOptions<Fields>) {
  const { create, update, data = fields => fields as RequestPayload } = options
  const [isGone, setGone] = useState(false)
  const save = async () => {
    const isNew = !update || isGone
    const { url, ...words } = isNew ? create : update
    const outcome = await form.send(isNew ? 'POST' : 'PUT', url, { ...words, data, isEdit: !isNew })
    if (outcome.kind === 'refused' && 'eliminado' in outcome.errors) setGone(true)
    return isDone(outcome)
  }
  return { save, isGone }
}
