/*
 * Draws parts of a whole as a ring, with the total in its middle and a list of names beside it.
 * The slices are summed first, since every share is a division by that sum, and without a positive
 * sum words take the place of the drawing. Each slice then gets its colour once, which ring and
 * list share.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { Pie, PieChart, type PieLabelRenderProps, Tooltip } from 'recharts'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint } from '@/ui/charts/Hint'

export type RingChartProps = FiguresProps & {
  slices: (Colored & {
    /**
     * Also the key of its row in the list, so two slices need different labels.
     */
    label: string
    value: number
    icon?: ReactNode
    /** What stands beside the name, where neither share nor figure is enough: "$12.500 (34,2%)". */
    note?: ReactNode
  })[]
  /** What stands beside each name: its part of the whole unless said otherwise. */
  legend?: 'shares' | 'figures'
  /** Shares stand in the slices too, where there is room. */
  labelled?: boolean
}

/** Smaller parts have no room for theirs. */
const LABELLED = 0.05

/**
 * Whole percents are rounded one by one and needn't add up to 100: three equal parts show 33 each.
 */
const percent = new Intl.NumberFormat('es-CL', { style: 'percent', maximumFractionDigits: 0 })

/** Shares of a whole, with the whole in the middle and every share written beside it. */
export function RingChart({
  label,
  slices,
  empty,
  format = plain,
  legend = 'shares',
  labelled = false,
}: RingChartProps) {
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  // Has to come before any share is worked out, as it keeps the division below from a total of
  // zero.
  if (total <= 0) return <NoFigures why={empty} />

  // The index picks a colour from the row of defaults when a slice brings neither colour nor tone,
  // so the order of slices matters.
  const painted = slices.map((slice, index) => ({ ...slice, fill: colorOf(slice, index) }))
  const share = (value: number) => percent.format(value / total)
  // From 90 down to -270 degrees the ring starts at the top and runs clockwise through a full
  // turn, in the order of the list. A total of ten characters or more gives up the larger type to
  // fit the hole.
  return (
    <Figures
      label={label}
      heads={['', 'Cantidad', 'Parte']}
      rows={slices.map(({ label, value }) => ({ label, figures: [format(value), share(value)] }))}
    >
      <div className="flex flex-wrap items-center justify-center gap-x-8 gap-y-3">
        <div className={clsx('relative shrink-0', labelled ? 'size-52' : 'size-44')}>
          <PieChart responsive style={{ width: '100%', height: '100%' }}>
            <Pie
              data={painted}
              dataKey="value"
              nameKey="label"
              innerRadius={labelled ? '56%' : '68%'}
              outerRadius="100%"
              startAngle={90}
              endAngle={-270}
              stroke="var(--color-card)"
              strokeWidth={2}
              isAnimationActive={false}
              label={labelled && ShareLabel}
              labelLine={false}
            />
            <Tooltip
              content={hint => <Hint {...hint} label={undefined} written={(_, value) => format(value)} />}
              wrapperStyle={{ zIndex: 1 }}
            />
          </PieChart>
          <div className="pointer-events-none absolute inset-0 flex flex-col items-center justify-center">
            <span className={clsx('font-semibold tabular-nums', format(total).length < 10 && 'text-lg')}>
              {format(total)}
            </span>
            <span className="text-muted-foreground text-xs">en total</span>
          </div>
        </div>
        <ul className="flex min-w-44 flex-1 flex-col gap-1.5">
          {painted.map(({ label, value, fill, icon, note }) => (
            <li key={label} className="flex items-center gap-2">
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

/** White on any colour: its edge is the slice's own, darker. */
function ShareLabel({
  cx,
  cy,
  midAngle = 0,
  innerRadius,
  outerRadius,
  percent: part = 0,
  fill,
}: PieLabelRenderProps) {
  // A part of exactly 5% still gets its label; 4 of 100 goes without.
  if (part < LABELLED) return null
  // Halfway across the band: with radii of 56 and 100, the text is centred at 78.
  const radius = (Number(innerRadius) + Number(outerRadius)) / 2
  // Chart angles run against the clock while y grows downwards on the screen, hence the minus. A
  // middle angle of 90 gives a sine of -1, which puts the text above the centre.
  const angle = (-midAngle * Math.PI) / 180
  // The edge is painted before the fill, otherwise its 3 pixels would eat into the white digits.
  return (
    <text
      x={Number(cx) + radius * Math.cos(angle)}
      y={Number(cy) + radius * Math.sin(angle)}
      textAnchor="middle"
      dominantBaseline="central"
      fill="white"
      stroke={`color-mix(in srgb, ${fill} 60%, black)`}
      strokeWidth={3}
      paintOrder="stroke"
      className="pointer-events-none font-bold text-xs"
    >
      {percent.format(part)}
    </text>
  )
}
