/**
 * `npm run routes`: what the client needs of its server, read out of its sources: the routes that it knows by their names,
 * whose addresses the server chooses, those that it asks by their address, and the names of permissions.
 * `npm run routes -- finance` lists what one area needs.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { account } from '../server/core/guards'
import type { Assets } from '../server/core/pages/assets'
import { coreRoutes } from '../server/core/request/coreRoutes'
import { menuFiles } from '../server/core/request/discover'
import { loadParts } from '../server/core/request/parts'
import type { Route } from '../server/core/routes'

type Written = { text: string; area: string }

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /(?<!\.test)\.tsx?$/.test(file))
  .map(file => ({
    area: file.split(/[\\/]/)[0]!,
    code: readFileSync(join('src', file), 'utf8').replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, ''),
  }))

const constantsIn = (code: string) =>
  [...code.matchAll(/\bconst (\w+) = ['`]([^'`\n]*)['`]/g)].map(([, name, text]) => [name!, text!] as const)
const constants = new Map(files.flatMap(({ code }) => constantsIn(code)))
const namesIn = (code: string) => new Set(code.match(/\w+/g))
/** Of this file, and those that it imports. */
const constantsFor = (code: string) => {
  const imported = namesIn([...code.matchAll(/^import [^'"]+/gm)].join())
  return new Map([...[...constants].filter(([name]) => imported.has(name)), ...constantsIn(code)])
}

const QUOTED = /'([^'\n]*)'|"([^"\n]*)"|`((?:[^`\\$]|\\.|\$(?!\{)|\$\{(?:[^{}]|\{[^{}]*\})*\})*)`/g

/** All that stands between quotes, also within a template, with a star for what is filled in while the client runs. */
const textsIn = (code: string, known: Map<string, string>): string[] => {
  const filledIn = (text: string) =>
    text.replace(/\$\{(\w+)\}|\$\{(?:[^{}]|\{[^{}]*\})*\}/g, (_, name) => known.get(name) ?? '*')
  return [...code.matchAll(QUOTED)].flatMap(([, one, two, template]) => {
    if (template === undefined) return [(one ?? two)!]
    const inner = [...template.matchAll(/\$\{((?:[^{}]|\{[^{}]*\})*)\}/g)].flatMap(([, part]) =>
      textsIn(part!, known),
    )
    return [filledIn(filledIn(template)), ...inner]
  })
}
const written: Written[] = files.flatMap(({ area, code }) =>
  textsIn(code, constantsFor(code)).map(text => ({ text, area })),
)

type Use = { area: string; fits: RegExp }

const usesOf = (pattern: RegExp, isWhole = false): Use[] =>
  written
    .filter(({ text }) => pattern.test(text))
    .map(({ text, area }) => {
      const parts = text.replace(/\?.*/, '').split('*')
      const escaped = parts.map(part => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
      // To an address the client may add more.
      const end = text.includes('/') && !isWhole ? '(/.*)?' : ''
      return { area, fits: new RegExp(`^${escaped.join('.+')}${end}$`) }
    })

/** What says more comes first: a name or an address as it stands, then those that are filled in, at last their beginning too. */
const EVIDENCE = [
  { isNamed: true, uses: usesOf(/^\w[\w-]*(\.[\w-]+)*$/) },
  { isNamed: false, uses: usesOf(/^\/\w[\w-]*\/[^*]+$/, true) },
  { isNamed: true, uses: usesOf(/^\w[\w-]*(\.[\w*-]+)*$/) },
  { isNamed: false, uses: usesOf(/^\/\w[\w-]*\/./) },
  { isNamed: true, uses: usesOf(/^\*(\.[\w*-]+)*\.[\w-]+$/) },
  { isNamed: false, uses: usesOf(/^\*\/\w/) },
]

type Need = { isNamed: boolean; name: string; path: string; methods: string[]; areas: Set<string> }

function needOf({ name, path, methods }: Route): Need | undefined {
  const address = path.replace(/\{\w+\??\}/g, '1')
  for (const { isNamed, uses } of EVIDENCE) {
    const found = uses.filter(({ fits }) => fits.test(isNamed ? name : address))
    const areas = new Set(found.map(({ area }) => area))
    if (areas.size) return { isNamed, name, path, methods: [...methods], areas }
  }
  return undefined
}

const [wanted] = process.argv.slice(2)
const isWanted = (areas: Set<string>) => !wanted || areas.has(wanted)
const routes = await loadParts(coreRoutes({} as Assets))

/** A form and the page that it stands on share a name and an address. */
const needs = new Map<string, Need>()
for (const need of routes.map(needOf)) {
  if (!need || !isWanted(need.areas)) continue
  const key = need.isNamed ? `${need.name} ${need.path}` : need.path
  const known = needs.get(key)
  if (known) known.methods.push(...need.methods)
  else needs.set(key, need)
}

const menus = (await menuFiles()).map(menu => menu.default as Record<string, { routeName?: string }>)
const entries = new Map(menus.flatMap(menu => Object.entries(menu)))
// Those of portals name the sections that customers open.
const ofStaff = routes.filter(({ guard }) => guard.entrance === account.entrance)
const permissions = new Set([...entries.keys(), ...ofStaff.flatMap(({ permissions }) => permissions)])

function print(title: string, rows: string[][]) {
  const widths = rows[0]?.map((_, column) => Math.max(...rows.map(row => row[column]!.length))) ?? []
  const lines = rows.map(row => row.map((text, column) => text.padEnd(widths[column]!)).join('  '))
  console.log(
    [`${title} (${rows.length})`, ...lines.sort().map(line => `  ${line.trimEnd()}`), ''].join('\n'),
  )
}
const rowsOf = (isNamed: boolean, row: (need: Need) => string[]) =>
  [...needs.values()].filter(need => need.isNamed === isNamed).map(row)
print(
  'By their names. The addresses are free: here those of the local server',
  rowsOf(true, ({ name, methods, path }) => [name, methods.join('|'), path]),
)
print(
  'By their addresses, as they stand',
  rowsOf(false, ({ path, methods }) => [path, methods.join('|')]),
)
print(
  'Permissions, with the route that the menu opens for them',
  [...permissions].flatMap(name => {
    const areas = new Set(written.filter(({ text }) => text === name).map(({ area }) => area))
    return areas.size && isWanted(areas) ? [[name, entries.get(name)?.routeName ?? '']] : []
  }),
)
