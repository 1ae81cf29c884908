import { mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

/** What a device that has the present build fetches for one in which only these words differ, in kB as it travels. */
export async function updateAfter(file: string, before: string, after: string): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'velora-build-'))
  try {
    await build({
      logLevel: 'error',
      build: { outDir: folder, emptyOutDir: true },
      plugins: [
        {
          name: 'other-words',
          enforce: 'pre',
          transform: {
            filter: { id: new RegExp(`/src/${file}$`) },
            handler: code => {
              if (!code.includes(before)) throw new Error(`src/${file} has no "${before}" any more.`)
              return code.replace(before, after)
            },
          },
        },
      ],
    })
    const known = new Set(keptFiles('dist'))
    const fetched = keptFiles(folder).filter(name => !known.has(name))
    if (fetched.length === 0) throw new Error(`Another word in src/${file} changed nothing.`)
    return sum([WORKER, ...fetched].map(name => weightOf(join(folder, name)))) / 1000
  } finally {
    rmSync(folder, { recursive: true })
  }
}

const WORKER = 'service-worker.js'

/** The worker has the list of them. */
const keptFiles = (folder: string) =>
  readFileSync(join(folder, WORKER), 'utf8').match(/(?<=\/build\/)assets\/[\w.-]+\.\w+/g) ?? []

/** Fonts are packed by themselves. */
const weightOf = (file: string) => (statSync(`${file}.br`, { throwIfNoEntry: false }) ?? statSync(file)).size

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
