import type { ReactNode } from 'react'
import type { BoardProps } from '@/ui/board/boardProps'
import type { Movable } from '@/ui/board/useMoves'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

type AnyBoard = <Card extends Movable>(props: BoardProps<Card>) => ReactNode

const MovingBoard = onDemand(
  () => import('@/ui/board/Board').then(({ Board }) => Board),
  () => <Loading />,
) as AnyBoard
const StillBoard = onDemand(
  () => import('@/ui/board/StillBoard').then(({ StillBoard }) => StillBoard),
  () => <Loading />,
) as AnyBoard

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
 * board shows the next `cards` it is given. Without `onMove` the cards are there to be read and opened. It fills what a
 * page's header leaves of the window; `className` sets another height. Few columns may be `stacked`: phones show them below
 * each other.
 */
export function Board<Card extends Movable>(props: BoardProps<Card>) {
  return props.onMove ? <MovingBoard {...props} /> : <StillBoard {...props} />
}
