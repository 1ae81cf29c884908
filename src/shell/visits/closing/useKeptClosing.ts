import { useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { type Fate, isSettled, type PastVisit, tryOf, useGoesWith } from '@/shell/visits/closing/settled'
import { dropDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'

type Closing<Form> = Fate & { form: Form; key: string }

type Options<Form> = {
  empty: () => Form
  /** The form as it was when this body was made. */
  formOf: (body: FormData) => Form
  /** Those that this person has made to the record. */
  visits: readonly PastVisit[]
  /** Something was left from before. */
  onRestored?: () => void
}

/**
 * What somebody enters to close a visit, photos and signatures too, kept on the device until it is sent or dropped.
 * `place` is a `draftKey` that names the record alone: whatever others do with it meanwhile, this stays.
 */
export function useKeptClosing<Form extends { resultado: string | null }>(
  place: string,
  { empty, formOf, visits, onRestored }: Options<Form>,
) {
  /** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
  const newClosing = (): Closing<Form> => ({ form: empty(), key: newStepKey() })
  const [closing, setClosing] = useState(newClosing)
  const [touched, setTouched] = useState(false)
  useUnsavedInput(touched)
  useKeptDraft(place, closing, touched, async found => {
    if (await isSettled(found, visits)) return dropDraft(place)
    setClosing(found)
    setTouched(true)
    onRestored?.()
  })

  const change = (edit: (form: Form) => Form, fate?: Fate) => {
    setClosing(now => ({ ...now, ...fate, form: edit(now.form) }))
    setTouched(true)
  }
  /** The visit is recorded, or waits in the queue. */
  const finish = () => {
    setClosing(newClosing)
    setTouched(false)
    dropDraft(place)
  }
  useGoesWith(closing.corrects, finish)

  return {
    form: closing.form,
    /** Stays the same over all tries to send this closing. */
    stepKey: closing.key,
    touched,
    corrects: closing.corrects,
    change: (edit: (form: Form) => Form) => change(edit),
    /** It goes out now. */
    noteTry: () => setClosing(now => ({ ...now, tried: tryOf(visits, now.form.resultado) })),
    /** Puts the fields of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (body instanceof FormData) change(() => formOf(body), { corrects: request })
    },
    finish,
  }
}
