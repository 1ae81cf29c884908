import { readdirSync } from 'node:fs'

/** One measured value. `goal` is the most it may be. */
export type Figure = { name: string; value: number; unit: string; goal?: number }
type Bench = { default: () => Promise<Figure[]> }

/** `npm run bench -- weight inboxes` takes these alone. */
const chosen = process.argv.slice(2)
const isMeant = (file: string) => chosen.length === 0 || chosen.some(name => file.startsWith(`${name}.`))

let missed = 0
for (const file of readdirSync(import.meta.dirname).filter(
  name => name.endsWith('.bench.ts') && isMeant(name),
)) {
  const { default: measure }: Bench = await import(`./${file}`)
  for (const { name, value, unit, goal } of await measure()) {
    console.log(`${name} ${Number(value.toFixed(2))} ${unit}`)
    if (goal === undefined || value <= goal) continue
    missed++
    console.error(`  ${name} should be at most ${goal} ${unit}`)
  }
}
process.exit(missed ? 1 : 0)
