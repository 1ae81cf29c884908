/*
 * Turns labelled values into TrackList rows of one colour, or says "Sin datos" without rows; a
 * value that is no number gets a bar of 0, though its figure comes from the raw value.
 */
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { TrackList } from '@/ui/TrackBar'

type BarListProps = { rows: { label: string; value: number | string | null }[] | undefined; color: Colour }

/** Figures to compare, each with its bar. */
export function BarList({ rows = [], color }: BarListProps) {
  if (rows.length === 0) return <p className="py-4 text-center text-muted-foreground">Sin datos</p>
  return (
    <TrackList
      color={COLOURS[color]}
      rows={rows.map(({ label, value }) => ({ label, value: Number(value) || 0, figure: count(value) }))}
    />
  )
}
