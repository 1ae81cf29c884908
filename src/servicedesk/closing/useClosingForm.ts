import { useEffect, useEffectEvent, useState } from 'react'
import { readBody, remove } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { type ClosingForm, emptyClosing } from '@/servicedesk/closing/closingForm'
import { closingFormOf } from '@/servicedesk/closing/visitCloseForm'
import { draftKey, dropDraft, keepDraft, readDraft } from '@/shell/visits/keptDraft'

const PAUSE_MS = 400

/**
 * What the technician enters to close one incident's visit, kept on the device until it is sent. `onRestored`
 * hears when something was left from before.
 */
export function useClosingForm(incident: number, onRestored: () => void) {
  const key = draftKey('cierre', incident)
  const [form, setForm] = useState(emptyClosing)
  const [touched, setTouched] = useState(false)
  /** Counts the forms that were put in place of the fields: signature pads begin anew with each. */
  const [round, setRound] = useState({ number: 0, start: form })
  /** The closing that the server refused, and that this form is to replace. */
  const [replaces, setReplaces] = useState<string>()
  useUnsavedInput(touched)

  const begin = (start: ClosingForm) => {
    setForm(start)
    setRound(({ number }) => ({ number: number + 1, start }))
  }

  const restore = useEffectEvent((draft: ClosingForm) => {
    begin(draft)
    setTouched(true)
    onRestored()
  })
  useEffect(() => {
    let left = false
    void readDraft<ClosingForm>(key).then(draft => {
      if (draft && !left) restore(draft)
    })
    return () => {
      left = true
    }
  }, [key])

  useEffect(() => {
    if (!touched) return
    const timer = setTimeout(() => void keepDraft(key, form), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [key, form, touched])

  return {
    form,
    touched,
    round: round.number,
    /** As the form was when it began: with the signatures of an earlier time. */
    start: round.start,
    change: (edit: (form: ClosingForm) => ClosingForm) => {
      setForm(edit)
      setTouched(true)
    },
    /** Puts the fields of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (!(body instanceof FormData)) return
      begin(closingFormOf(body))
      setTouched(true)
      setReplaces(request)
    },
    /** The visit is recorded, or waits in the queue. */
    finish: async () => {
      begin(emptyClosing())
      setTouched(false)
      setReplaces(undefined)
      await dropDraft(key)
      if (replaces) await remove(replaces)
    },
  }
}
