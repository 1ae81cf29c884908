import type { TooltipProps } from '@/ui/floating/Tooltip'
import { onDemand } from '@/ui/onDemand'

/** Words for a control that shows only a picture. */
export const Tooltip = onDemand<TooltipProps>(
  () => import('@/ui/floating/Tooltip').then(({ Tooltip }) => Tooltip),
  ({ children }) => children,
)
