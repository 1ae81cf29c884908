/*
 * Tells by word, colour and picture whether the caller's `isOnline` is set.
 */
import { Wifi, WifiOff } from 'lucide-react'
import { Badge } from '@/ui/Badge'

export const OnlineBadge = ({ isOnline }: { isOnline: boolean }) => (
  <Badge tone={isOnline ? 'success' : 'neutral'} icon={isOnline ? <Wifi /> : <WifiOff />}>
    {isOnline ? 'Online' : 'Offline'}
  </Badge>
)
