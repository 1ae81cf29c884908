/*
 * Puts a date line above a message whose day differs from that of the one before it.
 */
import { dayOf, formatShortDate, toDate } from '@/lib/format'
import { useMinute } from '@/lib/useMinute'

/** Where a new day begins. */
export function DayLine({ moment, before }: { moment?: string; before?: string }) {
  const [day, last] = [moment, before].map(value => {
    const date = toDate(value)
    return date && dayOf(date)
  })
  // No readable date, no line. Without a message before, `last` is empty and the line appears.
  if (!day || day === last) return null
  return (
    <p className="py-2 text-center">
      <span className="rounded-full bg-muted px-2.5 py-0.5 text-muted-foreground text-xs">
        <Day day={day} moment={moment} />
      </span>
    </p>
  )
}

/** Chats stay open overnight. */
function Day({ day, moment }: { day: string; moment: string | undefined }) {
  const now = new Date(useMinute())
  if (day === dayOf(now)) return 'Hoy'
  // On the 1st this sets day 0, which Date turns into the last day of the month before.
  now.setDate(now.getDate() - 1)
  return day === dayOf(now) ? 'Ayer' : formatShortDate(moment)
}
