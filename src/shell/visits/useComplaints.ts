import type { Errors } from '@inertiajs/core'
import { useEffect, useRef, useState } from 'react'
import { firstComplaint } from '@/shell/forms/write'
import { appToast, toast } from '@/ui/toast'

const MARKED = '[aria-invalid="true"], [data-invalid] button:last-of-type'

/** Brings the first marked field of a long form into sight. */
export function leadToFirst(form: HTMLElement | null): void {
  const first = form?.querySelector<HTMLElement>(MARKED)
  first?.focus({ preventScroll: true })
  first?.scrollIntoView({ block: 'center' })
}

/** What is wrong with the fields of a long form, each under its name. The first one is led to as soon as it is marked. */
export function useComplaints() {
  const [errors, setErrors] = useState<Record<string, string>>({})
  const fields = useRef<HTMLFormElement>(null)

  useEffect(() => {
    if (Object.keys(errors).length === 0) return
    leadToFirst(fields.current)
  }, [errors])

  /** What was said of the last try doesn't outlive it. */
  const said = useRef<string | number>(undefined)
  const takeBack = () => {
    if (said.current !== undefined) toast.dismiss(said.current)
    said.current = undefined
  }
  const mark = (news: Errors) => {
    const names = Object.keys(news)
    if (names.length === 0 && Object.keys(errors).length === 0) return
    setErrors(Object.fromEntries(names.map(name => [name.split('.')[0]!, firstComplaint(news, name)!])))
  }

  return {
    errors,
    fields,
    /** Says what is missing, until the next press or change. */
    tell: ({ field, text }: { field: string; text: string }) => {
      takeBack()
      said.current = appToast.error(text)
      mark({ [field]: text })
    },
    /** "series_retiradas.0.serie" belongs to the field "series_retiradas". */
    complain: (news: Errors) => {
      takeBack()
      mark(news)
    },
  }
}
