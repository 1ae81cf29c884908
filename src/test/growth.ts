/** Time in proportion gives some four; where every character looks at all others, it is sixteen. */
export const IN_PROPORTION = 10

const TURNS = 2

/**
 * How many times as long work takes with a text of 40,000 characters as with one of 10,000. Counted in processor time,
 * of which other programs take little, and of the quickest round: tidying of memory falls into some. What looks too
 * slow gets further rounds, since a busy machine empties the processor's memory in between.
 */
export function growth(work: (text: string) => unknown, unit: string, rounds = 3): number {
  const [short, long] = [10_000, 40_000].map(length => unit.repeat(Math.floor(length / unit.length)))
  let [best, bestOfLong] = [Infinity, Infinity]
  const isSlow = () => bestOfLong / best >= IN_PROPORTION
  for (let round = 0; round < rounds || (isSlow() && round < 5 * rounds); round++) {
    best = Math.min(
      best,
      timeOf(() => work(short!), 4 * TURNS),
    )
    bestOfLong = Math.min(
      bestOfLong,
      timeOf(() => work(long!), TURNS),
    )
  }
  return bestOfLong / best
}

function timeOf(work: () => unknown, times: number): number {
  const start = process.cpuUsage()
  for (let turn = 0; turn < times; turn++) work()
  const { user, system } = process.cpuUsage(start)
  return (user + system) / times
}
