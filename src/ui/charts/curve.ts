/**
 * Turns points into an SVG path: slopes are settled for all points first, then each pair is joined
 * by one cubic piece.
 */
export type Point = { x: number; y: number }

const short = (value: number) => Number(value.toFixed(2))

/** A curve through points that stand side by side, one apart. It never swings past them. */
export function curveThrough(points: Point[]): string {
  const rise = (at: number) => points[at + 1]!.y - points[at]!.y
  const slopes = points.map((_, at) => {
    if (points.length === 1) return 0
    if (at === 0) return rise(0)
    if (at === points.length - 1) return rise(at - 1)
    const [before, after] = [rise(at - 1), rise(at)]
    // Rises of 2 and 6 give a slope of 3, nearer the gentler one; at a peak, dip or flat stretch
    // it is 0, which prevents overshooting.
    return before * after > 0 ? (2 * before * after) / (before + after) : 0
  })
  return points
    .map(({ x, y }, at) => {
      const last = points[at - 1]
      if (!last) return `M${short(x)} ${short(y)}`
      const [leaving, arriving] = [last.y + slopes[at - 1]! / 3, y - slopes[at]! / 3]
      return `C${short(last.x + 1 / 3)} ${short(leaving)} ${short(x - 1 / 3)} ${short(arriving)} ${short(x)} ${short(y)}`
    })
    .join('')
}
