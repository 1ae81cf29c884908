import { useState } from 'react'
import type { Selection } from '@/lib/useSelection'
import type { ExpenseReportRecord } from '@/servicedesk/model/expenseReport'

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
  const [chosen, setChosen] = useState<ReadonlyMap<number, Waiting>>(new Map())
  /** All that fit the filters were chosen at once. */
  const [isWhole, setIsWhole] = useState(false)

  const choose = (next: Map<number, Waiting>, whole = false) => {
    setChosen(next)
    setIsWhole(whole)
  }
  const setAll = (ids: (string | number)[], selected: boolean) => {
    const next = new Map(chosen)
    for (const row of rows.filter(({ id }) => ids.includes(id))) {
      const waiting = waitsFor(row)
      if (selected && waiting) next.set(row.id, waiting)
      else next.delete(row.id)
    }
    choose(next)
  }
  const has = (id: string | number) => chosen.has(Number(id))
  const hasAll = (ids: (string | number)[]) => ids.length > 0 && ids.every(has)
  const selection: Selection = {
    ids: [...chosen.keys()],
    has,
    hasAll,
    hasSome: ids => !hasAll(ids) && ids.some(has),
    toggle: id => setAll([id], !has(id)),
    setAll,
    clear: () => choose(new Map()),
  }
  const idsOf = (kind: Waiting) => [...chosen].filter(([, waiting]) => waiting === kind).map(([id]) => id)

  return {
    selection,
    pending: idsOf('decision'),
    unpaid: idsOf('payment'),
    isWhole,
    chooseWhole: (pending: number[], unpaid: number[]) =>
      choose(
        new Map([
          ...pending.map(id => [id, 'decision'] as const),
          ...unpaid.map(id => [id, 'payment'] as const),
        ]),
        true,
      ),
  }
}
