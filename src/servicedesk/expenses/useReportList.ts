import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { call } from '@/lib/http'
import type { LinkedData } from '@/lib/page'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { appToast } from '@/ui/toast'

export type ReportFilters = {
  /** States, separated by commas. */
  estado: string
  pagado: string
  user_id: string
  fecha_desde: string
  fecha_hasta: string
}

export const NO_FILTERS: ReportFilters = {
  estado: '',
  pagado: '',
  user_id: '',
  fecha_desde: '',
  fecha_hasta: '',
}

const PAGE_SIZE = 25

const filtersOf = ({ page: _, ...filters }: ReportFilters & { page: number }) => JSON.stringify(filters)

/** One page of the reports that fit the filters. A newer question cancels the older one. */
export function useReportList(address: string, start: ReportFilters) {
  const [query, setQuery] = useState({ ...start, page: 1 })
  const [list, setList] = useState<LinkedData<ExpenseReportRecord> | null>(null)
  const [loading, setLoading] = useState(true)
  const question = useRef<AbortController>(undefined)
  /** What the list on show was asked with. */
  const answered = useRef<string>(undefined)

  const load = async () => {
    question.current?.abort()
    const asked = new AbortController()
    question.current = asked
    setLoading(true)
    const reply = await call<{ data: LinkedData<ExpenseReportRecord> }>('GET', address, {
      query: { ...query, per_page: PAGE_SIZE },
      signal: asked.signal,
    }).catch(() => null)
    if (asked.signal.aborted) return
    if (reply) {
      setList(reply.data)
      answered.current = filtersOf(query)
    } else {
      // The page that is on show stays, but never under other filters.
      if (answered.current !== filtersOf(query)) setList(null)
      appToast.error('Error al cargar rendiciones')
    }
    setLoading(false)
  }
  const loadNow = useEffectEvent(load)
  useEffect(() => {
    void loadNow()
  }, [address, query])
  useEffect(() => () => question.current?.abort(), [])

  const { page: asked, ...filters } = query
  // Decisions may leave fewer pages than there were.
  const page = list?.current_page ?? asked
  return {
    list,
    loading,
    page,
    goTo: (next: number) => setQuery({ ...query, page: next }),
    filters,
    /** Another question begins at the first page. */
    filter: (changes: Partial<ReportFilters>) => setQuery({ ...query, ...changes, page: 1 }),
    reload: load,
  }
}
