/*
 * Draws one circle for each weekday and fills those named in the text it is given.
 */
import clsx from 'clsx'
import { daysNamed, WEEKDAYS } from '@/hr/model/schedules'

/** The week as seven circles, from the names of its working days: "Lunes, Miércoles". */
export function WorkingDaysDots({ diasLaborales }: { diasLaborales?: string | null }) {
  const lit = daysNamed(diasLaborales)
  // A screen reader gets the names as one label and skips the single letters. `||` also covers an
  // empty text, which would otherwise leave the image without a name.
  return (
    <span role="img" aria-label={diasLaborales || 'Ningún día'} className="inline-flex gap-1">
      {WEEKDAYS.map(({ value, letter }) => (
        <span
          key={value}
          aria-hidden
          className={clsx(
            'flex size-5 items-center justify-center rounded-full font-medium text-[0.6875rem]',
            lit.includes(value) ? 'bg-primary text-primary-foreground' : 'bg-muted text-muted-foreground',
          )}
        >
          {letter}
        </span>
      ))}
    </span>
  )
}
