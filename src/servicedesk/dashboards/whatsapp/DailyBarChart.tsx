/*
 * Draws one group of bars per row, with a legend above and the end of the day's date below. The
 * three arrays `yKeys`, `colors` and `labels` are matched by position, so they need the same
 * length and order. All bars share one scale, taken from the largest figure of any series, which
 * keeps them comparable across days.
 */
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { SideScroll } from '@/ui/SideScroll'

type Row = Record<string, string | number | null | undefined>
type DailyBarChartProps = {
  data: readonly Row[] | null | undefined
  xKey: string
  yKeys: string[]
  colors: Colour[]
  labels: string[]
  height?: number
}

/**
 * Pixels kept free under the bars for the date, so the default height of 200 leaves 176 for the
 * bars.
 */
const ROOM_FOR_WORDS = 24

/** Bars side by side for each day, which scroll where there are many. */
export function DailyBarChart({ data, xKey, yKeys, colors, labels, height = 200 }: DailyBarChartProps) {
  if (!data?.length) return <p className="py-10 text-center text-muted-foreground">Sin datos para mostrar</p>
  // Null, missing and non-numeric values become 0, while numeric text such as "12" counts as 12.
  const figureOf = (row: Row, key: string) => Number(row[key]) || 0
  // The floor of 1 prevents a division by zero when every figure is 0.
  const most = Math.max(1, ...data.flatMap(row => yKeys.map(key => figureOf(row, key))))
  return (
    <figure className="min-w-0">
      <figcaption className="mb-2 flex flex-wrap gap-x-4 text-muted-foreground text-xs">
        {labels.map((label, series) => (
          <span key={label} className="flex items-center gap-1.5">
            <span className="size-2.5 rounded-sm" style={{ background: COLOURS[colors[series]!] }} />
            {label}
          </span>
        ))}
      </figcaption>
      <SideScroll className="pt-5">
        <ol className="flex" style={{ minWidth: data.length * 40 }}>
          {data.map((row, place) => (
            <li key={place} className="min-w-7.5 flex-1 px-1">
              <div
                className="flex items-end justify-center gap-0.5"
                style={{ height: height - ROOM_FOR_WORDS }}
              >
                {yKeys.map((key, series) => {
                  const value = figureOf(row, key)
                  // With a largest value of 10 and 176 pixels of room, a 5 stands 88 pixels high.
                  // A zero still gets 2 pixels, so its bar can be seen and hovered over.
                  return (
                    <span
                      key={key}
                      title={`${labels[series]}: ${value}`}
                      className="group relative max-w-5 flex-1 rounded-t-sm"
                      style={{
                        height: Math.max(2, (value / most) * (height - ROOM_FOR_WORDS)),
                        background: COLOURS[colors[series]!],
                      }}
                    >
                      <span className="pointer-events-none absolute bottom-full left-1/2 z-1 mb-0.5 hidden -translate-x-1/2 rounded-sm bg-foreground px-1 text-2xs text-background group-hover:block">
                        {count(value)}
                      </span>
                    </span>
                  )
                })}
              </div>
              <p
                className="-mx-1 mt-1 h-4 whitespace-nowrap text-center text-2xs text-muted-foreground tabular-nums"
                title={String(row[xKey] ?? '')}
              >
                {String(row[xKey] ?? '').slice(5)}
              </p>
            </li>
          ))}
        </ol>
      </SideScroll>
    </figure>
  )
}
