import type { TooltipContentProps } from 'recharts'

/** What a point, bar or slice says when it is pointed at, tapped or reached by arrow keys. */
export function Hint({
  active,
  label,
  payload,
  written,
}: Partial<TooltipContentProps> & { written: (series: number, value: number) => string }) {
  if (!active || !payload?.length) return null
  return (
    <div className="rounded-md border border-border bg-card px-3 py-2 shadow-float">
      {label !== undefined && <p className="pb-1 font-medium">{label}</p>}
      {payload.map(({ name, value, color, dataKey, payload: row }, index) => (
        <p key={index} className="flex items-center gap-2 tabular-nums">
          <span className="size-2 shrink-0 rounded-full" style={{ background: row?.fill ?? color }} />
          <span className="text-muted-foreground">{String(name)}</span>
          <span className="ml-auto pl-3 font-medium">
            {written(Number(String(dataKey).slice(1)), Number(value))}
          </span>
        </p>
      ))}
    </div>
  )
}
