import { type AttendanceScreen, attendanceLook } from '@/hr/model/attendance'
import { Badge } from '@/ui/Badge'

type AttendanceStateBadgeProps = { value: string | null | undefined; on: AttendanceScreen }

/** How a day went, or what was decided about it, in the words of its screen. */
export function AttendanceStateBadge({ value, on }: AttendanceStateBadgeProps) {
  const { label, tone } = attendanceLook(value, on)
  return tone ? <Badge tone={tone}>{label}</Badge> : <Badge look="border border-border">{label}</Badge>
}
