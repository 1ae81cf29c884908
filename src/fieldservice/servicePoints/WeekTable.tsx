/*
 * Turns opening hours into text, one day at a time with hoursText, and lays out a whole week as a
 * definition list.
 */
import type { WeekDay } from '@/fieldservice/model/sites'

/**
 * A day without an opening time reads as closed even if cerrado is false; an open one with 09:00
 * and 18:00 reads "09:00 – 18:00".
 */
export const hoursText = ({ cerrado, hora_apertura, hora_cierre }: WeekDay): string =>
  cerrado || !hora_apertura ? 'Cerrado' : `${hora_apertura} – ${hora_cierre}`

/** When a site is open, Monday to Sunday. */
export const WeekTable = ({ week }: { week: readonly WeekDay[] }) => (
  <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1.5">
    {week.map(day => (
      <div key={day.dia_semana} className="contents">
        <dt className="text-muted-foreground">{day.nombre}</dt>
        <dd className="tabular-nums">
          {hoursText(day)}
          {day.notas && <span className="text-muted-foreground text-sm"> · {day.notas}</span>}
        </dd>
      </div>
    ))}
  </dl>
)
