import type { PopoverProps } from '@/ui/floating/Popover'
import { onPress } from '@/ui/onPress'

/** A small surface that hangs below the button that opens it. */
export const Popover = onPress<PopoverProps>('dialog', () =>
  import('@/ui/floating/Popover').then(({ Popover }) => Popover),
)
