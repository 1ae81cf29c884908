import type { PopoverProps } from '@/ui/floating/Popover'
import { onDemand } from '@/ui/onDemand'

/** A small surface that hangs below the button that opens it. */
export const Popover = onDemand<PopoverProps>(
  () => import('@/ui/floating/Popover').then(({ Popover }) => Popover),
  ({ trigger, onOpenChange }) => (
    <span className="contents" onClickCapture={() => onOpenChange?.(true)}>
      {trigger}
    </span>
  ),
)
