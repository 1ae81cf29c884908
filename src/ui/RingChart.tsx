/*
 * Draws a ring of slices in SVG with a legend beside it. `RingChart` adds up the values, gives
 * each slice its colour and hands both to `Ring`, which turns values into stretches of a full turn
 * and those into paths. Places round the ring are fractions from 0 to 1 until `onCircle` makes
 * coordinates of them. A slice is known by its index throughout, so lists must keep their length
 * and order.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { formatPercent } from '@/lib/format'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint, inWords } from '@/ui/charts/Hint'
import { usePointed } from '@/ui/charts/usePointed'

type Slice = Colored & {
  label: string
  value: number
  icon?: ReactNode
  /** What stands beside the name, where neither share nor figure is enough: "$12.500 (34,2%)". */
  note?: ReactNode
}

type RingChartProps = FiguresProps & {
  slices: Slice[]
  /** What stands beside each name: its part of the whole unless said otherwise. */
  legend?: 'shares' | 'figures'
  /** Shares stand in the slices too, where there is room. */
  labelled?: boolean
}

/** Smaller parts have no room for theirs. */
const LABELLED = 0.05

/**
 * Shares of a whole, with the whole in the middle and every share written beside it:
 * `<RingChart label="Por estado" empty="…" slices={[{ label: 'Abiertos', value: 4, tone: 'info' }]} labelled />`
 */
export function RingChart(props: RingChartProps) {
  const { label, slices, empty, format = plain, legend = 'shares', labelled = false } = props
  // Starting from 0 lets an empty list end in the next line too, which also keeps the divisions
  // below from dividing by zero.
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  if (total <= 0) return <NoFigures why={empty} />

  // Colours are settled once, by index, so that a slice and its mark in the legend match.
  const painted = slices.map((slice, index) => ({ ...slice, fill: colorOf(slice, index) }))
  const share = (value: number) => formatPercent((value / total) * 100, 0)
  return (
    <Figures
      label={label}
      table={() => ({
        heads: ['', 'Cantidad', 'Parte'],
        rows: slices.map(({ label, value }) => ({ label, figures: [format(value), share(value)] })),
      })}
    >
      <div className="flex flex-wrap items-center justify-center gap-x-8 gap-y-3">
        <Ring label={label} slices={painted} total={total} format={format} labelled={labelled} />
        <ul className="flex min-w-44 flex-1 flex-col gap-1.5">
          {painted.map(({ label, value, fill, icon, note }, index) => (
            <li key={index} className="flex items-center gap-2">
              <span className="size-2 shrink-0 rounded-full" style={{ background: fill }} />
              {icon && (
                <span className="shrink-0 text-muted-foreground [&>svg]:size-3.5" aria-hidden>
                  {icon}
                </span>
              )}
              <span className="min-w-0 truncate">{label}</span>
              <span className="ml-auto pl-3 tabular-nums">
                {note ?? (legend === 'shares' ? share(value) : format(value))}
              </span>
            </li>
          ))}
        </ul>
      </div>
    </Figures>
  )
}

type RingProps = {
  label: string
  slices: (Slice & { fill: string })[]
  total: number
  format: (value: number) => string
  labelled: boolean
}

/**
 * The total and the hint lie over the ring but let the pointer through, so they don't interrupt
 * pointing at the slices.
 */
function Ring({ label, slices, total, format, labelled }: RingProps) {
  // Feeds both the spoken words and the visible hint, so the two agree. `at` must be a valid
  // index.
  const figureOf = (at: number) => {
    const { label, value, fill } = slices[at]!
    return { label, color: fill, figure: format(value) }
  }
  const { at, point, holder } = usePointed(label, slices.length, at => inWords(label, [figureOf(at)]))
  // The outer radius is 50, so the band is 22 wide with labels and 16 without.
  const inner = labelled ? 28 : 34
  // Where each slice ends, as a running sum: values 4, 3 and 1 give 0.5, 0.875 and 1.
  const ends = slices.map(
    (_, at) => slices.slice(0, at + 1).reduce((sum, { value }) => sum + value, 0) / total,
  )
  // A slice that fills the ring gets no outline, which would otherwise show as a seam at the top.
  const isOne = slices.some(({ value }) => value === total)
  return (
    <div {...holder} className={clsx('relative shrink-0 rounded-full', labelled ? 'size-52' : 'size-44')}>
      <svg viewBox="-50 -50 100 100" aria-hidden>
        {slices.map(({ value, fill }, index) => {
          // Nothing to draw, but the slice is skipped here rather than filtered out beforehand,
          // which would shift the indexes that `ends` and `point` rely on.
          if (value <= 0) return null
          // With values 4, 3 and 1 the second slice runs from 0.875 - 0.375 = 0.5 to 0.875.
          const [from, to] = [ends[index]! - value / total, ends[index]!]
          return (
            <path
              key={index}
              d={slicePath(from, to, inner)}
              fill={fill}
              stroke={isOne ? undefined : 'var(--color-card)'}
              opacity={at === undefined || at === index ? undefined : 0.6}
              onPointerMove={() => point(index)}
              onPointerDown={() => point(index)}
            />
          )
        })}
        {labelled &&
          slices.map(({ value, fill }, index) => {
            // 1 of 25 is 0.04 and goes without a label; 2 of 25 is 0.08 and gets one.
            if (value / total < LABELLED) return null
            // The middle of the slice, both along the ring and across the band: halfway between 28
            // and 50 is 39.
            const { x, y } = onCircle(ends[index]! - value / total / 2, (50 + inner) / 2)
            return (
              <text
                key={index}
                x={x}
                y={y}
                textAnchor="middle"
                dominantBaseline="central"
                fill="white"
                // White on any colour: its edge is the slice's own, darker.
                stroke={`color-mix(in srgb, ${fill} 60%, black)`}
                strokeWidth={1.4}
                paintOrder="stroke"
                className="pointer-events-none font-bold text-[5.8px]"
              >
                {formatPercent((value / total) * 100, 0)}
              </text>
            )
          })}
      </svg>
      <div className="pointer-events-none absolute inset-0 flex flex-col items-center justify-center">
        <span className={clsx('font-semibold tabular-nums', format(total).length < 10 && 'text-lg')}>
          {format(total)}
        </span>
        <span className="text-muted-foreground text-xs">en total</span>
      </div>
      {at !== undefined && (
        <div className="-translate-1/2 pointer-events-none absolute top-1/2 left-1/2 z-1 w-max max-w-60">
          <Hint figures={[figureOf(at)]} />
        </div>
      )}
    </div>
  )
}

/** `part` of the way round, from the top. */
function onCircle(part: number, radius: number) {
  // Sine gives x and negated cosine gives y, because y grows downwards in SVG. At radius 50, part
  // 0 is (0, -50) and part 0.25 is (50, 0), so parts run clockwise.
  const angle = 2 * Math.PI * part
  return {
    x: Number((Math.sin(angle) * radius).toFixed(2)),
    y: Number((-Math.cos(angle) * radius).toFixed(2)),
  }
}

/** Each edge in two halves: an arc can't end where it begins. */
function slicePath(from: number, to: number, inner: number): string {
  // The first place is written as a bare point, to follow the `M` or `L` outside; later ones are
  // arcs. The large-arc flag can stay 0 because half a slice never exceeds half a turn. `turn` is
  // 1 for clockwise.
  const edge = (radius: number, places: number[], turn: 0 | 1) =>
    places
      .map(place => onCircle(place, radius))
      .map(({ x, y }, at) => (at === 0 ? `${x} ${y}` : `A${radius} ${radius} 0 0 ${turn} ${x} ${y}`))
      .join('')
  const middle = (from + to) / 2
  // Out along the outer edge, straight in, back along the inner edge in reverse order, then
  // closed. Both edges in the same direction would make the outline cross itself.
  return `M${edge(50, [from, middle, to], 1)}L${edge(inner, [to, middle, from], 0)}Z`
}
