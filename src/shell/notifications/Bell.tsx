import { BellButton } from '@/shell/notifications/BellButton'
import type { BellPanelProps } from '@/shell/notifications/BellPanel'
import { onDemand } from '@/ui/onDemand'

/** A bell of the top bar. Its panel loads once the screen stands. */
export const Bell = onDemand<BellPanelProps>(
  () => import('@/shell/notifications/BellPanel').then(file => file.BellPanel),
  ({ label, icon, count, onOpenChange }) => (
    <BellButton label={label} icon={icon} count={count} onClick={() => onOpenChange(true)} />
  ),
)
