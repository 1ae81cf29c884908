import { readdirSync } from 'node:fs'

/** One measured value. `goal` is the most it may be. */
export type Figure = { name: string; value: number; unit: string; goal?: number }
type Bench = { default: () => Promise<Figure[]> }

let missed = 0
for (const file of readdirSync(import.meta.dirname).filter(name => name.endsWith('.bench.ts'))) {
  const { default: measure }: Bench = await import(`./${file}`)
  for (const { name, value, unit, goal } of await measure()) {
    console.log(`${name} ${Number(value.toFixed(2))} ${unit}`)
    if (goal === undefined || value <= goal) continue
    missed++
    console.error(`  ${name} should be at most ${goal} ${unit}`)
  }
}
process.exit(missed ? 1 : 0)
