import clsx from 'clsx'
import { curveThrough, type Point } from '@/ui/charts/curve'
import { placeOn, type Scale } from '@/ui/charts/scale'

/** From where to where a bar reaches; `isLast` of those that are stacked. */
export type Span = { from: number; to: number; isLast: boolean } | undefined

/** Bars of a category together take so much of its part, in percent. */
const FILLED = 74
/** From one bar to the next, in percent of a bar. */
const APART = 106

type BarsProps = {
  spans: Span[]
  scale: Scale
  paintOf: (at: number) => string
  lying: boolean
  /** Of several series side by side. */
  place: number
  of: number
}

export function Bars({ spans, scale, paintOf, lying, place, of }: BarsProps) {
  const thickness = `${FILLED / (spans.length * of)}%`
  const aside = `${(place - of / 2 + 0.5) * APART - 50}%`
  return spans.map((span, at) => {
    if (!span) return null
    const { from, to, isLast } = span
    const middle = `${((at + 0.5) / spans.length) * 100}%`
    const start = `${placeOn(scale, Math.min(from, to))}%`
    const length = `${placeOn(scale, Math.max(from, to)) - placeOn(scale, Math.min(from, to))}%`
    const background = paintOf(at)
    const roundEnd = to < from ? (lying ? 'rounded-l' : 'rounded-b') : lying ? 'rounded-r' : 'rounded-t'
    return (
      <span
        key={at}
        className={clsx('absolute', lying ? 'max-h-5' : 'max-w-11', isLast && roundEnd)}
        style={
          lying
            ? {
                background,
                left: start,
                width: length,
                top: middle,
                height: thickness,
                translate: `0 ${aside}`,
              }
            : { background, bottom: start, height: length, left: middle, width: thickness, translate: aside }
        }
      />
    )
  })
}

type CurveProps = { values: (number | null)[]; scale: Scale; paint: string; isFilled: boolean }

/** A curve with gaps where nothing is known, in a drawing as wide as there are values and 100 high. */
export function Curve({ values, scale, paint, isFilled }: CurveProps) {
  const ground = 100 - placeOn(scale, 0)
  const parts: Point[][] = [[]]
  values.forEach((value, at) => {
    if (value == null) parts.push([])
    else parts.at(-1)!.push({ x: at + 0.5, y: 100 - placeOn(scale, value) })
  })
  const known = parts.filter(part => part.length > 0)
  const line = known.map(curveThrough).join('')
  // A line without length, whose round ends make a point of any width.
  const points = (values.length < 15 ? known.flat() : known.filter(part => part.length === 1).flat())
    .map(({ x, y }) => `M${x} ${y.toFixed(2)}h0`)
    .join('')
  return (
    <g fill="none" stroke={paint} strokeWidth={2} className="*:[vector-effect:non-scaling-stroke]">
      {isFilled && (
        <path
          d={known.map(part => `${curveThrough(part)}V${ground.toFixed(2)}H${part[0]!.x}Z`).join('')}
          fill={paint}
          fillOpacity={0.12}
          stroke="none"
        />
      )}
      <path d={line} />
      {points && <path d={points} strokeWidth={7} strokeLinecap="round" />}
    </g>
  )
}
