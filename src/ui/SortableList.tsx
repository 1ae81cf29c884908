import type { ReactNode } from 'react'
import type { SortableListProps } from '@/ui/board/SortableList'
import type { Movable } from '@/ui/board/useMoves'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

/**
 * Rows that people put in order by their handle: with mouse, finger, or Space and the arrows. Rows may hold fields.
 *
 * ```tsx
 * <SortableList label="Preguntas" items={preguntas} nameOf={({ texto }) => texto}
 *   onMove={(_pregunta, { order }) => saveOrder(order)}>
 *   {pregunta => <QuestionFields pregunta={pregunta} />}
 * </SortableList>
 * ```
 *
 * `onMove` may answer with a promise; `false` or a failure puts the row back. In a form, keep the order there and
 * answer nothing.
 */
export const SortableList = onDemand(
  () => import('@/ui/board/SortableList').then(({ SortableList }) => SortableList),
  () => <Loading />,
) as <Item extends Movable>(props: SortableListProps<Item>) => ReactNode
