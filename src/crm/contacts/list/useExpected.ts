import { useState } from 'react'

/** Rows as they will be once what was chosen in them has its answer. A refusal brings back what they were. */
export function useExpected<Row extends { id: number }>(rows: Row[]) {
  const [expected, setExpected] = useState<ReadonlyMap<number, Partial<Row>>>(new Map())
  const during = async (id: number, change: Partial<Row>, work: () => Promise<unknown>) => {
    setExpected(now => new Map(now).set(id, change))
    await work()
    // Meanwhile somebody may have chosen again.
    setExpected(now => (now.get(id) === change ? new Map([...now].filter(([other]) => other !== id)) : now))
  }
  return { rows: expected.size ? rows.map(row => ({ ...row, ...expected.get(row.id) })) : rows, during }
}
