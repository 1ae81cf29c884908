import { useState } from 'react'

type Id = string | number

export type Selection = {
  ids: Id[]
  has(id: Id): boolean
  /** Every one of these, and there are some. */
  hasAll(ids: Id[]): boolean
  /** Some of these, but not all. */
  hasSome(ids: Id[]): boolean
  toggle(id: Id): void
  setAll(ids: Id[], selected: boolean): void
  clear(): void
}

/** Chosen records by id; the choice outlives the page of the list that it was made on. */
export function useSelection(): Selection & { /** Chooses these and no others. */ replace(ids: Id[]): void } {
  const [chosen, setChosen] = useState<ReadonlySet<Id>>(new Set())
  const hasAll = (ids: Id[]) => ids.length > 0 && ids.every(id => chosen.has(id))
  /** Changes what is chosen by then: a request that ends late takes back nothing that was chosen meanwhile. */
  const setAll = (ids: Id[], selected: boolean) =>
    setChosen(now => {
      const next = new Set(now)
      for (const id of ids) selected ? next.add(id) : next.delete(id)
      return next
    })
  return {
    ids: [...chosen],
    has: id => chosen.has(id),
    hasAll,
    hasSome: ids => !hasAll(ids) && ids.some(id => chosen.has(id)),
    toggle: id => setAll([id], !chosen.has(id)),
    setAll,
    clear: () => setChosen(new Set()),
    replace: ids => setChosen(new Set(ids)),
  }
}
