import type { SheetProps } from '@/ui/floating/Sheet'
import { onDemand } from '@/ui/onDemand'

/** A panel that slides in from an edge and can be swiped away. */
export const Sheet = onDemand<SheetProps>(() => import('@/ui/floating/Sheet').then(({ Sheet }) => Sheet))
