import type { LockedDialogProps } from '@/ui/floating/LockedDialog'
import { onDemand } from '@/ui/onDemand'

/** A dialog that only its own buttons close: neither Escape nor a click beside it. */
export const LockedDialog = onDemand<LockedDialogProps>(() =>
  import('@/ui/floating/LockedDialog').then(({ LockedDialog }) => LockedDialog),
)
