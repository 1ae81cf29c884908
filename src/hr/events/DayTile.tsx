import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'

/** The day on which something starts, as on a calendar's leaf. */
export function DayTile({ start, color }: { start: string; color?: string | null }) {
  const date = toDate(start)
  return (
    <span
      className="flex size-12 shrink-0 flex-col items-center justify-center rounded-md text-white"
      // As dark as white letters need it, in the colour that somebody chose.
      style={{ backgroundColor: `color(from ${color || '#8b5cf6'} xyz var(--ground))` }}
    >
      <span className="text-xs capitalize leading-4">{date && dateAs('lun', date)}</span>
      <span className="font-semibold text-lg leading-5">{date?.getDate()}</span>
    </span>
  )
}
