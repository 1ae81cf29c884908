import { useEffect, useState } from 'react'
import type { CompanyFields } from '@/crm/companies/companyFields'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'

/** What was typed, without the rest of the record: that would be old by the time the draft is taken up again. */
type Draft = { fields: Partial<CompanyFields>; savedAt: number }

const PAUSE = 1000

/** Keeps what is being typed in this browser, for nobody else to see, until the company is saved. */
export function useCompanyDraft(key: string, { logo: _, ...typed }: Partial<CompanyFields>, active: boolean) {
  // What an earlier visit left stays on offer while something new is typed. It fills nothing in unasked.
  const [found, setFound] = useState(() => readOwn<Draft>(key))
  const text = JSON.stringify(typed)
  useEffect(() => {
    if (!active) return
    const keep = () => {
      const fields: Draft['fields'] = JSON.parse(text)
      if (Object.keys(fields).length === 0) removeOwn(key)
      else writeOwn(key, { fields, savedAt: Date.now() } satisfies Draft)
    }
    const timer = setTimeout(keep, PAUSE)
    return () => clearTimeout(timer)
  }, [key, text, active])

  return {
    found,
    /** Taken up or put aside: it needn't be offered again. */
    settled: () => setFound(undefined),
    forget: () => {
      removeOwn(key)
      setFound(undefined)
    },
  }
}
