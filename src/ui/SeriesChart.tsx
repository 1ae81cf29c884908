import clsx from 'clsx'
import type { PointerEvent } from 'react'
import { CategoryNames, LineFigures } from '@/ui/charts/AxisNames'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Figures, type FiguresProps, NoFigures, plain } from '@/ui/charts/Figures'
import { Hint, inWords } from '@/ui/charts/Hint'
import { Bars, Curve, type Span } from '@/ui/charts/marks'
import { linesOf, scalesOf } from '@/ui/charts/scale'
import { usePointed } from '@/ui/charts/usePointed'

type Kind = 'bars' | 'stacked' | 'lines' | 'areas'

type Series = Colored & {
  label: string
  /** One value for each category; `null` leaves a gap. */
  values: (number | null)[]
  /** Where one series is drawn unlike the others, such as a line over bars. */
  kind?: Exclude<Kind, 'stacked'>
  /** Measured at the right, in a unit of its own. */
  axis?: 'right'
  format?: (value: number) => string
}

type SeriesChartProps = FiguresProps & {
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
  /** Names every so many categories, where a rule reads better than whatever finds room. 1 is for names that all count. */
  labelEvery?: number
}

const ROW = 34

/**
 * Bars, stacked bars, lines or areas in the theme's colours:
 *
 * ```tsx
 * <Card title="Incidentes de la semana">
 *   <SeriesChart kind="stacked" label="Incidentes de la semana" empty="No hubo incidentes esta semana."
 *     categories={['lun', 'mar', 'mié']}
 *     series={[{ label: 'Abiertos', tone: 'info', values: [4, 2, 7] }, { label: 'Cerrados', tone: 'success', values: [3, 3, 5] }]} />
 * </Card>
 * ```
 *
 * Colours come from `tone`, from a record's own `color`, or by themselves. `format={formatPesos}` writes money. A series may
 * have a `kind` of its own, and be measured at the right: `{ …, kind: 'lines', axis: 'right', format: formatPesos }`. Long
 * names stand beside `lying` bars. The figures can be read as a table too.
 */
export function SeriesChart(props: SeriesChartProps) {
  const { label, categories, series, empty, format = plain } = props
  if (!series.some(({ values }) => values.some(value => value))) return <NoFigures why={empty} />
  const written = ({ values, format: own = format }: Series, at: number) =>
    values[at] == null ? '—' : own(values[at])
  return (
    <Figures
      label={label}
      table={() => ({
        heads: ['', ...series.map(({ label }) => label)],
        rows: categories.map((label, at) => ({ label, figures: series.map(one => written(one, at)) })),
      })}
    >
      <Drawing {...props} written={written} />
    </Figures>
  )
}

/**
 * Everything is placed in percent and sized by the browser, so that nothing has to be measured, and nothing drawn again
 * when the window changes.
 */
function Drawing(props: SeriesChartProps & { written: (series: Series, at: number) => string }) {
  const { kind, label, categories, series, colors, format = plain, written, lying = false } = props
  const { tick = format, height = lying ? categories.length * ROW + 60 : 260 } = props
  const count = categories.length

  const spans = spansOf(series, kind)
  const isRight = series.map(({ axis }) => axis === 'right')
  const endsOn = (right: boolean) =>
    spans.flatMap((own, index) => (isRight[index] === right ? own.flatMap(span => span?.to ?? []) : []))
  const [left, right] = scalesOf([endsOn(false), ...(isRight.includes(true) ? [endsOn(true)] : [])])
  const scaleAt = (index: number) => (isRight[index] ? right! : left!)
  const paints = series.map(colorOf)
  const paintOf = (index: number, at: number) => (colors ? colorOf(colors[at] ?? {}, at) : paints[index]!)

  const kinds = series.map(one => one.kind ?? kind)
  const beside = kinds.flatMap((own, index) => (own === 'bars' ? index : []))
  const isCurve = (index: number) => kinds[index] === 'lines' || kinds[index] === 'areas'

  const figuresAt = (at: number) =>
    series.flatMap((one, index) =>
      one.values[at] == null ? [] : { label: one.label, color: paintOf(index, at), figure: written(one, at) },
    )
  const { at, point, holder } = usePointed(label, count, at => inWords(categories[at]!, figuresAt(at)))
  const pointHere = ({ currentTarget, clientX, clientY }: PointerEvent) => {
    const { x, y, width, height } = currentTarget.getBoundingClientRect()
    const part = lying ? (clientY - y) / height : (clientX - x) / width
    point(Math.max(0, Math.min(count - 1, Math.floor(part * count))))
  }

  // Formats may take a second argument, which isn't a place in a list.
  const ticks = linesOf(left!).map(value => tick(value))
  const rightTick = series.find(({ axis }) => axis === 'right')?.format ?? tick
  return (
    <div className="flex flex-col gap-2 text-muted-foreground text-xs" style={{ height }}>
      <div
        className={clsx(
          'grid min-h-0 flex-1 grid-rows-[minmax(0,1fr)_auto] pt-2',
          lying ? 'grid-cols-[fit-content(7.5rem)_minmax(0,1fr)]' : 'grid-cols-[auto_minmax(0,1fr)_auto]',
        )}
      >
        {lying ? (
          <div className="flex flex-col pr-2 text-right leading-tight" aria-hidden>
            {categories.map((name, at) => (
              <span key={at} className="flex min-h-0 flex-1 items-center justify-end">
                <span className="wrap-anywhere line-clamp-2">{name}</span>
              </span>
            ))}
          </div>
        ) : (
          <LineFigures figures={ticks} side="left" />
        )}
        <div
          {...holder}
          onPointerMove={pointHere}
          onPointerDown={pointHere}
          className="relative min-w-0 rounded-sm [print-color-adjust:exact]"
        >
          <div className={clsx('absolute inset-0 flex', !lying && 'flex-col')}>
            {ticks.slice(1).map((_, line) => (
              <span key={line} className={clsx('flex-1 border-border', lying ? 'border-r' : 'border-t')} />
            ))}
          </div>
          <span
            className={clsx(
              'absolute bottom-0 left-0 border-input',
              lying ? 'h-full border-l' : 'w-full border-b',
            )}
          />
          {at !== undefined && (
            <span
              className={clsx('absolute bg-muted', lying ? 'inset-x-0' : 'inset-y-0')}
              style={
                lying
                  ? { top: `${(at / count) * 100}%`, height: `${100 / count}%` }
                  : { left: `${(at / count) * 100}%`, width: `${100 / count}%` }
              }
            />
          )}
          {spans.map((own, index) =>
            isCurve(index) ? null : (
              <Bars
                key={index}
                spans={own}
                scale={scaleAt(index)}
                paintOf={at => paintOf(index, at)}
                lying={lying}
                place={Math.max(0, beside.indexOf(index))}
                of={beside.length || 1}
              />
            ),
          )}
          {series.some((_, index) => isCurve(index)) && (
            <svg
              viewBox={`0 0 ${count} 100`}
              preserveAspectRatio="none"
              className="absolute inset-0 size-full overflow-visible"
              aria-hidden
            >
              {series.map(({ values }, index) =>
                isCurve(index) ? (
                  <Curve
                    key={index}
                    values={values}
                    scale={scaleAt(index)}
                    paint={paints[index]!}
                    isFilled={kinds[index] === 'areas'}
                  />
                ) : null,
              )}
            </svg>
          )}
          {at !== undefined && (
            <div
              ref={hint => standBeside(hint, at / count, (at + 1) / count, lying)}
              className="pointer-events-none absolute z-1 w-max max-w-full"
            >
              <Hint title={categories[at]} figures={figuresAt(at)} />
            </div>
          )}
        </div>
        {!lying &&
          (right ? (
            <LineFigures figures={linesOf(right).map(value => rightTick(value))} side="right" />
          ) : (
            <span />
          ))}
        <span />
        {lying ? (
          <LineFigures figures={ticks} side="below" />
        ) : (
          <CategoryNames names={categories} every={props.labelEvery} />
        )}
      </div>
      {series.length > 1 && (
        <ul className="flex flex-wrap justify-center gap-x-4 gap-y-1 text-sm">
          {series.map(({ label }, index) => (
            <li key={index} className="flex items-center gap-1.5">
              <span className="size-2 rounded-full" style={{ background: paints[index] }} />
              {label}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

/** Bars begin at nothing, stacked ones where the one below ends. */
function spansOf(series: Series[], kind: Kind): Span[][] {
  const heaps = series[0]!.values.map(() => ({ up: 0, down: 0 }))
  const ends = series.map(({ values, kind: own = kind }) =>
    values.map((value, at) => {
      if (value == null) return undefined
      if (own !== 'stacked') return { from: 0, to: value, isLast: true }
      const heap = heaps[at]!
      const side = value < 0 ? 'down' : 'up'
      const from = heap[side]
      heap[side] += value
      return { from, to: heap[side], isLast: false }
    }),
  )
  return ends.map(spans =>
    spans.map((span, at) => {
      if (!span || span.isLast) return span
      const { up, down } = heaps[at]!
      return { ...span, isLast: span.to === (span.to < span.from ? down : up) }
    }),
  )
}

/** Within the drawing, and not over what it speaks of where there is room beside it. */
function standBeside(hint: HTMLDivElement | null, from: number, to: number, lying: boolean) {
  const drawing = hint?.parentElement
  if (!drawing) return
  const [room, own] = lying
    ? [drawing.clientHeight, hint.offsetHeight]
    : [drawing.clientWidth, hint.offsetWidth]
  const start = to * room + own <= room ? to * room : Math.max(0, from * room - own)
  hint.style.translate = lying ? `0 ${start}px` : `${start}px`
}
