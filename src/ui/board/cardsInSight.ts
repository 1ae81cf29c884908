import { defaultRangeExtractor, type Range } from '@tanstack/react-virtual'
import type { RefObject } from 'react'
import type { Id, Movable } from '@/ui/board/useMoves'

/**
 * Only the cards in sight exist, and the one that is being dragged. For `useVirtualizer`, which each column calls
 * itself: in a hook around it the compiler would take its answer for one that never changes.
 */
export const cardsInSight = (
  cards: Movable[],
  scroller: RefObject<HTMLDivElement | null>,
  held: Id | null = null,
  height = 66,
) => ({
  count: cards.length,
  getScrollElement: () => scroller.current,
  estimateSize: () => height,
  getItemKey: (index: number) => cards[index]!.id,
  gap: 8,
  overscan: Math.ceil(200 / height),
  rangeExtractor: (range: Range) => {
    const seen = defaultRangeExtractor(range)
    const index = held === null ? -1 : cards.findIndex(card => card.id === held)
    return index < 0 || seen.includes(index) ? seen : [...seen, index].sort((a, b) => a - b)
  },
})
