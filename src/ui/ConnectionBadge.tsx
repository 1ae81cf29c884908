/*
 * Shows a connection flag as a badge whose tone and wording switch together, with Spanish default
 * texts.
 */
import { Badge } from '@/ui/Badge'

type ConnectionBadgeProps = { isOnline: boolean; online?: string; offline?: string }

export function ConnectionBadge({
  isOnline,
  online = 'En línea',
  offline = 'Sin conexión',
}: ConnectionBadgeProps) {
  return <Badge tone={isOnline ? 'success' : 'neutral'}>{isOnline ? online : offline}</Badge>
}
