import { useState } from 'react'
import { type Selection, useSelection } from '@/lib/useSelection'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'

/** What a report waits for: a decision, or its money. Judged and paid ones wait for nothing. */
export type Waiting = 'decision' | 'payment'

export function waitsFor({
  estado,
  pagado,
}: Pick<ExpenseReportRecord, 'estado' | 'pagado'>): Waiting | undefined {
  if (estado === 'pendiente') return 'decision'
  return estado === 'aprobado' && !pagado ? 'payment' : undefined
}

/** Chosen reports over all pages, parted by what can be done with them. */
export function useReportSelection(rows: ExpenseReportRecord[]) {
  const all = useSelection()
  /** What those on other pages wait for. */
  const [known, setKnown] = useState<ReadonlyMap<number, Waiting>>(new Map())
  /** All that fit the filters were chosen at once. */
  const [isWhole, setIsWhole] = useState(false)

  const learn = (news: (readonly [id: number, waiting: Waiting | undefined])[]) =>
    setKnown(now => new Map([...now, ...news.filter((entry): entry is [number, Waiting] => !!entry[1])]))
  const setAll = (ids: (string | number)[], selected: boolean) => {
    setIsWhole(false)
    if (selected) learn(rows.map(row => [row.id, waitsFor(row)]))
    all.setAll(ids, selected)
  }
  const waitingOf = (id: string | number) => {
    const row = rows.find(one => one.id === id)
    return row ? waitsFor(row) : known.get(Number(id))
  }
  const idsOf = (kind: Waiting) => all.ids.map(Number).filter(id => waitingOf(id) === kind)
  const selection: Selection = {
    ...all,
    toggle: id => setAll([id], !all.has(id)),
    setAll,
    clear: () => {
      setIsWhole(false)
      all.clear()
    },
  }
  return {
    selection,
    pending: idsOf('decision'),
    unpaid: idsOf('payment'),
    isWhole,
    chooseWhole: (pending: number[], unpaid: number[]) => {
      learn([...pending.map(id => [id, 'decision'] as const), ...unpaid.map(id => [id, 'payment'] as const)])
      all.replace([...pending, ...unpaid])
      setIsWhole(true)
    },
  }
}
