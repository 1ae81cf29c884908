import { Area, Bar, CartesianGrid, ComposedChart, Legend, Line, Tooltip, XAxis, YAxis } from 'recharts'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint } from '@/ui/charts/Hint'

type Kind = 'bars' | 'stacked' | 'lines' | 'areas'

export type Series = Colored & {
  label: string
  /** One value for each category; `null` leaves a gap. */
  values: (number | null)[]
  /** Where one series is drawn unlike the others, such as a line over bars. */
  kind?: Exclude<Kind, 'stacked'>
  /** Measured at the right, in a unit of its own. */
  axis?: 'right'
  format?: (value: number) => string
}

export type SeriesChartProps = FiguresProps & {
  kind: Kind
  /** What stands below the axis: days, people, states. */
  categories: string[]
  series: Series[]
  /** Of each category's bar, where there is one series. */
  colors?: Colored[]
  /** Bars lie, each beside its name: for long names. */
  lying?: boolean
  /** How the axis writes figures, where `format` takes too much room: "$12K". */
  tick?: (value: number) => string
  height?: number
  /** Names every so many categories, where a rule reads better than whatever finds room. */
  labelEvery?: number
}

const TEXT = { fill: 'var(--color-muted-foreground)', fontSize: 12 }
const ROW = 34
/** The room of names beside lying bars; longer ones break. */
const NAMES = 120

export function SeriesChart(props: SeriesChartProps) {
  const { kind, label, categories, series, empty, format = plain, lying = false } = props
  const { colors, labelEvery, tick = format, height = lying ? categories.length * ROW + 60 : 260 } = props
  if (!series.some(({ values }) => values.some(value => value))) return <NoFigures why={empty} />

  const data = categories.map((category, at) => ({
    category,
    ...(colors && { fill: colorOf(colors[at] ?? {}, at) }),
    ...Object.fromEntries(series.map(({ values }, index) => [`s${index}`, values[at] ?? null])),
  }))
  const written = (index: number, value: number) => (series[index]?.format ?? format)(value)
  const right = series.find(({ axis }) => axis === 'right')
  const hasBars = series.some(one => /bars|stacked/.test(one.kind ?? kind))
  const names = { dataKey: 'category', tick: TEXT, tickLine: false }
  // The axis hands over the place of each figure too, which formats take for decimals.
  const onAxis = (write: (value: number) => string) => (value: number) => write(value)
  const figures = {
    tick: TEXT,
    tickLine: false,
    axisLine: false,
    tickFormatter: onAxis(tick),
    allowDecimals: false,
  }
  return (
    <Figures
      label={label}
      heads={['', ...series.map(({ label }) => label)]}
      rows={categories.map((label, at) => ({
        label,
        figures: series.map(({ values }, index) => (values[at] == null ? '—' : written(index, values[at]))),
      }))}
    >
      <ComposedChart
        responsive
        layout={lying ? 'vertical' : 'horizontal'}
        data={data}
        style={{ width: '100%', height }}
        margin={{ top: 8, right: 8 }}
      >
        <CartesianGrid horizontal={!lying} vertical={lying} stroke="var(--color-border)" />
        {lying ? (
          <XAxis {...figures} type="number" />
        ) : (
          <XAxis
            {...names}
            stroke="var(--color-border)"
            minTickGap={12}
            interval={labelEvery && labelEvery - 1}
          />
        )}
        {lying ? (
          <YAxis {...names} type="category" stroke="var(--color-border)" width={NAMES} interval={0} />
        ) : (
          <YAxis {...figures} width="auto" />
        )}
        {right && (
          <YAxis
            {...figures}
            yAxisId="right"
            orientation="right"
            tickFormatter={onAxis(right.format ?? tick)}
            width="auto"
          />
        )}
        <Tooltip
          content={hint => <Hint {...hint} written={written} />}
          cursor={hasBars ? { fill: 'var(--color-muted)' } : { stroke: 'var(--color-input)' }}
        />
        {series.length > 1 && (
          <Legend
            iconType="circle"
            iconSize={8}
            itemSorter={null}
            formatter={name => <span className="text-muted-foreground">{name}</span>}
          />
        )}
        {series.map(({ label, kind: own = kind, axis, ...colored }, index) => {
          const paint = colorOf(colored, index)
          const common = { dataKey: `s${index}`, name: label, yAxisId: axis, isAnimationActive: false }
          const line = { ...common, stroke: paint, strokeWidth: 2, dot: categories.length < 15 }
          if (own === 'lines') return <Line key={index} {...line} />
          if (own === 'areas')
            return <Area key={index} {...line} type="monotone" fill={paint} fillOpacity={0.12} />
          return (
            <Bar
              key={index}
              {...common}
              fill={paint}
              stackId={own === 'stacked' ? 'all' : undefined}
              radius={own === 'stacked' ? 0 : lying ? [0, 4, 4, 0] : [4, 4, 0, 0]}
              maxBarSize={lying ? 20 : 44}
            />
          )
        })}
      </ComposedChart>
    </Figures>
  )
}
