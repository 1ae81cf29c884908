/*
 * Reads the sources under src as text and holds their imports against the order of the layers,
 * gathering what breaks it so that a failure lists it all.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

/** What each layer may import besides itself. Areas import all of them, and of other areas what stands in `model/`. */
const BELOW: Record<string, string[]> = {
  ui: ['lib'],
  lib: ['ui'],
  offline: ['ui', 'lib'],
  shell: ['ui', 'lib', 'offline'],
}

function isAllowed(from: string, target: string): boolean {
  const [to = '', part] = target.split('/')
  if (to === from || to === 'test') return true
  if (BELOW[from]) return BELOW[from].includes(to)
  // Here from is no key of BELOW and counts as an area: it may take 'ui/toast', and of another
  // area 'stock/model/row' but not 'stock/List'.
  return to in BELOW || part === 'model'
}

it('imports point one way: ui and lib, offline, shell, areas, app', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /\.tsx?$/.test(file))
  const against = new Set<string>()
  for (const file of files) {
    // Windows separates these paths with a backslash.
    const from = file.split(/[/\\]/)[0]!
    if (from === 'app' || from === 'test') continue
    // Matches addresses in single quotes that begin with @/, those of import() too.
    for (const [, target] of readFileSync(`src/${file}`, 'utf8').matchAll(
      /(?:from |import\(?)\s*'@\/([^']+)'/g,
    ))
      if (!isAllowed(from, target!)) against.add(`${from} → ${target}`)
  }
  expect([...against].sort()).toEqual([])
})

it('the client imports nothing of the server', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /\.tsx?$/.test(file))
  const borrowers = files.filter(file => /from '(\.\.\/)+server\//.test(readFileSync(`src/${file}`, 'utf8')))
  expect(borrowers).toEqual([])
})
