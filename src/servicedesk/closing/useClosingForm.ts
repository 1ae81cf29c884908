import { useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { type ClosingForm, emptyClosing } from '@/servicedesk/closing/closingForm'
import { closingFormOf } from '@/servicedesk/closing/visitCloseForm'
import { draftKey, dropDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'

/** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
const newClosing = () => ({ form: emptyClosing(), key: newStepKey() })

/**
 * What the technician enters to close one visit of an incident, kept on the device until it is sent. `onRestored`
 * hears when something was left from before.
 */
export function useClosingForm(incident: number, visit: number, onRestored: () => void) {
  const place = draftKey('cierre', incident, visit)
  const [closing, setClosing] = useState(newClosing)
  const [touched, setTouched] = useState(false)
  useUnsavedInput(touched)
  useKeptDraft(place, closing, touched, found => {
    setClosing(found)
    setTouched(true)
    onRestored()
  })

  const change = (edit: (form: ClosingForm) => ClosingForm) => {
    setClosing(({ form, key }) => ({ form: edit(form), key }))
    setTouched(true)
  }

  return {
    form: closing.form,
    /** Stays the same over all tries to send this closing. */
    stepKey: closing.key,
    touched,
    change,
    /** Puts the fields of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (body instanceof FormData) change(() => closingFormOf(body))
    },
    /** The visit is recorded, or waits in the queue. */
    finish: async () => {
      setClosing(newClosing)
      setTouched(false)
      await dropDraft(place)
    },
  }
}
