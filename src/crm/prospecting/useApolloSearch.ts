/*
 * Keeps the state of one search screen: filters, results, page, loading and error. handleSearch
 * posts the filters and stores the answer together with the filters that led to it; effects write
 * filters and results to the user's cache, from which the next mount starts. The ref named running
 * holds the newest request, and a new search, a clear or unmounting aborts it, so an older answer
 * can't overwrite newer state.
 */
import { useEffect, useRef, useState } from 'react'
import { clearApolloCache, readApolloCache, writeApolloCache } from '@/crm/prospecting/apolloCache'
import { apolloPost, messageOf } from '@/crm/prospecting/apolloPost'
import { activeCount } from '@/crm/prospecting/filters'

type Reply<Results> = { success?: boolean; data?: Results; error?: string }

/** Results with the question that they answer: their next page belongs to it, whatever was typed since. */
type Found<Filters, Results> = { data: Results; filters: Filters; page: number }

type Options<Filters> = {
  defaultFilters: Filters
  filtersCacheKey: string
  resultsCacheKey: string
  searchRoute: string
  perPage?: number
}

export function useApolloSearch<Filters extends object, Results>({
  defaultFilters,
  filtersCacheKey,
  resultsCacheKey,
  searchRoute,
  perPage = 25,
}: Options<Filters>) {
  // Defaults come first, so a key that the cached filters lack still has a value.
  const [filters, setFilters] = useState<Filters>(() => ({
    ...defaultFilters,
    ...readApolloCache<Partial<Filters>>(filtersCacheKey),
  }))
  const [found, setFound] = useState(() => readApolloCache<Found<Filters, Results>>(resultsCacheKey))
  const [showFilters, setShowFilters] = useState(true)
  const [loading, setLoading] = useState(false)
  const [error, setError] = useState<string>()
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [])

  useEffect(() => writeApolloCache(filtersCacheKey, filters), [filtersCacheKey, filters])
  useEffect(() => {
    if (found) writeApolloCache(resultsCacheKey, found)
  }, [resultsCacheKey, found])

  /** Without a page it is a new search; with one it leafs through the results on screen. */
  const handleSearch = async (page?: number) => {
    running.current?.abort()
    const asking = new AbortController()
    running.current = asking
    // After a search for 'clínica', with 'banco' typed since, handleSearch(3) asks for 'clínica'
    // page 3, while handleSearch() asks for 'banco' page 1.
    const asked = page !== undefined && found ? found.filters : filters
    setLoading(true)
    setError(undefined)
    try {
      const body = { ...asked, page: page ?? 1, per_page: perPage }
      const { signal } = asking
      const reply = await apolloPost<Reply<Results>>(route(searchRoute), body, signal)
      // An aborted request leaves loading alone too: that now belongs to whatever aborted it.
      if (signal.aborted) return
      if (reply.success && reply.data) setFound({ data: reply.data, filters: asked, page: page ?? 1 })
      else setError(reply.error || 'Error en la búsqueda')
    } catch (failure) {
      if (asking.signal.aborted) return
      setError(messageOf(failure, 'Error de conexión con Apollo'))
    }
    setLoading(false)
  }

  const handleClearFilters = () => {
    // Without the abort a late answer would bring results back. The cached results are removed by
    // hand, as the effect skips an undefined found.
    running.current?.abort()
    clearApolloCache(filtersCacheKey, resultsCacheKey)
    setFilters(defaultFilters)
    setFound(undefined)
    setError(undefined)
    setLoading(false)
  }

  return {
    filters,
    setFilters,
    setFilter: <Key extends keyof Filters>(key: Key, value: Filters[Key]) =>
      setFilters(now => ({ ...now, [key]: value })),
    showFilters,
    setShowFilters,
    loading,
    results: found?.data,
    /** For what becomes known of a result later. */
    changeResults: (edit: (results: Results) => Results) =>
      setFound(now => now && { ...now, data: edit(now.data) }),
    error,
    page: found?.page ?? 1,
    activeCount: activeCount(filters),
    handleSearch,
    handleClearFilters,
  }
}
