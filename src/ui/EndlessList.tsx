import type { ReactNode } from 'react'
import type { Movable } from '@/ui/board/useMoves'
import type { EndlessListProps } from '@/ui/endlessList/EndlessList'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

/**
 * A conversation of any length: opens at its end, follows it, and keeps its place when older messages arrive above or
 * pictures load late. Only the rows in sight exist.
 *
 * ```tsx
 * <EndlessList
 *   label={`Conversación con ${nombre}`}
 *   className="h-full"
 *   items={mensajes}
 *   onOlder={hayMas ? loadOlder : undefined}
 * >
 *   {mensaje => <Bubble mensaje={mensaje} />}
 * </EndlessList>
 * ```
 *
 * Rows keep no state once they are out of sight. Space between them is their own padding.
 */
export const EndlessList = onDemand(
  () => import('@/ui/endlessList/EndlessList').then(({ EndlessList }) => EndlessList),
  () => <Loading />,
) as (<Item extends Movable>(props: EndlessListProps<Item>) => ReactNode) & { fetch: () => Promise<unknown> }
