/*
 * Lists labelled bars that share the largest value of the rows as their full length.
 */
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { TrackBar } from '@/ui/TrackBar'

type RelativeBarsProps = {
  rows: { key: string; label: string; value: number; color: Colour }[]
  format?: (value: number) => string
}

/** Each bar measured against the longest. */
export function RelativeBars({ rows, format = count }: RelativeBarsProps) {
  // If all values are 0, the scale becomes 1 instead of 0. With no rows the maximum is minus
  // infinity, but then no bar is drawn that would use it.
  const most = Math.max(...rows.map(({ value }) => value)) || 1
  return (
    <ul className="flex flex-col gap-3">
      {rows.map(({ key, label, value, color }) => (
        <li key={key}>
          <TrackBar label={label} figure={format(value)} value={value} of={most} color={COLOURS[color]} />
        </li>
      ))}
    </ul>
  )
}
