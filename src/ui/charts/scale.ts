/** An axis: how much a line of the grid is worth, and how many there are below and above nothing. */
export type Scale = { step: number; below: number; above: number }

const LINES = 4
const ROUND = [1, 2, 2.5, 3, 4, 5, 6, 8, 10]

/** What is counted in whole pieces has no half lines. */
function roundStep(least: number, isWhole: boolean): number {
  const power = 10 ** Math.floor(Math.log10(least))
  const steps = ROUND.map(round => Number((round * power).toPrecision(6)))
  return steps.find(step => step >= least && (!isWhole || Number.isInteger(step))) ?? 1
}

/** Of several axes at once: they share the lines of one grid, and nothing is at the same height on all. */
export function scalesOf(axes: number[][]): Scale[] {
  const ranges = axes.map(values => ({
    low: Math.min(0, ...values),
    high: Math.max(0, ...values),
    isWhole: values.every(Number.isInteger),
  }))
  const alone = ranges.map(({ low, high, isWhole }) => {
    const step = roundStep((high - low) / LINES || 1, isWhole)
    return { below: Math.ceil(-low / step), above: Math.ceil(high / step) }
  })
  const below = Math.max(...alone.map(scale => scale.below))
  const above = Math.max(...alone.map(scale => scale.above), below ? 0 : 1)
  return ranges.map(({ low, high, isWhole }) => ({
    step: roundStep(Math.max(above && high / above, below && -low / below) || 1, isWhole),
    below,
    above,
  }))
}

/** In percent of the axis. */
export const placeOn = ({ step, below, above }: Scale, value: number) =>
  ((value / step + below) / (below + above)) * 100

export const linesOf = ({ step, below, above }: Scale) =>
  Array.from({ length: below + above + 1 }, (_, line) => Number(((line - below) * step).toPrecision(12)))
