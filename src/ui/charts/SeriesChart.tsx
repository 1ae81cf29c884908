import { Area, Bar, CartesianGrid, ComposedChart, Legend, Line, Tooltip, XAxis, YAxis } from 'recharts'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint } from '@/ui/charts/Hint'

export type Series = Colored & { label: string; values: (number | null)[] }

export type SeriesChartProps = FiguresProps & {
  kind: 'bars' | 'stacked' | 'lines' | 'areas'
  /** What stands below the axis: days, people, states. */
  categories: string[]
  /** One value for each category; `null` leaves a gap. */
  series: Series[]
  height?: number
  /** Names every so many categories, where a rule reads better than whatever finds room. */
  labelEvery?: number
}

const TEXT = { fill: 'var(--color-muted-foreground)', fontSize: 12 }

export function SeriesChart(props: SeriesChartProps) {
  const { kind, label, categories, series, empty, format = plain, height = 260, labelEvery } = props
  if (!series.some(({ values }) => values.some(value => value))) return <NoFigures why={empty} />

  const data = categories.map((category, at) => ({
    category,
    ...Object.fromEntries(series.map(({ values }, index) => [`s${index}`, values[at] ?? null])),
  }))
  return (
    <Figures
      label={label}
      heads={['', ...series.map(({ label }) => label)]}
      rows={categories.map((label, at) => ({
        label,
        figures: series.map(({ values }) => (values[at] == null ? '—' : format(values[at]))),
      }))}
    >
      <ComposedChart responsive data={data} style={{ width: '100%', height }} margin={{ top: 8, right: 8 }}>
        <CartesianGrid vertical={false} stroke="var(--color-border)" />
        <XAxis
          dataKey="category"
          tick={TEXT}
          stroke="var(--color-border)"
          tickLine={false}
          minTickGap={12}
          interval={labelEvery && labelEvery - 1}
        />
        <YAxis
          tick={TEXT}
          axisLine={false}
          tickLine={false}
          tickFormatter={format}
          width="auto"
          allowDecimals={false}
        />
        <Tooltip
          content={hint => <Hint {...hint} format={format} />}
          cursor={
            kind === 'lines' || kind === 'areas'
              ? { stroke: 'var(--color-input)' }
              : { fill: 'var(--color-muted)' }
          }
        />
        {series.length > 1 && (
          <Legend
            iconType="circle"
            iconSize={8}
            itemSorter={null}
            formatter={name => <span className="text-muted-foreground">{name}</span>}
          />
        )}
        {series.map(({ label, tone, color }, index) => {
          const paint = colorOf({ tone, color }, index)
          const common = { dataKey: `s${index}`, name: label, isAnimationActive: false }
          const line = { ...common, stroke: paint, strokeWidth: 2, dot: categories.length < 15 }
          if (kind === 'lines') return <Line key={index} {...line} />
          if (kind === 'areas')
            return <Area key={index} {...line} type="monotone" fill={paint} fillOpacity={0.12} />
          return (
            <Bar
              key={index}
              {...common}
              fill={paint}
              stackId={kind === 'stacked' ? 'all' : undefined}
              radius={kind === 'stacked' ? 0 : [4, 4, 0, 0]}
              maxBarSize={44}
            />
          )
        })}
      </ComposedChart>
    </Figures>
  )
}
