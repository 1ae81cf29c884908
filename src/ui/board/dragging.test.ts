/*
 * Expects a drag manager to accept `cardDragging`, plugins included, without throwing.
 */
import { DragDropManager } from '@dnd-kit/dom'
import { expect, it } from 'vitest'
import { cardDragging } from '@/ui/board/dragging'

it('still finds in the kit what keeps a full board quick', () => {
  expect(() => new DragDropManager(cardDragging)).not.toThrow()
})
