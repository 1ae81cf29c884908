import type { ReactNode } from 'react'
import { Pie, PieChart, Tooltip } from 'recharts'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint } from '@/ui/charts/Hint'

export type RingChartProps = FiguresProps & {
  slices: (Colored & { label: string; value: number; icon?: ReactNode })[]
  /** What stands beside each name: its part of the whole unless said otherwise. */
  legend?: 'shares' | 'figures'
}

const percent = new Intl.NumberFormat('es-CL', { style: 'percent', maximumFractionDigits: 0 })

/** Shares of a whole, with the whole in the middle and every share written beside it. */
export function RingChart({ label, slices, empty, format = plain, legend = 'shares' }: RingChartProps) {
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  if (total <= 0) return <NoFigures why={empty} />

  const painted = slices.map((slice, index) => ({ ...slice, fill: colorOf(slice, index) }))
  const share = (value: number) => percent.format(value / total)
  return (
    <Figures
      label={label}
      heads={['', 'Cantidad', 'Parte']}
      rows={slices.map(({ label, value }) => ({ label, figures: [format(value), share(value)] }))}
    >
      <div className="flex flex-wrap items-center justify-center gap-x-8 gap-y-3">
        <div className="relative size-44 shrink-0">
          <PieChart responsive style={{ width: '100%', height: '100%' }}>
            <Pie
              data={painted}
              dataKey="value"
              nameKey="label"
              innerRadius="68%"
              outerRadius="100%"
              startAngle={90}
              endAngle={-270}
              stroke="var(--color-card)"
              strokeWidth={2}
              isAnimationActive={false}
            />
            <Tooltip
              content={hint => <Hint {...hint} label={undefined} format={format} />}
              wrapperStyle={{ zIndex: 1 }}
            />
          </PieChart>
          <div className="pointer-events-none absolute inset-0 flex flex-col items-center justify-center">
            <span className="font-semibold text-lg tabular-nums">{format(total)}</span>
            <span className="text-muted-foreground text-xs">en total</span>
          </div>
        </div>
        <ul className="flex min-w-44 flex-1 flex-col gap-1.5">
          {painted.map(({ label, value, fill, icon }) => (
            <li key={label} className="flex items-center gap-2">
              <span className="size-2 shrink-0 rounded-full" style={{ background: fill }} />
              {icon && (
                <span className="shrink-0 text-muted-foreground [&>svg]:size-3.5" aria-hidden>
                  {icon}
                </span>
              )}
              <span className="min-w-0 truncate">{label}</span>
              <span className="ml-auto pl-3 tabular-nums">
                {legend === 'shares' ? share(value) : format(value)}
              </span>
            </li>
          ))}
        </ul>
      </div>
    </Figures>
  )
}
