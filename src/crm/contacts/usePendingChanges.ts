import { useState } from 'react'

/** What a write changes in a row; nothing when it takes the row away. */
type Change<Row> = Partial<Row> | null

/** Rows with what was changed in them and still waits for the connection, until the server sends its next ones. */
export function usePendingChanges<Row extends { id: number }>(sent: Row[]) {
  const [held, setHeld] = useState({ sent, changes: new Map<number, Change<Row>>() })
  const changes = held.sent === sent ? held.changes : new Map<number, Change<Row>>()
  const rows = sent.flatMap(row => {
    const change = changes.get(row.id)
    if (change === null) return []
    return change ? { ...row, ...change } : row
  })
  const hold = (ids: readonly number[], change: Change<Row>) =>
    setHeld(before => {
      const known = before.sent === sent ? before.changes : new Map<number, Change<Row>>()
      const merged = (id: number) => (change === null ? null : { ...known.get(id), ...change })
      return { sent, changes: new Map([...known, ...ids.map(id => [id, merged(id)] as const)]) }
    })
  return { rows, hold }
}
