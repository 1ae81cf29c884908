import type { ReactNode } from 'react'
import type { BoardProps } from '@/ui/board/Board'
import type { Movable } from '@/ui/board/useMoves'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

/**
 * Columns with cards that people move: by mouse, by finger on the card's handle, or with Space and the arrows.
 * A press or Enter opens a card.
 *
 * ```tsx
 * <Board
 *   label="Negocios por etapa"
 *   columns={etapas.map(etapa => ({ id: etapa.id, title: etapa.nombre, tone: 'info' }))}
 *   cards={negocios}
 *   columnOf={negocio => negocio.etapa_id}
 *   nameOf={negocio => negocio.titulo}
 *   onOpen={negocio => router.visit(route('crm.negocios.show', negocio.id))}
 *   onMove={(negocio, { column, order }) => save(negocio, column, order)}
 * >
 *   {negocio => <TwoLines first={negocio.titulo} second={negocio.empresa} />}
 * </Board>
 * ```
 *
 * `onMove` may answer with a promise. `false` or a failure sends the card back; the caller says why. Afterwards the
 * board shows the next `cards` it is given. It fills what a page's header leaves of the window; `className` sets
 * another height.
 */
export const Board = onDemand(
  () => import('@/ui/board/Board').then(({ Board }) => Board),
  () => <Loading />,
) as <Card extends Movable>(props: BoardProps<Card>) => ReactNode
