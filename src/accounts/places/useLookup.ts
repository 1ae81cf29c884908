import { useEffect, useState } from 'react'
import { call } from '@/lib/http'

type Lookup<Row> = {
  /** Empty until the address has answered, and when it fails. */
  rows: Row[]
  loading: boolean
  /** Adds a row that was created meanwhile. */
  add: (row: Row) => void
}

/**
 * The list behind an address, such as the regions of the chosen country. An answer counts only for the address
 * that was asked: a slow one never fills the list of the next choice.
 */
export function useLookup<Row>(url: string | null): Lookup<Row> {
  const [answer, setAnswer] = useState<{ url: string; rows: Row[] } | null>(null)

  useEffect(() => {
    if (!url) return
    const question = new AbortController()
    call<Row[]>('GET', url, { signal: question.signal })
      .then(rows => (Array.isArray(rows) ? rows : []))
      .catch(() => [])
      .then(rows => question.signal.aborted || setAnswer({ url, rows }))
    return () => question.abort()
  }, [url])

  const isAnswered = url !== null && answer?.url === url
  const rows = isAnswered ? answer.rows : []
  return {
    rows,
    loading: url !== null && !isAnswered,
    add: row => url && setAnswer({ url, rows: [...rows, row] }),
  }
}
