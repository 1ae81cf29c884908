import { useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { dropDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'

type Options<Form> = {
  empty: () => Form
  /** The form as it was when this body was made. */
  formOf: (body: FormData) => Form
  /** Something was left from before. */
  onRestored?: () => void
}

/**
 * What somebody enters to close one visit, photos and signatures too, kept on the device until it is sent. `place` is
 * a `draftKey` that names the visit, by what nobody else changes: the next one begins empty.
 */
export function useKeptClosing<Form>(place: string, { empty, formOf, onRestored }: Options<Form>) {
  /** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
  const newClosing = () => ({ form: empty(), key: newStepKey() })
  const [closing, setClosing] = useState(newClosing)
  const [touched, setTouched] = useState(false)
  useUnsavedInput(touched)
  useKeptDraft(place, closing, touched, found => {
    setClosing(found)
    setTouched(true)
    onRestored?.()
  })

  const change = (edit: (form: Form) => Form) => {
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
      if (body instanceof FormData) change(() => formOf(body))
    },
    /** The visit is recorded, or waits in the queue. */
    finish: () => {
      setClosing(newClosing)
      setTouched(false)
      dropDraft(place)
    },
  }
}
