import { useState } from 'react'

export type Id = string | number
/** Everything that can be dragged has an id of its own. */
export type Movable = { id: Id }
/** Records by the column they stand in. */
export type Order<Item> = Record<string, Item[]>

/** A promise of `false`, or a failure, sends the record back to where it was. */
// biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
export type Verdict = boolean | undefined | void | Promise<unknown>

type Moves<Item> = {
  /** The list as it came when somebody took hold of a record. */
  from: Item[]
  order: Order<Item>
  held: Id | null
  saving: number
  refused: boolean
}

/**
 * What stands where while people drag: the server's order until somebody moves something, then theirs. A list that
 * arrives during a drag or while a move is being saved is shown afterwards.
 */
export function useMoves<Item>(items: Item[], given: Order<Item>) {
  const [moves, setMoves] = useState<Moves<Item> | null>(null)
  const change = (update: (moves: Moves<Item>) => Partial<Moves<Item>>) =>
    setMoves(moves => moves && { ...moves, ...update(moves) })

  const isBusy = moves !== null && (moves.held !== null || moves.saving > 0)
  const stands = moves !== null && (isBusy || (!moves.refused && isSameList(moves.from, items)))
  const order = stands ? moves.order : given

  const settle = async (verdict: Verdict) => {
    const accepted = await Promise.resolve(verdict).then(
      answer => answer !== false,
      () => false,
    )
    change(({ saving, refused }) => ({ saving: saving - 1, refused: refused || !accepted }))
  }

  return {
    order,
    /** The record that is being dragged. */
    held: moves?.held ?? null,
    take: (id: Id) => {
      const { from, saving, refused } = stands ? moves : { from: items, saving: 0, refused: false }
      setMoves({ from, order, held: id, saving, refused })
    },
    place: (update: (order: Order<Item>) => Order<Item>) => change(({ order }) => ({ order: update(order) })),
    /** Ends a drag that leads nowhere: `before` is the order as it was. */
    putBack: (before: Order<Item>) => change(() => ({ held: null, order: before })),
    drop: (save: () => Verdict) => {
      change(({ saving }) => ({ held: null, saving: saving + 1 }))
      void settle(attempt(save))
    },
  }
}

function attempt(save: () => Verdict): Verdict {
  try {
    return save()
  } catch (error) {
    return Promise.reject(error)
  }
}

/** Screens often filter or sort on each render: a new array with the same records is no news. */
export const isSameList = <Item>(before: Item[], now: Item[]) =>
  before.length === now.length && before.every((item, index) => item === now[index])
