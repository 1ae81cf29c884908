/*
 * Draws one bar for each stage, in the order given, from counts looked up by stage key. Lengths
 * are measured against the first stage, badges against the stage just before. Without data nothing
 * is rendered, and a key that data lacks counts as 0.
 */
import type { ReactNode } from 'react'
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { Badge } from '@/ui/Badge'
import { TrackBar } from '@/ui/TrackBar'

export type Stage = { key: string; label: string; color: Colour; icon?: ReactNode }

type StageFunnelProps = {
  stages: Stage[]
  data: Record<string, number> | null | undefined
  /** Percent of the room that a bar takes at least. */
  least: number
}

/** How many are left at each stage, and which part of the stage before. */
export function StageFunnel({ stages, data, least }: StageFunnelProps) {
  if (!data) return null
  // At least 1, so that a first stage of 0 never becomes a base of zero. The list of stages must
  // not be empty, as its first entry is read unchecked.
  const base = Math.max(1, data[stages[0]!.key] ?? 0)
  return (
    <ol className="flex flex-col gap-4">
      {stages.map(({ key, label, color, icon }, place) => {
        const value = data[key] ?? 0
        // With counts of 200, 100 and 25 the third bar is 25 of 200, but its badge reads 25.0%. A
        // stage that is first or follows a 0 gets no badge, which also avoids a division by zero.
        const before = place > 0 ? (data[stages[place - 1]!.key] ?? 0) : 0
        return (
          <li key={key}>
            <TrackBar
              label={
                <span className="flex items-center gap-2 [&>svg]:size-4 [&>svg]:text-muted-foreground">
                  {icon}
                  {label}
                </span>
              }
              figure={
                <span className="flex items-center gap-2">
                  <b>{count(value)}</b>
                  {before > 0 && <Badge>{`${((value / before) * 100).toFixed(1)}%`}</Badge>}
                </span>
              }
              value={value}
              of={base}
              least={least}
              color={COLOURS[color]}
            />
          </li>
        )
      })}
    </ol>
  )
}
