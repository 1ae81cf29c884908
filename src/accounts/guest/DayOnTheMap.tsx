/*
 * Draws a decorative map from fixed data: hills, a route and three stops with time, place and
 * state. STOPS gives a stop its text and position, LOOKS turns its look into classes, and two
 * paths join the same points. All of it is hidden from screen readers.
 */
import clsx from 'clsx'
import terrain from '@/ui/terrain.svg'

/**
 * The position in at consists of Tailwind classes. They have to be written out whole, since
 * Tailwind finds class names by scanning the source and would miss ones put together at run time.
 */
type Stop = { time: string; place: string; state: string; look: 'done' | 'now' | 'next'; at: string }

/** Where the stops stand, the route's path has them too, in percent of the picture. */
const STOPS: Stop[] = [
  {
    time: '10:00',
    place: 'Panadería San Camilo',
    state: 'Cerrado con éxito',
    look: 'done',
    at: 'top-[24%] left-[18%]',
  },
  { time: '12:30', place: 'Farmacia Los Boldos', state: 'En sitio', look: 'now', at: 'top-[48%] left-[50%]' },
  { time: '15:00', place: 'Ferretería Ovalle', state: 'Asignado', look: 'next', at: 'top-[76%] left-[32%]' },
]
/**
 * Runs from the first stop to the second: M18 24 matches left 18% and top 24%, and the curve ends
 * at 50 48. Whoever moves a stop has to change the path as well.
 */
const DRIVEN = 'M18 24C18 40 50 30 50 48'
/**
 * Starts where DRIVEN ends, at 50 48, and leads to the third stop at 32 76. It is drawn dashed.
 */
const AHEAD = 'M50 48C50 66 32 58 32 76'

/**
 * Here mark styles the dot and state colours the text beside the time. A further look in Stop
 * needs an entry here too, or LOOKS[look] no longer compiles.
 */
const LOOKS = {
  done: { mark: 'border-card bg-primary', state: 'text-success-ink' },
  now: { mark: 'border-card bg-primary ring-8 ring-primary/20', state: 'text-info-ink' },
  next: { mark: 'border-primary bg-card', state: 'text-warning-ink' },
}

/** A picture of the working day: a technician's round over the hills. Small screens keep the hills. */
export function DayOnTheMap() {
  // The svg stretches its 100 by 100 view box to the container whatever the proportions, which
  // keeps path units equal to the percentages of the stops. The strokes are exempt from the
  // stretching, so the line stays evenly wide.
  return (
    <div
      aria-hidden
      className="relative overflow-hidden bg-primary/10 max-lg:h-44 max-lg:mask-linear-0 max-lg:mask-linear-from-0% max-lg:mask-linear-to-100%"
    >
      <div
        className="absolute inset-0 bg-primary opacity-30"
        style={{ mask: `url(${terrain}) center / cover` }}
      />
      <div className="max-lg:hidden">
        <svg
          aria-hidden
          viewBox="0 0 100 100"
          preserveAspectRatio="none"
          className="absolute inset-0 size-full fill-none stroke-2 stroke-primary"
        >
          <path d={DRIVEN} vectorEffect="non-scaling-stroke" />
          <path d={AHEAD} vectorEffect="non-scaling-stroke" strokeDasharray="5 6" />
        </svg>
        {STOPS.map(({ time, place, state, look, at }) => (
          <div key={place} className={clsx('absolute flex -translate-y-1/2 items-center gap-5', at)}>
            <span className={clsx('-ml-2 size-4 rounded-full border-[3px]', LOOKS[look].mark)} />
            <div className="rounded-md border border-border bg-card px-3.5 py-2.5">
              <p className="font-medium">{place}</p>
              <p className="flex gap-2 text-muted-foreground text-xs tabular-nums">
                {time}
                <span className={LOOKS[look].state}>{state}</span>
              </p>
            </div>
          </div>
        ))}
      </div>
    </div>
  )
}
