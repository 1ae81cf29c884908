import { dayOf, formatShortDate, toDate, today } from '@/lib/format'

/** Where a new day begins. */
export function DayLine({ moment, before }: { moment?: string; before?: string }) {
  const [day, last] = [moment, before].map(value => {
    const date = toDate(value)
    return date && dayOf(date)
  })
  if (!day || day === last) return null
  const words = day === today() ? 'Hoy' : day === today(-1) ? 'Ayer' : formatShortDate(moment)
  return (
    <p className="py-2 text-center">
      <span className="rounded-full bg-muted px-2.5 py-0.5 text-muted-foreground text-xs">{words}</span>
    </p>
  )
}
