import type { DateInput } from '@/lib/format'
import { useMinute } from '@/lib/useMinute'
import { formatRelativeTime } from '@/messaging/thread/chatHelpers'

/** "5m": lists stay open all day, and it is more every minute. */
export const TimeAgo = ({ moment }: { moment: DateInput }) => formatRelativeTime(moment, useMinute())
