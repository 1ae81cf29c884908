/**
 * Draws a tiny bar chart of rating counts, one bar per entry, with its height taken from the
 * entry's share of the total and its colour from the star.
 */
export type StarCount = { star: number; total: number }

const colourOf = (star: number) => (star >= 4 ? '#10b981' : star === 3 ? '#eab308' : '#ef4444')

/** How the ratings of one agent spread over the stars. */
export function RatingDistributionBars({ entries, total }: { entries: StarCount[]; total: number }) {
  // Without ratings a dash takes the place of the bars, which also keeps the division below from
  // dividing by zero.
  if (!total) return <span className="text-muted-foreground">—</span>
  return (
    <span className="flex h-6 items-end gap-1">
      {entries.map(entry => {
        // A whole percentage, turned into 0.22 pixels a point: 3 of 12 is 25 and gives 5.5 pixels,
        // and 100 gives 22. Shares from 1 to 18 are raised to 4 pixels to stay visible, and 0
        // leaves a stub of 2.
        const share = Math.round((entry.total / total) * 100)
        return (
          <span
            key={entry.star}
            title={`${entry.star}★: ${entry.total}`}
            className="w-2 rounded-[1px]"
            style={{
              height: share > 0 ? Math.max(share * 0.22, 4) : 2,
              opacity: entry.total > 0 ? 1 : 0.2,
              backgroundColor: colourOf(entry.star),
            }}
          />
        )
      })}
    </span>
  )
}
