/*
 * Reads the client's sources as text and compares the route and permission names quoted there with
 * those the server has; the permissions of staff routes are held against the same set. Routes are
 * loaded once, before the tests, and permissions are gathered anew by each test that needs them.
 * Paths are relative, so it has to run from the project's root.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { staff } from './guards'
import type { Assets } from './pages/assets'
import { coreRoutes } from './request/coreRoutes'
import { loadParts } from './request/parts'

const routes = await loadParts(coreRoutes({} as Assets))

const filesOf = (folder: string) => readdirSync(folder, { recursive: true, encoding: 'utf8' })
/**
 * Block comments are cut out first, so that a call quoted in one doesn't count.
 */
const codeOf = (file: string) => readFileSync(join('src', file), 'utf8').replace(/\/\*[\s\S]*?\*\//g, '')

/** What stands between quotes in these calls of the client, each with its file. */
const namesIn = (calls: RegExp): [name: string, file: string][] =>
  filesOf('src')
    .filter(file => /(?<!\.test)\.tsx?$/.test(file))
    .flatMap(file => [...codeOf(file).matchAll(calls)].map(([, name]): [string, string] => [name!, file]))

/** Who may do what, as the areas say it on their pages. */
async function knownPermissions(): Promise<Set<string>> {
  const pages = filesOf('server').filter(file => /^[^/\\]+[/\\]permissions\.ts$/.test(file))
  const modules = await Promise.all(pages.map(file => import(join(process.cwd(), 'server', file))))
  return new Set(modules.flatMap(({ MAY }) => Object.values<string>(MAY)))
}

it('the client asks only for routes that there are', () => {
  const known = new Set(routes.map(({ name }) => name))
  const unknown = namesIn(/\broute\(\s*'([^']+)'/g).filter(([name]) => !known.has(name))
  expect(unknown).toEqual([])
})

it('the client asks only for permissions that an area of the server names on its page', async () => {
  const known = await knownPermissions()
  // The first argument may hold one level of parentheses: `can(userOf(page), 'x')` still yields
  // `x`.
  const asked = [
    ...namesIn(/\bcan\((?:[^()']|\([^()]*\))*,\s*'([^']+)'/g),
    ...namesIn(/\bpermission(?:: |=)['"]([^'"]+)['"]/g),
  ]
  expect(asked.filter(([name]) => !known.has(name))).toEqual([])
  // Without this, patterns that match nothing would leave an empty list, and the check above would
  // pass.
  expect(asked.length).toBeGreaterThan(50)
})

it('routes ask only for permissions that stand on the page of an area: `permissions.ts`', async () => {
  const known = await knownPermissions()
  const unknown = routes
    .filter(({ guard }) => guard === staff)
    .flatMap(({ name, permissions }) =>
      permissions.filter(permission => !known.has(permission)).map(permission => [permission, name]),
    )
  expect(unknown).toEqual([])
})
