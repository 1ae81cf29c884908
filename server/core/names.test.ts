import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import type { Assets } from './assets'
import { coreRoutes } from './coreRoutes'
import { loadParts } from './parts'

const codeOf = (file: string) => readFileSync(join('src', file), 'utf8').replace(/\/\*[\s\S]*?\*\//g, '')

/** Each `route('…')` of the client with the file it stands in. */
function routesInUse(): [name: string, file: string][] {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  return files
    .filter(file => /(?<!\.test)\.tsx?$/.test(file))
    .flatMap(file =>
      [...codeOf(file).matchAll(/\broute\(\s*'([^']+)'/g)].map(([, name]): [string, string] => [name!, file]),
    )
}

it('the client asks only for routes that there are', async () => {
  const known = new Set((await loadParts(coreRoutes({} as Assets))).map(({ name }) => name))
  const unknown = routesInUse().filter(([name]) => !known.has(name))
  expect(unknown).toEqual([])
})
