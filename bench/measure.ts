// One measurement, in the process that run.ts starts for it.
import type { Figure } from './run'

type Bench = { default: () => Promise<Figure[]> }

// Its servers and browsers end with it.
for (const end of ['disconnect', 'SIGTERM', 'SIGINT']) process.once(end, () => process.exit(1))
const { default: measure }: Bench = await import(`./${process.argv[2]}.bench.ts`)
try {
  const figures = await measure()
  const missing = figures.filter(({ value }) => !Number.isFinite(value)).map(({ name }) => name)
  if (missing.length > 0) throw new Error(`Nothing was measured for ${missing.join(', ')}`)
  process.send!(figures, () => process.exit())
} catch (error) {
  console.error(error instanceof Error ? error.stack : error)
  process.exit(1)
}
