import { useEffect, useState } from 'react'
import type { CompanyFields } from '@/crm/companies/companyFields'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'

/** Pictures don't fit into it. */
type Draft = { fields: Partial<Omit<CompanyFields, 'logo'>>; savedAt: number }

const PAUSE = 1000

/** Keeps what is being typed in this browser, for nobody else to see, until the company is saved. */
export function useCompanyDraft(key: string, { logo: _, ...fields }: CompanyFields, isChanged: boolean) {
  const [found, setFound] = useState(() => readOwn<Draft>(key))
  const text = JSON.stringify(fields)
  useEffect(() => {
    if (!isChanged) return
    const keep = () => writeOwn(key, { fields: JSON.parse(text), savedAt: Date.now() } satisfies Draft)
    const timer = setTimeout(keep, PAUSE)
    return () => clearTimeout(timer)
  }, [key, text, isChanged])

  return {
    /** What an earlier visit left. It fills nothing in unasked. */
    found: isChanged ? undefined : found,
    forget: () => {
      removeOwn(key)
      setFound(undefined)
    },
  }
}
