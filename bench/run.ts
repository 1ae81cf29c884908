import { spawn } from 'node:child_process'
import { readdirSync } from 'node:fs'

/** One measured value. `goal` is the most it may be. */
export type Figure = { name: string; value: number; unit: string; goal?: number }

const PATIENCE = 15 * 60_000

/** `npm run bench -- weight inboxes` takes these alone. */
const chosen = process.argv.slice(2)
const names = readdirSync(import.meta.dirname)
  .flatMap(file => /^(.+)\.bench\.ts$/.exec(file)?.[1] ?? [])
  .filter(name => chosen.length === 0 || chosen.includes(name))

let missed = 0
const broken: string[] = []
for (const name of names) {
  try {
    for (const figure of await measured(name)) tell(figure)
  } catch (error) {
    broken.push(name)
    console.error(`✗ ${name} broke off\n${(error as Error).message.trim().replace(/^/gm, '  ')}`)
  }
}
if (missed) console.error(`\n${missed} missed their goal`)
if (broken.length) console.error(`\n${broken.length} of ${names.length} broke off: ${broken.join(', ')}`)
process.exit(missed || broken.length ? 1 : 0)

function tell({ name, value, unit, goal }: Figure) {
  console.log(`${name} ${Number(value.toFixed(2))} ${unit}`)
  if (goal === undefined || value <= goal) return
  missed++
  console.error(`  ${name} should be at most ${goal} ${unit}`)
}

/** In a process of its own: what breaks one off can't reach the next, and what it says is heard only then. */
function measured(name: string): Promise<Figure[]> {
  const process_ = spawn(process.execPath, ['--import', 'tsx', 'bench/measure.ts', name], {
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    timeout: PATIENCE,
  })
  let said = ''
  for (const stream of [process_.stdout!, process_.stderr!]) {
    stream.setEncoding('utf8').on('data', text => {
      said += text
    })
  }
  return new Promise((resolve, reject) => {
    let figures: Figure[] | undefined
    // What loads the sources has messages of its own.
    process_.on('message', told => {
      if (Array.isArray(told)) figures = told as Figure[]
    })
    process_.once('error', reject)
    process_.once('close', (code, signal) => {
      if (figures) resolve(figures)
      else reject(new Error(said.slice(-3000) || `It ended with ${signal ?? code}`))
    })
  })
}
