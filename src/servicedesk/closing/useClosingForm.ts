import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { type ClosingForm, emptyClosing } from '@/servicedesk/closing/closingForm'
import { closingFormOf } from '@/servicedesk/closing/visitCloseForm'
import { draftKey, dropDraft, keepDraft, readDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'

const PAUSE_MS = 400

/** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
type Draft = { form: ClosingForm; key: string }

/**
 * What the technician enters to close one visit of an incident, kept on the device until it is sent. `onRestored`
 * hears when something was left from before.
 */
export function useClosingForm(incident: number, visit: number, onRestored: () => void) {
  const place = draftKey('cierre', incident, visit)
  const [form, setForm] = useState(emptyClosing)
  const [touched, setTouched] = useState(false)
  const key = useRef(newStepKey())
  useUnsavedInput(touched)

  const restore = useEffectEvent((draft: Draft) => {
    key.current = draft.key
    setForm(draft.form)
    setTouched(true)
    onRestored()
  })
  useEffect(() => {
    let left = false
    void readDraft<Draft>(place).then(draft => {
      if (draft && !left) restore(draft)
    })
    return () => {
      left = true
    }
  }, [place])

  useEffect(() => {
    if (!touched) return
    const timer = setTimeout(() => void keepDraft(place, { form, key: key.current }), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [place, form, touched])

  return {
    form,
    touched,
    /** Stays the same over all tries to send this closing. */
    stepKey: () => key.current,
    change: (edit: (form: ClosingForm) => ClosingForm) => {
      setForm(edit)
      setTouched(true)
    },
    /** Puts the fields of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (!(body instanceof FormData)) return
      setForm(closingFormOf(body))
      setTouched(true)
    },
    /** The visit is recorded, or waits in the queue. */
    finish: async () => {
      key.current = newStepKey()
      setForm(emptyClosing())
      setTouched(false)
      await dropDraft(place)
    },
  }
}
