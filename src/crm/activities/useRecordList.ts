import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'

type Item = { id: number }

/**
 * A short list that belongs to a record, asked for unless the page brought it. What is written here stays in it, also
 * when an answer that knows nothing of it comes later.
 */
export function useRecordList<Row extends Item>(url: string, given: readonly Row[] = []) {
  const [isGiven] = useState(given.length > 0)
  const lookup = useLookup<Row[] | { data: Row[] }>(isGiven ? null : url)
  const [written, setWritten] = useState<ReadonlyMap<number, Row | null>>(new Map())

  const answered = lookup.data && ('data' in lookup.data ? lookup.data.data : lookup.data)
  const known = isGiven ? given : answered
  const write = (id: number, row: Row | null) => setWritten(now => new Map(now).set(id, row))
  return {
    looked: { ...lookup, data: known || written.size > 0 ? merged(known ?? [], written) : undefined },
    put: (row: Row) => write(row.id, row),
    drop: (id: number) => write(id, null),
  }
}

/** New rows first, the last one on top; changed ones in their place, without those that were deleted. */
export function merged<Row extends Item>(
  known: readonly Row[],
  written: ReadonlyMap<number, Row | null>,
): Row[] {
  const ids = new Set(known.map(({ id }) => id))
  const added = [...written.values()].filter(row => row !== null && !ids.has(row.id)).reverse()
  const kept = known.map(row => (written.has(row.id) ? written.get(row.id) : row))
  return [...added, ...kept].filter(row => row !== null && row !== undefined)
}
