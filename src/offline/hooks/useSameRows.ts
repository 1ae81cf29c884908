import { useState } from 'react'

/** The rows under one identity for as long as they say the same: a screen may filter or map them at each rendering. */
export function useSameRows<Rows extends object[] | undefined>(rows: Rows): Rows {
  const [known, setKnown] = useState(rows)
  if (known === rows || isSame(known, rows)) return known
  setKnown(rows)
  return rows
}

function isSame(one: object[] | undefined, other: object[] | undefined): boolean {
  if (!one || !other || one.length !== other.length) return false
  return one.every(
    (row, index) => row === other[index] || JSON.stringify(row) === JSON.stringify(other[index]),
  )
}
